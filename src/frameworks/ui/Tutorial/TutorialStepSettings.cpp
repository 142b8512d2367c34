#include "frameworks/ui/Tutorial/TutorialStepSettings.h"

#include "engine/ui/Fades.h"
#include "frameworks/ui/ScreenPlace.h"
#include "frameworks/ui/TextEffects.h"
#include "frameworks/ui/Tutorial/TutorialHand.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialAutoNextSetting) {
  FIELDS(_tutStep, Milisecond);
}
DESCRIBE(TutorialButtonSetting) {
  FIELDS(_step, _btn);
}
DESCRIBE(TutorialSkipSetting) {
  FIELDS(_skip, _alignment, _anchorPos, _milisecondDelay, _inactiveAfterClick);
}
DESCRIBE(TutorialOnOffObjectSetting) {
  FIELDS(_lstObjs, _delaySecond, _isHide);
}
DESCRIBE(TutorialOverlaySetting) {
  FIELDS(_alpha, _raycastTarget, _delaySecond, _hideWhenNextStep);
}
DESCRIBE(TutorialFocusMaskSetting) {
  FIELDS(_rTransPoint, _shape, _scale, _delaySecond, _hideWhenNextStep);
}
DESCRIBE(TutorialFadeSetting) {
  FIELDS(_canvasGroup, _from, _to, _delay, _duration, _loops, _instant, _isHide, _isHideInstant);
}
DESCRIBE(TutorialTipSetting) {
  FIELDS(_rTransPoint, _delaySecond, _message, _useLocalization, _hideWhenNextStep);
}
DESCRIBE(TutorialDoTextSetting) {
  FIELDS(_txt, _talkSpeed, _delay, _loops);
}
DESCRIBE(TutorialDialogueSetting) {
  FIELDS(_dialogue, _lstMessages, OnComplete, OnSkip);
}
DESCRIBE(TutorialHandTouchSetting) {
  FIELDS(_rTransPoint, _showCircle, _delaySecond);
}
DESCRIBE(TutorialHandMoveSetting) {
  FIELDS(_lstPoints, _delaySecond, _durSecond, _isLoop);
}

namespace {

constexpr float ShortestSeconds = 1.3f;

void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const Ref<SceneObject>& object : objects) {
    if (object) object->SetActive(active);
  }
}

}  // namespace

Task<> TutorialAutoNextSetting::Show() {
  Waiting();
  co_return;
}

Task<> TutorialAutoNextSetting::Waiting() {
  if (Milisecond <= 0) co_return;
  co_await Seconds(Milisecond / 1000.0);
  if (Owner()->IsActive() && _tutStep) _tutStep->Next();
}

void TutorialButtonSetting::OnWake() {
  if (_btn) _btn->OnClick.Add(this, &TutorialButtonSetting::OnClick);
  if (!_step) return;
  _step->OnStateChange.Add(this, &TutorialButtonSetting::OnStateChange);
  OnStateChange(_step->State());  // a step is showing before its settings wake
}

void TutorialButtonSetting::OnClick() {
  _btn->SetInteractable(false);
}

void TutorialButtonSetting::OnStateChange(TutorialStepState state) {
  if (!_btn) return;
  if (state == TutorialStepState::Showing) _btn->SetInteractable(false);
  if (state == TutorialStepState::Shown) _btn->SetInteractable(true);
}

Task<> TutorialSkipSetting::Show() {
  if (_skip) _skip->Show(_alignment, _anchorPos, _milisecondDelay, _inactiveAfterClick);
  co_return;
}

Task<> TutorialSkipSetting::Hide() {
  if (_skip) _skip->Hide();
  co_return;
}

Task<> TutorialOnOffObjectSetting::Show() {
  Waiting();
  co_return;
}

Task<> TutorialOnOffObjectSetting::Hide() {
  if (!_isHide) co_return;
  _newest.Cancel();
  SetAllActive(_lstObjs, false);
}

Task<> TutorialOnOffObjectSetting::Waiting() {
  _newest.Begin();
  SetAllActive(_lstObjs, false);
  if (co_await _newest.Wait(_delaySecond)) SetAllActive(_lstObjs, true);
}

