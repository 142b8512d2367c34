#include "frameworks/ui/Tutorial/Basic/TutorialHand.h"

#include "engine/tween/Tween.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialHand) {
  FIELDS(_rTrans, _lstObjCircles, _animator);
}

void TutorialHand::OnInstanceWake() {
  Owner()->SetActive(false);
}

Task<> TutorialHand::ShowTouch(TouchParam p, float delaySecond) {
  _cancelSource.Cancel();
  _cancelSource = {};
  if (delaySecond > 0) co_await Delay(delaySecond, _cancelSource.GetToken());
  Begin(p.ScreenPoint, p.EulerAngleZ, p.LocalScale, true, p.ShowCircle);
}

Task<> TutorialHand::ShowMove(MoveParam p, float delaySecond) {
  if (p.LstPoints.size() < 2) co_return;
  _cancelSource.Cancel();
  _cancelSource = {};
  CancellationSource::Token token = _cancelSource.GetToken();
  if (delaySecond > 0) co_await Delay(delaySecond, token);
  const MovePoint& first = p.LstPoints[0];
  Begin(first.ScreenPoint, first.EulerAngleZ, first.LocalScale, false, false);
  for (size_t i = 1; i < p.LstPoints.size(); ++i) {
    AnchorMoveTo(_rTrans, Orvo::UI::AnchoredPointAt(_rTrans, p.LstPoints[i].ScreenPoint), p.DurSecond);
    co_await Delay(p.DurSecond, token);
  }
}

void TutorialHand::Begin(Vector2 screenPoint, float degrees, Vector2 scale, bool taps, bool circles) {
  Tweens::Kill(_rTrans);
  SceneObject* hand = _rTrans->Owner();
  hand->SetLocalRotation(degrees);
  hand->SetLocalScale({scale.x, scale.y, 1});
  Owner()->SetActive(true);
  // Circles begin together with the finger's tap.
  for (const Ref<SceneObject>& circle : _lstObjCircles) {
    if (!circle) continue;
    circle->SetActive(false);
    circle->SetActive(circles);
  }
  if (_animator && taps) _animator->Player().Play("tap", true);
  if (_animator && !taps) _animator->Player().Stop();
  _rTrans->SetAnchoredPosition(Orvo::UI::AnchoredPointAt(_rTrans, screenPoint));
}

void TutorialHand::Hide() {
  _cancelSource.Cancel();
  Tweens::Kill(_rTrans);
  Owner()->SetActive(false);
}

}  // namespace Sorvani::Tutorial
