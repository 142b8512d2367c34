#include "game/CPI/CpiGuide.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "frameworks/ui/UIAnimation/UIAction.h"

namespace Quillora::Cpi {

using engine::Input;
using engine::Vector2;

DESCRIBE(CpiGuide) {
  FIELDS(_controller, _calls, _hand, _button, _cards, _besideButton, _besideCards);
}

void CpiGuide::OnStart() {
  if (!_controller) return;
  _controller->OnRunStateChanged.Add(this, &CpiGuide::ShowCall);
  ShowCall(_controller->RunState());
}

void CpiGuide::ShowCall(CpiRunState state) {
  const auto shown = static_cast<std::size_t>(state);
  for (const engine::Ref<engine::SceneObject>& call : _calls) {
    if (call) call->SetActive(false);
  }
  if (shown < _calls.size() && _calls[shown]) _calls[shown]->SetActive(true);
  if (state == CpiRunState::CompletedPaused) Orvo::UI::PlaySFX("sfx_victory");
  if (state == CpiRunState::FailedPaused) Orvo::UI::PlaySFX("sfx_lose");
}

void CpiGuide::OnLateUpdate() {
  if (!_controller || !_hand || !_button) return;
  const bool areCardsOut = _cards && _cards->IsActiveInHierarchy(), isTouching = Input::IsMouseDown();
  const bool isWanted =
      _controller->IsRunning() && (areCardsOut || isTouching || _controller->CanStartCraft());
  _hand->Owner()->SetActive(isWanted);
  if (!isWanted) return;
  _hand->Owner()->SetSiblingIndex(_hand->Owner()->Parent()->ChildCount());  // over what it drags

  const engine::RectTransform* sheet = _hand->Owner()->Parent()->GetRect();
  const engine::Canvas* canvas = engine::Canvas::Of(_hand->Owner());
  const engine::SceneObject* next = areCardsOut ? _cards : _button;
  Vector2 target =
      sheet->Owner()->ToLocal(next->Position()).XY() + (areCardsOut ? _besideCards : _besideButton);
  if (isTouching) sheet->ScreenToLocal(Input::MousePosition(), canvas->WorldCamera(), target);
  const float haste = isTouching ? 40 : 9;
  const float part = 1 - std::exp(-haste * engine::Time::RealDelta());
  _hand->SetAnchoredPosition(engine::Lerp(_hand->AnchoredPosition(), target, part));
}

}  // namespace Quillora::Cpi
