/*
 * Shows a hand that either taps at one point or glides through several. Both ways wait out a delay
 * and then use Begin to clear what the last show left behind. They share _newest: when a wait
 * reports false, the show throws TaskCancelled to its caller. Only a tap can follow a marker.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialHand.h"

#include "engine/tween/Tween.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Tutorial {

using namespace engine;
using Orvo::UI::AnchoredPointAt;
using Orvo::UI::ScreenPointOf;

DESCRIBE(TutorialHand) {
  FIELDS(_rTrans, _lstObjCircles, _animator);
}

void TutorialHand::OnInstanceWake() {
  Owner()->SetActive(false);
}

Task<> TutorialHand::ShowTouch(TouchParam p, float delaySecond) {
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) throw TaskCancelled();
  Begin(p.ScreenPoint, p.EulerAngleZ, p.LocalScale, true, p.ShowCircle);
  // Must come after Begin, which clears the marker.
  _marker = p.Marker;
}

void TutorialHand::OnLateUpdate() {
  if (_marker) _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, ScreenPointOf(_marker)));
}

Task<> TutorialHand::ShowMove(MoveParam p, float delaySecond) {
  // Returns before _newest.Begin, so a path too short to glide leaves a running show undisturbed.
  if (p.LstPoints.size() < 2) co_return;
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) throw TaskCancelled();
  const MovePoint& first = p.LstPoints[0];
  Begin(first.ScreenPoint, first.EulerAngleZ, first.LocalScale, false, false);
  for (size_t i = 1; i < p.LstPoints.size(); ++i) {
    // Each leg takes DurSecond: four points at 0.5 make three legs, 1.5 seconds after the delay.
    AnchorMoveTo(_rTrans, AnchoredPointAt(_rTrans, p.LstPoints[i].ScreenPoint), p.DurSecond);
    if (!co_await _newest.Wait(p.DurSecond)) throw TaskCancelled();
  }
}

void TutorialHand::Begin(Vector2 screenPoint, float degrees, Vector2 scale, bool taps, bool circles) {
  // A glide still running would pull the hand away from the position set below.
  Tweens::Kill(_rTrans);
  _marker = nullptr;
  SceneObject* hand = _rTrans->Owner();
  hand->SetLocalRotation(degrees);
  hand->SetLocalScale({scale.x, scale.y, 1});
  Owner()->SetActive(true);
  // Circles begin together with the finger's tap.
  for (const Ref<SceneObject>& circle : _lstObjCircles) {
    if (!circle) continue;
    // Off and on again, so a circle that was already active starts anew.
    circle->SetActive(false);
    circle->SetActive(circles);
  }
  if (_animator && taps) _animator->Player().Play("tap", true);
  if (_animator && !taps) _animator->Player().Stop();
  _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, screenPoint));
}

void TutorialHand::Hide() {
  // Without this, a show still in its delay would bring the hand back.
  _newest.Cancel();
  Tweens::Kill(_rTrans);
  Owner()->SetActive(false);
}

}  // namespace Sorvani::Tutorial
