#pragma once

#include <optional>
#include <vector>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Damage/DealDamageRuntime.h"
#include "TDFramework/Units/BonusParts.h"
#include "engine/base/Callback.h"

namespace TD {

class EffectOnHit;
class HealthBar;
class UnitAppear;
class UnitController;
class UnitDie;
class UnitEffectObject;
class UnitRenderer;
class UnitSound;

enum class DamageNegateReason { None, Blocked, ShieldAbsorbed };

// One fighter on the battlefield. A game shapes a kind of unit through its template and the companions on it:
// controller (what it does), renderer (how it looks), weapons, sound, health bar, appear and die phases.
//
// Created by the registry, it is set up by the game and started with Play. Each frame a living unit runs its
// effects, weapons, controller, renderer and hit flash, in this order. Dead, it plays its die phase and goes
// back to its pool, where everything that hits have left on it and all subscribers are taken off; stats,
// bonus and weapons stay.
class Unit : public TDObject {
  COMPONENT(Unit)
public:
  bool Invisible = false;     // not targeted; impacts are ignored
  bool Invulnerable = false;  // impacts are ignored
  bool IsKnockbackImmune = false;

  engine::Event<> OnDie, OnDelete;
  // Before an impact is applied (the listener may change it), and after it has taken hit points.
  engine::Event<ImpactDamage&, Unit*, Weapon*, Projectile*, Explosion*> OnPreTakeDamage, OnTakeDamage;
  engine::Event<double> OnHealed;
  engine::Event<DamageNegateReason> OnDamageNegated;
  engine::Event<const TD::Knockback&> OnBeginKnockback;
  engine::Event<> OnEndKnockback;

  // What it is.
  TextId ID() const { return _id; }
  TextId TeamId() const { return _teamId; }
  TextId UnitGroup() const { return _unitGroup; }
  TextId GetPoolId() const override { return _id; }
  float Height() const { return _height; }  // damage numbers appear that far above it
  float EffectScale() const { return _effectScale; }
  void SetEffectScale(float scale) { _effectScale = scale; }
  void SetHeight(float height) { _height = height; }
  void SetAim(engine::Vector2 offset) { _positionOffset = offset; }  // where others aim at, from its feet

  // Its companions; each may be none.
  UnitRenderer* Renderer() const { return _renderer; }
  UnitController* Controller() const { return _controller; }
  void SetController(UnitController* controller);
  UnitSound* Sound() const { return _sound; }
  TD::HealthBar* HealthBar() const { return _healthBar; }
  bool AlwaysShowHealthBar() const { return _alwaysShowHealthBar; }
  TD::UnitAppear* UnitAppear() const { return _appear; }
  void SetUnitAppear(TD::UnitAppear* appear);
  TD::UnitDie* UnitDie() const { return _die; }
  void SetUnitDie(TD::UnitDie* die);

  // Life.
  virtual void Play();
  void UpdateDt(float dt) override;
  virtual void Die(Unit* source, Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy);
  virtual void Delete();  // out of the battle, back to its pool
  void Reset();

  // Stats with all bonuses.
  UnitStat& Stat() { return _stat; }
  const UnitStat& Stat() const { return _stat; }
  // The bonus that the game sets itself. The record may be shared by several units; changes take effect at
  // once.
  UnitStatBonus& StatBonus() { return *_statBonus; }
  const UnitStatBonus& StatBonus() const { return *_statBonus; }
  void ApplyStatBonus(std::shared_ptr<UnitStatBonus> statBonus);
  void ResetStatBonus();  // also removes all BonusParts but those of its buffs
  // Bonuses from all other sources. They are removed when the unit goes back to its pool.
  UnitBonusParts& BonusParts() { return _bonusParts; }
  const UnitBonusParts& BonusParts() const { return _bonusParts; }
  double GetHPShield() const { return OwnShield() + _bonusParts.Shield(); }  // what hits have left of shields
  double GetMaxHP() const {
    return (_stat.MaxHP + Bonus(&UnitStatBonus::HPAddValue)) * (1 + Bonus(&UnitStatBonus::HPAddPercent));
  }
  double GetAttack() const;
  double GetAttack(TextId element) const;
  float GetAttackAddPercentByElement(TextId element) const;
  double GetAttackAddValueByElement(TextId element) const;
  virtual float GetSpeed() const;
  float GetCritRate() const;
  float GetCritDamage() const;
  float GetBlockRate() const;  // 0 to 1
  float GetLifeStealPercent() const;
  const TDEffect& GetLifeStealEffect() const { return _stat.LifeSteal.Effect; }
  double GetTakeDamage(double damage, TextId element) const;
  float GetTakeDamageAddPercentByElement(TextId element) const;
  double GetTakeDamageAddValueByElement(TextId element) const;
  double GetHeal(double heal) const;
  double GetHPRecoveryPerTick() const;
  float GetHPRecoveryInterval() const { return _stat.HPRecover.Interval; }

  // Hit points are the maximum less the damage received.
  bool IsAlive() const {
    double maxHp = GetMaxHP();
    if (maxHp <= 0) ReportNoHitPoints();
    return maxHp - _damageReceive > 0;
  }
  bool IsTargetable() const { return Owner()->IsActiveInHierarchy() && IsAlive() && !Invisible; }
  double GetRemainHp() const { return GetMaxHP() - _damageReceive; }
  float GetHpRatio() const;
  void SetHPRatio(float ratio);
  virtual void ResetHP();
  void RefreshHealthBar();  // after its maximum has changed; a whole one may hide its bar

