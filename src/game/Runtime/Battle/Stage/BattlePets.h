#pragma once

#include <memory>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/Runtime/PlayerData/Model/VelmoraPetModel.h"

namespace Quillora {

class PetSpriteRenderer;

// The player's equipped pets on the lane, behind the wizard.
class BattlePets {
  DESCRIBED(BattlePets)
public:
  // Makes them anew below `parent`; without `respawnAll` those that are there follow their new master.
  void Sync(engine::SceneObject* parent, engine::SceneObject* followTarget,
            const std::vector<std::shared_ptr<PetData>>& equippedPets, bool respawnAll);
  // True if it is time to sync them: he has jumped further than `jump`, or there are none for a second.
  bool Update(const engine::SceneObject* followTarget, float jump, float dt);
  void Clear();

private:
  void Respawn(engine::SceneObject* parent, const std::vector<std::shared_ptr<PetData>>& equippedPets);

  std::vector<engine::Vector2> _petOffsets{{-1.4f, -0.12f}, {-2.1f, 0.08f}, {-2.8f, -0.28f}};  // from him

  std::vector<engine::Ref<PetSpriteRenderer>> _battlePets;  // at most one for each place
  float _petResyncTimer = 0;
  bool _hasLastMainPos = false;
  float _lastMainX = 0;
};

}  // namespace Quillora
