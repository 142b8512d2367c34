/*
 * Looks sprites up by walking the database for the atlas name, then that atlas for the sprite
 * name.
 */
#include "frameworks/core/Utils/ResourceManager.h"

#include <fmt/format.h>

#include "frameworks/core/Utils/DataAsset.h"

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
  // Takes the place of a database that is not set, so the loop runs zero times and the atlas error
  // follows.
  const std::vector<SpriteAtlasData> none;
  for (const SpriteAtlasData& entry : AtlasDatabase ? AtlasDatabase->database : none) {
    if (entry.name != atlasName) continue;
    for (const engine::Sprite* sprite : entry.atlas) {
      // Empty slots are skipped.
      if (sprite && sprite->Name == spriteName) return sprite;
    }
    engine::Log::Error(fmt::format("Cannot find sprite {} in atlas {}", spriteName, atlasName));
    // The first atlas of that name decides; a later one with the same name is not searched.
    return nullptr;
  }
  engine::Log::Error(fmt::format("Cannot find atlas {}", atlasName));
  return nullptr;
}

}  // namespace Orvo::Utils
