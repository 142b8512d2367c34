/*
 * Finds shipped assets by path or name and turns bitmaps into sprites. A missing template, atlas
 * or atlas picture is logged; the other lookups just hand back an empty result. ConvertToSprite
 * alone keeps state: a list of its sprites that grows with each success.
 */
#include "frameworks/core/offered/AssetLookup.h"

#include <fmt/format.h>

#include <deque>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "frameworks/core/Utils/QDUtils.h"

namespace Orvo::QDUtils {

engine::SceneObject* LoadTemplate(const std::string& path) {
  if (engine::Templates::Exists(path)) return engine::Templates::Find(path);
  engine::Log::Error("Cannot load prefab " + path);
  return nullptr;
}

engine::SceneObject* LoadSceneObject(const std::string& path, engine::SceneObject* parent) {
  // A missing template is logged by LoadTemplate, and its null is passed on to InstantiateObject.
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
  // A deque doesn't move its elements when it grows at the end, so pointers handed out earlier
  // stay valid. A vector would break them.
  static std::deque<engine::Sprite> converted;  // sprites live as long as the process
  std::string name = "texture " + std::to_string(converted.size());
  const engine::Sprite* sprite = engine::Sprite::FromImage(texture.ToPng(), name);
  if (!sprite) return nullptr;
  // The pivot and rectangle are changed on a copy, so the sprite that FromImage returned keeps its
  // own.
  engine::Sprite& own = converted.emplace_back(*sprite);
  own.Pivot = {0, 0};
  own.InWorld = {0, 0, own.SizeInWorld().x, own.SizeInWorld().y};
  return &own;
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
  // Stands in when no database is set, so that this case ends in the same "Cannot find atlas"
  // error.
  const std::vector<SpriteAtlasData> none;
  for (const SpriteAtlasData& entry : AtlasDatabase ? AtlasDatabase->database : none) {
    if (entry.name != atlasName) continue;
    for (const engine::Sprite* sprite : entry.atlas) {
      if (sprite && sprite->Name == spriteName) return sprite;
    }
    // The first atlas of that name decides: a later one with the same name isn't searched.
    engine::Log::Error(fmt::format("Cannot find sprite {} in atlas {}", spriteName, atlasName));
    return nullptr;
  }
  engine::Log::Error(fmt::format("Cannot find atlas {}", atlasName));
  return nullptr;
}

}  // namespace Orvo::Utils
