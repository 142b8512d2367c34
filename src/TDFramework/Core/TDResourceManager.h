#pragma once

#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneObject.h"

namespace TD {

class DamageNumber;
class Explosion;
class Projectile;
class UIEffectObject;
class Unit;
class UnitEffectObject;
class VisualEffectObject;
class Weapon;

// Where the pools take their templates from: each answers the one of that id, or none. The template's own id
// must be the same, since by it objects find their way back to their pool.
class TDResourceManager : public engine::Component {
  COMPONENT(TDResourceManager)
public:
  virtual Unit* GetUnit(TextId id) = 0;
  virtual UnitEffectObject* GetUnitEffectObject(TextId id) = 0;
  virtual VisualEffectObject* GetVisualEffectObject(TextId id) = 0;
  virtual Projectile* GetProjectile(TextId id) = 0;
  virtual Explosion* GetExplosion(TextId id) = 0;
  virtual Weapon* GetWeapon(TextId id) = 0;
  virtual UIEffectObject* GetUIEffectObject(TextId id) = 0;
  DamageNumber* GetDamageNumber() const { return _damageNumber; }
  void SetDamageNumber(DamageNumber* original);

protected:
  engine::Ref<DamageNumber> _damageNumber;
};

// Takes them from the template files, by name.
class TemplateResourceManager : public TDResourceManager {
  COMPONENT(TemplateResourceManager)
public:
  Unit* GetUnit(TextId id) override;
  UnitEffectObject* GetUnitEffectObject(TextId id) override;
  VisualEffectObject* GetVisualEffectObject(TextId id) override;
  Projectile* GetProjectile(TextId id) override;
  Explosion* GetExplosion(TextId id) override;
  Weapon* GetWeapon(TextId id) override;
  UIEffectObject* GetUIEffectObject(TextId id) override;
};

}  // namespace TD
