/*
 * Looks up what a battle shows by name: units, projectiles, pets and pictures. A unit comes from
 * the base class, and if it is an enemy its template is first grown with its body and then
 * measured by the height that results, so the two steps must stay in that order. The landscape
 * getters build a name from the map's number and try several endings, and single pictures pass
 * through one check for existence, so a missing one gives null.
 */
#include "game/Runtime/Battle/VelmoraTDResourceManager.h"

#include <fmt/format.h>

#include <set>

#include "TDFramework/Units/Unit.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Scenes.h"
#include "game/Runtime/Battle/Units/LaneController.h"
#include "game/Runtime/Battle/Units/PetSpriteRenderer.h"

namespace Quillora {

using engine::Sprite;

DESCRIBE(VelmoraTDResourceManager) {
  BASE(TD::TemplateResourceManager);
  FIELDS(_highestBar);
}

static engine::Ref<VelmoraTDResourceManager> theResourceManager;

VelmoraTDResourceManager* VelmoraTDResourceManager::Instance() {
  return theResourceManager;
}

void VelmoraTDResourceManager::OnWake() {
  if (theResourceManager) {
    engine::Destroy(Owner());
  } else {
    theResourceManager = this;
  }
}

// Templates that have grown already. Growing multiplies the template's own values, so doing it on
// each request would add up: height 2 with a body scale of 1.5 becomes 3, and a second time 4.5.
static std::set<const TD::Unit*> grown;
static const engine::ProcessState forgetGrown([] { grown.clear(); });

// An enemy whose body is drawn larger is larger altogether. All other sizes in the template are those without
// that scale.
static void GrowWithBody(TD::Unit& enemy) {
  const engine::SceneObject* body = enemy.Owner()->Find("Look/Body");
  const float size = body ? body->LocalScale().y : 1;
  // The template is entered even if its size is 1, so the body's scale counts as it is at the
  // first request.
  if (!grown.insert(&enemy).second || size == 1) return;
  enemy.SetHeight(size * enemy.Height());
  if (engine::SceneObject* shadow = enemy.Owner()->Find("Shadow")) {
    shadow->SetLocalScale({size * shadow->LocalScale().x, shadow->LocalScale().y, 1});
  }
  if (engine::SceneObject* hitbox = enemy.Owner()->Find("Hitbox")) hitbox->SetLocalScale(size);
  // The muzzle hangs beside the body under Look, not below it, so the body's scale doesn't reach
  // it by itself.
  if (engine::SceneObject* muzzle = enemy.Owner()->Find("Look/Muzzle")) {
    muzzle->SetLocalPosition(muzzle->LocalPosition() * size);
  }
}

// Where he is hit and aimed at, how large effects on him are, and where his bar hangs.
static void SizeByHeight(TD::Unit& enemy, float highestBar) {
  // Somebody 4.44 high thus gets effects twice as large.
  constexpr float EffectsAreDrawnFor = 2.22f;  // somebody that high
  const float middle = enemy.Height() * 0.45f;
  enemy.SetEffectScale(enemy.Height() / EffectsAreDrawnFor);
  enemy.SetAim({0, middle});
  if (engine::SceneObject* hitbox = enemy.Owner()->Find("Hitbox")) hitbox->SetLocalPosition({0, middle});
  if (engine::SceneObject* bar = enemy.Owner()->Find("Bar")) {
    // With a bar scale of 1, height 2 puts the bar at 2.17; height 3.2 would give 3.37 and is held
    // at the limit, 3.3 by default.
    bar->SetLocalPosition({0, std::min(enemy.Height() + 0.07f + 0.1f * bar->LocalScale().y, highestBar)});
  }
}

TD::Unit* VelmoraTDResourceManager::GetUnit(TD::TextId id) {
  TD::Unit* unit = TD::TemplateResourceManager::GetUnit(id);
  if (unit && unit->GetComponent<VelmoraEnemyController>()) {
    GrowWithBody(*unit);
    SizeByHeight(*unit, _highestBar);
  }
  return unit;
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
  // The type is parsed and written out again, so the picture's name follows the spelling of the
  // config value and not that of the caller.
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
  // Replaces what the buffer held. The underscore after the number keeps map 1 from collecting the
  // obstacles of map 10.
  buffer = Sprite::WithPrefix(fmt::format("map_{}_i", mapId));
}

}  // namespace Quillora
