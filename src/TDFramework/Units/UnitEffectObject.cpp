/*
 * Times a picture attached to a unit: Setup starts the clock, UpdateDt moves it on unless the
 * picture is permanent, and Delete stops it and hands the object back to the manager.
 */
#include "TDFramework/Units/UnitEffectObject.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(UnitEffectObject) {
  FIELDS(_id);
}
DESCRIBE(HPShieldEffectObject) {
  BASE(UnitEffectObject);
}

void UnitEffectObject::SetOwnerUnit(Unit* owner) {
  _ownerUnit = owner;
}

void UnitEffectObject::Setup(TextId id, float duration, bool permanent) {
  _id = id;
  _timer = 0;
  _duration = duration;
  _permanent = permanent;
  _isRunning = true;
}

void UnitEffectObject::UpdateDt(float dt) {
  if (_isRunning && !_permanent) _timer += dt;
}

void UnitEffectObject::Delete() {
  _isRunning = false;
  TDObjectManager* manager = TDObjectManager::Instance();
  // The id is also the pool's, so an object without one can't go back and is destroyed, as it is
  // when there is no manager.
  if (manager && !_id.IsBlank()) {
    manager->ReturnUnitEffect(this);
  } else {
    engine::Destroy(Owner());
  }
}

// Looks at the unit's whole shield, so even a permanent one ends when that is used up or the unit
// is gone.
bool HPShieldEffectObject::IsExpired() const {
  return !OwnerUnit() || OwnerUnit()->GetHPShield() <= 0 || UnitEffectObject::IsExpired();
}

}  // namespace TD
