/*
 * Places the tutorial's hand and speech bubble on the screen and keeps them on a marker if they
 * are given one. Each show first waits out its delay through _newest, and a false result means
 * that a newer call has taken over, so the older one must touch nothing more. The hand then throws
 * TaskCancelled, while the bubble just returns. Tweens do the gliding and fading, and the tasks
 * wait for as long as these last.
 */
#include "frameworks/ui/Tutorial/TutorialHand.h"

#include "engine/base/ProcessState.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/ui/UIHelpers.h"

namespace Sorvani::Tutorial {

using namespace engine;
using Orvo::UI::AnchoredPointAt;
using Orvo::UI::ScreenPointOf;

DESCRIBE(TutorialHand) {
  FIELDS(_rTrans, _lstObjCircles, _animator);
}
DESCRIBE(TutorialTip) {
  FIELDS(_rTrans, _txtTip, _canvasGroup, _durSecond);
}

namespace {

TutorialTip::LocalizedFunc& Localizer() {
  static TutorialTip::LocalizedFunc localizer;
  static const ProcessState reset([] { localizer = nullptr; });
  return localizer;
}

}  // namespace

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
  // Computed anew at each late update, so the hand keeps up with a marker that moves.
  if (_marker) _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, ScreenPointOf(_marker)));
}

Task<> TutorialHand::ShowMove(MoveParam p, float delaySecond) {
  // A path needs two points. With fewer, this returns before _newest.Begin, so a show that is
  // running goes on.
  if (p.LstPoints.size() < 2) co_return;
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) throw TaskCancelled();
  const MovePoint& first = p.LstPoints[0];
  Begin(first.ScreenPoint, first.EulerAngleZ, first.LocalScale, false, false);
  // Each leg takes DurSecond, however long it is: three points at 0.5 take 1 second in all.
  for (size_t i = 1; i < p.LstPoints.size(); ++i) {
    AnchorMoveTo(_rTrans, AnchoredPointAt(_rTrans, p.LstPoints[i].ScreenPoint), p.DurSecond);
    if (!co_await _newest.Wait(p.DurSecond)) throw TaskCancelled();
  }
}

void TutorialHand::Begin(Vector2 screenPoint, float degrees, Vector2 scale, bool taps, bool circles) {
  // A glide left over from an earlier path would go on moving the hand, and an old marker would
  // pull it away.
  Tweens::Kill(_rTrans);
  _marker = nullptr;
  SceneObject* hand = _rTrans->Owner();
  hand->SetLocalRotation(degrees);
  hand->SetLocalScale({scale.x, scale.y, 1});
  Owner()->SetActive(true);

  // Circles begin together with the finger's tap.
  for (const Ref<SceneObject>& circle : _lstObjCircles) {
    if (!circle) continue;
    // Off first, so that a circle which is already active starts again.
    circle->SetActive(false);
    circle->SetActive(circles);
  }

  if (_animator && taps) _animator->Player().Play("tap", true);
  if (_animator && !taps) _animator->Player().Stop();
  _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, screenPoint));
}

void TutorialHand::Hide() {
  // Ends a show that is still in its delay, which would otherwise bring the hand back.
  _newest.Cancel();
  Tweens::Kill(_rTrans);
  Owner()->SetActive(false);
}

void TutorialTip::RegisterLocalizer(LocalizedFunc localizer) {
  Localizer() = std::move(localizer);
}

std::string TutorialTip::GetMessage(const Param& p) {
  if (!p.UseLocalization) return p.Message;
  // Without a localizer, a key gives an empty text, not the key itself.
  return Localizer() ? Localizer()(p.Message) : std::string();
}

void TutorialTip::OnInstanceWake() {
  Owner()->SetActive(false);
  // From 0, so that the first show fades in.
  _canvasGroup->SetAlpha(0);
}

Task<> TutorialTip::Show(Param p, float delaySecond) {
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) co_return;
  Tweens::Kill(_canvasGroup);
  Owner()->SetActive(true);
  _txtTip->SetText(GetMessage(p));
  _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, p.ScreenPoint));
  _rTrans->Owner()->SetLocalScale({p.FlipX, 1, 1});
  // The text is mirrored a second time: -1 times -1 is 1, so it reads normally.
  _txtTip->Owner()->SetLocalScale({p.FlipX, 1, 1});
  _marker = p.Marker;
  FadeTo(_canvasGroup, 1, _durSecond);
  co_await _newest.Wait(_durSecond);
}

void TutorialTip::OnLateUpdate() {
  if (_marker) _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, ScreenPointOf(_marker)));
}

Task<> TutorialTip::Hide(bool instant) {
  _newest.Begin();
  Tweens::Kill(_canvasGroup);
  // Only an instant hide switches the object off; a fade leaves it active at alpha 0.
  if (instant) {
    _canvasGroup->SetAlpha(0);
    Owner()->SetActive(false);
    co_return;
  }
  FadeTo(_canvasGroup, 0, _durSecond);
  co_await _newest.Wait(_durSecond);
}

}  // namespace Sorvani::Tutorial
