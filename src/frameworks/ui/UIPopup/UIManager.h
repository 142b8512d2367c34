#pragma once

#include "engine/graphics/Camera.h"
#include "engine/time/Task.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIAlert.h"
#include "frameworks/ui/UIPopup/UIPopupManager.h"

namespace Orvo::UI {

// The front door for everything that opens on top of the game:
//
//   UIManager::ShowPopup("EggInfo", EggInfoParam{egg});
//   UIManager::ShowAlert("Unlock at Battle 2-10.", AlertType::Error);  // answers a tap
//   UIManager::Tell({.Text = "The dungeons are open!"});               // waits for its turn
//   UIManager::ShowMessage("Confirm", "Sell it?", UIMessageBox::MessageBoxType::Yes_No, answer);
//
// One stands in each scene.
class UIManager : public ManualSingletonMono<UIManager> {
  COMPONENT(UIManager)
public:
  engine::Ref<engine::Camera> UICamera;  // none where the interface lies on the screen itself
  bool showDebugLog = true;

  // The popup by its template's name, with whatever it wants to know. It appears in the next frame; one that
  // is shown already only gets the parameter.
  static void ShowPopup(const std::string& popupName, std::any param = {});
  // For the buttons of a screen. Does nothing if another popup is about to open, so that two never lie on top
  // of each other.
  static void OpenFromScreen(const std::string& popupName, std::any param = {});
  // For scenes, where UIManager and every popup answer to "ShowPopup(EggInfo)" and "OpenFromScreen(EggInfo)".
  static void ShowPopupByName(engine::Component*, const engine::Argument& popupName);
  static void OpenFromScreenByName(engine::Component*, const engine::Argument& popupName);
  // Completes once the popup is hidden again, or gone.
  static engine::Task<> ShowPopupWaitToHide(std::string popupName, std::any param = {});
  // Only popups whose show has ended count as visible.
  static UIPopup* GetVisiblePopup(std::string_view popupName);
  static UIPopup* GetTopVisiblePopup();
  static UIPopup* GetComingPopup();  // asked for, and not yet all there
  static int GetVisiblePopupCount();
  static void HideAllPopups(bool instantHide);
  static void DestroyAllPopups();

  // A line that rises and fades: what a tap has done, or why it did nothing. Within 1.5 s of the last one it
  // is dropped.
  static void ShowAlert(const std::string& message, AlertType type,
                        const engine::Sprite* customIcon = nullptr);
  static void ShowAlertMessage(const std::string& message, AlertType type,
                               const engine::Sprite* customIcon = nullptr);
  // Shows a message that the player hasn't asked for, when its turn comes. Completes when it has been shown;
  // at once where there is no interface.
  static engine::Task<> Tell(Message message);
  static bool IsQuiet();  // nothing is told or waits for its turn
  // A question; the callback answers whether the box may close:
  //   ShowMessage("Confirm", "Sell it?", type, {this, [this](auto answer) { return Sell(answer); }});
  static void ShowMessage(std::string title, std::string message, UIMessageBox::MessageBoxType type,
                          UIMessageBox::OnMessageBoxAction callback);

  // None if it was never shown.
  UIPopup* GetPopup(std::string_view popupName) const;
  UIPopupManager* PopupManager() const { return _popupManager; }

protected:
  void OnInstanceWake() override;
  void OnStart() override;

private:
  engine::Routine TellOfSavedGame();

  engine::Ref<UIAlertManager> _alertManager;
  engine::Ref<UIAlertEffectManager> _alertEffectManager;
  engine::Ref<UIMessages> _messages;
  engine::Ref<UIPopupManager> _popupManager;
};

}  // namespace Orvo::UI
