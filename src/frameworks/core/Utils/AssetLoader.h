#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/ProcessState.h"
#include "engine/describe/Describe.h"

// Things that ship with the game, by their names.

namespace Orvo {

class IQDConfigDataTable;

// A text that ships with the game, such as the rows of a table. Scene files name the ones a component needs.
struct TextAsset {
  std::string Name;  // that of its file, without folder and extension
  std::string Text;

  // None if there is no text of that name. What was found is kept.
  static const TextAsset* FindAsset(std::string_view name);
  // Call it when the text's file has changed: everyone who has the text then sees the new one.
  static void Refresh(std::string_view name);

  // Where texts come from: gives the one of that name or none. Without a source,
  // assets/<game>/tables/<name>.tsv.
  using Source = std::function<std::optional<std::string>(std::string_view name)>;
  // Also forgets the texts found so far.
  static void SetSource(Source source);
};

// Loads the text into the table. False with a sentence for the log if there is none or the table refuses it;
// rows that don't fit are only logged.
bool TryLoadTable(IQDConfigDataTable& table, const TextAsset* csvAsset, std::string_view tableName,
                  std::string& error);

// False if there is no such file. What is wrong in it is logged, the rest is read.
bool ReadDataAsset(std::string_view path, const engine::Type& type, void* value);

// Settings that ship with the game as assets/<the game's folder or common>/<path>.json; `T` is described.
// Read when first asked for, and kept. None if there is no such file.
template <class T>
const T* FindDataAsset(std::string_view path) {
  static std::map<std::string, T, std::less<>> assets;
  static const engine::ProcessState reset([] { assets.clear(); });
  auto known = assets.find(path);
  if (known != assets.end()) return &known->second;
  T asset;
  if (!ReadDataAsset(path, engine::TypeOf<T>(), &asset)) return nullptr;
  return &assets.emplace(path, std::move(asset)).first->second;
}

}  // namespace Orvo
