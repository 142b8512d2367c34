/*
 * Fades the dark cover, blocks taps for a time and offers the skip button. The cover and the
 * button wait through _newest, so a later call overrules one that is still pending. A click on the
 * button goes through the TutorialManager to the step that is running.
 */
#include "frameworks/ui/Tutorial/TutorialOverlay.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/RectTransformExtensions.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialOverlay) {
  FIELDS(_imgOverlay, _durSecond);
}
DESCRIBE(TutorialBlockTap) {
  FIELDS(_imgBlockTap);
  METHODS(Show, Hide);
}
DESCRIBE(TutorialSkip) {
  FIELDS(_rTrans, _inactiveAfterClick);
  METHODS(OnButtonClick);
}

void TutorialOverlay::OnInstanceWake() {
  Owner()->SetActive(false);
}

Task<> TutorialOverlay::Show(Param p, float delaySecond) {
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) co_return;
  Owner()->SetActive(true);
  _imgOverlay->SetRaycastTarget(p.RayCast);
  Tweens::Kill(_imgOverlay);
  FadeTo(_imgOverlay, p.Alpha, _durSecond);
  co_await _newest.Wait(_durSecond);
}

Task<> TutorialOverlay::Hide() {
  _newest.Begin();
  Tweens::Kill(_imgOverlay);
  FadeTo(_imgOverlay, 0, _durSecond);
  // False means that a newer show or hide has begun; switching off now would take its cover away.
  if (co_await _newest.Wait(_durSecond)) Owner()->SetActive(false);
}

Task<> TutorialBlockTap::Show(float duration) {
  if (_state == State::Shown) co_return;
  _state = State::Shown;
  _imgBlockTap->Owner()->SetActive(true);
  // Anything below 1, such as 0.9, becomes a wait of 0 seconds.
  co_await Seconds(std::trunc(duration));
  Hide();
}

void TutorialBlockTap::Hide() {
  _state = State::Hidden;
  if (_imgBlockTap) _imgBlockTap->Owner()->SetActive(false);
}

Task<> TutorialSkip::Show(AnchorCorner alignment, Vector2 anchorPosition, int milisecondDelay,
                          bool inactiveAfterClick) {
  // Set before the delay, so a button that is already visible moves at once.
  _inactiveAfterClick = inactiveAfterClick;
  Orvo::RectTransformUtils::SetAnchorCorner(_rTrans, alignment);
  _rTrans->SetAnchoredPosition(anchorPosition);
  _newest.Begin();
  // Divided as a float: 1500 gives 1.5, where whole numbers would give 1.
  if (!co_await _newest.Wait(static_cast<float>(milisecondDelay) / 1000)) throw TaskCancelled();
  Owner()->SetActive(true);
}

void TutorialSkip::Hide() {
  _newest.Cancel();
  Owner()->SetActive(false);
}

void TutorialSkip::OnButtonClick() {
  auto* manager = TutorialManager::Instance();
  TutorialStep* step = manager ? manager->CurrentStep() : nullptr;
  if (!step) return;
  // Hidden before Skip runs, so a button that Skip causes to be shown again is not hidden
  // afterwards.
  if (_inactiveAfterClick) Hide();
  step->Skip();
}

}  // namespace Sorvani::Tutorial
