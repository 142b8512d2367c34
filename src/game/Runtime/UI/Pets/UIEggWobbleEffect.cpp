/*
 * Rocks its object by 10, -8 and 6 degrees with a rest before and after, 1.81 seconds a round,
 * without end.
 */
#include "game/Runtime/UI/Pets/UIEggWobbleEffect.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIEggWobbleEffect) {
  BASE(TweenEffect);
}

Tween UIEggWobbleEffect::Begin() {
  Sequence wobble;
  wobble.AppendInterval(0.45f);
  wobble.Append(TurnTo(Owner(), 10, 0.1f).SetEase(Ease::OutSine));
  wobble.Append(TurnTo(Owner(), -8, 0.14f).SetEase(Ease::InOutSine));
  wobble.Append(TurnTo(Owner(), 6, 0.1f).SetEase(Ease::InOutSine));
  // Ends upright, so the next round starts without a jump.
  wobble.Append(TurnTo(Owner(), 0, 0.12f).SetEase(Ease::OutSine));
  wobble.AppendInterval(0.9f);
  return wobble.SetLoops(-1);
}

}  // namespace Quillora::UI
