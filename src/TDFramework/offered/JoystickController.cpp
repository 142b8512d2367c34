/*
 * Turns touches into a push and the push into movement of a unit. ScreenJoystick makes the
 * pointer's position a vector at most 1 long and moves its handle to match. JoystickController
 * reads both axes on each UpdateDT, moves its owner, keeps it inside the bounds and tells renderer
 * and sound to idle or walk.
 */
#include "TDFramework/offered/JoystickController.h"

#include <algorithm>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "engine/ui/Canvas.h"

namespace TD {

using engine::Vector2;

DESCRIBE(Joystick) {}
DESCRIBE(JoystickController) {
  BASE(UnitController);
  FIELDS(_joystick, _minMoveThreshold, _hasBound, _minBound, _maxBound, _boundAnchor);
}
DESCRIBE(ScreenJoystick) {
  BASE(Joystick);
  FIELDS(_handle);
}

void JoystickController::UpdateDT(float dt) {
  if (Pause || !_unit) return;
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
  engine::Vector3 position =
      Owner()->Position() + direction * (_unit->GetSpeed() * push * dt * Define::GlobalSpeedScale);
  if (_hasBound && _minBound && _maxBound) {
    // The lower limit wins where they cross.
    auto keepIn = [this](float value, float min, float max) {
      // With corners at 0 and 10 and a margin of 1, 12 becomes 9 and -3 becomes 1.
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
    renderer->SetTimeScale(push);
  }
  if (sound) sound->PlayWalk(dt);
}

void ScreenJoystick::Follow(const engine::PointerEvent& event) {
  const engine::RectTransform* rect = Owner()->GetRect();
  const engine::Canvas* canvas = engine::Canvas::Of(Owner());
  Vector2 local;
  if (!rect || !canvas || !rect->ScreenToLocal(event.Position, canvas->WorldCamera(), local)) return;
  const engine::Rect area = rect->LocalRect();
  // Half the width counts as a full push on both axes: in an area 200 wide, a touch 50 right of
  // the centre gives 0.5. The lower limit of 1 avoids dividing by zero.
  const Vector2 push = (local - area.Center()) * (2 / std::max(area.width, 1.0f));
  // Shortens only what is longer than 1 and keeps its direction: (3, 4) becomes (0.6, 0.8).
  Push(push / std::max(push.Length(), 1.0f));
}

void ScreenJoystick::Push(Vector2 push) {
  _push = push;
  const engine::RectTransform* rect = Owner()->GetRect();
  if (_handle && rect) _handle->SetAnchoredPosition(push * (rect->Size().x / 2));
}

}  // namespace TD
