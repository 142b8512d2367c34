#pragma once

#include <string_view>
#include <vector>

#include "TDFramework/Core/TDResourceManager.h"
#include "game/Runtime/Config/PetTypes.h"

namespace engine {
struct Sprite;
}

namespace Quillora {

class PetSpriteRenderer;

// Finds everything that a battle shows: templates for the combat core's pools, the pictures of its maps, pets
// and icons. What isn't there is none; nobody complains.
class VelmoraTDResourceManager : public TD::TDResourceManager {
  COMPONENT(VelmoraTDResourceManager)
public:
  static VelmoraTDResourceManager* Instance();  // none outside the scenes that have a battle

  TD::Unit* GetUnit(TD::TextId id) override;
  TD::UnitEffectObject* GetUnitEffectObject(TD::TextId id) override;
  TD::VisualEffectObject* GetVisualEffectObject(TD::TextId id) override;
  TD::Projectile* GetProjectile(TD::TextId id) override;
  TD::Explosion* GetExplosion(TD::TextId id) override;
  TD::Weapon* GetWeapon(TD::TextId id) override;
  TD::UIEffectObject* GetUIEffectObject(TD::TextId id) override;

  // By their exact names: "icon_gold", "Fire_1a_Icon", "bg_cir_Epic".
  const engine::Sprite* GetCommonIcon(std::string_view name);
  const engine::Sprite* GetGameplayIcon(std::string_view name);
  // In any letter case.
  const engine::Sprite* GetDungeonBanner(std::string_view dungeonType);
  const engine::Sprite* GetMapSprite(std::string_view name);

  const engine::Sprite* GetMapEnvironmentSprite(int mapId);
  const engine::Sprite* GetMapPathLineSprite(int mapId);
  const engine::Sprite* GetMapBackgroundSprite(int mapId) { return GetMapEnvironmentSprite(mapId); }
  void CollectMapObstacleSprites(int mapId, std::vector<const engine::Sprite*>& buffer);

  PetSpriteRenderer* GetPetTemplate(PetType type);
};

}  // namespace Quillora
