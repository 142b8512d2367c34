/*
 * Tries out the helpers around the battle: a camera that follows within limits, a row of arrows
 * between two points, and a sprite that turns touches into gestures. Each test clones a template,
 * moves plain scene objects or feeds touches into the input, runs frames and compares the outcome.
 * The fixture fixes the screen size, on which the camera's view and the conversion from pixels to
 * units depend.
 */
#include "CombatTest.h"
#include "TDFramework/Scene/CPIStaging.h"
#include "TDFramework/Scene/SpriteTouchController.h"
#include "TDFramework/offered/Ways.h"
#include "engine/app/Device.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"

namespace TD {

using engine::SceneObject;
using engine::TouchPhase;

class SceneHelpersTest : public CombatTest {
protected:
  void SetUp() override {
    CombatTest::SetUp();
    engine::Device::SetScreen({1000, 1000}, {0, 0, 1000, 1000}, 100);
    AddTemplates(R"([
      { "name": "Eye", "components": [{ "type": "Camera" }, { "type": "CameraFollow" }] },
      { "name": "Guide", "components": [{ "type": "PathGuide", "ArrowTemplate": "template:Arrowhead" }] },
      { "name": "Arrowhead" },
      { "name": "House", "components": [{ "type": "BoxCollider", "Size": [2, 2] },
          { "type": "SpriteTouchController", "Collider2D": "." }] }
    ])");
  }
  static SceneObject* At(engine::Vector3 position) {
    SceneObject* object = SceneObject::Create("Point");
    object->SetPosition(position);
    return object;
  }
};

TEST_F(SceneHelpersTest, TheCameraStaysOnTheBackground) {
  auto* follow = engine::Clone(engine::Templates::Find<CameraFollow>("Eye"));  // it sees 10 x 10 units
  // Half the view is 5 units, so the centre may go to 10 - 5 = 5 across and 6 - 5 = 1 up. A target
  // at (90, 90) therefore brings the camera to (5, 1) and no further.
  follow->SetMinmax(At({-10, -6}), At({10, 6}));
  SceneObject* target = At({3, 0});
  follow->SetTarget(target);
  RunFor(5);
  EXPECT_THAT(PlaceOf(follow), IsAt(3, 0, 0.01));
  target->SetPosition({90, 90});
  RunFor(5);
  EXPECT_THAT(PlaceOf(follow), IsAt(5, 1, 0.01));
}

TEST_F(SceneHelpersTest, AGuideRepeatsItsArrows) {
  auto* guide = engine::Clone(engine::Templates::Find<PathGuide>("Guide"));
  SceneObject *from = At({0, 0}), *to = At({3.5f, 0});
  // Hidden arrows stay children of the guide, so only active ones are counted.
  auto arrows = [&] {
    std::vector<float> places;
    for (SceneObject* arrow : guide->Owner()->Children()) {
      if (arrow->IsActive()) places.push_back(arrow->Position().x);
    }
    std::sort(places.begin(), places.end());
    return places;
  };
  guide->Show(from, to);
  // Arrows stand one unit apart, and the last one stands on the end point itself: 3.5 units give
  // 1, 2 and 3.5 rather than a fourth arrow. A way shorter than one unit still gets one.
  EXPECT_THAT(arrows(), testing::ElementsAre(1, 2, 3.5f));
  to->SetPosition({0.5f, 0});
  Frame();
  EXPECT_THAT(arrows(), testing::ElementsAre(0.5f));
  to->SetPosition({2, 0});
  RunFor(1);
  EXPECT_THAT(arrows(), testing::ElementsAre(1, 2));
  // Still the three from the longest way: the shorter ones hid arrows and used them again.
  EXPECT_EQ(guide->Owner()->ChildCount(), 3);
}

TEST_F(SceneHelpersTest, TouchesBecomeTapsHoldsAndDrags) {
  auto* camera = SceneObject::Create("Camera")->AddComponent<engine::Camera>();
  auto* house = engine::Clone(engine::Templates::Find<SpriteTouchController>("House"));
  house->SetMainCamera(camera);
  std::string heard;
  auto note = [&](engine::SceneEvent& event, char what) {
    event.Add(engine::Always, [&heard, what] {
      // A letter is left out if it repeats the one before, since holding is reported again and
      // again while the finger is down.
      if (heard.empty() || heard.back() != what) heard += what;
    });
  };
  note(house->OnTouchStart, '(');
  note(house->OnTouchEnd, ')');
  note(house->OnTap, 't');
  note(house->OnDoubleTap, 'T');
  note(house->OnHold, 'h');
  note(house->OnLongTap, 'L');
  note(house->OnBeginDrag, 'd');
  note(house->OnEndDrag, 'D');
  engine::Vector2 dragged;
  house->OnDrag.Add(engine::Always, [&](engine::Vector2 place) { dragged = place; });

  // Frames run after the touch is queued, so the controller sees each phase before the next one
  // arrives.
  auto touch = [&](TouchPhase phase, float x, int frames = 1) {
    engine::Input::AddTouch(1, phase, {x, 500});
    for (int i = 0; i < frames; ++i) {
      Frame();
    }
  };
  // Plays one whole gesture and returns what was heard during it alone. A Moved phase is sent only
  // if the finger ends somewhere else.
  auto play = [&](float x, int frames, float toX) {
    heard.clear();
    touch(TouchPhase::Began, x, frames);
    if (toX != x) touch(TouchPhase::Moved, toX);
    touch(TouchPhase::Ended, toX, 2);
    return heard;
  };
  RunFor(1);
  EXPECT_EQ(play(500, 2, 500), "(ht)");
  // The second quick tap becomes a double tap instead of another tap, and the third starts the
  // count anew.
  EXPECT_EQ(play(500, 2, 500), "(hT)");
  EXPECT_EQ(play(500, 2, 500), "(ht)");
  // 60 frames are enough for a long tap, and then letting go makes no tap.
  EXPECT_EQ(play(500, 60, 500), "(hLh)");
  // 300 pixels at 100 to the unit make 3, which is where the drag is reported in the world.
  EXPECT_EQ(play(500, 2, 800), "(hdD)");
  EXPECT_THAT(dragged, IsAt(3, 0, 0.01));
  // Pixel 800 is x = 3, while the house ends at 1. Sliding onto it afterwards does not start a
  // touch.
  EXPECT_EQ(play(800, 2, 500), "");  // beside it
  house->SetInteractionEnabled(false);
  EXPECT_EQ(play(500, 2, 500), "");
}

}  // namespace TD
