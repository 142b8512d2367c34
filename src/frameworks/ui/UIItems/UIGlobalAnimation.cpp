/*
 * Keeps the HUD in line with the screens that are open. A UIGlobalAnimationSetting hands its
 * setting to the manager, which orders the settings and passes changes to the HUD, if there is
 * one. The HUD then sends each element to its shown or hidden place. Settings are matched by
 * address, so a screen has to remove the same object that it added.
 */
#include "frameworks/ui/UIItems/UIGlobalAnimation.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/RectTransformExtensions.h"

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(SettingItemInfo) {
  FIELDS(Name, Enable, UseCustom, Anchor, AnchorPos);
}
DESCRIBE(SettingInfo) {
  FIELDS(Name, LstItems);
}
DESCRIBE(UIGlobalAnimation) {
  FIELDS(_lstItems, _raycaster, Lock);
}
DESCRIBE(UIGlobalAnimationItem) {
  FIELDS(_name, _canvas, _rTransCanvasRoot, _rTrans, _originalAnchor, _diablePos, _enablePos, _durationSecond,
         _delaySecond, _ease, _easeOverShoot, _hideDurationSecond, _hideDelaySecond, _hideEase,
         _hideEaseOverShoot, _onShown, _onHidden);
}
DESCRIBE(UIGlobalAnimationSetting) {
  FIELDS(_info, _showOnAwake, _hideOnDestroy, _showOnEnable, _hideOnDisable);
  METHODS(Show, Hide);
}
DESCRIBE(UIGlobal) {
  FIELDS(_animComp, _jumpComp, _flyupComp, _scaleUpComp, _flyMultiComp);
}

namespace {

// Null while there is no UIGlobal; the manager then just keeps its list.
UIGlobalAnimation* Hud() {
  UIGlobal* global = UIGlobal::Instance();
  return global ? global->AnimComp() : nullptr;
}
UIGlobalAnimationSettingManager& Settings() {
  return UIGlobalAnimationSettingManager::Instance();
}

}  // namespace

void UIGlobalAnimation::AddSetting(const SettingRef& info) {
  if (!info) return;
  // A setting that is listed already keeps its place here, but is shown all the same.
  if (std::find(_lstVisibleSetting.begin(), _lstVisibleSetting.end(), info) == _lstVisibleSetting.end()) {
    _lstVisibleSetting.push_back(info);
  }
  Setup(info);
}

void UIGlobalAnimation::RemoveSetting(const SettingRef& info) {
  auto found = std::find(_lstVisibleSetting.begin(), _lstVisibleSetting.end(), info);
  if (found == _lstVisibleSetting.end()) return;
  // Taking away the last setting goes back to the one before it, or to an empty one that hides the
  // elements. Taking away another starts no transition.
  if (found + 1 == _lstVisibleSetting.end()) {
    Setup(found == _lstVisibleSetting.begin() ? std::make_shared<SettingInfo>() : *(found - 1));
  }
  std::erase(_lstVisibleSetting, info);  // listeners may have changed the list
}

void UIGlobalAnimation::ForceShowSetting(const SettingRef& info) {
  Setup(info);
}

// AddSetting and the others don't wait for this task, so it holds the setting by value rather than
// rely on their reference. While Lock is set, CurrentInfo stays as it is and OnSetup isn't raised.
Task<> UIGlobalAnimation::Setup(SettingRef setting) {
  if (Lock || !setting) co_return;
  CurrentInfo = setting;
  if (_raycaster) _raycaster->SetTakesPointer(false);

  std::vector<Task<>> moves;
  for (const Ref<UIGlobalAnimationItem>& item : _lstItems) {
    if (!item) continue;
    auto wish = std::find_if(setting->LstItems.begin(), setting->LstItems.end(),
                             [&](const SettingItemInfo& info) { return info.Name == item->Name(); });
    bool show = wish != setting->LstItems.end() && wish->Enable;
    moves.push_back(show ? item->Show(*wish) : item->Hide(false));
  }

  try {
    co_await WhenAll(std::move(moves));
  } catch (const TaskCancelled&) {  // an element went away; the HUD must not stay deaf
  }
  if (_raycaster) _raycaster->SetTakesPointer(true);
  // A newer transition may have begun during the wait; listeners then get its setting, not this
  // one's.
  OnSetup(CurrentInfo);
}

void UIGlobalAnimationItem::OnWake() {
  if (!_canvas) _canvas = GetComponent<Canvas>();
  if (!_rTrans) _rTrans = GetRect();
}

bool UIGlobalAnimationItem::IsAt(Vector2 place) const {
  // The length is squared, so this means closer than 0.00001 units.
  return (_rTrans->AnchoredPosition() - place).LengthSquared() < 1e-10f;
}

