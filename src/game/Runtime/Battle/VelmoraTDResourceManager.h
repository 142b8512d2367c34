#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "TDFramework/Core/TDResourceManager.h"
#include "game/Runtime/Config/PetTables.h"

namespace engine {
struct Sprite;
}

namespace Quillora {

class PetSpriteRenderer;

// Finds everything that a battle shows: the templates for the combat core's pools, pets, and pictures by the
// names that rules and tables give them. For an unknown name there is none, and nothing is logged.
class VelmoraTDResourceManager : public TD::TemplateResourceManager {
  COMPONENT(VelmoraTDResourceManager)
public:
  static VelmoraTDResourceManager* Instance();  // none outside the scenes that have a battle

  TD::Unit* GetUnit(TD::TextId id) override;  // an enemy's template needn't say what follows from his height
  TD::Projectile* GetProjectile(TD::TextId id) override;  // blanks around the id don't matter
  PetSpriteRenderer* GetPetTemplate(PetType type);        // named as its type

  // "icon_gold", "Fire_1a_Icon", "bg_cir_Epic".
  const engine::Sprite* GetCommonIcon(std::string_view name);
  const engine::Sprite* GetGameplayIcon(std::string_view name) { return GetCommonIcon(name); }
  const engine::Sprite* GetDungeonBanner(std::string_view dungeonType);

  // The landscape of map 3: map_3_env, map_3_line, and all that begins with map_3_i as obstacles.
  const engine::Sprite* GetMapEnvironmentSprite(int mapId);
  const engine::Sprite* GetMapPathLineSprite(int mapId);
  void CollectMapObstacleSprites(int mapId, std::vector<const engine::Sprite*>& buffer);

protected:
  void OnWake() override;  // a second one destroys its object

private:
  const engine::Sprite* GetMapSprite(int mapId, std::initializer_list<std::string_view> endings);

  float _highestBar = 3.3f;  // above an enemy's feet, else that of a king would slide under the waves' bar
};

}  // namespace Quillora
