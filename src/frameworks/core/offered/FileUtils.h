#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Orvo {

// Whole texts in files, as UTF-16 with a mark, which other programs open without asking.
class FileSaving {
public:
  static void Save(const std::string& path, std::string_view txt);
  // Also UTF-8, with or without a mark, and UTF-32. None if there is no such file.
  static std::optional<std::string> Load(const std::string& path);
};

// What can't be done (missing rights, a file in use) throws std::filesystem::filesystem_error.
class FileIOUtils {
public:
  // The folder itself stays. Nothing if there is none.
  static void ClearDirectory(const std::string& path);
  static void ClearFileInTopDirectory(const std::string& path);
  // The first file of that name in the folder or below that fits the pattern ("*.txt"; ? is any character).
  static std::optional<std::filesystem::path> FindFileInDirectory(const std::string& path,
                                                                  std::string_view searchPattern,
                                                                  std::string_view fileName);
};

}  // namespace Orvo
