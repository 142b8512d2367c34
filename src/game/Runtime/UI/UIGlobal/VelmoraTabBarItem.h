#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/UITab/UIQDTab.h"
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLockingManager.h"

namespace Quillora {

class VelmoraTabBarGlobalManager;

enum class TabBarState { None, MainGameplay, Dungeons, Pet };
DESCRIBED_ENUM(TabBarState)

// One tab of the bar at the lower edge, and the screen that it opens.
class VelmoraTabBarItem : public engine::Component {
  COMPONENT(VelmoraTabBarItem)
public:
  TabBarState State() const { return _tabState; }
  void OnBtnClick();
  bool IsScreenShown() const;
  void Active();    // marks the tab and shows its screen
  void InActive();  // hides the screen, also one that is only just coming
  // Of the screen; empty for none.
  std::string ResolvePopupName() const;
  void SetNotificationVisible(bool visible);  // the red dot

protected:
  void OnWake() override;

private:
  bool TryShowLockedFeatureAlert() const;
  Orvo::UI::UIPopup* FindScreen() const;  // none if it was never asked for

  TabBarState _tabState = TabBarState::None;
  engine::Ref<VelmoraTabBarGlobalManager> _uiManager;
  engine::Ref<Orvo::UI::UIQDTab> _uiTab;
  PopupName _popupName = PopupName::None;
  std::string _customPopupName;                       // where _popupName is None
  engine::Ref<engine::SceneObject> _objNotification;  // none: the child "BG/Noti" or "Noti"
};

}  // namespace Quillora
