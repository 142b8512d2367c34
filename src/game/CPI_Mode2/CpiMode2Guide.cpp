#include "game/CPI_Mode2/CpiMode2Guide.h"

#include <cmath>

#include "TDFramework/Units/Unit.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "game/CPI_Mode2/CpiMode2CraftPresenter.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"

namespace Quillora::CpiMode2 {

using engine::Input;
using engine::Vector2;

DESCRIBE(CpiMode2Guide) {
  FIELDS(_controller, _presenter, _battleManager, _calls, _hand, _placeAtButton, _placeAtCards, _way, _ring,
         _ringSprite, _ringNearSprite);
}

void CpiMode2Guide::OnStart() {
  _controller->OnRunStateChanged.Add(this, &CpiMode2Guide::ShowCall);
  ShowCall(_controller->RunState());
}

void CpiMode2Guide::ShowCall(CpiMode2RunState state) {
  auto shown = static_cast<std::size_t>(state);
  for (const engine::Ref<engine::SceneObject>& call : _calls) call->SetActive(false);
  if (shown < _calls.size()) _calls[shown]->SetActive(true);
}

void CpiMode2Guide::OnLateUpdate() {
  if (_hand) MoveHand();
  if (_ring) ShowRing();
  ShowWay();
}

void CpiMode2Guide::MoveHand() {
  const engine::RectTransform* sheet = _hand->Owner()->Parent()->GetRect();
  const engine::Canvas* canvas = engine::Canvas::Of(_hand->Owner());
  Vector2 target = _presenter->AreCraftOptionsVisible() ? _placeAtCards : _placeAtButton, finger;
  const bool isTouching =
      Input::IsMouseDown() && sheet->ScreenToLocal(Input::MousePosition(), canvas->WorldCamera(), finger);
  if (isTouching) target = finger;
  const float haste = isTouching ? 40 : 9;
  const float part = 1 - std::exp(-haste * engine::Time::RealDelta());
  _hand->SetAnchoredPosition(engine::Lerp(_hand->AnchoredPosition(), target, part));
}

void CpiMode2Guide::ShowWay() {
  constexpr float period = 1.1f, distance = 0.16f;  // seconds
  const bool isShown = _presenter->AreCraftOptionsVisible() && !Input::IsMouseDown();
  float time = static_cast<float>(std::fmod(engine::Time::RealNow(), period));
  for (const engine::Ref<engine::Graphic>& step : _way) {
    const float age = std::fmod(time + period, period) / period;
    if (step) step->SetAlpha(isShown ? 1 - 0.8f * age : 0);
    time -= distance;
  }
}

void CpiMode2Guide::ShowRing() {
  const TD::Unit* wizard = _battleManager->MainUnit();
  _ring->SetEnabled(wizard && _presenter->AreCraftOptionsVisible());
  if (!wizard) return;
  _ring->Owner()->SetPosition(wizard->Owner()->Position());
  const bool isNear = Input::IsMouseDown() && _presenter->IsOnMainCharacter(Input::MousePosition());
  _ring->SetSprite(isNear ? _ringNearSprite : _ringSprite);
}

}  // namespace Quillora::CpiMode2
