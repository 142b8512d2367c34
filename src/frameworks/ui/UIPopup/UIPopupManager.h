#pragma once

#include <any>
#include <string>
#include <vector>

#include "frameworks/ui/UIPopup/UIMessageBox.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "frameworks/ui/UIPopup/UIPopupController.h"
#include "frameworks/ui/UIPopup/UIPopupDatabase.h"

namespace Orvo::UI {

// Makes each popup when it is first shown, keeps it, puts it above the others and knows which ones are to be
// seen. Screens call it through UIManager.
class UIPopupManager : public engine::Component {
  COMPONENT(UIPopupManager)
public:
  // With the popup's name, after each wish to show or hide one.
  engine::Event<const std::string&> OnShowPopup, OnHidePopup;

  // A popup that is hiding is shown as soon as it is hidden. An unknown name is logged and thrown.
  void ShowPopup(const std::string& popupName, std::any ps);
  void HidePopup(const std::string& name, bool instantHide);
  // Those that are fully shown.
  void HideAllPopups(bool instantHide);
  void DestroyAllPopups();  // a moment later
  void ShowMessageDialog(std::string title, std::string message, UIMessageBox::MessageBoxType style,
                         UIMessageBox::OnMessageBoxAction callback);

  // None if it was never shown, or is gone.
  UIPopup* GetPopup(std::string_view popupName) const;
  UIPopupController* GetPopupController(std::string_view popupName) const;

  // Popups count as visible from the end of their show to the end of their hide. The newest stands last.
  const std::vector<engine::Ref<UIPopup>>& VisiblePopups() const { return _visiblePopups; }
  UIPopup* GetTopVisiblePopup() const;
  UIPopup* GetVisiblePopup(std::string_view popupName) const;
  void AddVisiblePopup(UIPopup* popup);
  void RemoveVisiblePopup(UIPopup* popup);
  void RemoveNullsFromVisiblePopups();
  void RemoveHiddenFromVisiblePopups();

  // Each kind has a container of its own, one above the other; the newest is the last in its.
  engine::SceneObject* ContainerOf(const UIPopupController* controller) const;
  // What the back key would close: the popup on top of all others, if it may.
  UIPopup* GetTopPopup() const;

  // A popup that destroys itself is made anew when it is shown again.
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

  UIPopupDatabase database;
  engine::Ref<engine::SceneObject> screensContainer, popupsContainer, alwaysOnTopContainer;
  std::vector<Entry> _popups;  // in the order of their first making
  std::vector<engine::Ref<UIPopup>> _visiblePopups;
};

}  // namespace Orvo::UI
