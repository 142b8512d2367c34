/*
 * Passes requests for popups on to the UIManager under the names made from PopupName. Opening does
 * nothing for None or while there is no manager.
 */
#include "game/Runtime/UI/Popups.h"

#include "frameworks/ui/UIPopup/UIManager.h"

namespace Quillora {

// The enumerator's own name is the key, as in "RewardPet", so renaming one changes which popup is
// found.
std::string PopupNameExtensions::ToConfigName(PopupName name) {
  return name == PopupName::None ? std::string() : engine::EnumName(name);
}

namespace UI {

using Orvo::UI::UIManager;
using Orvo::UI::UIPopup;
using PopupNameExtensions::ToConfigName;

void ShowPopup(PopupName name, std::any param) {
  if (name != PopupName::None && UIManager::Instance()) {
    UIManager::ShowPopup(ToConfigName(name), std::move(param));
  }
}

void OpenFromScreen(PopupName name, std::any param) {
  if (name != PopupName::None && UIManager::Instance()) {
    UIManager::OpenFromScreen(ToConfigName(name), std::move(param));
  }
}

UIPopup* FindVisiblePopup(PopupName name) {
  return UIManager::GetVisiblePopup(ToConfigName(name));
}

UIPopup* FindPopup(PopupName name) {
  // Without a manager the answer is null, the same as for no popup.
  const UIManager* manager = UIManager::Instance();
  return manager ? manager->GetPopup(ToConfigName(name)) : nullptr;
}

}  // namespace UI

}  // namespace Quillora