  // Applies a hit with all its effects. If the impact is blocked or kills, the other effects are left out.
  void TakeDamage(const DealDamageRuntime& dealDamageRuntime);
  virtual void TakeImpactDamage(ImpactDamage& impactDamage, Unit* source, Weapon* weaponSource,
                                Projectile* projectileSource, Explosion* explosionSource);
  virtual bool IsImpactDamageBlocked(const ImpactDamage& impactDamage) const;
  virtual void UseHPShield(double& amount);
  virtual void ReflectDamage(Unit* target, double amount);
  virtual void Heal(const HealthRecovery& healthRecovery);

  // What hits leave behind. The Remove functions take an element of these lists.
  const std::vector<Buff>& Buffs() const { return _lstBuffs; }
  virtual bool AddBuff(Buff buff);  // false if it carries as many of this id as may stack
  virtual void RemoveBuff(const Buff& buff);
  const std::vector<DOT>& DOTs() const { return _lstDOTs; }
  virtual void AddDOT(DOT dot);
  virtual void RemoveDOT(const DOT& dot);
  const std::vector<Stun>& Stuns() const { return _lstStuns; }
  virtual void AddStun(Stun stun);
  virtual void RemoveStun(const Stun& stun);
  bool IsStunning() const { return _isStunning; }  // in this frame
  void SetStunning(bool stunning) { _isStunning = stunning; }
  const TD::Knockback* Knockback() const { return _isKnockedBack ? &*_knockback : nullptr; }
  virtual void AddKnockback(const TD::Knockback& knockback);  // refused while another one runs

  // Weapons, updated in order.
  const std::vector<engine::Ref<Weapon>>& Weapons() const { return _lstWeapon; }
  // Gives it a weapon as the template has it, on its own object or another one. None without such a template.
  Weapon* Equip(TextId weaponId, engine::SceneObject* hand = nullptr);
  virtual void AddWeapon(Weapon* weapon);
  virtual void RemoveWeapon(int index);
  void RemoveWeapon(Weapon* weapon);  // nothing if it isn't his
  virtual void RemoveAllWeapon();
  virtual Weapon* GetWeapon(int index) const;

  // Pictures on the unit.
  void AddEffect(const TDEffect& effect);
  const std::vector<engine::Ref<UnitEffectObject>>& VisualEffects() const { return _lstUnitEffects; }
  virtual void AddUnitEffect(TextId id, float duration, bool permanent);
  virtual UnitEffectObject* GetUnitEffect(TextId id) const;
  virtual void RemoveUnitEffect(UnitEffectObject* effect);
  virtual void RemoveUnitEffect(TextId id);

  // Where it is aimed at: its place with an offset that turns with it.
  virtual engine::Vector2 GetPosition() const;

protected:
  void OnWake() override;
  void OnDestroy() override;

  virtual void UpdateBuffs(float dt);
  virtual void UpdateDOTs(float dt);
  virtual void UpdateKnockbacks(float dt);
  virtual void UpdateStuns(float dt);
  void UpdateVisualEffects(float dt);

private:
  friend class UnitSearch;
  template <class Number>
  Number Bonus(Number UnitStatBonus::* field) const {
    return (*_statBonus).*field + _bonusParts.Sum().*field;
  }
  template <class Number>
  Number Bonus(ElementValues<Number> UnitStatBonus::* field, TextId element) const {
    return ((*_statBonus).*field).Get(element) + (_bonusParts.Sum().*field).Get(element);
  }
  double OwnShield() const { return std::max(0.0, _statBonus->HPShield - _usedShield); }
  void AddPartOf(const Buff& buff);
  void UpdateLiving(float dt);
  void UpdateDead(float dt);
  void ReportNoHitPoints() const;

  TextId _id, _teamId, _unitGroup;
  UnitStat _stat;
  std::shared_ptr<UnitStatBonus> _statBonus = std::make_shared<UnitStatBonus>();
  double _usedShield = 0;  // of _statBonus's shield
  UnitBonusParts _bonusParts;
  float _effectScale = 1;
  float _height = 1;
  engine::Vector2 _positionOffset;
  engine::Ref<UnitRenderer> _renderer;
  engine::Ref<UnitController> _controller;
  engine::Ref<UnitSound> _sound;
  engine::Ref<TD::HealthBar> _healthBar;
  std::vector<engine::Ref<Weapon>> _lstWeapon;
  engine::Ref<TD::UnitAppear> _appear;
  engine::Ref<TD::UnitDie> _die;
  engine::Ref<EffectOnHit> _effectOnHit;
  bool _alwaysShowHealthBar = false;
  engine::Ref<engine::SceneObject> _unitEffectContainer;  // none: the unit itself

  std::optional<HealthOT> _healthOT;
  std::vector<Buff> _lstBuffs;
  uint32_t _lastBuff = 0;  // the number of the newest one
  std::vector<engine::Ref<UnitEffectObject>> _lstUnitEffects;
  std::vector<DOT> _lstDOTs;
  std::optional<TD::Knockback> _knockback;  // its memory is used again for the next one
  bool _isKnockedBack = false;
  std::vector<Stun> _lstStuns;
  double _damageReceive = 0;
  bool _isStunning = false;
  bool _isLeaving = false;
  uint32_t _lastSearch = 0;
};

// Goes through several lists of units and takes each unit once.
class UnitSearch {
public:
  bool IsNew(Unit& unit) { return std::exchange(unit._lastSearch, _number) != _number; }

private:
  inline static uint32_t _last = 0;
  const uint32_t _number = ++_last;
};

}  // namespace TD
