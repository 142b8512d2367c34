/*
 * Plays finger positions into the input system frame by frame and compares the state changes that
 * gestures report. Watch hangs a listener on a gesture and adds it to Gestures; Frame queues the
 * touches, moves the time on and runs the updates; the listeners write into notes, which a test
 * compares and clears between its parts. At 100 pixels to an inch, a move of 10 pixels is a tenth
 * of an inch.
 */
#include "engine/input/Gestures.h"

#include <gmock/gmock.h>

#include "engine/app/Device.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class GesturesTest : public testing::Test {
protected:
  GesturesTest() {
    // Input, Time, Pointers and Gestures are reached through static calls, so what an earlier test
    // left there has to go first.
    ResetProcessState();
    Device::SetScreen({1000, 1000}, {}, 100);  // an inch is 100 pixels
  }

  void Watch(Gesture& gesture, const std::string& name) {
    gesture.OnStateChanged.Add(Always, [this, name](Gesture& g) {
      // Indexed by the number of the state, so these words must stand in the order of its
      // enumerators.
      const char* states[] = {"possible", "began", "moves", "ended", "failed"};
      notes.push_back(name + " " + states[static_cast<int>(g.State())]);
    });
    Gestures::Add(&gesture);
  }
  // A frame of 0.1 s in which these fingers are at these places; one that is missing has been lifted.
  void Frame(std::map<int, Vector2> fingers, double seconds = 0.1) {
    for (auto& [id, place] : fingers) {
      Input::AddTouch(id, down.contains(id) ? TouchPhase::Moved : TouchPhase::Began, place);
    }
    // Compared with the last frame's fingers: one that is no longer named ends where it was last
    // seen. This must run before down is replaced.
    for (auto& [id, place] : down) {
      if (!fingers.contains(id)) Input::AddTouch(id, TouchPhase::Ended, place);
    }
    down = fingers;
    Time::Advance(seconds);
    // Makes the queued touches the current ones, so it has to come before the two updates that
    // work with them.
    Input::BeginFrame();
    Pointers::Update();
    Gestures::Update();
  }

  std::map<int, Vector2> down;
  std::vector<std::string> notes;
};

TEST_F(GesturesTest, TapIsShortAndStaysInPlace) {
  TapGesture tap, pair;
  pair.MinimumTouches = 2;
  Watch(tap, "tap");
  Watch(pair, "pair");
  Frame({{0, {500, 500}}});
  // A tenth of an inch is still in place for a tap.
  Frame({{0, {510, 500}}});
  Frame({});
  EXPECT_THAT(notes, ElementsAre("tap ended", "pair failed"));
  notes.clear();
  Frame({{0, {500, 500}}});
  Frame({{0, {500, 500}}, {1, {700, 500}}});
  // The two fingers needn't be lifted together: the pair ends once the second one is gone as well.
  Frame({{1, {700, 500}}});
  Frame({});
  EXPECT_THAT(notes, ElementsAre("tap failed", "pair ended"));
  notes.clear();
  // The first round strays a full inch and comes back, the second stays in place but lasts over
  // half a second. Coming back doesn't save the tap, and the pair fails because a second finger
  // never came.
  for (auto [place, seconds] : {std::pair(Vector2{600, 500}, 0.1), std::pair(Vector2{500, 500}, 0.5)}) {
    Frame({{0, {500, 500}}});
    Frame({{0, place}}, seconds);
    Frame({{0, {500, 500}}});
    Frame({});
  }
  EXPECT_THAT(notes, ElementsAre("tap failed", "pair failed", "tap failed", "pair failed"));
}

TEST_F(GesturesTest, PanTellsItsWayOnceItHasBegun) {
  PanGesture pan;
  Watch(pan, "pan");
  Frame({{0, {100, 100}}});
  Frame({{0, {104, 100}}});
  EXPECT_THAT(notes, IsEmpty());
  // 6 pixels from the start are enough to begin, the 4 of the frame before were not.
  Frame({{0, {106, 100}}});
  Frame({{0, {116, 103}}});
  EXPECT_EQ(pan.Delta(), Vector2(10, 3));
  // A finger that rests reports nothing, which is why "pan moves" is expected just once.
  Frame({{0, {116, 103}}});
  Frame({{0, {116, 103}}, {1, {500, 500}}});  // not with two fingers
  EXPECT_EQ(pan.Delta(), Vector2());
  // The finger that is left can start a new pan, but it has to move first: the 10 pixels of the
  // next frame do that.
  Frame({{1, {500, 500}}});
  Frame({{1, {510, 500}}});
  Frame({});
  EXPECT_THAT(notes, ElementsAre("pan began", "pan moves", "pan ended", "pan began", "pan ended"));
}

