#pragma once

#include <string>
#include <string_view>

namespace Orvo {

struct TextAsset;

// How a configuration table is filled, whatever its records are. Each load adds to what the table holds.
class IQDConfigDataTable {
public:
  virtual ~IQDConfigDataTable() = default;

  // From <path>.csv in the user's data folder, else from the shipped text of that name.
  virtual void LoadFromAssetPath(const std::string& path) = 0;
  // `path` is the table's name in messages.
  virtual void LoadFromAssetBundle(const TextAsset* textAsset, const std::string& path) = 0;
  virtual void LoadFromString(std::string_view data) = 0;
  // Throws std::runtime_error if the file can't be read.
  virtual void LoadFromFilePath(const std::string& path) = 0;

  virtual bool HasData() const = 0;
};

}  // namespace Orvo
