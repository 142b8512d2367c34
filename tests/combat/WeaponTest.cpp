/*
 * Checks when weapons attack, whom they strike, how they spread their shots and what a pooled
 * weapon forgets. The fixture provides only a hero; a test arms it, adjusts the weapon's data or
 * bonus and lets time run. Timing is read through AttacksOf, which listens for the end of an
 * attack, and ranged attacks are read from the projectiles in the air. Several expected times
 * include both the cool-down and the delay before a melee blow lands.
 */
#include "CombatTest.h"

namespace TD {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

class WeaponTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    hero = Spawn("Hero", {0, 0});
  }
  // The times, from now, at which the weapon attacks.
  std::vector<float> AttacksOf(Weapon* weapon, double seconds) {
    std::vector<float> times;
    double begin = engine::Time::Now();
    weapon->OnShotEnd.Add(engine::Always,
                          [&] { times.push_back(static_cast<float>(engine::Time::Now() - begin)); });
    RunFor(seconds);
    weapon->OnShotEnd.RemoveAll();
    return times;
  }
  // Projectiles that were given back remain in the container but inactive, so they are left out
  // here.
  std::vector<Projectile*> Shots() {
    std::vector<Projectile*> shots;
    for (engine::SceneObject* shot : battle->ProjectileContainer()->Children()) {
      if (shot->IsActive()) shots.push_back(shot->GetComponent<Projectile>());
    }
    return shots;
  }
  std::vector<float> AnglesOf(const std::vector<Projectile*>& shots) {
    std::vector<float> angles;
    for (Projectile* shot : shots) angles.push_back(Utils::RotateTowards(shot->Param().Direction));
    return angles;
  }

  Unit* hero;
};

TEST_F(WeaponTest, TheMomentOfTheHitAddsToThePeriod) {
  Spawn("Foe", {1, 0})->Stat().MaxHP = 1000;
  Weapon* sword = Arm(hero, "Sword");
  // A speed of 2 means a period of 0.5, and the blow lands 0.2 later, so attacks come 0.7 apart
  // and not 0.5.
  sword->Data().AttackSpeed = 2;
  EXPECT_THAT(AttacksOf(sword, 2.2), Pointwise(FloatNear(0.07f), {0.7f, 1.4f, 2.1f}));
}

TEST_F(WeaponTest, WithoutTargetsItLooksAgainAfterAWholeCoolDown) {
  Weapon* sword = Arm(hero, "Sword");
  // The first cool-down ends at 1.0 with nobody in reach. The foe appears at 1.04, yet the sword
  // looks again only at 2.0 and lands its blow at 2.2, which is 1.16 after the foe came.
  RunFor(1.04);
  Spawn("Foe", {1, 0});
  EXPECT_THAT(AttacksOf(sword, 1.3), Pointwise(FloatNear(0.07f), {1.16f}));
}

TEST_F(WeaponTest, MeleeHitsTheNearestFirst) {
  Unit* far = Spawn("Foe", {1.2f, 0});
  Unit* near = Spawn("Foe", {0.5f, 0});
  Unit* middle = Spawn("Foe", {-1, 0});
  Spawn("Foe", {9, 0});
  Weapon* sword = Arm(hero, "Sword");
  std::vector<Unit*> struck;
  sword->OnDealDamage.Add(engine::Always, [&](Unit* target, ImpactDamage&) { struck.push_back(target); });
  // Holds one attack, at 1.2 seconds; the next run holds the second, at 2.4.
  RunFor(1.3);
  EXPECT_THAT(struck, ElementsAre(near));
  // Zero lifts the limit of one target. The foe at 9 is still out of reach, and the others are
  // struck at 0.5, 1 and 1.2.
  sword->Data().MeleeData.Penetration = 0;
  RunFor(1.3);
  EXPECT_THAT(struck, ElementsAre(near, near, middle, far));
}

