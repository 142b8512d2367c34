#pragma once

#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIGlobal/UIGlobalAnimation.h"

namespace Sorvani::UI {

// The settings of all open screens, the newest on top; the HUD follows the top one. It outlives scenes.
class UIGlobalAnimationSettingManager : public Orvo::Singleton<UIGlobalAnimationSettingManager> {
public:
  // On top, also if it was there already.
  void Add(const SettingRef& settingInfo);
  // Below the last one lies an empty setting, with which everything is hidden.
  void Remove(const SettingRef& settingInfo);
  static SettingRef CreateDefaultSetting() { return std::make_shared<SettingInfo>(); }
  void Log() const;  // the names, as an error

private:
  std::vector<SettingRef> _lstSettings;
};

// Tells the HUD what its screen wants to see of it.
class UIGlobalAnimationSetting : public engine::Component {
  COMPONENT(UIGlobalAnimationSetting)
public:
  const SettingRef& Info() const { return _info; }
  void Show();
  void Hide();

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

private:
  SettingRef _info;
  bool _showOnAwake = false, _hideOnDestroy = false;
  bool _showOnEnable = false, _hideOnDisable = false;
};

}  // namespace Sorvani::UI
