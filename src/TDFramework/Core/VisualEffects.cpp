/*
 * Times the pictures of a battle. A PassingEffect counts from Play to its duration and then gives
 * itself back, each subclass to its own pool. A UnitEffectObject only counts: IsExpired tells when
 * its time is over, and Delete must be called to remove it.
 */
#include "TDFramework/Core/VisualEffects.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Rig.h"

namespace TD {

DESCRIBE(TDEffect) {
  FIELDS(effects, UnitEffectId, Duration, Permanent, AnimEffectId, AnimTimeScale, VisualEffectId);
}
DESCRIBE(PassingEffect) {
  BASE(TDObject);
  FIELDS(_id, _duration);
}
DESCRIBE(VisualEffectObject) {
  BASE(PassingEffect);
}
DESCRIBE(UIEffectObject) {
  BASE(PassingEffect);
}
DESCRIBE(UnitEffectObject) {
  FIELDS(_id);
}
DESCRIBE(HPShieldEffectObject) {
  BASE(UnitEffectObject);
}

void PassingEffect::Play() {
  _timer = 0;
  SetRunning(true);
}

void PassingEffect::UpdateDt(float dt) {
  if (!IsRunning()) return;
  _timer += dt;
  if (_timer < _duration) return;
  SetRunning(false);
  if (TDObjectManager* manager = TDObjectManager::Instance()) GiveBack(*manager);
}

void VisualEffectObject::GiveBack(TDObjectManager& manager) {
  manager.ReturnVisualEffect(this);
}

void UIEffectObject::GiveBack(TDObjectManager& manager) {
  manager.ReturnUIEffect(this);
}

void UnitEffectObject::SetOwnerUnit(Unit* owner) {
  _ownerUnit = owner;
}

// The id given here replaces the template's, and Delete goes by it.
void UnitEffectObject::Setup(TextId id, float duration, bool permanent) {
  _id = id;
  _timer = 0;
  _duration = duration;
  _permanent = permanent;
  _isRunning = true;
}

void UnitEffectObject::UpdateDt(float dt) {
  // The time of a permanent effect stands still.
  if (_isRunning && !_permanent) _timer += dt;
}

void UnitEffectObject::Delete() {
  _isRunning = false;
  TDObjectManager* manager = TDObjectManager::Instance();
  // A blank id leads to no pool, so the whole object is destroyed instead.
  if (manager && !_id.IsBlank()) {
    manager->ReturnUnitEffect(this);
  } else {
    engine::Destroy(Owner());
  }
}

// The shield comes first: even a permanent effect expires when it is used up or the owner is gone.
bool HPShieldEffectObject::IsExpired() const {
  return !OwnerUnit() || OwnerUnit()->GetHPShield() <= 0 || UnitEffectObject::IsExpired();
}

}  // namespace TD
