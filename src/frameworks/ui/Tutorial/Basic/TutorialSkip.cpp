/*
 * Places the skip button at once but turns it on after a delay, and passes a click to the step
 * that TutorialManager is running.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialSkip.h"

#include "frameworks/core/Utils/RectTransformUtils.h"
#include "frameworks/ui/Tutorial/Basic/TutorialManager.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialSkip) {
  FIELDS(_rTrans, _inactiveAfterClick);
  METHODS(OnButtonClick);
}

Task<> TutorialSkip::Show(AnchorCorner alignment, Vector2 anchorPosition, int milisecondDelay,
                          bool inactiveAfterClick) {
  _inactiveAfterClick = inactiveAfterClick;
  Orvo::RectTransformUtils::SetAnchorCorner(_rTrans, alignment);
  _rTrans->SetAnchoredPosition(anchorPosition);
  _newest.Begin();
  // The cast keeps fractions: 1500 gives 1.5 seconds, where whole numbers would give 1.
  if (!co_await _newest.Wait(static_cast<float>(milisecondDelay) / 1000)) throw TaskCancelled();
  Owner()->SetActive(true);
}

void TutorialSkip::Hide() {
  // Also stops a show that is still in its delay.
  _newest.Cancel();
  Owner()->SetActive(false);
}

void TutorialSkip::OnButtonClick() {
  auto* manager = TutorialManager::Instance();
  TutorialStep* step = manager ? manager->CurrentStep() : nullptr;
  if (!step) return;
  // Hidden before the skip, so a button shown again as a result of it isn't hidden afterwards.
  if (_inactiveAfterClick) Hide();
  step->Skip();
}

}  // namespace Sorvani::Tutorial
