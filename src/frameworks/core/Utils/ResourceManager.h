#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"

namespace Orvo::Utils {

// Pictures that belong together.
struct SpriteAtlasData {
  std::string name;
  std::vector<const engine::Sprite*> atlas;
  DESCRIBED(SpriteAtlasData)
};

// A list of them: assets/<...>/<name>.json.
struct AtlasDatabase {
  std::string Name;
  std::vector<SpriteAtlasData> database;

  static const AtlasDatabase* FindAsset(std::string_view name);
  DESCRIBED(AtlasDatabase)
};

// Finds pictures by the atlas that they are in.
class ResourceManager : public ManualSingletonMono<ResourceManager> {
  COMPONENT(ResourceManager)
public:
  // None, with an error in the log, if there is no such atlas or no such picture in it.
  const engine::Sprite* GetSpriteByName(std::string_view atlasName, std::string_view spriteName) const;

private:
  const Utils::AtlasDatabase* AtlasDatabase = nullptr;
};

}  // namespace Orvo::Utils
