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
  _cancelSource.Cancel();
  _cancelSource = {};
  if (milisecondDelay > 0) {
    co_await Wait{Wait::For::GameTime, milisecondDelay / 1000.0, {}, _cancelSource.GetToken()};
  }
  Owner()->SetActive(true);
}

void TutorialSkip::Hide() {
  _cancelSource.Cancel();
  Owner()->SetActive(false);
}

void TutorialSkip::OnButtonClick() {
  auto* manager = TutorialManager::Instance();
  TutorialStep* step = manager ? manager->CurrentStep() : nullptr;
  if (!step) return;
  if (_inactiveAfterClick) Hide();
  step->Skip();
}

}  // namespace Sorvani::Tutorial
