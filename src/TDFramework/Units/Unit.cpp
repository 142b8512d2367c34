/*
 * Runs a unit's life from Play to its return to the pool, and computes its stats, hit points,
 * weapons and attached effects. UpdateDt picks the dead, appearing or living branch each frame.
 * Callbacks and companions may delete the unit in the midst of a method, so a Life object is taken
 * first and asked before members are used again. Stats aren't cached: the getters combine the
 * template's values with two bonus sources, the shared record and the parts, on each call.
 */
#include "TDFramework/Units/Unit.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Renderers/HitEffects.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/HealthBar.h"
#include "TDFramework/Units/UnitController.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"

namespace TD {

DESCRIBE(Unit) {
  BASE(TDObject);
  FIELDS(_id, _teamId, _unitGroup, _stat, _effectScale, _height, _positionOffset, _renderer, _controller,
         _sound, _healthBar, _lstWeapon, _appear, _die, _effectOnHit, _alwaysShowHealthBar,
         _unitEffectContainer, IsKnockbackImmune);
}

// Links both ways: the unit keeps the controller, and the controller learns its unit. Null only
// clears the unit's side. The two setters below work alike.
void Unit::SetController(UnitController* controller) {
  _controller = controller;
  if (controller) controller->SetUnit(this);
}
void Unit::SetUnitAppear(TD::UnitAppear* appear) {
  _appear = appear;
  if (appear) appear->SetUnit(this);
}
void Unit::SetUnitDie(TD::UnitDie* die) {
  _die = die;
  if (die) die->SetUnit(this);
}

// Life -----------------------------------------------------------------------------------------------------

void Unit::OnWake() {
  for (const engine::Ref<Weapon>& weapon : _lstWeapon) {
    if (weapon) weapon->SetUnit(this);
  }
  // Sets the described companions to themselves, because only the setters give them their way back
  // to this unit.
  SetController(_controller);
  SetUnitAppear(_appear);
  SetUnitDie(_die);
  if (_renderer) _renderer->SetUnit(this);
  if (_healthBar && !_alwaysShowHealthBar) _healthBar->SetVisible(false);
}

void Unit::OnDestroy() {
  // An object may be destroyed without Delete, and the filter must not keep a pointer to it.
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->RemoveUnitFromFilter(this);
  TDObject::OnDestroy();
}

void Unit::Play() {
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->AddUnitToFilter(this);
  for (size_t i = 0; i < _lstWeapon.size(); ++i) {
    if (_lstWeapon[i]) _lstWeapon[i]->Play();
  }
  if (_controller) _controller->Play();
  // Made on the first Play and kept for later lives, since Reset leaves it in place.
  if (!_healthOT) _healthOT.emplace(this);
  if (_healthBar && _alwaysShowHealthBar) _healthBar->SetVisible(true);
  RefreshHealthBar();
  SetRunning(true);
}

void Unit::UpdateDt(float dt) {
  if (!IsRunning()) return;
  const Life life(*this);
  // Death is tested before the appear phase, so a unit killed while it appears goes on to its die
  // phase.
  if (!IsAlive()) {
    UpdateDead(dt);
  } else if (_appear && !_appear->IsComplete()) {
    // Weapons, controller and effects wait until the appearance is complete; sound and health bar
    // below run regardless.
    _appear->UpdateDt(dt);
  } else {
    UpdateLiving(dt);
  }
  if (life.IsOver()) return;
  if (_sound) _sound->UpdateDt(dt);
  if (_healthBar) _healthBar->UpdateDt(dt);
}

void Unit::UpdateDead(float dt) {
  const Life life(*this);
  if (_controller && _controller->ContinueWhenDie()) _controller->UpdateDT(dt);
  if (life.IsOver()) return;
  if (_die) {
    _die->UpdateDt(dt);
  } else {
    // Without a die phase the unit leaves in its first update after death.
    Delete();
  }
}

// Whatever is called here may delete this unit; then the rest must be left out.
void Unit::UpdateLiving(float dt) {
  const Life life(*this);
  _isStunning = false;  // the stuns set it again
  UpdateKnockbacks(dt);
  UpdateStuns(dt);
  if (life.IsOver()) return;

  UpdateDOTs(dt);
  UpdateBuffs(dt);
  if (life.IsOver()) return;

  if (_healthOT) _healthOT->UpdateDt(dt);
  UpdateVisualEffects(dt);
  // Size and life are tested on each pass, because a weapon's update may change the list or delete
  // the unit.
  for (size_t i = 0; i < _lstWeapon.size() && !life.IsOver(); ++i) {
    Weapon* weapon = _lstWeapon[i];
    if (!weapon) continue;
    // Comes before the weapon's update, so that a stun counts in the same frame.
    weapon->ApplyStunning(_isStunning);
    weapon->UpdateDt(dt);
  }
  if (life.IsOver()) return;

  if (_controller) _controller->UpdateDT(dt);
  if (life.IsOver()) return;
  if (_renderer) _renderer->UpdateDt(dt);
  if (_effectOnHit) _effectOnHit->UpdateDt(dt);
}

void Unit::Die(Unit* source, Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  const Life life(*this);
  // Damage equal to the maximum leaves 0 hit points, so listeners of OnDie already find IsAlive
  // false.
  _damageReceive = GetMaxHP();
  OnDie();
  if (life.IsOver()) return;
  if (_sound) _sound->PlayDie();
  if (_die) _die->Die(weaponBy, projectileBy, explosionBy);
  if (_effectOnHit) _effectOnHit->Reset();
}

void Unit::Delete() {
  if (!IsRunning() && !Owner()->IsActive()) return;  // it lies in its pool
  // The flag is set before OnDelete is raised, so a nested Delete returns here and the unit goes
  // to its pool once.
  if (std::exchange(_isLeaving, true)) return;       // a listener deletes it once more
  const Life life(*this);
  SetRunning(false);
  OnDelete();
  _isLeaving = false;
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!manager || life.IsOver()) return;
  // Taken out of the filter first, so that searches can't find a unit that lies in the pool.
  manager->RemoveUnitFromFilter(this);
  manager->ReturnUnit(this);
}

