/*
 * Lets scene components ask for a HUD layout. The component passes its setting to a shared
 * manager, by call or at the lifecycle moments that its flags choose; the manager keeps the
 * settings in order, newest last, and forwards changes to the HUD if there is one.
 */
#include "frameworks/ui/UIGlobal/UIGlobalAnimationSetting.h"

#include "engine/base/Log.h"
#include "frameworks/ui/UIGlobal/UIGlobal.h"

namespace Sorvani::UI {

DESCRIBE(UIGlobalAnimationSetting) {
  FIELDS(_info, _showOnAwake, _hideOnDestroy, _showOnEnable, _hideOnDisable);
  METHODS(Show, Hide);
}

namespace {
UIGlobalAnimation* Hud() {
  UIGlobal* global = UIGlobal::Instance();
  return global ? global->AnimComp() : nullptr;
}
UIGlobalAnimationSettingManager& Settings() {
  return UIGlobalAnimationSettingManager::Instance();
}
}  // namespace

void UIGlobalAnimationSettingManager::Add(const SettingRef& settingInfo) {
  if (!settingInfo) return;
  // Adding a setting again moves it to the end, so the list holds each one once.
  std::erase(_lstSettings, settingInfo);
  _lstSettings.push_back(settingInfo);
  if (UIGlobalAnimation* hud = Hud()) hud->AddSetting(settingInfo);
}

void UIGlobalAnimationSettingManager::Remove(const SettingRef& settingInfo) {
  if (!settingInfo || _lstSettings.empty()) return;
  SettingRef top = _lstSettings.back();
  if (std::erase(_lstSettings, settingInfo) == 0) return;
  if (_lstSettings.empty()) {
    // The successor reaches the HUD before the old setting is taken out below, so the HUD doesn't
    // fall back to an empty one in between.
    Add(CreateDefaultSetting());
  } else if (UIGlobalAnimation* hud = _lstSettings.back() != top ? Hud() : nullptr) {
    hud->AddSetting(_lstSettings.back());
  }
  if (UIGlobalAnimation* hud = Hud()) hud->RemoveSetting(settingInfo);
}

void UIGlobalAnimationSettingManager::Log() const {
  std::string names;
  for (const SettingRef& setting : _lstSettings) names += setting->Name + "->";
  engine::Log::Error(names);
}

void UIGlobalAnimationSetting::Show() {
  // An empty setting names no element, so showing it hides the whole HUD.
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
  if (_showOnAwake) Settings().Add(_info);
}
void UIGlobalAnimationSetting::OnEnable() {
  if (_showOnEnable) Settings().Add(_info);
}
void UIGlobalAnimationSetting::OnDisable() {
  if (_hideOnDisable) Settings().Remove(_info);
}
void UIGlobalAnimationSetting::OnDestroy() {
  if (_hideOnDestroy) Settings().Remove(_info);
}

}  // namespace Sorvani::UI