// Turns a place measured from the wished corner into one measured from the element's own anchor.
// If the root is 1000 wide, the own anchor is at the centre (0.5) and the wish is the left edge
// (0), an AnchorPos.x of 20 becomes 20 + (0 - 0.5) * 1000 = -480. Without a root AnchorPos is
// returned as it is.
Vector2 UIGlobalAnimationItem::CalculatePosition(const SettingItemInfo& setting) const {
  Vector2 way = Orvo::RectTransformUtils::GetAnchorMinMaxByCorner(setting.Anchor) -
                Orvo::RectTransformUtils::GetAnchorMinMaxByCorner(_originalAnchor);
  return setting.AnchorPos + way * (_rTransCanvasRoot ? _rTransCanvasRoot->Size() : Vector2());
}

Task<> UIGlobalAnimationItem::Show(SettingItemInfo setting) {
  // Hide leaves the canvas undrawn, so it is drawn before the slide and not just at its end.
  if (_canvas) _canvas->SetDrawn(true);
  // A Hide that is still under way would pull the element back.
  Tweens::Kill(_rTrans);
  Vector2 place = setting.UseCustom ? CalculatePosition(setting) : _enablePos;
  if (IsAt(place)) co_return;
  AnchorMoveTo(_rTrans, place, _durationSecond)
      .SetDelay(_delaySecond)
      .SetEase(_ease, _easeOverShoot)
      .OnComplete(this, [this] {
        if (_canvas) _canvas->SetDrawn(true);
        _onShown();
      });
  // Waits for the time and not for the tween, so the task doesn't depend on a slide that a later
  // call may kill.
  co_await Delay(_durationSecond + _delaySecond);
}

Task<> UIGlobalAnimationItem::Hide(bool instant) {
  Tweens::Kill(_rTrans);
  if (IsAt(_diablePos)) co_return;
  if (instant) {
    _rTrans->SetAnchoredPosition(_diablePos);
    if (_canvas) _canvas->SetDrawn(false);
  } else {
    AnchorMoveTo(_rTrans, _diablePos, _hideDurationSecond)
        .SetDelay(_hideDelaySecond)
        .SetEase(_hideEase, _hideEaseOverShoot)
        .OnComplete(this, [this] {
          if (_canvas) _canvas->SetDrawn(false);
          _onHidden();
        });
  }
  co_await Delay(_hideDurationSecond + _hideDelaySecond);
}

void UIGlobalAnimationSettingManager::Add(const SettingRef& settingInfo) {
  if (!settingInfo) return;
  std::erase(_lstSettings, settingInfo);
  _lstSettings.push_back(settingInfo);
  if (UIGlobalAnimation* hud = Hud()) hud->AddSetting(settingInfo);
}

void UIGlobalAnimationSettingManager::Remove(const SettingRef& settingInfo) {
  if (!settingInfo || _lstSettings.empty()) return;
  SettingRef top = _lstSettings.back();
  if (std::erase(_lstSettings, settingInfo) == 0) return;
  if (_lstSettings.empty()) {
    // The empty setting stays in the list, below whatever is added later.
    Add(CreateDefaultSetting());
  } else if (UIGlobalAnimation* hud = _lstSettings.back() != top ? Hud() : nullptr) {
    hud->AddSetting(_lstSettings.back());
  }
  // Comes after the HUD got its new setting. An empty one just added then lies above the removed
  // one in the HUD's list, so no second transition starts.
  if (UIGlobalAnimation* hud = Hud()) hud->RemoveSetting(settingInfo);
}

void UIGlobalAnimationSettingManager::Log() const {
  std::string names;
  for (const SettingRef& setting : _lstSettings) names += setting->Name + "->";
  engine::Log::Error(names);
}

void UIGlobalAnimationSetting::Show() {
  // Kept in _info, so that Hide later removes this same object.
  if (!_info) _info = std::make_shared<SettingInfo>();
  _info->Name = Name();
  Settings().Add(_info);
}

void UIGlobalAnimationSetting::Hide() {
  if (!_info) return;
  _info->Name = Name();
  Settings().Remove(_info);
}

void UIGlobalAnimationSetting::OnWake() {
  // Makes no setting where there is none, unlike Show; Add ignores null.
  if (_showOnAwake) Settings().Add(_info);
}
void UIGlobalAnimationSetting::OnEnable() {
  if (_showOnEnable) Settings().Add(_info);
}
void UIGlobalAnimationSetting::OnDisable() {
  if (_hideOnDisable) Settings().Remove(_info);
}
void UIGlobalAnimationSetting::OnDestroy() {
  // If OnDisable has removed the setting already, Remove doesn't find it and leaves the HUD alone.
  if (_hideOnDestroy) Settings().Remove(_info);
}

}  // namespace Sorvani::UI
