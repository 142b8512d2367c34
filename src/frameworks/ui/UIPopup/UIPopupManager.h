#pragma once

#include <any>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIPopup/UIMessageBox.h"
#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Orvo::UI {

class UIPopupManager;

enum class AfterHideBehaviour { Disable, Destroy };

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
  bool FadeContent = true;  // else only its overlay fades, if that has a canvas group
  float FightHeard = 0.4f;  // how loud a battle behind it still is
  UIAnimationBehavior ShowBehavior{Animation::AnimationType::Show};
  UIAnimationBehavior HideBehavior{Animation::AnimationType::Hide};

  UIPopup* Popup() const;
  // The manager that made the popup, else that of the scene; none if there is neither.
  UIPopupManager* PopupManager() const;
  void Initialize(UIPopupManager* popupManager) { _popupManager = popupManager; }

  bool IsHidding() const;
  void Show(std::any param);
  void Hide(bool instantHide);
  void DoDestroy();

private:
  engine::Ref<UIPopupManager> _popupManager;
};

struct UIPopupLink {
  std::string name;      // exact
  std::string Template;  // the name of a template

  DESCRIBED(UIPopupLink)
};

// Which popups there are: those that are listed (the first of a name wins), and every template under its own
// name. They lie in templates/popups.
struct UIPopupDatabase {
  std::vector<UIPopupLink> database;

  // The template for this popup; none if it isn't there.
  const engine::SceneObject* Find(const std::string& name) const;
  DESCRIBED(UIPopupDatabase)
};

// Makes each popup when it is first shown, keeps it, puts it above the others and knows which ones are to be
// seen. Screens call it through UIManager.
class UIPopupManager : public engine::Component {
  COMPONENT(UIPopupManager)
public:
  // Called after each request to show or hide a popup, with its name.
  engine::Event<const std::string&> OnShowPopup, OnHidePopup;

  // A popup that is hiding is shown as soon as it is hidden. An unknown name is logged and thrown.
  void ShowPopup(const std::string& popupName, std::any ps);
  void HidePopup(const std::string& name, bool instantHide);
  // Hides all popups that are fully shown. One that is still appearing stays.
  void HideAllPopups(bool instantHide);
  void DestroyAllPopups();  // not at once but a moment later
  void ShowMessageDialog(std::string title, std::string message, UIMessageBox::MessageBoxType style,
                         UIMessageBox::OnMessageBoxAction callback);

  // None if the popup was never shown, or is gone.
  UIPopup* GetPopup(std::string_view popupName) const;
  UIPopupController* GetPopupController(std::string_view popupName) const;

  // Popups count as visible from the end of their show to the end of their hide. The newest stands last.
  const std::vector<engine::Ref<UIPopup>>& VisiblePopups() const { return _visiblePopups; }
  UIPopup* GetTopVisiblePopup() const;
  UIPopup* GetVisiblePopup(std::string_view popupName) const;
  UIPopup* GetComingPopup() const;  // the newest that is about to appear; may be none
  void AddVisiblePopup(UIPopup* popup);
  void RemoveVisiblePopup(UIPopup* popup);
  void RemoveNullsFromVisiblePopups();
  void RemoveHiddenFromVisiblePopups();

  // Screens, normal popups and those always on top have a container each. The newest popup is its last child.
  engine::SceneObject* ContainerOf(const UIPopupController* controller) const;
  // The popup on top of all others that isn't about to go: what the back key would close, if it may.
  UIPopup* GetTopPopup() const;

  // For a popup that destroys itself: it is made anew when it is shown again.
  void Forget(const UIPopupController* controller);

protected:
  void OnUpdate() override;

private:
  struct Entry {
    std::string Name;
    engine::Ref<UIPopupController> Controller;
  };
  UIPopupController* GetPopupFromCacheOrCreate(const std::string& popupName, std::any ps);
  UIPopupController* CreateDefaultPopup(const std::string& name);
  engine::Routine WaitToShow(engine::Ref<UIPopupController> controller, std::string popupName, std::any ps);
  void WaitDestroyAllDialog();
  void QuietFight();

  UIPopupDatabase database;
  engine::Ref<engine::SceneObject> screensContainer, popupsContainer, alwaysOnTopContainer;
  std::vector<Entry> _popups;  // in the order of their first making
  std::vector<engine::Ref<UIPopup>> _visiblePopups;
  engine::TapGuard _backGuard;
};

}  // namespace Orvo::UI
