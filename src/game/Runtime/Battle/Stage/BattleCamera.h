#pragma once

#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"

// What is seen of a stage besides its fighters and its landscape.

namespace TD {
class VisualEffectObject;
}

namespace Quillora {

class BattleRooms;
class VelmoraBattleManager;
class VelmoraMapRenderer;

// Follows the wizard along the lane and never looks beyond the stage.
class BattleCamera {
  DESCRIBED(BattleCamera)
public:
  engine::Camera* Get() const { return _battleCamera; }
  void SnapTo(float mainX, const BattleRooms& rooms);
  void Follow(float mainX, const BattleRooms& rooms, float dt);

private:
  bool HasCamera();
  float ClampCameraTargetX(float desiredX, const BattleRooms& rooms) const;
  void MoveTo(float x);

  engine::Ref<engine::Camera> _battleCamera;
  float _cameraFollowSmooth = 6;  // 0: without any delay
  float _cameraFocusAnchorX = 0;  // how far it looks ahead of him

  bool _missingBattleCameraWarningLogged = false;
};

// The stains that dead units leave on the ground of a stage.
class DeathStains {
  DESCRIBED(DeathStains)
public:
  void SpawnDeathStain(engine::Vector3 worldPosition);
  void ClearDeathStainEffects();

private:
  std::string _deathStainVisualEffectId = "DeathBloodStain";
  float _deathStainOffsetY = -0.35f;  // from the unit's place

  std::vector<engine::Ref<TD::VisualEffectObject>> _deathStainEffects;
  bool _missingDeathStainEffectWarningLogged = false;
};

// For developers: the rooms of the stage with their strips of land, where the wizard stops and where enemies
// appear. The present room is green, places that its wave takes are filled.
class BattleGizmos : public engine::Renderer {
  COMPONENT(BattleGizmos)
public:
  engine::Rect WorldBounds() const override { return {-1e4f, -1e4f, 2e4f, 2e4f}; }
  void Draw(engine::DrawList& list) override;

private:
  void DrawRoom(engine::DrawList& list, const VelmoraMapRenderer& map, int room) const;

  engine::Ref<VelmoraBattleManager> _battle;
};

}  // namespace Quillora
