/*
 * Checks staged actions on a small film: a group that starts its actions together, a camera that
 * works through its steps, and renderers that turn grey. SetUp() clones the film and keeps its eye
 * at hand; the tests then start the action or switch the effect and move time on by hand.
 */
#include "CombatTest.h"
#include "TDFramework/Scene/CPIStaging.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"

namespace TD {

using engine::SceneObject;

class CaptureActionsTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    // The camera steps end after 1, 2 and 3 seconds (the second waits 0.5 and lasts 0.5), and the
    // pause comes after 2. The times in the tests depend on these numbers.
    AddTemplates(R"([{ "name": "Film",
      "components": [{ "type": "CPIActionMulti", "LstActions": ["Freeze", "Ride"] },
                     { "type": "CPIGrayScaleEffect", "LstRenderer": ["Tree"] }],
      "children": [
        { "name": "Freeze", "components": [{ "type": "CPIBattlePause", "Delay": 2, "Pause": true }] },
        { "name": "Ride", "components": [{ "type": "CPICamera", "Camera": "/Eye", "LstSteps": [
            { "UsingMoving": true, "FromPos": [1, 0], "ToPos": [5, 0], "Dur": 1 },
            { "Delay": 0.5, "Dur": 0.5 },
            { "UsingMoving": true, "FromPos": [-9, 2], "ToPos": [-8, 2], "UsingZoom": true, "FromSize": 4, "ToSize": 6, "Dur": 1 } ] }] },
        { "name": "Eye", "components": [{ "type": "Camera" }, { "type": "CameraFollow", "Target": "/Tree" }] },
        { "name": "Tree", "components": [{ "type": "SpriteRenderer" }] } ] }])");
    film = engine::Clone(engine::Templates::Find("Film"));
    eye = film->Find("Eye");
  }
  SceneObject *film = nullptr, *eye = nullptr;
};

TEST_F(CaptureActionsTest, AGroupRunsSideBySideAndDoesNotWaitForTheCamera) {
  engine::Task<> run = film->GetComponent<CPIAction>()->Run();
  // No frame has passed yet. A target left in place would compete with the camera steps for the
  // eye's position.
  EXPECT_FALSE(eye->GetComponent<CameraFollow>()->Target());
  RunFor(0.5);
  EXPECT_NEAR(eye->Position().x, 3, 0.1);
  RunFor(1.3);
  // At 1.8 seconds the second step is under way, which has no movement and leaves the eye where
  // the first ended.
  EXPECT_THAT(eye->Position().XY(), IsAt(5, 0, 0.001));
  EXPECT_FALSE(run.IsDone());
  EXPECT_FALSE(battle->IsPause);
  RunFor(0.3);
  // At 2.1 seconds the pause has come and the group is done, though the camera still has 0.9
  // seconds to go.
  EXPECT_TRUE(run.IsDone());
  EXPECT_TRUE(battle->IsPause);
  // The third step began with a jump, and goes on alone.
  EXPECT_THAT(eye->Position().XY(), IsAt(-8.9, 2, 0.1));
  RunFor(1);
  EXPECT_THAT(eye->Position().XY(), IsAt(-8, 2, 0.001));
  EXPECT_FLOAT_EQ(eye->GetComponent<engine::Camera>()->OrthographicSize(), 6);
}

TEST_F(CaptureActionsTest, NothingGoesOnOnceTheSceneIsGone) {
  engine::Task<> run = film->GetComponent<CPIAction>()->Run();
  RunFor(0.2);
  engine::Destroy(film);
  // Long enough to pass the 2 seconds at which the pause would have come.
  RunFor(3);
  EXPECT_EQ(run.Status(), engine::TaskStatus::Cancelled);
  EXPECT_FALSE(battle->IsPause);
}

TEST_F(CaptureActionsTest, GreyComesAndGoes) {
  auto* tree = film->Find("Tree");
  auto* effect = film->GetComponent<CPIGrayScaleEffect>();
  float grey = tree->GetComponent<engine::Renderer>()->Grey();
  Frame();
  EXPECT_GT(tree->GetComponent<engine::Renderer>()->Grey(), grey);
  // The repeated false checks that applying the same state twice changes nothing.
  for (bool on : {true, false, false, true}) {
    effect->Apply(on);
    EXPECT_EQ(tree->GetComponent<engine::Renderer>()->Grey(), on ? 1 : 0);
  }
  EXPECT_EQ(tree->Components().size(), 2u);
}

}  // namespace TD
