#pragma once

#include <any>

#include "frameworks/ui/UIAnimation/UIAnimationBehavior.h"

namespace Orvo::UI {

class UIPopup;
class UIPopupManager;

enum class AfterHideBehaviour { Disable, Destroy };
DESCRIBED_ENUM(AfterHideBehaviour)

// The settings of the popup on the same object.
class UIPopupController : public engine::Component {
  COMPONENT(UIPopupController)
public:
  UI::AfterHideBehaviour AfterHideBehaviour = UI::AfterHideBehaviour::Disable;
  bool AlwaysOnTop = false;             // above all normal popups
  bool IsScreen = false;                // a tab's own screen, below all popups and the frame around it
  bool DeactiveObjectWhenHide = false;  // else only its canvas is switched off
  bool ShowOverlay = true;
  bool CloseByClickOutside = true;
  bool CloseByBackButton = true;
  bool DestroyOnLoadScene = true;
  bool FadeContent = true;
  UIAnimationBehavior ShowBehavior{Animation::AnimationType::Show};
  UIAnimationBehavior HideBehavior{Animation::AnimationType::Hide};

  UIPopup* Popup() const;
  // That of the scene for a popup that no manager made; none without one.
  UIPopupManager* PopupManager() const;
  void Initialize(UIPopupManager* popupManager) { _popupManager = popupManager; }

  bool IsHidding() const;
  void Show(std::any param);
  void Hide(bool instantHide);
  void DoDestroy();

private:
  engine::Ref<UIPopupManager> _popupManager;
};

}  // namespace Orvo::UI
