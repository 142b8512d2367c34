/*
 * Heals a unit by its own recovery stats whenever enough time has gathered.
 */
#include "TDFramework/Damage/HealthOT.h"

#include "TDFramework/Units/Unit.h"

namespace TD {

void HealthOT::UpdateDt(float dt) {
  double amount = By->GetHPRecoveryPerTick();
  if (amount <= 0) return;
  _timeInterval += dt;
  if (_timeInterval < By->GetHPRecoveryInterval()) return;
  // Time beyond the interval is dropped, so one call heals at most once.
  _timeInterval = 0;
  By->Heal({amount, By->Stat().HPRecover.Effect});
}

}  // namespace TD
