/*
 * Checks what a hit does to a unit: how its damage is added up, what blocks, absorbs or reflects
 * it, and which effects stay behind. SetUp() puts a hero with a sword beside a foe. Most tests
 * change the shared hit or the bonuses of either side, call Strike() and read the loss with
 * LostBy(). Several let listeners kill, delete or strike in the middle of a hit, because the code
 * that deals the damage must cope with a unit that changes under it.
 */
#include "CombatTest.h"

namespace TD {

using testing::ElementsAre;

class DamageTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    hero = Spawn("Hero", {0, 0});
    foe = Spawn("Foe", {1, 0});
    sword = Arm(hero, "Sword");
    // A paused sword does not swing by itself, so the losses come from Strike() alone even while
    // frames run.
    sword->Pause = true;
    hit.effects = DealDamageDataFlags::Impact;
  }
  // Measured against the current maximum, so a unit that is healed or comes fresh from its pool
  // shows 0.
  double LostBy(Unit* unit) { return unit->GetMaxHP() - unit->GetRemainHp(); }
  // Uses the hit as it stands at this moment; tests change it between strikes.
  void Strike() { Hit(foe, hero, hit, sword); }

  Unit *hero, *foe;
  Weapon* sword;
  DealDamageData hit;
};

TEST_F(DamageTest, AddsUpAttackBonusesAndElements) {
  hit.Impact.AttackAddValue = 1;
  hit.Impact.AttackAddPercent = 0.5f;
  sword->Bonus().AttackAddPercent = 1;
  hero->StatBonus().AttackAddValue = 10;
  Strike();
  // The unit's attack is 10 + 10. The weapon's 100% doubles it, the hit's own 50% makes it 60, and
  // the flat 1 comes last without being multiplied: 61.
  EXPECT_DOUBLE_EQ(LostBy(foe), 1 + 20 * 2 * 1.5);

  foe->ResetHP();
  // Drops the additions of the first hit, and with them the effects, which have to be set again.
  hit = {};
  hit.effects = DealDamageDataFlags::Impact;
  hit.Impact.Element = "Fire";
  sword->Bonus().AttackAddPercent = 0;
  foe->StatBonus().TakeDamageAddPercent = 0.5f;
  foe->StatBonus().DctTakeDamageElementAddPercent["Fire"] = 0.25f;
  foe->StatBonus().DctTakeDamageElementAddValue["Ice"] = 50;
  Strike();
  // The general 50% and the 25% for Fire are added before they multiply: 20 * (1 + 0.5 + 0.25) =
  // 35. The 50 for Ice does not touch a Fire hit.
  EXPECT_DOUBLE_EQ(LostBy(foe), 20 * 1.75);
}

TEST_F(DamageTest, CriticalHitsMultiply) {
  // A rate above 1 makes the critical hit certain, whatever the random numbers say. The damage
  // becomes 10 * (1 + 1.5) = 25.
  hero->Stat().CritRate = 2;
  hero->Stat().CritDamage = 1.5f;
  Strike();
  EXPECT_DOUBLE_EQ(LostBy(foe), 25);
  hit.Impact.IsCritical = false;
  Strike();
  // A plain 10 on top of the 25: the hit's own setting wins over the rate.
  EXPECT_DOUBLE_EQ(LostBy(foe), 35);
}

TEST_F(DamageTest, ABlockedHitLeavesNothing) {
  std::vector<DamageNegateReason> negated;
  foe->OnDamageNegated.Add(engine::Always, [&](DamageNegateReason reason) { negated.push_back(reason); });
  hit.effects = DealDamageDataFlags::Impact | DealDamageDataFlags::Stun;
  hit.Stun.Duration = 1;
  foe->Stat().BlockRate = 2;
  Strike();
  EXPECT_EQ(LostBy(foe), 0);
  // The stun belongs to the same hit, so the block takes it away too.
  EXPECT_TRUE(foe->Stuns().empty());
  EXPECT_THAT(negated, ElementsAre(DamageNegateReason::Blocked));

  hit.Impact.IgnoreBlock = true;
  Strike();
  EXPECT_EQ(LostBy(foe), 10);
  EXPECT_EQ(foe->Stuns().size(), 1u);
}

