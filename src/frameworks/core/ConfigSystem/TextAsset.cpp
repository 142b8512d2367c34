/*
 * Finds shipped texts by name and hands them to tables. FindAsset looks among the texts already
 * known and asks the current source only for a name that is missing there. TryLoadTable passes a
 * text on and turns exceptions into a message.
 */
#include "frameworks/core/ConfigSystem/TextAsset.h"

#include <fmt/format.h>

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <map>
#include <system_error>

#include "frameworks/core/ConfigSystem/IQDConfigDataTable.h"

namespace Orvo {

namespace {

std::optional<std::string> ReadShippedTable(std::string_view name) {
  std::error_code none;
  // With the error code a missing folder gives an empty loop instead of an exception. The first
  // subfolder that has the file wins.
  for (const auto& part : std::filesystem::directory_iterator("assets", none)) {
    std::filesystem::path file = part.path() / "tables" / (std::string(name) + ".tsv");
    if (std::filesystem::exists(file, none)) return ReadTextFile(file.string());
  }
  return {};
}

TextAsset::Source source = ReadShippedTable;
std::map<std::string, TextAsset, std::less<>> found;

}  // namespace

const TextAsset* TextAsset::FindAsset(std::string_view name) {
  auto known = found.find(name);
  if (known != found.end()) return &known->second;
  std::optional<std::string> text = source(name);
  // A miss isn't noted, so the next call asks the source again.
  if (!text) return nullptr;
  std::string key(name);
  // Map nodes don't move: pointers handed out earlier stay valid as more texts are added.
  return &found.emplace(key, TextAsset{key, std::move(*text)}).first->second;
}

void TextAsset::SetSource(Source newSource) {
  source = newSource ? std::move(newSource) : ReadShippedTable;
}

bool TryLoadTable(IQDConfigDataTable& table, const TextAsset* csvAsset, std::string_view tableName,
                  std::string& error) {
  error.clear();
  if (!csvAsset) {
    error = fmt::format("[{}] csv asset is null.", tableName);
    return false;
  }
  try {
    table.LoadFromString(csvAsset->Text);
  } catch (const std::exception& problem) {
    error = fmt::format("[{}] load failed from '{}': {}", tableName, csvAsset->Name, problem.what());
  }
  return error.empty();
}

std::string& DataFolder() {
  static std::string folder = "assets";
  return folder;
}

std::string ReadTextFile(const std::string& path) {
  // Throws if the file is missing. Binary mode below keeps the bytes read in step with this size.
  std::string text(std::filesystem::file_size(path), '\0');
  std::ifstream file(path, std::ios::binary);
  file.read(text.data(), static_cast<std::streamsize>(text.size()));
  if (!file) throw std::system_error(errno, std::generic_category(), path);
  return text;
}

}  // namespace Orvo
