#pragma once

#include "engine/graphics/Camera.h"

namespace Quillora {

class BattleRooms;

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
  float _cameraFollowSmooth = 6;  // 0: always right there
  float _cameraFocusAnchorX = 0;  // how far it looks ahead of him

  bool _missingBattleCameraWarningLogged = false;
};

}  // namespace Quillora
