#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneEvent.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIItems/UIItemAnimation.h"

// The HUD: what each screen wants of it, and how it comes and goes.

namespace Sorvani::UI {

class UIGlobalAnimationItem;

// What a screen wants of one element of the HUD.
struct SettingItemInfo {
  std::string Name;  // exact
  bool Enable = false;
  bool UseCustom = false;  // shown at AnchorPos from that corner of the screen
  engine::AnchorCorner Anchor = engine::AnchorCorner::UpperLeft;
  engine::Vector2 AnchorPos;

  DESCRIBED(SettingItemInfo)
};

// What a screen wants of the HUD. Elements that it doesn't name are hidden.
struct SettingInfo {
  std::string Name;
  std::vector<SettingItemInfo> LstItems;

  DESCRIBED(SettingInfo)
};
// Settings are compared by their address, not by their content.
using SettingRef = std::shared_ptr<SettingInfo>;

// Slides the elements of the HUD in and out as the newest setting says. Screens reach it through
// UIGlobalAnimationSetting.
class UIGlobalAnimation : public engine::Component {
  COMPONENT(UIGlobalAnimation)
public:
  engine::Event<SettingRef> OnSetup;  // after each transition
  bool Lock = false;                  // refuses transitions
  SettingRef CurrentInfo;

  void AddSetting(const SettingRef& info);
  void RemoveSetting(const SettingRef& info);
  // Shows this setting, whatever other screens want.
  void ForceShowSetting(const SettingRef& info);
  const std::vector<engine::Ref<UIGlobalAnimationItem>>& LstItems() const { return _lstItems; }

private:
  engine::Task<> Setup(SettingRef setting);

  std::vector<engine::Ref<UIGlobalAnimationItem>> _lstItems;
  engine::Ref<engine::Canvas> _raycaster;  // deaf while elements move

  std::vector<SettingRef> _lstVisibleSetting;
};

// An element of the HUD, with its place on the screen and one outside it.
class UIGlobalAnimationItem : public engine::Component {
  COMPONENT(UIGlobalAnimationItem)
public:
  const std::string& Name() const { return _name; }
  // They complete when the element has arrived; at once if it is there.
  engine::Task<> Show(SettingItemInfo setting = {});
  engine::Task<> Hide(bool instant);
  engine::Vector2 CalculatePosition(const SettingItemInfo& setting) const;

protected:
  void OnWake() override;

private:
  bool IsAt(engine::Vector2 place) const;

  std::string _name;
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::RectTransform> _rTransCanvasRoot, _rTrans;
  engine::AnchorCorner _originalAnchor = engine::AnchorCorner::MiddleCenter;  // _rTrans's own
  engine::Vector2 _diablePos, _enablePos;
  float _durationSecond = 0.5f, _delaySecond = 0;
  engine::Ease _ease = engine::Ease::OutBack;
  float _easeOverShoot = 1;
  float _hideDurationSecond = 0.5f, _hideDelaySecond = 0;
  engine::Ease _hideEase = engine::Ease::InBack;
  float _hideEaseOverShoot = 1;
  engine::SceneEvent _onShown, _onHidden;
};

// The settings of all open screens, the newest on top; the HUD follows the top one. It outlives scenes.
class UIGlobalAnimationSettingManager : public Orvo::Singleton<UIGlobalAnimationSettingManager> {
public:
  // Puts the setting on top, even if it is in the list already.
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

// Where screens find the animations that they share: the HUD's and those of rewards.
class UIGlobal : public Orvo::ManualSingletonMono<UIGlobal> {
  COMPONENT(UIGlobal)
public:
  UIGlobalAnimation* AnimComp() const { return _animComp; }
  UIGlobalDoJump* JumpComp() const { return _jumpComp; }
  UIGlobalFlyup* FlyupComp() const { return _flyupComp; }
  UIGlobalScaleUp* ScaleUpComp() const { return _scaleUpComp; }
  UIGlobalFlyMulti* FlyMultiComp() const { return _flyMultiComp; }

private:
  engine::Ref<UIGlobalAnimation> _animComp;
  engine::Ref<UIGlobalDoJump> _jumpComp;
  engine::Ref<UIGlobalFlyup> _flyupComp;
  engine::Ref<UIGlobalScaleUp> _scaleUpComp;
  engine::Ref<UIGlobalFlyMulti> _flyMultiComp;
};

}  // namespace Sorvani::UI
