#include "game/Runtime/Battle/VelmoraTDResourceManager.h"

#include <fmt/format.h>

#include "engine/base/Text.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Scenes.h"
#include "game/Runtime/Battle/Units/PetSpriteRenderer.h"

namespace Quillora {

using engine::Sprite;

DESCRIBE(VelmoraTDResourceManager) {
  BASE(TD::TemplateResourceManager);
}

static engine::Ref<VelmoraTDResourceManager> instance;

VelmoraTDResourceManager* VelmoraTDResourceManager::Instance() {
  return instance;
}

void VelmoraTDResourceManager::OnWake() {
  if (instance) {
    engine::Destroy(Owner());
  } else {
    instance = this;
  }
}

TD::Projectile* VelmoraTDResourceManager::GetProjectile(TD::TextId id) {
  return TD::TemplateResourceManager::GetProjectile(engine::Trim(id.Text()));
}

PetSpriteRenderer* VelmoraTDResourceManager::GetPetTemplate(PetType type) {
  std::string name = engine::EnumName(type);
  bool exists = type != PetType::None && engine::Templates::Exists(name);
  return exists ? engine::Templates::Find<PetSpriteRenderer>(name) : nullptr;
}

const Sprite* VelmoraTDResourceManager::GetCommonIcon(std::string_view name) {
  return !name.empty() && Sprite::Exists(name) ? Sprite::FindAsset(name) : nullptr;
}

const Sprite* VelmoraTDResourceManager::GetDungeonBanner(std::string_view dungeonType) {
  DungeonModeType type = DungeonModeTypeExtensions::ParseOrNone(dungeonType);
  return GetCommonIcon(DungeonModeTypeExtensions::ToConfigValue(type) + "_Banner");
}

// The first of these that the map has.
const Sprite* VelmoraTDResourceManager::GetMapSprite(int mapId,
                                                     std::initializer_list<std::string_view> endings) {
  for (std::string_view ending : endings) {
    if (const Sprite* sprite = GetCommonIcon(fmt::format("map_{}{}", mapId, ending))) return sprite;
  }
  return nullptr;
}

const Sprite* VelmoraTDResourceManager::GetMapEnvironmentSprite(int mapId) {
  return GetMapSprite(mapId, {"_env", "_bg", ""});
}

const Sprite* VelmoraTDResourceManager::GetMapPathLineSprite(int mapId) {
  return GetMapSprite(mapId, {"_line", "_path"});
}

void VelmoraTDResourceManager::CollectMapObstacleSprites(int mapId, std::vector<const Sprite*>& buffer) {
  buffer = Sprite::WithPrefix(fmt::format("map_{}_i", mapId));
}

}  // namespace Quillora