void Unit::Reset() {
  _lstBuffs.clear();
  _lstDOTs.clear();
  _isKnockedBack = false;
  _lstStuns.clear();
  // The list is moved out before the loop: if deleting an effect leads back to RemoveUnitEffect,
  // that searches an empty list and leaves the loop's own alone. Moving the cleared vector back
  // keeps its memory for the next life.
  std::vector<engine::Ref<UnitEffectObject>> effects = std::move(_lstUnitEffects);
  for (const engine::Ref<UnitEffectObject>& effect : effects) {
    if (effect) effect->Delete();
  }
  effects.clear();
  _lstUnitEffects = std::move(effects);

  // The bonus record itself stays, so clearing the used amount makes its shield whole again.
  _damageReceive = _usedShield = 0;
  _isStunning = false;

  if (_controller) _controller->Reset();
  if (_appear) _appear->Reset();
  if (_die) _die->Reset();
  if (_effectOnHit) _effectOnHit->Reset();
  if (_healthBar && !_alwaysShowHealthBar) _healthBar->SetVisible(false);
  Invisible = Invulnerable = false;
  _bonusParts.Clear();

  // Subscriptions last for one life; whoever listens must subscribe again after the unit is taken
  // from the pool.
  OnDie.RemoveAll();
  OnDelete.RemoveAll();
  OnPreTakeDamage.RemoveAll();
  OnTakeDamage.RemoveAll();
  OnHealed.RemoveAll();
  OnDamageNegated.RemoveAll();
  OnBeginKnockback.RemoveAll();
  OnEndKnockback.RemoveAll();
}

engine::Vector2 Unit::GetPosition() const {
  engine::Vector2 position = Owner()->Position().XY();
  if (_positionOffset == engine::Vector2()) return position;
  const engine::SceneObject* facing = _renderer ? _renderer->Owner() : Owner();
  // The sign of the x scale tells the facing, and the offset is mirrored with it. At x = 5 with an
  // offset of 0.5, a unit facing right is aimed at 5.5 and one facing left at 4.5. The y offset
  // isn't mirrored.
  float side = facing->LocalScale().x > 0 ? 1.0f : -1.0f;
  return {position.x + side * _positionOffset.x, position.y + _positionOffset.y};
}

// Stats ----------------------------------------------------------------------------------------------------

void Unit::ApplyStatBonus(std::shared_ptr<UnitStatBonus> statBonus) {
  // Null means a fresh, empty record: ResetStatBonus calls back with a new one, so this doesn't
  // recurse further.
  if (!statBonus) return ResetStatBonus();
  // Applying the same record again must not refill its shield, which the reset below does for a
  // new one.
  if (statBonus == _statBonus) return;
  _statBonus = std::move(statBonus);
  _usedShield = 0;
  RefreshHealthBar();
}

void Unit::ResetStatBonus() {
  _bonusParts.Clear();
  // The buffs are still running, so their parts are put back; otherwise they would stay in the
  // list without effect.
  for (const Buff& buff : _lstBuffs) AddPartOf(buff);
  ApplyStatBonus(std::make_shared<UnitStatBonus>());
}