TEST_F(WeaponTest, NoAttackAtNoSpeed) {
  Spawn("Foe", {1, 0});
  Weapon* sword = Arm(hero, "Sword");
  // 1 - 1.5 leaves a speed below zero, for which there is no sensible period, so the sword must
  // simply hold still.
  sword->Bonus().AttackSpeedAddPercent = -1.5f;
  EXPECT_THAT(AttacksOf(sword, 3), ElementsAre());
  // Readiness is set while the speed is still below zero; this must not leave a state from which
  // the sword cannot recover.
  sword->SetReadiness(0.5f);  // as for one that takes its place
  sword->Bonus().AttackSpeedAddPercent = 0;
  EXPECT_EQ(AttacksOf(sword, 1.3).size(), 1u) << "it strikes again once it can";
}

TEST_F(WeaponTest, EachSourceHasABonusOfItsOwn) {
  Weapon* sword = Arm(hero, "Sword");
  // The plain bonus and the named parts add up: a range of 1.5 + 1 + 2 = 4.5, and a speed of 1 +
  // 0.1 + 0.2 = 1.3. Setting a part again replaces it, so an empty one takes the pet's share away
  // and leaves the others alone.
  sword->Bonus().AttackRangeAddValue = 1;
  sword->BonusParts().Set("Pet", {.AttackSpeedAddPercent = 0.1f, .AttackRangeAddValue = 2});
  sword->BonusParts().Set("Spell", {.AttackSpeedAddPercent = 0.2f});
  EXPECT_FLOAT_EQ(sword->GetAttackSpeed(), 1.3f);
  EXPECT_FLOAT_EQ(sword->GetAttackRange(), 4.5f);
  sword->BonusParts().Set("Pet", {});
  EXPECT_FLOAT_EQ(sword->GetAttackSpeed(), 1.2f);
  sword->BonusParts().Remove("Spell");
  EXPECT_EQ(sword->GetAttackSpeed(), 1);
  EXPECT_EQ(sword->GetAttackRange(), 2.5f);
}

TEST_F(WeaponTest, ReloadsAfterItsUses) {
  Spawn("Foe", {1, 0})->Stat().MaxHP = 1000;
  Weapon* sword = Arm(hero, "Sword");
  sword->Data().MeleeData.DealDamageMoment = 0;
  // Two attacks, at 1 and 2, use up the count. Three seconds of reloading last until 5, and a full
  // cool-down follows, so the next ones come at 6 and 7.
  sword->Data().MaxReloadCount = 2;
  sword->Data().ReloadTime = 3;
  EXPECT_THAT(AttacksOf(sword, 7.5), Pointwise(FloatNear(0.1f), {1, 2, 6, 7}));
}

TEST_F(WeaponTest, ADoubleCastRepeatsTheAttackAtOnce) {
  Spawn("Foe", {1, 0})->Stat().MaxHP = 1000;
  Weapon* sword = Arm(hero, "Sword");
  sword->Data().MeleeData.DealDamageMoment = 0;
  // Above 1, so the repeat is certain. Two repeats and the attack itself make three.
  sword->Bonus().DoubleCastChance = 5;
  sword->Bonus().DoubleCastRepeatCount = 2;
  EXPECT_THAT(AttacksOf(sword, 1.1), Pointwise(FloatNear(0.03f), {1, 1, 1}));
  sword->Bonus().DoubleCastInterval = 0.2f;
  float remain = 0, total = 0;
  EXPECT_TRUE(sword->TryGetNextShotCooldownRuntime(remain, total));
  EXPECT_EQ(total, 1);
  // These times count from 1.1. The next attack is due near 2.0, and its two repeats follow 0.2
  // apart. They do not lengthen the cool-down, which is still reported as 1.
  EXPECT_THAT(AttacksOf(sword, 1.5), Pointwise(FloatNear(0.05f), {0.94f, 1.14f, 1.34f}));
}

