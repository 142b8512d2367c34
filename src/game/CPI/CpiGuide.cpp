/*
 * Shows viewers where to drag and how the run stands. The trail lays its children along a curve
 * once per Lead call and then only changes their brightness. The guide listens to the controller's
 * run state to switch between the calls, and moves the hand late in each frame, towards the touch
 * or else the cards or the button.
 */
#include "game/CPI/CpiGuide.h"

#include <algorithm>
#include <cmath>

#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"

namespace Quillora::Cpi {

using engine::Input;
using engine::Lerp;
using engine::Vector2;

DESCRIBE(StepTrail) {
  FIELDS(_bend, _from, _to, _grow, _secondsPerRound, _restAlpha);
}
DESCRIBE(CpiGuide) {
  FIELDS(_controller, _calls, _hand, _button, _cards, _besideButton, _besideCards);
}

void StepTrail::Lead(engine::Vector3 from, engine::Vector3 to) {
  const Vector2 start = Owner()->ToLocal(from).XY(), end = Owner()->ToLocal(to).XY(), way = end - start;
  // Control point of a quadratic curve, set off at a right angle to the way. From (0, 0) to (100,
  // 0) with a bend of 0.25 it is (50, -25), and the curve itself passes through (50, -12.5).
  const Vector2 middle = Lerp(start, end, 0.5f) + Vector2{way.y, -way.x} * _bend;
  // At least 1, so a single step doesn't divide by zero.
  const int last = std::max(Owner()->ChildCount() - 1, 1);
  for (int i = 0; i < Owner()->ChildCount(); ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(last), at = Lerp(_from, _to, part);
    engine::SceneObject* step = Owner()->Child(i);
    step->SetLocalPosition(Lerp(Lerp(start, middle, at), Lerp(middle, end, at), at));
    step->SetLocalScale(Lerp(1.0f, _grow, part));
  }
  Owner()->SetActive(true);
}

void StepTrail::OnUpdate() {
  const double round = engine::Time::RealNow() / std::max(_secondsPerRound, 0.01f);
  const float count = static_cast<float>(Owner()->ChildCount());
  for (int i = 0; i < Owner()->ChildCount(); ++i) {
    // Bright at its turn, and fading until the next.
    const double since = round - static_cast<float>(i) / count;
    const float light = static_cast<float>(1 - (since - std::floor(since)));
    if (auto* step = Owner()->Child(i)->GetComponent<engine::Graphic>())
      step->SetAlpha(Lerp(_restAlpha, 1.0f, light));
  }
}

void CpiGuide::OnStart() {
  if (!_controller) return;
  _controller->OnRunStateChanged.Add(this, &CpiGuide::ShowCall);
  // The event tells only of changes, so the present state is fetched once.
  ShowCall(_controller->RunState());
}

void CpiGuide::ShowCall(CpiRunState state) {
  const auto shown = static_cast<std::size_t>(state);
  for (const engine::Ref<engine::SceneObject>& call : _calls) {
    if (call) call->SetActive(false);
  }
  // The state's number is the index; a short list or an empty entry shows no call.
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
  // Exponential approach, independent of the frame rate: at 60 frames a second the hand covers
  // about 14% of the remaining way per frame at rest, and 49% while touching.
  const float part = 1 - std::exp(-haste * engine::Time::RealDelta());
  _hand->SetAnchoredPosition(engine::Lerp(_hand->AnchoredPosition(), target, part));
}

}  // namespace Quillora::Cpi
