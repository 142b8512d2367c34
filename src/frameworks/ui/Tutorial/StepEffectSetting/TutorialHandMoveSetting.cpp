/*
 * Turns markers into screen points and sends the shared hand along them. The points are taken
 * before the delay, and the step isn't Shown until the last leg is over.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialHandMoveSetting.h"

#include "frameworks/ui/Tutorial/Basic/TutorialHand.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialHandMoveSetting) {
  FIELDS(_lstPoints, _delaySecond, _durSecond, _isLoop);
}

Task<> TutorialHandMoveSetting::Show() {
  auto* hand = TutorialHand::Instance();
  if (!hand) co_return;
  TutorialHand::MoveParam param{{}, _durSecond, _isLoop};
  for (const Ref<RectTransform>& marker : _lstPoints) {
    // Empty entries are dropped: three entries with one empty make a single leg. With fewer than
    // two left, ShowMove returns at once and no hand appears.
    if (!marker) continue;
    const SceneObject* object = marker->Owner();
    param.LstPoints.push_back(
        {Orvo::UI::ScreenPointOf(marker), object->LocalRotation(), object->LocalScale().XY()});
  }
  co_await hand->ShowMove(std::move(param), static_cast<float>(_delaySecond));
}

Task<> TutorialHandMoveSetting::Hide() {
  // Also ends a glide that is still under way.
  if (auto* hand = TutorialHand::Instance()) hand->Hide();
  co_return;
}

}  // namespace Sorvani::Tutorial
