/*
 * Finds shipped texts by name, feeds them to config tables, and reads JSON settings into described
 * values. FindAsset asks a replaceable source and caches what it gets; Refresh changes a cached
 * text in place, and SetSource empties the cache.
 */
#include "frameworks/core/Utils/AssetLoader.h"

#include <fmt/format.h>

#include <exception>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Orvo {

namespace {

std::optional<std::string> ReadShipped(std::string_view name) {
  std::optional<std::string> text = engine::Assets::ReadText(fmt::format("tables/{}.tsv", name));
  if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);  // of a spreadsheet
  return text;
}

TextAsset::Source source = ReadShipped;
std::map<std::string, TextAsset, std::less<>> found;
// Passing no source restores ReadShipped and clears the cache.
engine::ProcessState forgetAssetLoader([] { TextAsset::SetSource(nullptr); });

}  // namespace

const TextAsset* TextAsset::FindAsset(std::string_view name) {
  auto known = found.find(name);
  if (known != found.end()) return &known->second;
  std::optional<std::string> text = source(name);
  if (!text) return nullptr;
  std::string key(name);
  // Map entries don't move, so this pointer stays valid while other texts are added, but not
  // beyond SetSource. A name without a text isn't remembered and is asked for again next time.
  return &found.emplace(key, TextAsset{key, std::move(*text)}).first->second;
}

void TextAsset::Refresh(std::string_view name) {
  auto known = found.find(name);
  // Only the text inside the entry changes, so pointers handed out earlier stay valid. If the
  // source no longer has it, the text becomes empty.
  if (known != found.end()) known->second.Text = source(name).value_or("");
}

void TextAsset::SetSource(Source newSource) {
  source = newSource ? std::move(newSource) : ReadShipped;
  found.clear();
}

bool TryLoadTable(IQDConfigDataTable& table, const TextAsset* csvAsset, std::string_view tableName,
                  std::string& error) {
  error.clear();
  if (!csvAsset) {
    return engine::Refuse(error, fmt::format("[{}] csv asset is null.", tableName));
  }
  try {
    table.LoadFromString(csvAsset->Text);
  } catch (const std::exception& problem) {
    error = fmt::format("[{}] load failed from '{}': {}", tableName, csvAsset->Name, problem.what());
  }
  return error.empty();
}

bool ReadDataAsset(std::string_view path, const engine::Type& type, void* value) {
  std::string file = fmt::format("{}.json", path);
  std::optional<std::string> text = engine::Assets::ReadText(file);
  if (!text) return false;
  std::string error;
  if (!engine::FromJson(type, value, *text, error)) engine::Log::Error(file + ": " + error);
  return true;
}

}  // namespace Orvo
