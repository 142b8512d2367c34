#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

#include "frameworks/ui/UIPopup/UIManager.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

DESCRIBE(VelmoraUIGlobal) {
  FIELDS(CurrencyBurstFlyEffect, ObjCurrencyContainer, ObjCurrencyGold, _uiMainMenu);
}

void VelmoraUIGlobal::OnInstanceWake() {
  if (ObjCurrencyContainer) ObjCurrencyContainer->SetActive(false);
  UIManager* manager = UIManager::Instance();
  if (!manager || !manager->PopupManager()) return;
  manager->PopupManager()->OnShowPopup.Add(this, &VelmoraUIGlobal::PlaceAbove);
}

// It stands among the popups, which come to the front as they are shown.
void VelmoraUIGlobal::PlaceAbove(const std::string& popupName) {
  if (!_uiMainMenu || !_uiMainMenu->OpensScreen(popupName)) return;
  Orvo::UI::UIPopup* screen = UIManager::Instance()->GetPopup(popupName);
  if (!screen || screen->Owner()->Parent() != Owner()->Parent()) return;
  const int place = screen->OrderInParent();
  Owner()->SetSiblingIndex(Owner()->SiblingIndex() < place ? place : place + 1);
}

}  // namespace Quillora
