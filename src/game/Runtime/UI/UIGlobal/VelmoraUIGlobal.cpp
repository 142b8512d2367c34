#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora {

using namespace engine;

DESCRIBE(VelmoraUIGlobal) {
  FIELDS(CurrencyBurstFlyEffect, ObjCurrencyContainer, ObjCurrencyGold, ObjCurrencyGem, _uiMainMenu);
}

void VelmoraUIGlobal::OnInstanceWake() {
  if (ObjCurrencyContainer) ObjCurrencyContainer->SetActive(false);
}

}  // namespace Quillora