TEST_F(WeaponTest, ConesSpreadAroundTheTarget) {
  Spawn("Foe", {5, 0});
  Weapon* bow = Arm(hero, "Bow");
  WeaponRangedData& ranged = bow->Data().RangedData;
  ranged.ProjectileShootMultipleType = ProjectileShootMultipleType::Cone;
  struct Case {
    int number;
    std::vector<float> angles;
  };
  // The cone is 30 degrees wide for several shots: three stand 15 apart and four stand 10 apart.
  // They start half their number of steps to one side, rounded down, so four begin at -20 and end
  // at 10, and one still flies straight at the target.
  for (const Case& c : {Case{1, {0}}, Case{3, {-15, 0, 15}}, Case{4, {-20, -10, 0, 10}}, Case{0, {}}}) {
    ranged.ProjectileNumber = c.number;
    bow->ResetTimer();
    for (Projectile* shot : Shots()) battle->ReturnProjectile(shot);
    // The time condition matters for a number of 0: an empty sky alone would fit before any attack
    // had happened.
    auto hasShot = [&] { return bow->TimeSinceLastShot() <= 0.01f && Shots().size() == c.angles.size(); };
    for (int i = 0; i < 200 && !hasShot(); ++i) Frame();
    ASSERT_TRUE(hasShot()) << c.number;
    std::vector<float> angles = AnglesOf(Shots());
    std::sort(angles.begin(), angles.end());
    EXPECT_THAT(angles, Pointwise(FloatNear(0.01f), c.angles));
    // Lets time move on, so the attack just checked does not pass for that of the next row.
    Frame();
  }
}

TEST_F(WeaponTest, MultiTargetShootsOncePerTarget) {
  Unit* near = Spawn("Foe", {2, 0});
  Unit* far = Spawn("Foe", {4, 0});
  Weapon* bow = Arm(hero, "Bow");
  bow->Data().RangedData.ProjectileNumber = 5;
  // Just past the attack at 1.0, so the arrows are still in the air. Five are allowed, but there
  // are only two targets.
  RunFor(1.02);
  std::vector<Unit*> targets;
  for (Projectile* shot : Shots()) targets.push_back(shot->Param().Target);
  EXPECT_THAT(targets, testing::UnorderedElementsAre(near, far));
}

TEST_F(WeaponTest, RainFallsWithinHalfTheRange) {
  Weapon* bow = Arm(hero, "Bow");
  bow->Data().RangedData.ProjectileShootMultipleType = ProjectileShootMultipleType::Rain;
  bow->Data().RangedData.ProjectileNumber = 50;
  RunFor(1.02);  // without any target
  EXPECT_EQ(Shots().size(), 50u);
  for (Projectile* shot : Shots()) {
    // The bow reaches 10, so half of that is 5 around the hero at the origin. Each shot starts 5
    // units from its own landing point, against its direction.
    const FlyTargetParam& param = shot->Param();
    EXPECT_LE(param.TargetPos.Length(), 5.001f);
    EXPECT_THAT(param.StartPos + param.Direction * 5, IsAt(param.TargetPos.x, param.TargetPos.y, 1e-4));
  }
}

TEST_F(WeaponTest, AMissingProjectileStillCountsAsAShot) {
  Spawn("Foe", {2, 0});
  Weapon* bow = Arm(hero, "Bow");
  bow->Data().RangedData.ProjectileId = "Ghost";
  EXPECT_EQ(AttacksOf(bow, 1.1).size(), 1u);
  expectedErrors = {"Projectile is null: Ghost"};
}