TEST_F(DamageTest, WhatAListenerStrikesBackDoesntCountForTheHit) {
  hit.effects = DealDamageDataFlags::Impact | DealDamageDataFlags::Stun;
  hit.Impact.IgnoreBlock = true;
  hit.Stun.Duration = 1;
  foe->Stat().BlockRate = 2;
  // The blow struck back is blocked while the outer hit is still being worked out. If that result
  // spilled over, the outer hit would lose its stun. A blocked blow must not raise this event
  // either, or the listener would call itself without end.
  foe->OnTakeDamage.Add(engine::Always, [&](auto&&...) {
    ImpactDamage thorn{.Amount = 1};
    foe->TakeImpactDamage(thorn, hero, nullptr, nullptr, nullptr);
    EXPECT_TRUE(thorn.IsBlocked);
  });
  Strike();
  EXPECT_EQ(foe->Stuns().size(), 1u);
}

TEST_F(DamageTest, AnUntouchableUnitStillTakesTheEffects) {
  hit.effects = DealDamageDataFlags::Impact | DealDamageDataFlags::Stun;
  hit.Stun.Duration = 1;
  // Unlike a block, this holds off the damage and lets the rest of the hit through.
  foe->Invulnerable = true;
  Strike();
  EXPECT_EQ(LostBy(foe), 0);
  EXPECT_EQ(foe->Stuns().size(), 1u);
}

TEST_F(DamageTest, AShieldAbsorbsAndIsUsedUp) {
  std::vector<DamageNegateReason> negated;
  foe->OnDamageNegated.Add(engine::Always, [&](DamageNegateReason reason) { negated.push_back(reason); });
  foe->StatBonus().HPShield = 15;
  Strike();
  // The shield of 15 swallows the first 10 whole. Of the second 10 it takes its last 5, and 5 get
  // through.
  EXPECT_EQ(foe->GetHPShield(), 5);
  EXPECT_EQ(LostBy(foe), 0);
  Strike();
  EXPECT_EQ(foe->GetHPShield(), 0);
  EXPECT_EQ(LostBy(foe), 5);
  foe->StatBonus().TakeDamageAddPercent = -1;
  Strike();  // nothing left of it, and no shield that went down
  // The single report comes from the first hit. The second was absorbed just in part and reports
  // nothing.
  EXPECT_THAT(negated, ElementsAre(DamageNegateReason::ShieldAbsorbed));
}

TEST_F(DamageTest, AHitThatArmourMakesHarmlessGivesNoShield) {
  // 10 - 25 is below zero and has to count as no damage; subtracted as it is, it would add to the
  // shield or the health.
  foe->StatBonus().TakeDamageAddValue = -25;
  for (int i = 0; i < 4; ++i) Strike();
  EXPECT_EQ(LostBy(foe), 0);
  EXPECT_EQ(foe->GetHPShield(), 0);
  foe->StatBonus().TakeDamageAddValue = 0;
  Strike();
  EXPECT_EQ(LostBy(foe), 10);
}

// A source that renews its part gives nothing back that hits have used, and one that takes its part away
// leaves the others'.
TEST_F(DamageTest, EachSourceHasAShieldOfItsOwn) {
  UnitBonusParts& parts = foe->BonusParts();
  parts.Set("Pet", {.AttackAddValue = 5});
  EXPECT_EQ(foe->GetHPShield(), 0);
  parts.Set("Pet", {.AttackAddValue = 5, .HPShield = 30});
  EXPECT_EQ(foe->GetHPShield(), 30);
  parts.Set("Spell", {.HPShield = 5});
  Strike();
  Strike();
  // 30 + 5 less two hits of 10. Both were taken from the pet's part, which has 10 left, while the
  // spell's 5 are untouched.
  EXPECT_EQ(foe->GetHPShield(), 15);
  EXPECT_EQ(parts.Find("Pet")->HPShield, 30) << "the bonus is as it was given";

  parts.Set("Pet", {.HPShield = 60});
  // The 20 already used stay used: 60 - 20 for the pet and 5 for the spell.
  EXPECT_EQ(foe->GetHPShield(), 45);
  parts.Remove("Pet");
  EXPECT_EQ(foe->GetHPShield(), 5);
  parts.Set("Pet", {.HPShield = 60});
  // Removing the part also forgot what had been used of it, so the new one counts in full: 60 + 5.
  EXPECT_EQ(foe->GetHPShield(), 65);
  foe->Delete();
  EXPECT_EQ(Spawn("Foe", {1, 0})->GetHPShield(), 0);
}

