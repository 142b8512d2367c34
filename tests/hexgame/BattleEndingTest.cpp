#include "RunningBattleTest.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Tarnholm {

using Orvo::UI::UIManager;

class BattleEndingTest : public RunningBattleTest {
protected:
  static std::vector<TD::Unit*> Those(BuildingId id) {
    std::vector<TD::Unit*> units;
    for (BuildingController* building : Buildings().Buildings()) {
      if (building->Id() == id) units.push_back(building->Unit());
    }
    return units;
  }
  static TD::Unit& Castle() { return *Buildings().GetCastle(BuildingTeam::Blue)->Unit(); }
  static void BuildBarracks() {
    BuildingController* barracks = BuildingManager::CreateBuilding(BuildingId::SwordsmanBarracks, 1);
    ASSERT_TRUE(Buildings().TryPlaceAtCoord(barracks, {4, -5}, true));
    barracks->CompleteConstruction(true);
  }
};

TEST_F(BattleEndingTest, AfterTheLastGateTheHordeGivesUp) {
  PlayStage(12);
  Play(40);
  ASSERT_FALSE(Those(BuildingId::TowerEnemyArrow1).empty());
  for (TD::Unit* gate : Those(BuildingId::EnemySpawnGate1)) Kill(*gate);
  EXPECT_FALSE(Stage().IsEnded());
  for (int i = 0; i < 150 && !Stage().IsEnded(); ++i) {
    Stage().EnqueueLevelUpRogueliteChoice();
    Play(0.1);
    EXPECT_EQ(UIManager::GetVisiblePopup("RogueliteChoice"), nullptr)
        << "a perk that can do nothing any more";
  }
  EXPECT_TRUE(Stage().IsWon());
}

TEST_F(BattleEndingTest, ATownWithoutSoldiersIsStormed) {
  PlayStage(12);
  BuildBarracks();
  while (Combat().GetUnitsById("Soldier").empty() || Combat().GetUnitsById("Wolf").empty()) Play(0.1);
  for (TD::Unit* barracks : Those(BuildingId::SwordsmanBarracks)) Kill(*barracks);
  while (!Combat().GetUnitsById("Soldier").empty()) Combat().GetUnitsById("Soldier").back()->Delete();
  Play(15);
  EXPECT_TRUE(Stage().IsEnded());
  EXPECT_FALSE(Stage().IsWon());
}

// Soldiers hold the line, and neither side gets any farther.
TEST_F(BattleEndingTest, GatesCrumbleOnceTheCastleIsGrown) {
  PlayStage(12);
  for (bool isGrown : {false, true}) {
    if (isGrown) Buildings().GetCastle(BuildingTeam::Blue)->ApplyStar(5);
    for (int i = 0; i < 60 && !Stage().IsEnded(); ++i) {
      Castle().ResetHP();
      Play(1);
    }
    EXPECT_EQ(Stage().IsWon(), isGrown);
  }
}

}  // namespace Tarnholm