TEST_F(GesturesTest, TwoFingersScaleAndTurn) {
  ScaleGesture scale;
  RotateGesture turn;
  Watch(scale, "scale");
  Watch(turn, "turn");
  Frame({{0, {100, 100}}, {1, {200, 100}}});
  Frame({{0, {100, 100}}, {1, {220, 100}}});
  EXPECT_EQ(scale.ScaleMultiplier(), 1);
  // The distance grows from 120 to 180 pixels, so the factor is 180 / 120 = 1.5. Measured from the
  // 100 pixels at the start it would be 1.8.
  Frame({{0, {100, 100}}, {1, {280, 100}}});
  EXPECT_FLOAT_EQ(scale.ScaleMultiplier(), 1.5f);
  EXPECT_THAT(notes, ElementsAre("scale began", "scale moves"));
  notes.clear();
  // From here on the fingers stay 180 pixels apart while the second goes a quarter round the first
  // in each of two frames. So the turn is reported and the scale has nothing to say until a finger
  // is lifted.
  Frame({{0, {100, 100}}, {1, {100, 280}}});
  Frame({{0, {100, 100}}, {1, {-80, 100}}});
  EXPECT_NEAR(turn.RotationDelta(), 90, 1e-3f);
  Frame({{0, {100, 100}}});
  EXPECT_THAT(notes, ElementsAre("turn began", "turn moves", "scale ended", "turn ended"));
}

TEST_F(GesturesTest, LongPressBeginsAfterItsTimeAndSwipeIsFast) {
  LongPressGesture press;
  SwipeGesture swipe;
  Watch(press, "press");
  Watch(swipe, "swipe");
  Frame({{0, {500, 500}}});
  Frame({{0, {500, 500}}}, 0.2);
  EXPECT_THAT(notes, IsEmpty());
  // The finger has now been held 0.31 seconds since the frame it came down in; after 0.2 there was
  // no report yet.
  Frame({{0, {500, 500}}}, 0.11);
  Frame({});
  EXPECT_THAT(notes, ElementsAre("press began", "press ended"));
  notes.clear();
  Frame({{0, {500, 500}}});
  Frame({{0, {520, 390}}});
  // 210 pixels up the screen's y axis in 0.2 seconds. The 20 pixels sideways are dropped from the
  // direction, which comes out as exactly 0, -1.
  Frame({{0, {520, 290}}});
  Frame({});
  EXPECT_THAT(notes, ElementsAre("press failed", "swipe ended"));
  EXPECT_EQ(swipe.Direction(), Vector2(0, -1));
  notes.clear();
  Frame({{0, {500, 500}}});
  Frame({{0, {500, 300}}}, 1);  // far, but slow
  Frame({});
  EXPECT_THAT(notes, ElementsAre("press failed"));
}

TEST_F(GesturesTest, TouchesThatBeginOnACanvasDontCount) {
  SceneObject* canvas = SceneObject::Create("Canvas");
  canvas->AddComponent<RectTransform>();
  canvas->AddComponent<Canvas>()->SetReferenceResolution({1000, 1000});
  SceneObject* button = SceneObject::Create("Button", canvas);
  button->AddComponent<RectTransform>()->SetSizeDelta({200, 200});
  button->AddComponent<Image>();

  PanGesture pan, everywhere;
  everywhere.AlsoOverUI = true;
  Watch(pan, "pan");
  Watch(everywhere, "everywhere");
  // Where the touch begins decides. This one starts on the button's image and leaves it, and the
  // plain pan ignores it to the end; the later one starts beside the button and moves onto it, and
  // counts for both.
  Frame({{0, {500, 500}}});
  Frame({{0, {900, 500}}});
  Frame({});
  EXPECT_THAT(notes, ElementsAre("everywhere began", "everywhere ended"));
  notes.clear();
  Frame({{0, {900, 500}}});
  Frame({{0, {500, 500}}});
  EXPECT_THAT(notes, ElementsAre("pan began", "everywhere began"));
}

TEST_F(GesturesTest, WatchForAsLongAsTheyLive) {
  auto pan = std::make_unique<PanGesture>();
  Watch(*pan, "pan");
  // Destroyed without a call of Gestures::Remove. If it stayed in the list, the updates below
  // would reach a dead object.
  pan.reset();
  Frame({{0, {100, 100}}});
  Frame({{0, {200, 100}}});
  EXPECT_THAT(notes, IsEmpty());
}

TEST_F(GesturesTest, CallbacksMayRemoveGestures) {
  PanGesture second;
  auto first = std::make_unique<PanGesture>();
  // Runs in the middle of Gestures::Update and takes out both the gesture that is reporting and
  // one that was added after it. The second must not be told of the same movement any more, so
  // notes stay empty.
  first->OnStateChanged.Add(Always, [&](Gesture& gesture) {
    Gestures::Remove(&gesture);
    Gestures::Remove(&second);
  });
  Gestures::Add(first.get());
  Watch(second, "second");
  Frame({{0, {100, 100}}});
  Frame({{0, {200, 100}}});
  // Already removed by its own callback, so its destruction has to cope with a gesture that is no
  // longer in the list.
  first.reset();
  Frame({{0, {300, 100}}});
  EXPECT_THAT(notes, IsEmpty());
}

}  // namespace
}  // namespace engine