TEST_F(DamageTest, ReflectionCountsBeforeTheShieldAndOnlyOnce) {
  // Both sides reflect, so damage that comes back must not be reflected again, or the two would
  // pass it to and fro.
  hero->StatBonus().ReflectDamagePercent = foe->StatBonus().ReflectDamagePercent = 0.5f;
  foe->StatBonus().HPShield = 1000;
  Strike();
  EXPECT_EQ(LostBy(foe), 0);
  // Half of 10 comes back although the shield took the whole hit.
  EXPECT_EQ(LostBy(hero), 5);
  hit.IgnoreReflect = true;
  Strike();
  EXPECT_EQ(LostBy(hero), 5);

  hit.IgnoreReflect = false;
  // Prepared while the hero is on the field and delivered after he has left, like a shot still in
  // the air.
  DealDamageRuntime late = hit.GetDealDamageRuntime(hero, sword, nullptr, nullptr);
  hero->Delete();
  foe->TakeDamage(late);
  EXPECT_EQ(LostBy(hero), 0) << "who has left the field is not hurt any more";
}

TEST_F(DamageTest, NothingComesBackToWhoTookTheShootersPlace) {
  hero->StatBonus().ReflectDamagePercent = 1;
  const DealDamageRuntime shot = hit.GetDealDamageRuntime(foe, nullptr, nullptr, nullptr);
  foe->Delete();
  // The pool hands out the same object, so the pointer alone cannot tell the newcomer from the
  // shooter. With another object the test would prove nothing, so it stops here.
  ASSERT_EQ(Spawn("Foe", {9, 0}), foe);
  hero->TakeDamage(shot);
  EXPECT_EQ(LostBy(hero), 10);
  EXPECT_EQ(LostBy(foe), 0);
}

TEST_F(DamageTest, StealsLifeAndHealsAtMostWhatIsMissing) {
  std::vector<double> healed;
  hero->OnHealed.Add(engine::Always, [&](double amount) { healed.push_back(amount); });
  // 7 points are missing and each strike steals half of 10. The first heals 5, the second the
  // remaining 2, and the third finds nothing to heal and raises no event.
  hero->SetHPRatio(0.93f);
  hero->StatBonus().LifeStealPercentAddValue = 0.5f;
  Strike();
  Strike();
  Strike();  // at full health nothing happens
  ASSERT_EQ(healed.size(), 2u);
  EXPECT_DOUBLE_EQ(healed[0], 5);
  EXPECT_NEAR(healed[1], 2, 1e-4);
}

TEST_F(DamageTest, ListenersMayChangeTheHitAndSeeTheKill) {
  std::vector<std::string> order;
  foe->SetHPRatio(0.3f);
  // The change is made before the damage counts: 10 * 5 is more than the 30 the foe has left.
  sword->OnPreDealDamage.Add(engine::Always, [&](Unit*, ImpactDamage& impact) { impact.Amount *= 5; });
  sword->OnDealDamage.Add(engine::Always, [&](Unit*, ImpactDamage&) { order.push_back("deal"); });
  sword->OnKill.Add(engine::Always, [&](Unit* victim) { order.push_back(victim == foe ? "kill" : "?"); });
  foe->OnDie.Add(engine::Always, [&] { order.push_back("die"); });
  hit.effects = DealDamageDataFlags::Impact | DealDamageDataFlags::DOT;
  Strike();
  EXPECT_FALSE(foe->IsAlive());
  EXPECT_EQ(foe->GetRemainHp(), 0);
  EXPECT_THAT(order, ElementsAre("deal", "die", "kill"));
  // The same hit carried damage over time, which is not laid on a unit it has just killed.
  EXPECT_TRUE(foe->DOTs().empty());
  Strike();
  // A dead unit can be struck again without any of these events.
  EXPECT_EQ(order.size(), 3u);
  Frame();
  EXPECT_FALSE(foe->Owner()->IsActive());  // without a die phase it goes at once
}

