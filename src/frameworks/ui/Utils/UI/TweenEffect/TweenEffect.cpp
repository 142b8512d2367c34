/*
 * Runs one tween at a time: Play kills the last and calls Rest before Begin makes another.
 */
#include "frameworks/ui/Utils/UI/TweenEffect/TweenEffect.h"

namespace Sorvani::Utils {

DESCRIBE(TweenEffect) {
  METHODS(Play, ForceStop);
}

void TweenEffect::OnEnable() {
  if (PlaysByItself()) Play();
}

void TweenEffect::Play() {
  ForceStop();
  _tween = Begin();
}

void TweenEffect::ForceStop() {
  _tween.Kill();
  Rest();
}

}  // namespace Sorvani::Utils
