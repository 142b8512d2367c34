#pragma once

#include <string>
#include <vector>

#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneObject.h"

// Where the pools take their templates from, and what may be wrong with one.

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

// What is wrong with a template that would let hits or whole objects silently go missing: another id than the
// one it is found by, a weapon that targets nobody, a shot that can't hurt... The registry logs it when it
// first uses the template.
std::vector<std::string> FindMistakes(const Unit& unit, TextId askedFor);
// Whether it has a collider, by which shots find whom they touch.
bool CanBeTouched(const Unit& unit);
std::vector<std::string> FindMistakes(const Weapon& weapon, TextId askedFor);
std::vector<std::string> FindMistakes(const Projectile& projectile, TextId askedFor);
std::vector<std::string> FindMistakes(const Explosion& explosion, TextId askedFor);
std::vector<std::string> FindMistakes(const UnitEffectObject& effect, TextId askedFor);
std::vector<std::string> FindMistakes(const VisualEffectObject& effect, TextId askedFor);
std::vector<std::string> FindMistakes(const UIEffectObject& effect, TextId askedFor);

}  // namespace TD