TEST_F(DamageTest, WhoHearsOfADeletionMayDeleteToo) {
  int told = 0;
  foe->OnDelete.Add(engine::Always, [&] {
    ++told;
    // The inner call has to do nothing, or the listener would run without end and the unit would
    // go into its pool twice.
    foe->Delete();
  });
  foe->Delete();
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(foe->Owner()->IsActive());
  EXPECT_EQ(Spawn("Foe", {1, 0}), foe);
  EXPECT_NE(Spawn("Foe", {1, 0}), foe) << "it lay in its pool once";
}

TEST_F(DamageTest, AUnitThatIsDeletedByItsHitStaysClean) {
  hit.effects = DealDamageDataFlags::Impact | DealDamageDataFlags::Stun | DealDamageDataFlags::DOT;
  hit.Stun.Duration = 1;
  // The foe leaves in two ways: with 1 point left it is killed and deleted on its death, and at
  // full health it is deleted before the damage is taken.
  for (bool kills : {true, false}) {
    foe = Spawn("Foe", {1, 0});
    foe->SetHPRatio(kills ? 0.01f : 1);
    foe->OnDie.Add(engine::Always, [this] { foe->Delete(); });
    foe->OnPreTakeDamage.Add(engine::Always,
                             [this, kills](ImpactDamage&, Unit*, Weapon*, Projectile*, Explosion*) {
                               if (!kills) foe->Delete();
                             });
    Strike();
    EXPECT_TRUE(foe->Stuns().empty());
    EXPECT_TRUE(foe->DOTs().empty());
    // Deleting has restored its health, so anything the rest of the hit still took would show
    // here.
    EXPECT_EQ(LostBy(foe), 0);
  }
}

TEST_F(DamageTest, WhoDiesBeforeTheHitCountsDiesOnce) {
  // Taking any arguments, one listener serves events of different types.
  auto die = [this](auto&&...) { foe->Die(nullptr, nullptr, nullptr, nullptr); };
  // First the foe dies just before its damage is taken. In the second round it reflects 10 * 10 =
  // 100, which kills the hero, and the hero's death kills the foe while the hit on it is still
  // being worked out.
  for (bool reflects : {false, true}) {
    foe = Spawn("Foe", {1, 0});
    int deaths = 0;
    foe->OnDie.Add(engine::Always, [&] { ++deaths; });
    if (reflects) {
      foe->StatBonus().ReflectDamagePercent = 10;
      hero->OnDie.Add(engine::Always, die);
    } else {
      foe->OnPreTakeDamage.Add(engine::Always, die);
    }
    Strike();
    EXPECT_EQ(deaths, 1) << reflects;
  }
}

TEST_F(DamageTest, DamageOverTimeTicksOnItsOwnClock) {
  hit.effects = DealDamageDataFlags::DOT;
  // Each stack ticks at 0.1, 0.6 and 1.1 seconds and ends at 1.2. A tick does 10 * (1 - 0.9) = 1,
  // so two stacks take 2 each time. The checks fall at 0.08, 0.12, 0.72 and 1.72 seconds and find
  // 0, 2, 4 and 6.
  hit.DOT = {.Id = "Burn",
             .Stackable = 2,
             .StartTime = 0.1f,
             .Interval = 0.5f,
             .Duration = 1.2f,
             .DamageAddPercent = -0.9f};
  Strike();
  Strike();
  Strike();  // refused
  EXPECT_EQ(foe->DOTs().size(), 2u);
  RunFor(0.08);
  EXPECT_EQ(LostBy(foe), 0);
  RunFor(0.04);
  EXPECT_NEAR(LostBy(foe), 2, 1e-5);
  RunFor(0.6);
  EXPECT_NEAR(LostBy(foe), 4, 1e-5);
  RunFor(1);
  EXPECT_NEAR(LostBy(foe), 6, 1e-5);
  EXPECT_TRUE(foe->DOTs().empty());
}

TEST_F(DamageTest, ATickMayClearTheListThatHoldsIt) {
  hit.effects = DealDamageDataFlags::DOT;
  // With no interval, ticks are due in the first frame, and 1000 is deadly. The first tick leads
  // to the deletion, which empties the list while it is being worked through.
  hit.DOT = {.Interval = 0, .Duration = 10, .DamageAddValue = 1000};
  for (int i = 0; i < 4; ++i) Strike();
  foe->OnDie.Add(engine::Always, [this] { foe->Delete(); });
  Frame();
  EXPECT_TRUE(foe->DOTs().empty());
  EXPECT_FALSE(foe->IsRunning());
}

