/*
 * Checks what equipped spells and pets turn into: weapons, stats of the wizard, timed defence
 * effects and one number for power. Some tests go the whole way, from equipping to
 * Battle().ApplyPlayerLoadout, while others hand spells or pets straight to the class they test.
 * DefenseSpellTest takes the wizard's controller away and moves the time of its own effect system
 * with Update, so that each second is under control. A common thread is that whatever is given
 * must be taken back in full, however often it is applied.
 */
#include "RunningGameTest.h"
#include "TDFramework/Weapons/Weapon.h"
#include "game/Runtime/Battle/Loadout/VelmoraDefenseSpellEffectSystem.h"
#include "game/Runtime/Battle/Units/PetSpriteRenderer.h"
#include "game/Runtime/Battle/Units/PetStatBonus.h"
#include "game/Runtime/Battle/Units/VelmoraCharacterController.h"
#include "game/Runtime/Battle/Units/VelmoraEnemyConfigApplier.h"
#include "game/Runtime/Config/ConfigDefenseSpellEffect.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPowerSystem.h"

namespace Quillora {

using testing::ElementsAre;

// What spells and pets make of the wizard.
class LoadoutTest : public RunningGameTest {
protected:
  static std::vector<std::string> Weapons() {
    std::vector<std::string> ids;
    for (const auto& weapon : Wizard().Weapons()) ids.push_back(weapon->Id());
    return ids;
  }
  // Makes a spell that lies in no slot, for tests that pass spells on directly. Equip is for those
  // that go through the player's book.
  static std::shared_ptr<VelmoraItem> Spell(const char* id, int level = 1,
                                            std::vector<VelmoraSpellSubStat> stats = {}) {
    return std::make_shared<VelmoraItem>(VelmoraItem{0, id, level, true, std::move(stats)});
  }
  static VelmoraCharacterController& Controller() {
    return static_cast<VelmoraCharacterController&>(*Wizard().Controller());
  }
  static std::shared_ptr<PetData> AddPet(PetType type, PetPassiveId passive, float bonus, int slot) {
    VelmoraPlayerPet& pets = *VelmoraPlayerDataManager::Instance()->Pet();
    auto pet = std::make_shared<PetData>(PetData{"pet" + std::to_string(slot), type, 0, {passive, bonus}});
    // The pet has to be owned before it is equipped. Its id comes from the slot, so a second pet
    // for the same slot replaces the first among those owned.
    pets.Model().PetsOwned[pet->Uid] = pet;
    pets.Equip(*pet, slot);
    return pet;
  }
};

TEST_F(LoadoutTest, TheRarestAttackSpellOfEachElementIsAWeapon) {
  EXPECT_THAT(Weapons(), ElementsAre("None"));
  // Fire_5a beats Fire_3a, Earth_9a is a defence spell and gives no weapon, and the empty slot is
  // skipped. The weapons don't come in the order of the slots: ice is given first but fire leads.
  Controller().Setup({Spell("Ice_2a"), Spell("Fire_3a"), Spell("Fire_5a"), Spell("Earth_9a"), nullptr}, true);
  EXPECT_THAT(Weapons(), ElementsAre("Fire", "Ice"));
  EXPECT_EQ(Wizard().Weapons()[0]->Data().RangedData.ProjectileData.Penetration, 2) << "that of Fire_5a";
  Controller().Setup({Spell("Earth_9a")}, true);
  // With no attack spell left he falls back to the weapon he had with an empty book.
  EXPECT_THAT(Weapons(), ElementsAre("None"));
}

TEST_F(LoadoutTest, ApplyingItAgainAndAgainChangesNothing) {
  AddPet(PetType::FireSpirit, PetPassiveId::FireDamageBonus, 0.1f, 0);
  AddPet(PetType::WindSpirit, PetPassiveId::PercentHPBonus, 0.2f, 1);
  Equip("Fire_3a", 10)->SubStats = {{SpellSubStatType::AttackSpeedPercent, 0.3f},
                                    {SpellSubStatType::MaxHPPercent, 0.1f},
                                    {SpellSubStatType::DoubleChance, 0.05f}};
  auto strength = [] {
    const TD::WeaponBonus& bonus = Wizard().Weapons()[0]->Bonus();
    return std::tuple(Wizard().GetMaxHP(), Wizard().GetAttack(), bonus.AttackSpeedAddPercent,
                      bonus.AttackAddPercent, bonus.DoubleCastChance);
  };
  Battle().ApplyPlayerLoadout(nullptr, true);
  // The measure is taken after one application. A bonus added again each time would make the
  // attack speed 0.6 after the second.
  auto once = strength();
  EXPECT_FLOAT_EQ(std::get<2>(once), 0.3f);
  EXPECT_FLOAT_EQ(std::get<3>(once), 0.1f) << "the fire pet's, for fire";
  // Takes turns between resetting the hit points and keeping them, since neither may change the
  // strength.
  for (int i = 0; i < 5; ++i) Battle().ApplyPlayerLoadout(nullptr, i % 2 == 0);
  EXPECT_EQ(strength(), once);
  // Also not by dying: he leaves buffs behind.
  TD::BuffData rage{.Id = "Rage"};
  // Large enough that any rest of it after his return would show in the comparison.
  rage.StatBonus.AttackAddPercent = 5;
  Wizard().AddBuff(TD::Buff(rage));
  Kill(Wizard());
  Play(3);
  EXPECT_EQ(strength(), once);
}

TEST_F(LoadoutTest, HitPointsKeepTheirDamageUnlessTheyAreReset) {
  Equip("Earth_3a", 1);
  Wizard().SetHPRatio(0.5f);
  Battle().ApplyPlayerLoadout(nullptr, false);
  EXPECT_NEAR(Wizard().GetHpRatio(), 0.5, 0.01);
  // Holds for one application only: the next asks for a reset and keeps the half, the one after
  // that fills him up.
  Battle().SuppressNextLoadoutHpReset();
  Battle().ApplyPlayerLoadout(nullptr, true);
  EXPECT_NEAR(Wizard().GetHpRatio(), 0.5, 0.01);
  Battle().ApplyPlayerLoadout(nullptr, true);
  EXPECT_EQ(Wizard().GetHpRatio(), 1);
}

TEST_F(LoadoutTest, ScreensSeeWhereASpellStands) {
  auto fire = Equip("Fire_1a", 1), earth = Equip("Earth_1a", 1);
  SpellStatus status;
  // Earth is a defence spell, so the question for attack spells has no answer, and neither has one
  // for no spell at all.
  EXPECT_FALSE(Battle().TryGetMainAttackSpellStatus(earth.get(), status));
  EXPECT_FALSE(Battle().TryGetMainDefenseSpellStatus(nullptr, status));
  // The defence spell begins with the game's next updates, not with being equipped.
  Play(0.1);
  EXPECT_TRUE(Battle().TryGetMainDefenseSpellStatus(earth.get(), status));
  EXPECT_TRUE(status.IsActive);
  EXPECT_EQ(status.TotalSeconds, 5);
  // He shoots as soon as somebody comes near; the cast flashes for 0.8 s.
  bool hasCast = false;
  // Looks every 0.1 s for up to 10 s. The flash lasts 0.8 s, so it can't slip between two looks.
  for (int i = 0; i < 100 && !hasCast; ++i) {
    Play(0.1);
    hasCast = Battle().TryGetMainAttackSpellStatus(fire.get(), status) && status.IsActive;
  }
  EXPECT_TRUE(hasCast);
  EXPECT_FLOAT_EQ(status.TotalSeconds, 0.8f);
  Kill(Wizard());
  // A dead wizard has no spell status, even for a spell that is still equipped.
  EXPECT_FALSE(Battle().TryGetMainAttackSpellStatus(fire.get(), status));
}

TEST_F(LoadoutTest, EnemiesAreAsStrongAsTheTableSaysTimesTheirRoom) {
  Battle().EnterExternalCombatMode();
  auto spawn = [](const char* config, float hp, float attack) {
    TD::Unit* slime = Battle().SpawnExternalEncounterEnemy("Slime", config, hp, attack, 0);
    std::pair strength(slime->GetMaxHP(), slime->GetAttack());
    Battle().ClearExternalEncounterEnemies();
    return strength;
  };
  // The row has 12 hit points and 2 attack, so factors of 3 and 2 give 36 and 4. Spaces around the
  // name don't matter, as the next case shows.
  EXPECT_EQ(spawn("Slime", 3, 2), std::pair(36.0, 4.0));
  EXPECT_EQ(spawn(" Slime ", -1, 0), std::pair(12.0, 2.0)) << "what isn't above 0 scales nothing";
  EXPECT_EQ(spawn("Nobody", 1, 1), std::pair(12.0, 2.0)) << "its own row";
}

// Defence spells
// ------------------------------------------------------------------------------------------------

class DefenseSpellTest : public LoadoutTest {
protected:
  void SetUp() override {
    LoadoutTest::SetUp();
    // The controller would apply spells of its own and blur what the system under test does.
    Wizard().SetController(nullptr);
    // A round base for the sums below: a shield value of 0.1 would give 20.
    Wizard().Stat().MaxHP = 200;
    spells.Bind(&Wizard(), "Red");
  }
  void TearDown() override {
    // Takes the effects off while the wizard still exists, since the member itself outlives the
    // game that the base class ends.
    spells.Reset();
    LoadoutTest::TearDown();
  }
  double Shield() { return Wizard().StatBonus().HPShield; }
  VelmoraDefenseSpellEffectSystem spells;
};

TEST_F(DefenseSpellTest, WorkRestAndTakeBackWhatTheyGave) {
  const auto& table = *VelmoraConfigManager::DefenseSpellEffect;
  const auto& earth = *table.Get("Earth_1a");
  const auto& arcane = *table.Get("Arcane_1a");
  spells.Configure({Spell("Earth_1a"), Spell("Arcane_1a"), Spell("Light_1a")});
  EXPECT_EQ(Shield(), 0);
  // Configure alone gives nothing. The first update starts the effects, even if no time passes in
  // it.
  spells.Update(0);
  double shield = 200 * earth.ShieldValue;
  EXPECT_DOUBLE_EQ(Shield(), shield);
  EXPECT_FLOAT_EQ(Wizard().StatBonus().AttackAddPercent, arcane.AttackAddPercent);
  EXPECT_GT(Wizard().Stat().HPRecover.MaxHpPercent, 0);
  EXPECT_TRUE(Wizard().GetUnitEffect("fx_Arcane"));

  // With a shield S, S/2 + 1 is left after these two lines. Taking back all of S could end below
  // zero, but the shield has to stop at 0.
  Wizard().StatBonus().HPShield -= shield / 2;  // hits have used it up
  Wizard().StatBonus().HPShield += 1;           // somebody else's
  spells.Update(earth.ActiveSeconds);
  EXPECT_EQ(Shield(), 0);
  EXPECT_EQ(Wizard().StatBonus().AttackAddPercent, 0);
  EXPECT_EQ(Wizard().Stat().HPRecover.MaxHpPercent, 0);
  EXPECT_FALSE(Wizard().GetUnitEffect("fx_Arcane"));
  // The rest is counted from the end of the effect: 0.1 s before it is over nothing has returned,
  // and 0.2 s later the whole shield is back.
  spells.Update(earth.CooldownSeconds - 0.1f);
  EXPECT_EQ(Shield(), 0);
  spells.Update(0.2f);
  EXPECT_DOUBLE_EQ(Shield(), shield);
}

TEST_F(DefenseSpellTest, GoOnWhileOtherSpellsAreChanged) {
  auto arcane = Spell("Arcane_2a", 3);
  SpellStatus status;
  spells.Configure({arcane});
  spells.Update(0);
  spells.Update(2);
  // Equal means the same level and the same id, whatever its case, though it is another object. Of
  // 5 s, 2 have passed, so 3 must remain.
  spells.Configure({Spell("Earth_1a"), Spell("arcane_2A", 3)});
  ASSERT_TRUE(spells.TryGetSpellRuntimeStatus(*arcane, status));
  EXPECT_EQ(status.RemainSeconds, 3) << "an equal spell is the same one";
  // A stronger one takes its place at once, with a fresh time.
  auto stronger = Spell("Arcane_10a");
  spells.Configure({arcane, stronger});
  ASSERT_TRUE(spells.TryGetSpellRuntimeStatus(*stronger, status));
  EXPECT_EQ(status.RemainSeconds, 5);
  EXPECT_FLOAT_EQ(Wizard().StatBonus().AttackAddPercent,
                  VelmoraConfigManager::DefenseSpellEffect->Get("Arcane_10a")->AttackAddPercent);
  // An empty list takes the effect back at once, without waiting for an update.
  spells.Configure({});
  EXPECT_EQ(Wizard().StatBonus().AttackAddPercent, 0);
}

TEST_F(DefenseSpellTest, DarkOnesCurseAsManyEnemiesAsTheyCan) {
  GoTo(1, 15);
  // Done again after the change of stage, so that he is without a controller and bound for the
  // fight at hand.
  Wizard().SetController(nullptr);
  spells.Bind(&Wizard(), "Red");
  auto cursed = [] {
    return std::count_if(Enemies().begin(), Enemies().end(),
                         [](TD::Unit* enemy) { return !enemy->Buffs().empty(); });
  };
  int most = VelmoraConfigManager::DefenseSpellEffect->Get("Dark_1a")->DebuffTargetCount;
  // Without more enemies than the spell can reach, the count below would not prove that it stops
  // at its limit.
  ASSERT_GT(static_cast<int>(Enemies().size()), most);
  spells.Configure({Spell("Dark_1a")});
  spells.Update(0);
  EXPECT_EQ(cursed(), most);
  // No update goes to the fixture's spells here, so the curses have to run out in the game's own
  // time.
  Play(5.2);
  EXPECT_EQ(cursed(), 0);
}

// Pets
// ----------------------------------------------------------------------------------------------------------

TEST_F(LoadoutTest, PetsAddUp) {
  auto pet = [](PetPassiveId passive, float bonus) {
    return std::make_shared<PetData>(PetData{"", PetType::FireSpirit, 0, {passive, bonus}});
  };
  PetStats one = pet(PetPassiveId::None, 0)->GetPetStats();
  PetStatBonus bonus =
      PetStatBonus::Build({pet(PetPassiveId::ShieldBonus, 0.1f), nullptr,
                           pet(PetPassiveId::FireDamageBonus, 0.2f), pet(PetPassiveId::CritRate, -1)});
  // Each of the three pets adds its base damage, whatever its passive is, and the empty slot adds
  // nothing.
  EXPECT_FLOAT_EQ(static_cast<float>(bonus.AttackAddValue), 3 * one.Damage);
  EXPECT_EQ(bonus.CritRateAddValue, 0) << "none takes anything away";
  // A shield bonus is a share of the hit points: 0.1 of 300 is 30.
  EXPECT_NEAR(bonus.ToUnitStatBonus(300).HPShield, 30, 0.001);
  // The element is found despite spaces and capitals, while ice gets nothing from a bonus for
  // fire.
  EXPECT_FLOAT_EQ(bonus.ToWeaponBonus(" FIRE ").AttackAddPercent, 0.2f);
  EXPECT_FALSE(PetStatBonus::HasWeaponBonus(bonus.ToWeaponBonus("Ice")));
}

TEST_F(LoadoutTest, ThreePetsFollowHim) {
  // Searches anew on each call, because equipping and unequipping change which pets are there.
  auto pets = [] {
    return engine::World::FindFirst<VelmoraBattleManager>()
        ->Owner()
        ->GetComponentsInChildren<PetSpriteRenderer>();
  };
  for (int slot = 0; slot < 3; ++slot) AddPet(static_cast<PetType>(slot + 1), PetPassiveId::None, 0, slot);
  Play(0.1);
  ASSERT_EQ(pets().size(), 3u);
  // Sends the wizard on to the next stage, so that pets that stayed behind would be too far away.
  ClearStage();
  Play(3);
  for (PetSpriteRenderer* pet : pets()) EXPECT_NEAR(pet->Owner()->Position().x, WizardX(), 4);
  VelmoraPlayerDataManager::Instance()->Pet()->Unequip(1);
  Play(0.1);
  EXPECT_EQ(pets().size(), 2u);
}

// Power
// ---------------------------------------------------------------------------------------------------------

TEST_F(LoadoutTest, PowerGrowsWithEverythingThatHelps) {
  auto power = [](const VelmoraItems& spells) { return VelmoraPowerSystem::CalculatePower(spells, {}); };
  EXPECT_EQ(power({}), 0) << "the bare wizard";
  EXPECT_EQ(power({nullptr, nullptr}), 0);
  VelmoraItems spells;
  int last = 0;
  for (const char* id : {"Fire_1a", "Ice_1a", "Earth_1a", "Arcane_1a", "Light_1a", "Dark_1a"}) {
    spells.push_back(Spell(id, 5));
    // Strictly more after each spell, so defence spells have to count as well as attack spells.
    EXPECT_GT(power(spells), last) << id;
    last = power(spells);
  }
  // Only the crit chance differs from the first spell of the loop, so the gain must come from it.
  spells[0] = Spell("Fire_1a", 5, {{SpellSubStatType::CritChance, 0.05f}});
  EXPECT_GT(power(spells), last);
  // Twice the damage and twice the hit points are twice the strength: 1000 log10(7 + 1).
  auto pet = [](PetPassiveId passive) {
    return std::make_shared<PetData>(PetData{"", PetType::None, 0, {passive, 1}});
  };
  // A bonus of 1 adds 100 percent, which is the doubling. log10(8) is about 0.9031, so a thousand
  // times that is 903 as a whole number.
  EXPECT_EQ(VelmoraPowerSystem::CalculatePower(
                {}, {pet(PetPassiveId::PercentDMGBonus), pet(PetPassiveId::PercentHPBonus)}),
            903);
}

}  // namespace Quillora
