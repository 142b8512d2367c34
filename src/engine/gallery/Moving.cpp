/*
 * Swings a rectangle's position or size endlessly while enabled, and puts the starting value back
 * when disabled.
 */
#include "engine/gallery/Moving.h"

#include "engine/tween/Tween.h"

namespace engine {

DESCRIBE(Drift) {
  FIELDS(_way, _seconds);
}
DESCRIBE(Breathe) {
  FIELDS(_size, _seconds);
}

void Drift::OnEnable() {
  if (!GetRect()) return;
  // Read anew at each enabling. OnDisable has restored it by then, so the swing doesn't wander.
  _home = GetRect()->AnchoredPosition();
  AnchorMoveTo(GetRect(), _home + _way, _seconds)
      .SetEase(Ease::InOutSine)
      .SetLoops(-1, LoopType::Yoyo)
      .SetTarget(this);
}
void Drift::OnDisable() {
  if (!GetRect()) return;
  Tweens::Kill(this);
  GetRect()->SetAnchoredPosition(_home);
}

void Breathe::OnEnable() {
  if (!GetRect()) return;
  _home = GetRect()->SizeDelta();
  // The size is the goal itself, while Drift adds its way to the starting place.
  SizeTo(GetRect(), _size, _seconds).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo).SetTarget(this);
}
void Breathe::OnDisable() {
  if (!GetRect()) return;
  Tweens::Kill(this);
  GetRect()->SetSizeDelta(_home);
}

}  // namespace engine