TEST_F(DamageTest, BuffsGiveBackExactlyWhatTheyAdded) {
  hit.effects = DealDamageDataFlags::Buff;
  hit.Buff = {.Id = "Slow", .Duration = 0.5f, .Stackable = 1};
  hit.Buff.StatBonus.SpeedAddPercent = -0.5f;
  hit.Buff.StatBonus.DctDamageElementAddValue["Ice"] = 3;
  Strike();
  // One stack is allowed and the strike has already laid it on.
  EXPECT_FALSE(foe->AddBuff(Buff(hit.Buff)));
  // 20 less half of it; the attack below is 10 + 3 for Ice alone.
  EXPECT_EQ(foe->GetSpeed(), 10);
  EXPECT_EQ(foe->GetAttack("Ice"), 13);
  // A game that gives it another bonus record meanwhile keeps the buff, and loses nothing when it ends.
  foe->ResetStatBonus();
  EXPECT_EQ(foe->GetSpeed(), 10);
  auto shared = std::make_shared<UnitStatBonus>();
  foe->ApplyStatBonus(shared);
  foe->ResetStatBonus();
  RunFor(0.6);
  EXPECT_EQ(foe->GetSpeed(), 20);
  EXPECT_EQ(foe->GetAttack("Ice"), 10);
  // The record was worn while the buff ran and taken off before it ended. Putting it on again
  // shows that no share of the buff stayed behind in it.
  foe->ApplyStatBonus(shared);
  EXPECT_EQ(foe->GetSpeed(), 20);

  hit.Buff.Duration = 0;  // for ever
  Strike();
  RunFor(2);
  EXPECT_EQ(foe->Buffs().size(), 1u);
  // Without a time limit the buff lasts until it is removed, and the speed has to come back just
  // as it does at a normal end.
  foe->RemoveBuff(foe->Buffs()[0]);
  EXPECT_EQ(foe->GetSpeed(), 20);
}

TEST_F(DamageTest, KnockbackPushesAwayOneAtATime) {
  hit.effects = DealDamageDataFlags::Knockback;
  Strike();
  RunFor(0.04);
  Strike();  // refused while it slides
  RunFor(0.5);
  // One push moves the foe 0.25 away from the hero at 0. A second one would have carried it
  // further.
  EXPECT_THAT(PlaceOf(foe), IsAt(1.25, 0, 1e-4));
  EXPECT_FALSE(foe->Knockback());

  hit.Knockback.IsStaticDirection = true;
  // Just the direction counts: the vector is 3 long, yet the foe moves by the Distance of 1.
  hit.Knockback.StaticDirection = {0, -3};
  hit.Knockback.Distance = 1;
  Strike();
  RunFor(0.5);
  EXPECT_THAT(PlaceOf(foe), IsAt(1.25, -1, 1e-4));
  foe->IsKnockbackImmune = true;
  Strike();
  EXPECT_FALSE(foe->Knockback());
}

TEST_F(DamageTest, AStunStopsTheWeaponsForItsTime) {
  Weapon* club = Arm(foe, "Sword");
  // The sword looks for Red by itself and would not strike the hero.
  club->Radar()->Setup({"Blue"});
  hit.effects = DealDamageDataFlags::Stun;
  hit.Stun.Duration = 1.5f;
  Strike();
  // 0.1 seconds before the stun ends.
  RunFor(1.4);
  EXPECT_TRUE(foe->IsStunning());
  EXPECT_EQ(LostBy(hero), 0);
  RunFor(1.4);  // the attack begins anew
  EXPECT_FALSE(foe->IsStunning());
  // The stun has been over for about 1.3 seconds, which leaves time for exactly one blow.
  EXPECT_EQ(LostBy(hero), 10);
}

TEST_F(DamageTest, RegeneratesPerInterval) {
  foe->Stat().HPRecover = {.Amount = 1, .MaxHpPercent = 0.02f, .Interval = 0.5f};
  foe->SetHPRatio(0.5f);
  RunFor(1.1);
  // Each interval gives 1 + 2% of 100 = 3. Two of them fit into 1.1 seconds, so 50 becomes 56.
  EXPECT_NEAR(foe->GetRemainHp(), 56, 1e-4);
}

}  // namespace TD