Task<> TutorialOverlaySetting::Show() {
  auto* overlay = TutorialOverlay::Instance();
  if (overlay) co_await overlay->Show({static_cast<float>(_alpha) / 255, _raycastTarget}, _delaySecond);
}

Task<> TutorialOverlaySetting::Hide() {
  auto* overlay = TutorialOverlay::Instance();
  if (overlay && _hideWhenNextStep) co_await overlay->Hide();
}

Task<> TutorialFocusMaskSetting::Show() {
  auto* mask = Utils::UIFocusMaskController::Instance();
  if (!mask || !_rTransPoint) co_return;
  co_await mask->Show({Orvo::UI::ScreenPointOf(_rTransPoint), _scale.XY(), _shape}, _delaySecond);
}

Task<> TutorialFocusMaskSetting::Hide() {
  auto* mask = Utils::UIFocusMaskController::Instance();
  if (mask && _hideWhenNextStep) co_await mask->Hide();
}

Task<> TutorialFadeSetting::Show() {
  if (!_canvasGroup) co_return;
  _tweener.Kill();
  _canvasGroup->SetAlpha(_from);
  if (_instant) {
    if (_delay > 0) co_await Delay(_delay);
    _canvasGroup->SetAlpha(1);
    co_return;
  }
  _tweener = FadeTo(_canvasGroup, _to, _duration).SetDelay(_delay).SetLoops(_loops);
  co_await Delay(_duration + _delay);
}

Task<> TutorialFadeSetting::Hide() {
  if (!_canvasGroup) co_return;
  _tweener.Kill();
  if (!_isHide) co_return;
  if (_isHideInstant) {
    _canvasGroup->SetAlpha(0);
  } else {
    _tweener = FadeTo(_canvasGroup, 0, _duration);
  }
  co_await Delay(_duration);
}

void TutorialFadeSetting::OnDisable() {
  _tweener.Kill();
}

Task<> TutorialTipSetting::Show() {
  auto* tip = TutorialTip::Instance();
  if (!tip || !_rTransPoint) co_return;
  co_await tip->Show({Orvo::UI::ScreenPointOf(_rTransPoint), _rTransPoint->Owner()->LocalScale().x, _message,
                      _useLocalization, _rTransPoint},
                     _delaySecond);
}

Task<> TutorialTipSetting::Hide() {
  auto* tip = TutorialTip::Instance();
  if (tip && _hideWhenNextStep) co_await tip->Hide(false);
}

Task<> TutorialDoTextSetting::Show() {
  if (!_txt) co_return;
  _tweener.Kill();
  _tweener = Utils::TypeText(_txt, _txt->Text(), _talkSpeed, ShortestSeconds);
  _tweener.SetDelay(_delay).SetLoops(_loops);
}

void TutorialDoTextSetting::OnDisable() {
  _tweener.Kill();
}

Task<> TutorialHandTouchSetting::Show() {
  auto* hand = TutorialHand::Instance();
  if (!hand || !_rTransPoint) co_return;
  const SceneObject* marker = _rTransPoint->Owner();
  co_await hand->ShowTouch({Orvo::UI::ScreenPointOf(_rTransPoint), marker->LocalRotation(),
                            marker->LocalScale().XY(), _showCircle, _rTransPoint},
                           _delaySecond);
}

Task<> TutorialHandTouchSetting::Hide() {
  if (auto* hand = TutorialHand::Instance()) hand->Hide();
  co_return;
}

Task<> TutorialHandMoveSetting::Show() {
  auto* hand = TutorialHand::Instance();
  if (!hand) co_return;
  TutorialHand::MoveParam param{{}, _durSecond, _isLoop};
  for (const Ref<RectTransform>& marker : _lstPoints) {
    if (!marker) continue;
    const SceneObject* object = marker->Owner();
    param.LstPoints.push_back(
        {Orvo::UI::ScreenPointOf(marker), object->LocalRotation(), object->LocalScale().XY()});
  }
  co_await hand->ShowMove(std::move(param), static_cast<float>(_delaySecond));
}

Task<> TutorialHandMoveSetting::Hide() {
  if (auto* hand = TutorialHand::Instance()) hand->Hide();
  co_return;
}

}  // namespace Sorvani::Tutorial
