/*
 * Sends soldiers over a board with one enemy watchtower and checks where they go by themselves:
 * they wait for company before they enter its reach, and take a mine on their way.
 */
#include "BoardTest.h"
#include "TDFramework/Weapons/Weapon.h"
#include "hexgame/Building/BuildingEconomyController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

// Where soldiers go while nobody attacks them.
class TroopWaysTest : public BoardTest {
protected:
  void SetUp() override {
    BoardTest::SetUp();
    // Stands in the middle before any soldier is sent, so each way is chosen with the tower known.
    tower = Place(BuildingId::TowerEnemyArrow1, {0, 0})->Unit();
  }
  static TD::Unit& Send(HexCoord coord) {
    TD::Unit* soldier = TD::TDObjectManager::Instance()->CreateUnit("Soldier");
    soldier->Owner()->SetPosition(PlaceOf(coord));
    soldier->GetComponent<TroopController>()->Setup(TroopId::Soldier, 1, {}, {});
    soldier->Play();
    return *soldier;
  }
  static bool IsInReach(const TD::Unit& soldier) {
    return Board().FindWatchtowerReaching(soldier.GetPosition()) != nullptr;
  }

  TD::Unit* tower = nullptr;
};

TEST_F(TroopWaysTest, NobodyGoesIntoAWatchtowersReachAlone) {
  const TD::Unit& first = Send({3, -7});
  // Copied, because the soldier's own position changes while he walks.
  const engine::Vector2 home = first.GetPosition();
  Play(8);
  EXPECT_GT(engine::Vector2::Distance(first.GetPosition(), home), 1);
  EXPECT_FALSE(IsInReach(first));
  EXPECT_EQ(first.GetHpRatio(), 1);

  const TD::Unit& second = Send({2, -7});
  Play(6);
  EXPECT_FALSE(IsInReach(first) != IsInReach(second)) << "they go together";
  Play(6);
  // He may have fallen to the tower by now, which also shows that he went in.
  EXPECT_TRUE(!first.IsAlive() || IsInReach(first)) << "nobody waits for ever";
}

TEST_F(TroopWaysTest, AStrongCompanyGoesOnAtOnce) {
  // With so little health left to the tower, five soldiers are enough to go in without waiting.
  tower->SetHPRatio(0.01f);
  const TD::Unit& first = Send({3, -7});
  for (int i = 0; i < 4; ++i) Send({2, -7});
  for (int i = 0; i < 80 && !IsInReach(first); ++i) Play(0.1);
  EXPECT_TRUE(IsInReach(first));
}

TEST_F(TroopWaysTest, ACrystalMineNearTheWayIsTaken) {
  const auto* near = Place<BuildingResourceMineController>(BuildingId::ResourceMine, {4, -6});
  // Lies within the tower's reach, so the lone soldier leaves it alone.
  const auto* watched = Place<BuildingResourceMineController>(BuildingId::ResourceMine, {1, -2});
  Send({4, -7});
  Play(6);
  EXPECT_TRUE(near->IsActive());
  EXPECT_FALSE(watched->IsActive());
}

}  // namespace Tarnholm
