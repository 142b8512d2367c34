/*
 * Looks up the templates that pools are filled from, and lists what is wrong with one. The getters
 * of TemplateResourceManager go through FindTemplate, which also fills in a missing id. Each
 * FindMistakes starts a Mistakes list with the comparison of ids, adds the checks of its own type,
 * if it has some, and returns the texts; an empty list means that no check failed. The check of a
 * unit runs that of its weapons, which follows a ranged weapon to its projectile through the
 * object manager's resource manager. CheckShots serves weapons and projectiles alike.
 */
#include "TDFramework/Core/TDResourceManager.h"

#include <fmt/format.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Damage/DamageNumber.h"
#include "TDFramework/Damage/Explosion.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scenes.h"

namespace TD {

DESCRIBE(TDResourceManager) {
  FIELDS(_damageNumber);
}
DESCRIBE(TemplateResourceManager) {
  BASE(TDResourceManager);
}

namespace {

class Mistakes {
public:
  Mistakes(TextId id, TextId askedFor) {
    Check(id == askedFor,
          fmt::format("its id is \"{}\", so it would go back to another pool than it came from", id.Text()));
  }
  // The text is an argument, so it is put together even when the check passes: it must not read
  // through a pointer that the condition tests for null.
  void Check(bool isRight, std::string otherwise) {
    if (!isRight) List.push_back(std::move(otherwise));
  }
  std::vector<std::string> List;
};

// None without an object manager, or while that has no resource manager. Callers then skip the
// checks that need a lookup, instead of calling every id unknown.
TDResourceManager* Templates() {
  TDObjectManager* manager = TDObjectManager::Instance();
  return manager ? manager->TdResourceManager() : nullptr;
}

// `projectile` is null if a weapon's projectile wasn't found or couldn't be looked up; the data is
// still checked then.
void CheckShots(Mistakes& mistakes, const ProjectileData& data, const Projectile* projectile) {
  const ExplosionData& explosion = data.Explosion;
  // Collision and stay damage count only if switched on and with some effects: a StayInterval of
  // 0.5 with effects None is no damage. Of an explosion only the switches are looked at, not its
  // effects.
  bool hits = data.DealCollisionDamage && data.CollisionDamage.effects != DealDamageDataFlags::None;
  bool stays = data.StayInterval > 0 && data.StayDamage.effects != DealDamageDataFlags::None;
  bool explodes = data.CreateExplosion && (explosion.DealCollisionDamage || explosion.StayInterval > 0);
  mistakes.Check(hits || stays || explodes,
                 "its shots hurt nobody: no damage with any effects is switched on");

  TDResourceManager* templates = Templates();
  if (data.CreateExplosion && templates) {
    mistakes.Check(templates->GetExplosion(data.ExplosionId),
                   fmt::format("there is no explosion \"{}\"", data.ExplosionId.Text()));
  }

  if (!projectile) return;
  mistakes.Check(!explodes || projectile->Radar(),
                 "its projectile has no radar, from which the explosion would learn whom to hit");
  // Fails only if three things come together: FinishOnlyTarget, a straight flight, and
  // StopAtTarget off.
  mistakes.Check(projectile->TargetStrategy() != ProjectileTargetStrategy::FinishOnlyTarget ||
                     data.FlyConfigure.Type != ProjectileFlyType::Straight || data.FlyConfigure.StopAtTarget,
                 "its straight shots hit at their end, and never end: StopAtTarget is off");
}

// A template that says no id goes by its name.
template <class T>
T* FindTemplate(TextId id) {
  // An unknown id ends here with none, before Find is asked for it.
  T* found = engine::Templates::Exists(id.Text()) ? engine::Templates::Find<T>(id.Text()) : nullptr;
  // The field is found by its described name, so this works for private ids too. A type that
  // describes no "_id" is left as it is.
  const engine::Field* field = found ? found->GetType().FindField("_id") : nullptr;
  auto* own = field ? static_cast<TextId*>(field->In(found)) : nullptr;
  // This writes to the found template itself, so the comparison in Mistakes then passes. An id
  // that is set but different stays, and is reported there.
  if (own && own->IsEmpty()) *own = id;
  return found;
}

}  // namespace

void TDResourceManager::SetDamageNumber(DamageNumber* original) {
  _damageNumber = original;
}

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

bool CanBeTouched(const Unit& unit) {
  for (const UnitCollider* collider : unit.Owner()->GetComponentsInChildren<UnitCollider>(true)) {
    // A collider that names no unit counts as this one's. One that belongs to another unit further
    // down the tree doesn't.
    bool isItsOwn = !collider->Unit() || collider->Unit() == &unit;
    if (isItsOwn && collider->GetComponent<engine::Collider>()) return true;
  }
  return false;
}

std::vector<std::string> FindMistakes(const Unit& unit, TextId askedFor) {
  Mistakes mistakes(unit.ID(), askedFor);
  mistakes.Check(!unit.TeamId().IsEmpty(), "it is in no team, so nobody finds it");
  mistakes.Check(!unit.Renderer() || unit.Renderer()->Owner() != unit.Owner(),
                 "its renderer needs an object of its own: turning sets that object's scale");
  // Empty weapon slots are allowed and skipped.
  for (const engine::Ref<Weapon>& weapon : unit.Weapons()) {
    if (!weapon) continue;
    mistakes.Check(!weapon->Id().IsEmpty(), "a weapon on it has no id");
    // The weapon is compared with its own id, which can't fail; that is why an empty id is checked
    // separately above. Its mistakes get the weapon's id in front, to tell them from the unit's
    // own.
    for (std::string& mistake : FindMistakes(*weapon, weapon->Id())) {
      mistakes.List.push_back(fmt::format("weapon \"{}\": {}", weapon->Id().Text(), mistake));
    }
  }
  return mistakes.List;
}

std::vector<std::string> FindMistakes(const Weapon& weapon, TextId askedFor) {
  Mistakes mistakes(weapon.Id(), askedFor);
  const Radar* radar = weapon.Radar();
  mistakes.Check(radar, "it has no radar, so it never attacks");
  // Passes without a radar, so that a missing one is reported once and not twice. One entry in any
  // of the three lists is enough.
  mistakes.Check(!radar || !radar->LstTargetTeam().empty() || !radar->LstTargetGroup().empty() ||
                     !radar->LstTargetId().empty(),
                 "its radar lists no team, group or unit, so it targets nobody");

  // Every type but Ranged is judged by its melee data alone and is done here; what follows reads
  // the ranged data.
  if (weapon.Data().WeaponType != WeaponType::Ranged) {
    mistakes.Check(weapon.Data().MeleeData.DamageData.effects != DealDamageDataFlags::None,
                   "its hits have no effects");
    return mistakes.List;
  }

  const WeaponRangedData& ranged = weapon.Data().RangedData;
  TDResourceManager* templates = Templates();
  const Projectile* projectile = templates ? templates->GetProjectile(ranged.ProjectileId) : nullptr;
  // Without a resource manager nothing could be looked up, so a null projectile proves nothing and
  // isn't reported.
  mistakes.Check(projectile || !templates,
                 fmt::format("there is no projectile \"{}\"", ranged.ProjectileId.Text()));
  CheckShots(mistakes, ranged.ProjectileData, projectile);
  return mistakes.List;
}

std::vector<std::string> FindMistakes(const Projectile& projectile, TextId askedFor) {
  Mistakes mistakes(projectile.GetPoolId(), askedFor);
  const Radar* radar = projectile.Radar();
  // With FinishOnlyTarget a missing radar is no mistake here, though CheckShots still asks for one
  // if the shot explodes.
  if (projectile.TargetStrategy() != ProjectileTargetStrategy::FinishOnlyTarget) {
    mistakes.Check(radar, "it hits what its radar finds, and has none");
  }
  // The cast of a null radar gives null, so this is skipped both for none and for radars of
  // another kind.
  if (dynamic_cast<const RadarCollider2D*>(radar)) {
    mistakes.Check(radar->GetComponent<engine::Collider>(), "its radar needs a collider on the same object");
  }
  // A template may carry no data of its own. Its shots are then checked only with the data of a
  // weapon that uses it.
  if (projectile.Data()) CheckShots(mistakes, *projectile.Data(), &projectile);
  return mistakes.List;
}

std::vector<std::string> FindMistakes(const Explosion& explosion, TextId askedFor) {
  Mistakes mistakes(explosion.GetPoolId(), askedFor);
  const Radar* radar = explosion.Radar();
  mistakes.Check(radar, "it has no radar, so it hits nobody");
  if (dynamic_cast<const RadarCollider2D*>(radar)) {
    mistakes.Check(radar->Owner() == explosion.Owner(),
                   "its radar must stand on the explosion's own object, else the range counts twice");
    mistakes.Check(radar->GetComponent<engine::Collider>(), "its radar needs a collider on the same object");
  }
  return mistakes.List;
}

std::vector<std::string> FindMistakes(const UnitEffectObject& effect, TextId askedFor) {
  return Mistakes(effect.GetPoolId(), askedFor).List;
}

std::vector<std::string> FindMistakes(const VisualEffectObject& effect, TextId askedFor) {
  Mistakes mistakes(effect.GetPoolId(), askedFor);
  mistakes.Check(effect.Duration() > 0, "its duration is 0, so it is gone before it is seen");
  return mistakes.List;
}

std::vector<std::string> FindMistakes(const UIEffectObject& effect, TextId askedFor) {
  return Mistakes(effect.GetPoolId(), askedFor).List;
}

}  // namespace TD