double Unit::GetAttack() const {
  // The flat bonus is added before the percentage: (100 + 20) * (1 + 0.5) = 180.
  return (_stat.Attack + Bonus(&UnitStatBonus::AttackAddValue)) *
         (1 + Bonus(&UnitStatBonus::AttackAddPercent));
}
double Unit::GetAttack(TextId element) const {
  // General and element percentages are added, not multiplied: 0.5 and 0.25 give a factor of 1.75.
  return (_stat.Attack + Bonus(&UnitStatBonus::AttackAddValue) + GetAttackAddValueByElement(element)) *
         (1 + Bonus(&UnitStatBonus::AttackAddPercent) + GetAttackAddPercentByElement(element));
}
float Unit::GetAttackAddPercentByElement(TextId element) const {
  return Bonus(&UnitStatBonus::DctDamageElementAddPercent, element);
}
double Unit::GetAttackAddValueByElement(TextId element) const {
  return Bonus(&UnitStatBonus::DctDamageElementAddValue, element);
}
float Unit::GetSpeed() const {
  // Here the percentage raises only the base, unlike in GetAttack: 2 + 10 * (1 + 0.5) = 17. Crit
  // and block rates follow the same pattern.
  return Bonus(&UnitStatBonus::SpeedAddValue) + _stat.Speed * (1 + Bonus(&UnitStatBonus::SpeedAddPercent));
}
float Unit::GetCritRate() const {
  return Bonus(&UnitStatBonus::CritRateAddValue) +
         _stat.CritRate * (1 + Bonus(&UnitStatBonus::CritRateAddPercent));
}
float Unit::GetCritDamage() const {
  return Bonus(&UnitStatBonus::CritDamageAddValue) +
         _stat.CritDamage * (1 + Bonus(&UnitStatBonus::CritDamageAddPercent));
}
float Unit::GetBlockRate() const {
  return engine::Clamp01(Bonus(&UnitStatBonus::BlockRateAddValue) +
                         _stat.BlockRate * (1 + Bonus(&UnitStatBonus::BlockRateAddPercent)));
}
float Unit::GetLifeStealPercent() const {
  return (_stat.LifeSteal.Percent + Bonus(&UnitStatBonus::LifeStealPercentAddValue)) *
         (1 + Bonus(&UnitStatBonus::LifeStealAddPercent));
}
double Unit::GetHPRecoveryPerTick() const {
  const HealthOTData& recover = _stat.HPRecover;
  // The share is taken from the maximum with bonuses. With 5 fixed, 1% of 200, 3 added and 50%
  // more, a tick gives (5 + 2 + 3) * 1.5 = 15.
  return (recover.Amount + GetMaxHP() * recover.MaxHpPercent + Bonus(&UnitStatBonus::HPRecoveryAddValue)) *
         (1 + Bonus(&UnitStatBonus::HPRecoveryAddPercent));
}

void Unit::ReportNoHitPoints() const {
  engine::Log::Error("Unit is not alive, maxHp <= 0", this);
}

float Unit::GetHpRatio() const {
  double max = GetMaxHP(), rest = max - _damageReceive;
  // Gives 0 for a dead unit, and for a maximum of 0 or less, which must not be divided by.
  return rest > 0 && max > 0 ? static_cast<float>(rest / max) : 0;
}

void Unit::SetHPRatio(float ratio) {
  // Damage is stored instead of the hit points left: a ratio of 0.25 of 200 stores 150. When the
  // maximum rises later, the hit points left rise by the same amount.
  _damageReceive = GetMaxHP() * (1 - ratio);
  RefreshHealthBar();
}

void Unit::ResetHP() {
  _damageReceive = 0;
  RefreshHealthBar();
}

void Unit::RefreshHealthBar() {
  // An unhurt unit's hidden bar is left alone. A visible one is still updated, so that healing to
  // full reaches it.
  if (!_healthBar || !(_alwaysShowHealthBar || _healthBar->IsVisible() || _damageReceive > 0)) return;
  double max = GetMaxHP();
  // Damage may exceed the maximum, for instance after a bonus has ended, so the rest is held at 0.
  _healthBar->Set(std::max(0.0, max - _damageReceive), max);
}

// Weapons --------------------------------------------------------------------------------------------------

void Unit::AddWeapon(Weapon* weapon) {
  // Only attaches the weapon. Unit::Play starts it later, or Equip does so at once.
  weapon->SetUnit(this);
  _lstWeapon.emplace_back(weapon);
}

Weapon* Unit::Equip(TextId weaponId, engine::SceneObject* hand) {
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!engine::Expect(manager)) return nullptr;
  Weapon* weapon = manager->CreateWeapon(weaponId);
  if (!weapon) return nullptr;  // there is no such template
  weapon->Reset();              // it may have gone back to its pool in the midst of an attack
  weapon->RestoreTemplate();

  engine::SceneObject* object = weapon->Owner();
  object->SetParent(hand ? hand : Owner(), false);
  // The place, rotation and scale of its last use are cleared after the parent is set, since they
  // are relative to it.
  object->SetLocalPosition({});
  object->SetLocalRotation(0);
  object->SetLocalScale(1);
  AddWeapon(weapon);
  weapon->Play();
  return weapon;
}