TEST_F(WeaponTest, APooledWeaponStartsFromItsTemplateAgain) {
  Weapon* bow = Arm(hero, "Bow");
  // Changes a value in Data, one nested deeper and one in the bonus; each has to be back at its
  // template's value after the pool. The last check shows that the template itself was not changed
  // along the way.
  bow->Data().AttackSpeed = 9;
  bow->Data().RangedData.ProjectileData.Penetration = 7;
  bow->Bonus().AttackAddPercent = 3;
  int resets = 0;
  bow->OnReset.Add(engine::Always, [&] { ++resets; });
  hero->RemoveAllWeapon();
  EXPECT_EQ(resets, 1);
  Weapon* again = Arm(hero, "Bow");
  EXPECT_EQ(again, bow);
  EXPECT_EQ(again->Data().AttackSpeed, 1);
  EXPECT_EQ(again->Data().RangedData.ProjectileData.Penetration, 1);
  EXPECT_EQ(again->Bonus().AttackAddPercent, 0);
  EXPECT_EQ(engine::Templates::Find<Weapon>("Bow")->Data().AttackSpeed, 1);
}

TEST_F(WeaponTest, OneThatIsGivenBackInItsOwnAttackStartsAnewToo) {
  Weapon* sword = Arm(hero, "Sword");
  sword->Bonus() = {.DoubleCastChance = 1, .DoubleCastRepeatCount = 3, .DoubleCastInterval = 0.5f};
  Spawn("Foe", {1, 0})->Stat().MaxHP = 1;
  // The kill gives the sword back in the middle of its own attack, while three repeats are still
  // to come.
  sword->OnKill.Add(engine::Always, [this](Unit*) { hero->RemoveAllWeapon(); });
  RunFor(1.5);
  ASSERT_TRUE(hero->Weapons().empty());
  Weapon* again = Arm(hero, "Sword");
  ASSERT_EQ(again, sword);
  Spawn("Foe", {1, 0})->Stat().MaxHP = 1000;
  // A fresh sword would strike only after 1.2 seconds. A repeat left over from the blow at 1.2,
  // due at 1.7, would fall 0.2 seconds into this run and show up.
  EXPECT_THAT(AttacksOf(again, 0.9), ElementsAre());
}

// A unit that looks to the left is mirrored, and its weapon with it.
TEST_F(WeaponTest, AimsFromAMirroredHandToo) {
  // At a speed of 0.01 one attack takes 100 seconds, so the lance only aims during this test. Tip
  // is one unit from Body, so the difference of their places is directly the direction it points
  // in.
  AddTemplates(R"([{ "name": "Lance", "components": [
      { "type": "Weapon", "Id": "Lance", "Radar": ".", "Renderer": ".", "Data": { "AttackRange": 9, "AttackSpeed": 0.01, "MeleeData": { "DamageData": { "effects": "Impact" } } } },
      { "type": "RadarScanner", "TimeScan": 0.02, "LstTargetTeam": ["Red"] },
      { "type": "WeaponSpriteRenderer", "Weapon": ".", "TransBody": "Body" }],
    "children": [{ "name": "Body", "children": [{ "name": "Tip", "position": [1, 0] }] }] }])");
  engine::SceneObject* hand = engine::SceneObject::Create("Hand");
  hand->SetParent(hero->Owner(), false);
  engine::SceneObject* body = hero->Equip("Lance", hand)->Owner()->Find("Body");
  for (float side : {1.0f, -1.0f}) {
    hand->SetLocalScale({side, 1, 1});
    // One foe in each quarter, so that under either sign of the hand's scale the lance has to aim
    // both forwards and backwards.
    for (engine::Vector2 place : {engine::Vector2{3, 2}, {-3, 2}, {2, -3}, {-2, -3}}) {
      Unit* foe = Spawn("Foe", PlaceOf(hero) + place);
      RunFor(0.2);
      engine::Vector2 way = body->Find("Tip")->Position().XY() - body->Position().XY();
      EXPECT_THAT(way, IsAt(place.Normalized().x, place.Normalized().y, 0.01)) << side;
      // Taken away so that the next foe is the only one to aim at.
      foe->Delete();
    }
  }
}

}  // namespace TD
