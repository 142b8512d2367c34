/*
 * Moves fingers over the screen and reads how the camera's height follows, then looks at whether
 * the buildings of several stages fit between shop and balance bar. Screen points are in pixels
 * and grow upwards, while the camera's height is in units of the board. The order of touches
 * matters: a finger that begins on a building carries it, one that begins elsewhere moves the
 * view.
 */
#include "RunningBattleTest.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Board/CameraDragVertical.h"
#include "hexgame/Building/BuildingTouchDrag.h"

namespace Tarnholm {

using engine::TouchPhase;
using engine::Vector2;

// A long board, seen from the player's side.
class BoardCameraTest : public RunningBattleTest {
protected:
  // The screen gets its size before the stage begins, so the board is laid out for the 1080 x 1920
  // that the touch points below rely on.
  void SetUp() override {
    RunningBattleTest::SetUp();
    application.SetScreen({1080, 1920});
    PlayStage(10);
  }
  // So that it goes on above the screen.
  static void ShowAsWideAsTheScreen() {
    // The field is reached by its name, so renaming it breaks this helper. Switching the component
    // off and on makes it start again with the changed value.
    auto* drag = Battle().Camera()->GetComponent<CameraDragVertical>();
    *static_cast<float*>(drag->GetType().FindField("_widestView")->In(drag)) = 0;
    drag->SetEnabled(false);
    drag->SetEnabled(true);
  }

  static float Height() { return Battle().Camera()->Owner()->Position().y; }
  void Touch(int finger, TouchPhase phase, Vector2 place, double seconds) {
    engine::Input::AddTouch(finger, phase, place);
    Play(seconds);
  }
};

TEST_F(BoardCameraTest, RunsAlongOnlyWhenABuildingIsHeldAtTheEdge) {
  ShowAsWideAsTheScreen();
  // One finger goes through these places in turn without being lifted, so the order counts: the
  // middle after the upper edge shows that the camera stops again. 0.28 is 538 pixels and must
  // rest, 0.24 is 461 and must run down.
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
    // Half a second to settle at the new place; only the 0.3 s after it are measured.
    Touch(0, TouchPhase::Moved, {540, 1920 * test.Finger}, 0.5);
    const float before = Height();
    Play(0.3);
    const float way = Height() - before;
    // Up to 0.2 in either direction counts as standing still.
    EXPECT_EQ(way > 0.2f ? 1 : way < -0.2f ? -1 : 0, test.Way) << test.Finger << ": " << way;
  }
  Touch(0, TouchPhase::Cancelled, {}, 0.5);
}

TEST_F(BoardCameraTest, StaysWhereItIsWhenTheSecondThumbTakesOver) {
  ShowAsWideAsTheScreen();
  const Vector2 thumb(300, 1500), other(800, 900);
  Touch(0, TouchPhase::Began, thumb, 0.05);
  Touch(0, TouchPhase::Moved, thumb - Vector2(0, 100), 0.5);
  const float before = Height();
  Touch(1, TouchPhase::Began, other, 0.05);
  // The first thumb leaves at a height of 1400 while the other rests at 900. A camera that took
  // this for a movement would jump by 500 pixels.
  Touch(0, TouchPhase::Ended, thumb - Vector2(0, 100), 0.5);
  EXPECT_NEAR(Height(), before, 0.05f);
  Touch(1, TouchPhase::Moved, other - Vector2(0, 100), 0.5);
  EXPECT_GT(Height(), before + 0.5f) << "and now it follows that one";
  Touch(1, TouchPhase::Ended, other, 0.1);
}

TEST_F(BoardCameraTest, EachBoardIsSeenBetweenTheBars) {
  struct Phone {
    Vector2 Size;
    engine::Rect Safe;
  };
  for (const Phone& phone :
       {Phone{{1080, 1920}, {}}, {{1080, 2400}, {0, 60, 1080, 2220}}, {{1600, 2560}, {}}}) {
    // Screen and safe area are set before each stage begins, and the two bars are measured after
    // it, since their places depend on both.
    application.SetScreen(phone.Size, phone.Safe);
    for (int stage : {1, 10, 59, 97, 100}) {
      PlayStage(stage);
      const float shop = Orvo::UI::ScreenPointOf(engine::World::Find("Hud/Shop/Wall")->GetRect()).y;
      const float bar =
          Orvo::UI::ScreenPointOf(engine::World::Find("GamePlay/Container/Safe/Balance")->GetRect()).y;
      for (const BuildingController* one : Buildings().Buildings()) {
        const Vector2 foot = one->Owner()->Position().XY();
        const std::string who =
            fmt::format("stage {}, {} x {}: {}", stage, phone.Size.x, phone.Size.y, one->ID());
        // The foot has to be above the shop, and the top, which is the foot plus the unit's
        // height, below the bar. This holds for the buildings of both sides.
        EXPECT_GT(Battle().Camera()->WorldToScreen(foot).y, shop) << who;
        EXPECT_LT(Battle().Camera()->WorldToScreen(foot + Vector2(0, one->Unit()->Height())).y, bar) << who;
      }
    }
  }
}

}  // namespace Tarnholm
