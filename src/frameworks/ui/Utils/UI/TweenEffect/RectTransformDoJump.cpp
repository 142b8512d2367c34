/*
 * Makes an element jump between two places and ends its task when the jump is over. The overload
 * for scene objects turns their positions into places for _cam and leaves the jump to the other
 * one.
 */
#include "frameworks/ui/Utils/UI/TweenEffect/RectTransformDoJump.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(RectTransformDoJump) {
  FIELDS(_cam, _rTrans);
}

Task<> RectTransformDoJump::PlayAsync(Vector2 from, Vector2 to, Jump jump) {
  Owner()->SetActive(true);
  _rTrans->Owner()->SetPosition(from);
  JumpTo(_rTrans->Owner(), to, static_cast<float>(jump.JumpPower), jump.JumpNumber, jump.Duration)
      .SetDelay(jump.Delay)
      .SetEase(jump.Ease);
  // Waits by time, not for the tween, so the delay must be added: 0.5 and 0.2 give 0.7 seconds.
  co_await Delay(jump.Duration + jump.Delay);
  if (jump.InactiveWhenComplete) Owner()->SetActive(false);
}

Task<> RectTransformDoJump::PlayAsync(const SceneObject* from, const SceneObject* to, Camera* fromCam,
                                      Camera* toCam, Jump jump) {
  auto place = [this](const SceneObject* object, Camera* camera) {
    Vector2 pixels = WorldToScreen(camera ? camera : _cam.Get(), object->Position());
    return ScreenToWorld(_cam, pixels).XY();
  };
  return PlayAsync(place(from, fromCam), place(to, toCam), jump);
}

}  // namespace Sorvani::Utils
