#include "TDFramework/Core/TDResourceManager.h"

#include "TDFramework/Core/VisualEffectObject.h"
#include "TDFramework/Damage/DamageNumber.h"
#include "TDFramework/Damage/Explosion.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Units/UnitEffectObject.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/scene/Scenes.h"

namespace TD {

DESCRIBE(TDResourceManager) {
  FIELDS(_damageNumber);
}
DESCRIBE(TemplateResourceManager) {
  BASE(TDResourceManager);
}

void TDResourceManager::SetDamageNumber(DamageNumber* original) {
  _damageNumber = original;
}

namespace {
template <class T>
T* FindTemplate(TextId id) {
  return engine::Templates::Exists(id.Text()) ? engine::Templates::Find<T>(id.Text()) : nullptr;
}
}  // namespace

Unit* TemplateResourceManager::GetUnit(TextId id) {
  return FindTemplate<Unit>(id);
}
UnitEffectObject* TemplateResourceManager::GetUnitEffectObject(TextId id) {
  return FindTemplate<UnitEffectObject>(id);
}
VisualEffectObject* TemplateResourceManager::GetVisualEffectObject(TextId id) {
  return FindTemplate<VisualEffectObject>(id);
}
Projectile* TemplateResourceManager::GetProjectile(TextId id) {
  return FindTemplate<Projectile>(id);
}
Explosion* TemplateResourceManager::GetExplosion(TextId id) {
  return FindTemplate<Explosion>(id);
}
Weapon* TemplateResourceManager::GetWeapon(TextId id) {
  return FindTemplate<Weapon>(id);
}
UIEffectObject* TemplateResourceManager::GetUIEffectObject(TextId id) {
  return FindTemplate<UIEffectObject>(id);
}

}  // namespace TD
