/*
 * Shows a speech bubble at a point of the screen and fades it through its canvas group. Show waits
 * out the delay, then sets text, place and mirroring before the fade starts; from then on a
 * marker, if given, moves the bubble in each late update. Messages may pass through one localizer
 * shared by all tips.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialTip.h"

#include "engine/base/ProcessState.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Tutorial {

using namespace engine;
using Orvo::UI::AnchoredPointAt;
using Orvo::UI::ScreenPointOf;

DESCRIBE(TutorialTip) {
  FIELDS(_rTrans, _txtTip, _canvasGroup, _durSecond);
}

namespace {
// Created on first use, so a localizer can be registered before there is a tip.
TutorialTip::LocalizedFunc& Localizer() {
  static TutorialTip::LocalizedFunc localizer;
  static const ProcessState reset([] { localizer = nullptr; });
  return localizer;
}
}  // namespace

void TutorialTip::RegisterLocalizer(LocalizedFunc localizer) {
  Localizer() = std::move(localizer);
}

std::string TutorialTip::GetMessage(const Param& p) {
  if (!p.UseLocalization) return p.Message;
  // With no localizer the text is empty; the key itself is not shown.
  return Localizer() ? Localizer()(p.Message) : std::string();
}

void TutorialTip::OnInstanceWake() {
  Owner()->SetActive(false);
  _canvasGroup->SetAlpha(0);
}

Task<> TutorialTip::Show(Param p, float delaySecond) {
  _newest.Begin();
  // A show overtaken in its delay ends before it touches the newer one's text.
  if (!co_await _newest.Wait(delaySecond)) co_return;
  Tweens::Kill(_canvasGroup);
  Owner()->SetActive(true);
  _txtTip->SetText(GetMessage(p));
  _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, p.ScreenPoint));
  _rTrans->Owner()->SetLocalScale({p.FlipX, 1, 1});
  // Mirrored a second time: -1 for the bubble times -1 for the text gives 1, so the letters read
  // normally.
  _txtTip->Owner()->SetLocalScale({p.FlipX, 1, 1});
  // Set on each show, so a tip without a marker stops following the last one.
  _marker = p.Marker;
  FadeTo(_canvasGroup, 1, _durSecond);
  co_await _newest.Wait(_durSecond);
}

void TutorialTip::OnLateUpdate() {
  if (_marker) _rTrans->SetAnchoredPosition(AnchoredPointAt(_rTrans, ScreenPointOf(_marker)));
}

Task<> TutorialTip::Hide(bool instant) {
  _newest.Begin();
  // A fade-in still running would work against the fade-out or the instant zero below.
  Tweens::Kill(_canvasGroup);
  if (instant) {
    _canvasGroup->SetAlpha(0);
    Owner()->SetActive(false);
    co_return;
  }
  FadeTo(_canvasGroup, 0, _durSecond);
  co_await _newest.Wait(_durSecond);
}

}  // namespace Sorvani::Tutorial
