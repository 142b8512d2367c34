#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/time/Task.h"
#include "engine/ui/Canvas.h"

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
// Two settings are the same only if they are one.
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
  // Whatever the others want.
  void ForceShowSetting(const SettingRef& info);
  const std::vector<engine::Ref<UIGlobalAnimationItem>>& LstItems() const { return _lstItems; }

private:
  engine::Task<> Setup(SettingRef setting);

  std::vector<engine::Ref<UIGlobalAnimationItem>> _lstItems;
  engine::Ref<engine::Canvas> _raycaster;  // deaf while elements move

  std::vector<SettingRef> _lstVisibleSetting;
};

}  // namespace Sorvani::UI
