/*
 * Keeps objects on screen in step with whether their feature is open, and plays the popup that
 * presents a newly opened one. Each FeatureUnlockingObject enters itself in
 * FeatureLockingManager's list when it starts and leaves it when destroyed. The popup searches
 * that same list to find where its icon must fly. The popup runs from OnShowing through OnShown
 * and the unlock tap to the closing flight, and _isAnimPlaying keeps taps out while a step is
 * still moving.
 */
#include "hexgame/UI/UIFeatures.h"

#include "engine/base/Log.h"
#include "engine/time/Wait.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "engine/ui/Graphic.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/FeatureLockingManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"

namespace Tarnholm {

using namespace engine;

DESCRIBE(FeatureUnlockingObject) {
  FIELDS(Feature, Method, UnlockOneTime, OnUnlockEvent, _lstObjTarget, _lstObjDisable, _imgTarget, _sprLocked,
         _sprUnLocked, _btnTarget);
}
DESCRIBE(UIFeatureIcon) {
  FIELDS(_icon, _tmpName);
}
DESCRIBE(UIFeatureRewardPopup) {
  BASE(UIPopup);
  FIELDS(_iconFeature, _imgFeature, _iconLock, _otherUICanvas, _tmpDesc, _fxGlow, _fxGlowLoop, _unlock);
  METHODS(OnUnlockClick);
}

namespace {
// Exists only for its initializer, which hooks the popup into RewardWindows before any reward is
// shown; the awaited task ends when the popup has hidden.
const bool showsFeature = [] {
  RewardWindows::ShowFeature = [](const ConfigFeatureRewardRecord& feature) -> Task<> {
    co_await Orvo::UI::UIManager::ShowPopupWaitToHide(EnumName(PopupName::FeatureReward),
                                                      UIFeatureRewardPopup::Param{&feature});
  };
  return true;
}();
}  // namespace

void FeatureUnlockingObject::OnStart() {
  FeatureLockingManager::AddObject(this);
  ApplyChange();
}

void FeatureUnlockingObject::OnDestroy() {
  FeatureLockingManager::RemoveObject(this);
}

// Safe to call again at any time after a change of the feature's state, as it looks the state up
// anew.
void FeatureUnlockingObject::ApplyChange() {
  if (FeatureLockingManager::UnlockFeature(Feature)) {
    Unlocked();
  } else {
    Locked();
  }
}

void FeatureUnlockingObject::Unlocked() {
  // With UnlockOneTime set, the first opening is the last one acted on; without it, each
  // ApplyChange on an open feature raises OnUnlockEvent again.
  if (_hasUnlocked) return;
  Show(true);
  OnUnlockEvent();
  _hasUnlocked = UnlockOneTime;
}

void FeatureUnlockingObject::Locked() {
  Show(false);
}

// Hide switches only the two object lists, NoInteractable only the button, and IconLock does both
// and swaps the sprite as well.
void FeatureUnlockingObject::Show(bool unlocked) {
  if (Method == LockMethod::IconLock && _imgTarget) {
    _imgTarget->SetSprite(unlocked ? _sprUnLocked : _sprLocked);
    _imgTarget->SetNativeSize();
  }
  if (Method != LockMethod::Hide && _btnTarget) _btnTarget->SetInteractable(unlocked);
  if (Method == LockMethod::NoInteractable) return;
  for (const auto& object : _lstObjTarget) {
    if (object) object->SetActive(unlocked);
  }
  for (const auto& object : _lstObjDisable) {
    if (object) object->SetActive(!unlocked);
  }
}

void UIFeatureIcon::Setup(const std::string& id) {
  const ConfigFeatureRewardRecord* row = ConfigManager::FeatureReward->GetById(id);
  ShowIcon(_icon, row ? row->IconName : "");
  if (_tmpName && row) _tmpName->SetText(row->Name);
}

void UIFeatureRewardPopup::OnShowing() {
  UIPopup::OnShowing();
  if (auto* param = ParameterAs<Param>()) _param = *param;
  if (!_param.FeatureReward) return Hide(true);
  _iconFeature->Setup(_param.FeatureReward->Id);
  _tmpDesc->SetText(_param.FeatureReward->Name + " Unlocked!");
  // An earlier showing leaves the icon at its place in the menu, small, coloured and without its
  // lock, so all of that is set back here.
  _otherUICanvas->SetAlpha(0);
  _otherUICanvas->SetInteractable(false);
  _imgFeature->SetGrey(1);
  _iconLock->SetAlpha(1);
  _iconLock->Owner()->SetLocalScale(1);
  for (SceneObject* object : {_fxGlow.Get(), _fxGlowLoop.Get(), _unlock.Get()}) object->SetActive(false);
  _iconFeature->GetRect()->SetAnchoredPosition({});
  _iconFeature->Owner()->SetLocalScale(0);
}

void UIFeatureRewardPopup::OnShown() {
  UIPopup::OnShown();
  _isAnimPlaying = true;
  // The unlock button appears only after the icon has grown to full size, when taps begin to
  // count.
  ScaleTo(_iconFeature->Owner(), 1, 0.3f).SetEase(Ease::OutBack).OnComplete(this, [this] {
    _isAnimPlaying = false;
    _unlock->SetActive(true);
  });
  ScaleTo(_iconLock->Owner(), 1.1f, 1).SetEase(Ease::InQuint).SetLoops(-1, LoopType::Yoyo);
}

void UIFeatureRewardPopup::OnUnlockClick() {
  if (std::exchange(_isAnimPlaying, true)) return;
  SceneObject* lock = _iconLock->Owner();
  // The lock's pulse loops without end, so it must be killed before the shake; the scale is then
  // set to 1 because the pulse may have stopped anywhere up to 1.1.
  Tweens::Kill(lock);
  lock->SetLocalScale(1);
  _unlock->SetActive(false);

  Sequence unlock;
  unlock.Append(ShakeRotation(lock, 1, 100, 10, 100));
  unlock.AppendCallback(this, [this] {
    _fxGlow->SetActive(true);
    _fxGlowLoop->SetActive(true);
  });
  unlock.Append(engine::FadeTo(_iconLock.Get(), 0, 0.1f));
  unlock.Append(TweenTo(
      this, [this] { return _imgFeature->Grey(); }, [this](float grey) { _imgFeature->SetGrey(grey); }, 0,
      0.2f));
  unlock.Append(engine::FadeTo(_otherUICanvas.Get(), 1, 0.3f));
  // Taps count again only from here, after the shake, the fading lock, the returning colour and
  // the rest of the window have played in turn.
  unlock.OnComplete(this, [this] {
    _isAnimPlaying = false;
    _otherUICanvas->SetInteractable(true);
    _fxGlow->SetActive(false);
  });
}

void UIFeatureRewardPopup::OnCloseClick() {
  // The flag stays true through the flight, so a second tap can't start another one; the next
  // showing clears it.
  if (!std::exchange(_isAnimPlaying, true)) FlyToItsPlace();
}

Task<> UIFeatureRewardPopup::FlyToItsPlace() {
  SceneObject* icon = _iconFeature->Owner();
  _fxGlowLoop->SetActive(false);
  _unlock->SetActive(false);
  engine::FadeTo(_otherUICanvas.Get(), 0, 0.3f);
  JumpTo(icon, GetFeaturePosition(), 0.5f, 1, 0.7f);
  Sequence size;
  size.Append(ScaleTo(icon, 1.12f, 0.12f).SetEase(Ease::OutQuad));
  size.Append(ScaleTo(icon, 0.4f, 0.6f).SetEase(Ease::InOutQuad));
  // Outlasts the change of size, which takes 0.12 + 0.6 = 0.72 seconds, so the window closes only
  // after the icon has shrunk.
  co_await Delay(0.8f);
  UIPopup::OnCloseClick();  // once: taps count again when it is shown the next time
}

// The first listed object of the same feature gives the target; if there is none, an error is
// logged and the icon flies to the zero position.
Vector3 UIFeatureRewardPopup::GetFeaturePosition() const {
  for (const FeatureUnlockingObject* object : FeatureLockingManager::LstObjs()) {
    if (object->Feature == _param.FeatureReward->Feature) return object->Owner()->Position();
  }
  Log::Error("Not found feature object: " + EnumName(_param.FeatureReward->Feature), this);
  return {};
}

}  // namespace Tarnholm
