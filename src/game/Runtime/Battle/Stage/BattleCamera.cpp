#include "game/Runtime/Battle/Stage/BattleCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "game/Runtime/Battle/Stage/BattleRooms.h"

namespace Quillora {

DESCRIBE(BattleCamera) {
  FIELDS(_battleCamera, _cameraFollowSmooth, _cameraFocusAnchorX);
}

bool BattleCamera::HasCamera() {
  if (!_battleCamera && !std::exchange(_missingBattleCameraWarningLogged, true)) {
    engine::Log::Warning(
        "VelmoraBattleManager: Battle Camera is missing. Assign _battleCamera in inspector.");
  }
  return _battleCamera;
}

float BattleCamera::ClampCameraTargetX(float desiredX, const BattleRooms& rooms) const {
  float halfWidth = std::max(_battleCamera->OrthographicSize() * _battleCamera->Aspect(), 0.0f);
  float least = rooms.StartX() + halfWidth, most = rooms.EndX() - halfWidth;
  return least > most ? (rooms.StartX() + rooms.EndX()) / 2 : std::clamp(desiredX, least, most);
}

void BattleCamera::MoveTo(float x) {
  engine::Vector3 position = _battleCamera->Owner()->Position();
  _battleCamera->Owner()->SetPosition({x, position.y, position.z});
}

void BattleCamera::SnapTo(float mainX, const BattleRooms& rooms) {
  if (HasCamera()) MoveTo(ClampCameraTargetX(mainX + _cameraFocusAnchorX, rooms));
}

void BattleCamera::Follow(float mainX, const BattleRooms& rooms, float dt) {
  if (!HasCamera()) return;
  float part = _cameraFollowSmooth > 0 ? engine::Clamp01(1 - std::exp(-_cameraFollowSmooth * dt)) : 1;
  float target = ClampCameraTargetX(mainX + _cameraFocusAnchorX, rooms);
  MoveTo(engine::Lerp(_battleCamera->Owner()->Position().x, target, part));
}

}  // namespace Quillora
