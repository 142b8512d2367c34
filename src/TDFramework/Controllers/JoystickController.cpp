/*
 * Walks a unit by joystick: it reads the stick, decides whether the push is strong enough, moves
 * the object within optional bounds and lets renderer and sound follow.
 */
#include "TDFramework/Controllers/JoystickController.h"

#include <algorithm>

#include "TDFramework/Core/Define.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Sounds/CombatSounds.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(Joystick) {}
DESCRIBE(JoystickController) {
  BASE(UnitController);
  FIELDS(_joystick, _minMoveThreshold, _hasBound, _minBound, _maxBound, _boundAnchor);
}

void JoystickController::UpdateDT(float dt) {
  if (Pause || !_unit) return;
  // Without a joystick the input stays as it was last set.
  if (_joystick) _moveInput = {_joystick->Horizontal(), _joystick->Vertical()};
  float push = _moveInput.Length();
  _isMoving = push > _minMoveThreshold;
  UnitRenderer* renderer = _unit->Renderer();
  UnitSound* sound = _unit->Sound();
  if (!_isMoving) {
    if (renderer) renderer->Idle();
    if (sound) sound->PlayIdle(dt);
    return;
  }
  engine::Vector2 direction = _moveInput.Normalized();
  // The push scales the speed, so a stick pushed halfway walks at half speed.
  engine::Vector3 position =
      Owner()->Position() + direction * (_unit->GetSpeed() * push * dt * Define::GlobalSpeedScale);
  if (_hasBound && _minBound && _maxBound) {
    // The lower limit wins where they cross.
    auto keepIn = [this](float value, float min, float max) {
      // With bounds 0 and 10 and an anchor of 1, 12 becomes 9. With bounds 0 and 1 the limits are
      // 1 and 0, and 1 wins.
      return std::max(min + _boundAnchor, std::min(value, max - _boundAnchor));
    };
    engine::Vector3 min = _minBound->Position(), max = _maxBound->Position();
    position.x = keepIn(position.x, min.x, max.x);
    position.y = keepIn(position.y, min.y, max.y);
  }
  Owner()->SetPosition(position);
  if (renderer) {
    renderer->Rotate(direction);
    renderer->Walk();
    // The walk is played as fast as the stick is pushed, to match the speed over the ground.
    renderer->SetTimeScale(push);
  }
  if (sound) sound->PlayWalk(dt);
}

}  // namespace TD
