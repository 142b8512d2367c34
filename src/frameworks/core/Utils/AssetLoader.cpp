#include "frameworks/core/Utils/AssetLoader.h"

#include <fmt/format.h>

#include <deque>
#include <exception>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/data/Json.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "frameworks/core/Utils/QDUtils.h"

namespace Orvo {

namespace {

std::optional<std::string> ReadShipped(std::string_view name) {
  std::optional<std::string> text = engine::Assets::ReadText(fmt::format("tables/{}.tsv", name));
  if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);  // of a spreadsheet
  return text;
}

TextAsset::Source source = ReadShipped;
std::map<std::string, TextAsset, std::less<>> found;
engine::ProcessState forgetAssetLoader([] { TextAsset::SetSource(nullptr); });

}  // namespace

const TextAsset* TextAsset::FindAsset(std::string_view name) {
  auto known = found.find(name);
  if (known != found.end()) return &known->second;
  std::optional<std::string> text = source(name);
  if (!text) return nullptr;
  std::string key(name);
  return &found.emplace(key, TextAsset{key, std::move(*text)}).first->second;
}

void TextAsset::Refresh(std::string_view name) {
  auto known = found.find(name);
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

bool ReadDataAsset(std::string_view path, const engine::Type& type, void* value) {
  std::string file = fmt::format("{}.json", path);
  std::optional<std::string> text = engine::Assets::ReadText(file);
  if (!text) return false;
  std::string error;
  if (!engine::FromJson(type, value, *text, error)) engine::Log::Error(file + ": " + error);
  return true;
}

}  // namespace Orvo

namespace Orvo::QDUtils {

engine::SceneObject* LoadTemplate(const std::string& path) {
  if (engine::Templates::Exists(path)) return engine::Templates::Find(path);
  engine::Log::Error("Cannot load prefab " + path);
  return nullptr;
}

engine::SceneObject* LoadSceneObject(const std::string& path, engine::SceneObject* parent) {
  return InstantiateObject(LoadTemplate(path), parent);
}

std::optional<engine::Bitmap> LoadTexture(const std::string& path) {
  std::optional<std::string> bytes = engine::Assets::ReadText(path + ".png");
  return bytes ? engine::Bitmap::FromImage(*bytes) : std::nullopt;
}

const TextAsset* LoadTextAsset(const std::string& path) {
  return TextAsset::FindAsset(path);
}

const engine::Sprite* GetSkillIcon(int id) {
  return engine::Sprite::FindAsset("UI/SkillIcon/" + std::to_string(id));
}

const engine::Sprite* ConvertToSprite(const engine::Bitmap& texture) {
  static std::deque<engine::Sprite> converted;  // sprites live as long as the process
  std::string name = "texture " + std::to_string(converted.size());
  const engine::Sprite* sprite = engine::Sprite::FromImage(texture.ToPng(), name);
  if (!sprite) return nullptr;
  converted.push_back(*sprite);
  converted.back().Pivot = {0, 0};
  return &converted.back();
}

}  // namespace Orvo::QDUtils

namespace Orvo::Utils {

DESCRIBE(SpriteAtlasData) {
  FIELDS(name, atlas);
}
DESCRIBE(AtlasDatabase) {
  FIELDS(Name, database);
}
DESCRIBE(ResourceManager) {
  FIELDS(AtlasDatabase);
}

const AtlasDatabase* AtlasDatabase::FindAsset(std::string_view name) {
  return FindDataAsset<AtlasDatabase>(name);
}

const engine::Sprite* ResourceManager::GetSpriteByName(std::string_view atlasName,
                                                       std::string_view spriteName) const {
  const std::vector<SpriteAtlasData> none;
  for (const SpriteAtlasData& entry : AtlasDatabase ? AtlasDatabase->database : none) {
    if (entry.name != atlasName) continue;
    for (const engine::Sprite* sprite : entry.atlas) {
      if (sprite && sprite->Name == spriteName) return sprite;
    }
    engine::Log::Error(fmt::format("Cannot find sprite {} in atlas {}", spriteName, atlasName));
    return nullptr;
  }
  engine::Log::Error(fmt::format("Cannot find atlas {}", atlasName));
  return nullptr;
}

}  // namespace Orvo::Utils
