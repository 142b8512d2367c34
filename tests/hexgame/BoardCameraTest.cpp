#include "RunningBattleTest.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "hexgame/Building/BuildingTouchDrag.h"

namespace Tarnholm {

using engine::TouchPhase;
using engine::Vector2;

// A board that is longer than the screen, seen from the player's side.
class BoardCameraTest : public RunningBattleTest {
protected:
  void SetUp() override {
    RunningBattleTest::SetUp();
    application.SetScreen({1080, 1920});
    PlayStage(10);
    for (const BuildingController* one : Buildings().Buildings()) {
      const bool isHigher = !last || one->Owner()->Position().y > last->Owner()->Position().y;
      if (one->Id() == BuildingId::EnemySpawnGate1 && isHigher) last = one->Unit();
    }
  }

  static float Height() { return Battle().Camera()->Owner()->Position().y; }
  static bool IsInView(const TD::Unit& unit) {
    return Battle().Camera()->WorldRect().Contains(unit.Owner()->Position().XY());
  }
  void Touch(int finger, TouchPhase phase, Vector2 place, double seconds) {
    engine::Input::AddTouch(finger, phase, place);
    Play(seconds);
  }

  TD::Unit* last = nullptr;  // of the gates, the farthest
};

TEST_F(BoardCameraTest, RunsAlongOnlyWhenABuildingIsHeldAtTheEdge) {
  struct {
    float Finger;  // in parts of the screen's height
    float Way;     // -1: down, 1: up
  } cases[] = {{0.28f, 0}, {0.5f, 0}, {0.9f, 0}, {0.99f, 1}, {0.5f, 0}, {0.24f, -1}};
  Vector2 farm;
  for (const BuildingController* building : Buildings().Buildings()) {
    if (building->Id() == BuildingId::Farmland) {
      farm = Battle().Camera()->WorldToScreen(building->Owner()->Position().XY());
    }
  }
  Touch(0, TouchPhase::Began, farm, 0.1);
  Touch(0, TouchPhase::Moved, {540, 960}, 0.1);
  ASSERT_TRUE(BuildingTouchDrag::IsAnyDragging());
  for (const auto& test : cases) {
    Touch(0, TouchPhase::Moved, {540, 1920 * test.Finger}, 0.5);
    const float before = Height();
    Play(0.3);
    const float way = Height() - before;
    EXPECT_EQ(way > 0.2f ? 1 : way < -0.2f ? -1 : 0, test.Way) << test.Finger << ": " << way;
  }
  Touch(0, TouchPhase::Cancelled, {}, 0.5);
}

TEST_F(BoardCameraTest, StaysWhereItIsWhenTheSecondThumbTakesOver) {
  const Vector2 thumb(300, 1500), other(800, 900);
  Touch(0, TouchPhase::Began, thumb, 0.05);
  Touch(0, TouchPhase::Moved, thumb - Vector2(0, 100), 0.5);
  const float before = Height();
  Touch(1, TouchPhase::Began, other, 0.05);
  Touch(0, TouchPhase::Ended, thumb - Vector2(0, 100), 0.5);
  EXPECT_NEAR(Height(), before, 0.05f);
  Touch(1, TouchPhase::Moved, other - Vector2(0, 100), 0.5);
  EXPECT_GT(Height(), before + 0.5f) << "and now it follows that one";
  Touch(1, TouchPhase::Ended, other, 0.1);
}

TEST_F(BoardCameraTest, TheLastGateFallsInSight) {
  for (TD::Unit* red : Combat().GetUnitsByTeam("Red")) {
    if (red != last) Kill(*red);
  }
  Play(1);
  ASSERT_FALSE(IsInView(*last));
  auto strike = [&] {
    TD::ImpactDamage blow{.Amount = 1};
    last->TakeImpactDamage(blow, nullptr, nullptr, nullptr, nullptr);
  };
  strike();
  Play(1);
  EXPECT_FALSE(IsInView(*last)) << "it holds out for long yet";
  last->SetHPRatio(0.2f);
  Touch(0, TouchPhase::Began, {540, 1080}, 0.1);  // takes the perk for the watchtower, too
  strike();
  Play(1);
  EXPECT_FALSE(IsInView(*last)) << "the player is doing something";
  Touch(0, TouchPhase::Ended, {540, 1080}, 0.1);
  strike();
  Play(1.5);
  EXPECT_TRUE(IsInView(*last));
}

}  // namespace Tarnholm