void Unit::RemoveWeapon(int index) {
  if (index < 0 || index >= static_cast<int>(_lstWeapon.size())) return;
  Weapon* weapon = _lstWeapon[static_cast<size_t>(index)];
  // Erased first, so the unit no longer lists the weapon when it goes back to the pool.
  _lstWeapon.erase(_lstWeapon.begin() + index);
  if (TDObjectManager* manager = TDObjectManager::Instance()) manager->ReturnWeapon(weapon);
}

void Unit::RemoveWeapon(Weapon* weapon) {
  auto found = std::find(_lstWeapon.begin(), _lstWeapon.end(), weapon);
  // The list can hold empty references, which a null argument would match, hence the test of the
  // pointer.
  if (weapon && found != _lstWeapon.end()) RemoveWeapon(static_cast<int>(found - _lstWeapon.begin()));
}

void Unit::RemoveAllWeapon() {
  while (!_lstWeapon.empty()) RemoveWeapon(0);
}

Weapon* Unit::GetWeapon(int index) const {
  return index >= 0 && index < static_cast<int>(_lstWeapon.size())
             ? _lstWeapon[static_cast<size_t>(index)].Get()
             : nullptr;
}

// Pictures on the unit -------------------------------------------------------------------------------------

void Unit::AddEffect(const TDEffect& effect) {
  if (effect.effects == UnitEffectFlags::None) return;
  // A dead unit gets no attached effect or animation, but the free-standing visual below still
  // appears, as on a killing hit.
  if (IsAlive()) {
    if (effect.HasUnitEffect()) AddUnitEffect(effect.UnitEffectId, effect.Duration, effect.Permanent);
    if (effect.HasAnimEffect() && _renderer) {
      _renderer->SetTimeScale(1);
      _renderer->PlayAnim(effect.AnimEffectId);
    }
  }
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!effect.HasVisualEffect() || !manager) return;
  VisualEffectObject* visual = manager->CreateVisualEffect(effect.VisualEffectId);
  if (!visual) return;
  // Placed once in the world and not made a child, so it doesn't follow the unit.
  visual->Owner()->SetPosition(GetPosition());
  visual->Play();
}

void Unit::AddUnitEffect(TextId id, float duration, bool permanent) {
  if (UnitEffectObject* attached = GetUnitEffect(id)) {
    engine::Log::Error("UnitEffect " + id.Text() + " already exists", this);
    // A unit carries one effect per id, so a repeated one is set up again with the new duration
    // instead of being doubled.
    attached->Setup(id, duration, permanent);
    return;
  }

  TDObjectManager* manager = TDObjectManager::Instance();
  if (!engine::Expect(manager)) return;
  UnitEffectObject* effect = manager->CreateUnitEffect(id);
  if (!effect) {
    engine::Log::Error("UnitEffect " + id.Text() + " not found", this);
    return;
  }

  effect->SetOwnerUnit(this);
  effect->Setup(id, duration, permanent);
  engine::SceneObject* object = effect->Owner();
  object->SetParent(_unitEffectContainer ? _unitEffectContainer.Get() : Owner(), false);
  object->SetLocalPosition({});
  object->SetLocalScale(_effectScale);
  object->SetLocalRotation(0);
  _lstUnitEffects.emplace_back(effect);
}

UnitEffectObject* Unit::GetUnitEffect(TextId id) const {
  for (const engine::Ref<UnitEffectObject>& effect : _lstUnitEffects) {
    if (effect && effect->Id() == id) return effect;
  }
  return nullptr;
}

void Unit::RemoveUnitEffect(UnitEffectObject* effect) {
  if (!effect) return;
  auto found = std::find(_lstUnitEffects.begin(), _lstUnitEffects.end(), effect);
  // Leaves the list before it is deleted, so nothing that Delete calls finds it here. An effect
  // that isn't listed is deleted all the same.
  if (found != _lstUnitEffects.end()) _lstUnitEffects.erase(found);
  effect->Delete();
}

void Unit::RemoveUnitEffect(TextId id) {
  RemoveUnitEffect(GetUnitEffect(id));
}

void Unit::UpdateVisualEffects(float dt) {
  // Goes backwards because entries are erased on the way: removing index 1 of 3 shifts only index
  // 2, which is already done. Testing before the decrement keeps the unsigned index from wrapping
  // in the loop body.
  for (size_t i = _lstUnitEffects.size(); i-- > 0;) {
    UnitEffectObject* effect = _lstUnitEffects[i];
    if (!effect) {
      _lstUnitEffects.erase(_lstUnitEffects.begin() + static_cast<std::ptrdiff_t>(i));
      continue;
    }
    effect->UpdateDt(dt);
    if (effect->IsExpired()) RemoveUnitEffect(effect);
  }
}

}  // namespace TD
