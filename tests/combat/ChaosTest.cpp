/*
 * Runs a long battle in which listeners remove units, weapons and shots while the code that raised
 * the event is still at work, and checks that nobody is listed or pooled twice. Enlist() spawns
 * and arms a fighter and ties Mess() to its events, and Equip() does the same for its weapon. The
 * test keeps the field filled and inspects the pools from time to time. The fixture's own choices
 * come from one generator with a fixed seed, so adding or moving a call to Pick() changes the
 * course of the whole battle.
 */
#include <set>

#include "CombatTest.h"
#include "TDFramework/Damage/Explosion.h"

namespace TD {

// A battle with every kind of shot and hit, in which each event may do something drastic at the worst moment:
// delete or destroy anybody, take weapons away, send all shots back.
class ChaosTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    AddTemplates(R"([
      { "name": "Bomb", "components": [
          { "type": "Projectile", "Id": "Bomb", "TargetStrategy": "FinishAllTarget", "Radar": ".",
            "DestroyDelay": 0.1 },
          { "type": "RadarScanner", "TimeScan": 0 } ] }
    ])");
  }

  // Callers use the result as an index or a switch case, so it has to stay below count.
  int Pick(int count) { return chance.Range(0, count); }
  const UnitList& Fighters() const { return battle->GetUnitsByUnitGroup("Fighter"); }

  void Mess() {
    // One call in six acts. What it does can raise events that lead back here, so the depth limit
    // ends the chain after four nested deeds. An empty field leaves nobody to choose.
    if (depth > 3 || Pick(6) != 0 || Fighters().empty()) return;
    ++depth;
    Unit* unit = Fighters()[static_cast<size_t>(Pick(static_cast<int>(Fighters().size())))];
    switch (Pick(10)) {
      case 0:
        unit->Delete();
        break;
      case 1:
        if (unit->IsAlive()) unit->Die(nullptr, nullptr, nullptr, nullptr);
        break;
      case 2:
        // Unlike Delete(), this doesn't put the unit back into its pool, and just one in ten of
        // these cases goes through with it.
        if (Pick(10) == 0) engine::Destroy(unit->Owner());
        break;
      case 3:
        unit->RemoveAllWeapon();
        break;
      case 4:
        // This limit and the one on new fighters below keep the battle from growing without end.
        if (unit->Weapons().size() < 3) Equip(unit);
        break;
      case 5:
        unit->ResetStatBonus();
        break;
      case 6:
        if (!unit->Buffs().empty()) unit->RemoveBuff(unit->Buffs()[0]);
        break;
      case 7:
        for (int i = 0; i < 3; ++i)
          unit->AddDOT(DOT({.Interval = 0.05f, .Duration = 0.5f}, unit->GetWeapon(0)));
        break;
      case 8:
        // Walks over a copy, because returning a shot may change the container's children during
        // the loop.
        for (engine::SceneObject* shot : std::vector(battle->ProjectileContainer()->Children())) {
          // A shot that has been returned already must not go into its pool a second time.
          // Projectiles and explosions share this container, hence the two calls below.
          if (!shot->IsActive()) continue;
          battle->ReturnProjectile(shot->GetComponent<Projectile>());
          battle->ReturnExplosion(shot->GetComponent<Explosion>());
        }
        break;
      case 9:
        if (Fighters().size() < 60) Enlist();
        break;
    }
    --depth;
  }

  void Equip(Unit* unit) {
    Weapon* weapon = Arm(unit, Pick(3) == 0 ? "Sword" : "Bow");
    // The weapon templates look for Red, so a weapon in Red hands has to be turned to Blue.
    weapon->Radar()->Setup({unit->TeamId() == TextId("Blue") ? "Red" : "Blue"});
    weapon->Bonus().DoubleCastChance = 0.2f;
    weapon->Bonus().DoubleCastRepeatCount = 2;

    DealDamageData hit;
    // Pick(64) gives six random bits, for example 5 sets the first and the third. Impact is added
    // so that every hit also does direct damage.
    hit.effects = static_cast<DealDamageDataFlags>(Pick(64)) | DealDamageDataFlags::Impact;
    hit.DOT = {.Interval = 0.1f, .Duration = 1};
    hit.Buff.Duration = 0.7f;
    hit.Buff.StatBonus.HPShield = 5;
    hit.Buff.StatBonus.ReflectDamagePercent = 0.3f;
    hit.Stun.Duration = 0.2f;
    weapon->Data().AttackSpeed = 3;
    weapon->Data().MeleeData = {.Penetration = Pick(3), .DamageData = hit};
    WeaponRangedData& ranged = weapon->Data().RangedData;
    ranged.ProjectileId = std::array{"Arrow", "Ball", "Bomb"}[static_cast<size_t>(Pick(3))];
    ranged.ProjectileNumber = 1 + Pick(4);
    ranged.ProjectileShootMultipleType = static_cast<ProjectileShootMultipleType>(Pick(3));
    ProjectileData& shot = ranged.ProjectileData;
    shot.FlyConfigure.Type = static_cast<ProjectileFlyType>(Pick(8));
    shot.FlyConfigure.Speed = shot.FlyConfigure.Type == ProjectileFlyType::Homing ? 8 : 60;
    shot.FlyConfigure.DisableSpawner = Pick(2) == 0;
    shot.Bounce = {.Enable = Pick(2) == 0, .MaxBounceCount = 3, .SearchRange = 4};
    shot.LifeTime = 2;
    shot.Penetration = Pick(3);
    shot.StayInterval = Pick(3) == 0 ? 0.1f : 0;
    shot.CreateExplosion = Pick(3) == 0;
    shot.ExplosionId = "Boom";
    shot.Explosion.DealCollisionDamage = true;
    // Contact, staying and explosion carry the same hit as the melee attack above, so each way of
    // striking has the effects just picked.
    shot.CollisionDamage = shot.StayDamage = shot.Explosion.CollisionDamage = hit;

    // Events without arguments share one type and fit in a list; the others need a call each.
    for (engine::Event<>* event : {&weapon->OnPreShot, &weapon->OnShotEnd, &weapon->OnReset}) Disturb(*event);
    Disturb(weapon->OnPreDealDamage);
    Disturb(weapon->OnDealDamage);
    Disturb(weapon->OnKill);
  }

  void Enlist() {
    // Places run from 0 to 7.9 and from 0 to 3.9. The longest distance between two is about 8.8,
    // within the bow's range of 10.
    Unit* unit = Spawn(Pick(2) == 0 ? "Hero" : "Foe",
                       {static_cast<float>(Pick(80)) * 0.1f, static_cast<float>(Pick(40)) * 0.1f});
    // The unit may come out of the pool, so bonuses and weapons are cleared before it is armed.
    unit->ResetStatBonus();
    unit->RemoveAllWeapon();
    Equip(unit);
    for (engine::Event<>* event : {&unit->OnDie, &unit->OnDelete, &unit->OnEndKnockback}) Disturb(*event);
    Disturb(unit->OnPreTakeDamage);
    Disturb(unit->OnTakeDamage);
    Disturb(unit->OnHealed);
    Disturb(unit->OnDamageNegated);
    Disturb(unit->OnBeginKnockback);
  }

  template <class... Args>
  void Disturb(engine::Event<Args...>& event) {
    // The listener holds the fixture, which must outlive the event. TearDown() resets the engine
    // while the fixture still exists.
    event.Add(engine::Always, [this](Args...) { Mess(); });
  }

  // What lies in a pool twice would be two things at once.
  template <class T>
  void ExpectEachOnce(Orvo::QDObjectPool<T>* pool) {
    std::vector<T*> taken;
    for (int i = 0; i < 40; ++i) taken.push_back(pool->Get());
    // An object that lay in the pool twice would be handed out twice, and the set would be smaller
    // than the list.
    EXPECT_EQ(std::set(taken.begin(), taken.end()).size(), taken.size()) << taken[0]->Name();
    // Going backwards restores the old order in a pool that gives out the latest first.
    for (size_t i = taken.size(); i-- > 0;) pool->Remove(taken[i]);
  }

  engine::RandomGenerator chance{1};
  // How many calls of Mess() are running inside one another; 0 again between frames.
  int depth = 0;
};

TEST_F(ChaosTest, ABattleSurvivesWhateverItsListenersDo) {
  // Stopping at the first failure leaves the trace pointing at the frame where it began.
  for (int frame = 0; frame < 5000 && !HasFailure(); ++frame) {
    SCOPED_TRACE(frame);
    if (Fighters().size() < 30) Enlist();
    Frame();
    EXPECT_EQ(std::set(Fighters().begin(), Fighters().end()).size(), Fighters().size());
    for (Unit* unit : Fighters()) EXPECT_TRUE(unit->Owner()->IsActive());
    // The checks below take 40 objects out of each of eight pools and put them back, so they run
    // in every tenth frame.
    if (frame % 10 != 0) continue;
    for (const char* id : {"Arrow", "Ball", "Bomb"}) ExpectEachOnce(battle->GetProjectilePool(id));
    for (const char* id : {"Sword", "Bow"}) ExpectEachOnce(battle->GetWeaponPool(id));
    for (const char* id : {"Hero", "Foe"}) ExpectEachOnce(battle->GetUnitPool(id));
    ExpectEachOnce(battle->GetExplosionPool("Boom"));
  }
}

}  // namespace TD
