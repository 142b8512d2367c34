/*
 * Checks that health bars, signs below buildings and the strength of new soldiers agree with the
 * state behind them after perks, upgrades and a killed game. The helpers set up a state directly,
 * without shop or fight: Put builds, Wound hurts, HoldTheHorde makes the present enemies
 * invisible. KillGameAndReturn then takes the battle through a restart. Units are looked up again
 * after that, since the battle has been restored.
 */
#include "RunningBattleTest.h"
#include "TDFramework/Units/HealthBar.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

// What bars and signs on the board tell follows what is, also when nobody is hit.
class BattleSignsTest : public RunningBattleTest {
protected:
  static BuildingController& Castle() { return *Buildings().GetCastle(BuildingTeam::Blue); }
  // The ASSERT leaves only this helper; a building that finds no place is never completed and the
  // test goes on.
  static void Put(BuildingId id, HexCoord place) {
    BuildingController* building = BuildingManager::CreateBuilding(id, 1);
    ASSERT_TRUE(Buildings().TryPlaceAtCoord(building, place, true));
    building->CompleteConstruction(true);
  }
  // Takes 80 percent of the maximum, so a unit in full health keeps 0.2.
  static void Wound(TD::Unit& unit) {
    TD::ImpactDamage blow{.Amount = unit.GetMaxHP() * 0.8};
    unit.TakeImpactDamage(blow, nullptr, nullptr, nullptr, nullptr);
  }
  static float BarOf(TD::Unit& unit) {  // 1: none is seen
    return unit.HealthBar()->IsVisible() ? unit.HealthBar()->Owner()->Find("Fill")->LocalScale().x : 1;
  }
  // Reaches only the enemies that exist now. It has to be called again for those that come later
  // and after a return.
  static void HoldTheHorde() {
    for (TD::Unit* red : Combat().GetUnitsByTeam("Red")) red->Invisible = true;
  }
  void KillGameAndReturn() {
    application.Pause();
    application.Kill();
    Play(3);
    Orvo::UI::UIManager::GetVisiblePopup("BattleReturn")->OnCloseClick();
    Play(0.5);
    HoldTheHorde();
  }
};

TEST_F(BattleSignsTest, HealthBarsFollowAHigherMaximum) {
  PlayStage(12);
  HoldTheHorde();
  TD::Unit& soldier = *Combat().CreateUnit("Soldier");
  soldier.GetComponent<TroopController>()->Setup(TroopId::Soldier, 1, {}, {});
  soldier.Play();
  Battle().RegisterTroop(&soldier);
  Wound(soldier);
  Wound(*Castle().Unit());
  Battle().BuffManager()->AddPerk(RogueliteChoiceId::TroopHpLegendary);
  // The ratio has to climb from 0.2 first. Had the perk changed nothing, bar and ratio would agree
  // anyway and the next check would prove nothing.
  EXPECT_GT(soldier.GetHpRatio(), 0.25f);
  EXPECT_NEAR(BarOf(soldier), soldier.GetHpRatio(), 0.01);

  Battle().SetGold(500);
  Buildings().TryUpgradeFromPopup(&Castle());
  Play(6);
  EXPECT_GT(Castle().Unit()->GetHpRatio(), 0.25f);
  EXPECT_NEAR(BarOf(*Castle().Unit()), Castle().Unit()->GetHpRatio(), 0.01);
}

TEST_F(BattleSignsTest, WoundsAreSeenAfterAReturn) {
  PlayStage(12);
  HoldTheHorde();
  Wound(*Castle().Unit());
  KillGameAndReturn();
  EXPECT_NEAR(BarOf(*Castle().Unit()), 0.2, 0.01);
}

TEST_F(BattleSignsTest, NothingHangsBelowABuildingFromTheShop) {
  for (auto [id, part] : {std::pair(BuildingId::SwordsmanBarracks, "Speed"), {BuildingId::Bank, "Stored"}}) {
    EXPECT_FALSE(BuildingManager::CreateBuilding(id, 1)->Owner()->Find(part)->IsActive()) << part;
  }
}

// Engineers that are built last, a castle that grows, a game that is killed: the blacksmith's card is true.
TEST_F(BattleSignsTest, SoldiersAreArmedAsTheBlacksmithSays) {
  PlayStage(40);
  HoldTheHorde();
  Put(BuildingId::SwordsmanBarracks, {4, -5});
  Put(BuildingId::Blacksmith, {5, -5});
  Put(BuildingId::EngineerGuild, {6, -5});
  // Removes all soldiers and waits for the barracks to send a new one, so the bonus is that of a
  // soldier armed just now. If the stage ends meanwhile it gives -1, so the wait cannot last for
  // ever.
  const auto strengthOfNext = [this] {
    while (!Combat().GetUnitsById("Soldier").empty()) Combat().GetUnitsById("Soldier").back()->Delete();
    while (Combat().GetUnitsById("Soldier").empty() && !Stage().IsEnded()) {
      HoldTheHorde();
      Play(0.1);
    }
    return Stage().IsEnded() ? -1 : Combat().GetUnitsById("Soldier").back()->StatBonus().AttackAddPercent;
  };
  EXPECT_EQ(strengthOfNext(), 1.0f);
  Battle().SetGold(500);
  Buildings().TryUpgradeFromPopup(&Castle());
  Play(5.5);
  const float before = strengthOfNext();
  EXPECT_GT(before, 1.0f);
  KillGameAndReturn();
  EXPECT_EQ(strengthOfNext(), before);
}

}  // namespace Tarnholm
