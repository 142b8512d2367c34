/*
 * Queues raw events and checks what the next frames show of them. Add calls change nothing visible
 * until Input::BeginFrame, which Next calls before it writes the touches down as text. What can't
 * be shown together in one frame is spread over several, so a test reads on until the queue is
 * empty.
 */
#include "UiTest.h"

using namespace engine;

namespace {

class InputTest : public UiTest {
protected:
  // Gives id:phase@x for each touch, with the phase as its number: 0 began, 1 moved, 2 rests, 3
  // ended, 4 cut off by ReleaseAll. The y is left out.
  static std::string Phases() {
    std::string text;
    for (const Touch& touch : Input::Touches()) {
      text += fmt::format("{}:{}@{} ", touch.Id, static_cast<int>(touch.Phase), touch.Position.x);
    }
    return text;
  }
  static std::string Next() {
    Input::BeginFrame();
    return Phases();
  }
};

TEST_F(InputTest, ATouchShowsEachOfItsPhases) {
  // All within one frame, as a fast finger does it.
  Input::AddTouch(3, TouchPhase::Began, {1, 0});
  // The moves get no frame of their own: they are folded into the end, which shows the way from 1
  // to 5 as a delta of 4. The same finger's next touch has to wait until that end was shown.
  Input::AddTouch(3, TouchPhase::Moved, {2, 0});
  Input::AddTouch(3, TouchPhase::Moved, {4, 0});
  Input::AddTouch(3, TouchPhase::Ended, {5, 0});
  Input::AddTouch(3, TouchPhase::Began, {9, 0});
  EXPECT_EQ(Next(), "3:0@1 ");
  EXPECT_EQ(Next(), "3:3@5 ");
  EXPECT_EQ(Input::Touches()[0].Delta, Vector2(4, 0));
  EXPECT_EQ(Next(), "3:0@9 ");
  EXPECT_EQ(Next(), "3:2@9 ");
  EXPECT_EQ(Input::Touches()[0].Delta, Vector2());
}

TEST_F(InputTest, TheMouseIsFingerZero) {
  Input::AddMouseMove({10, 10});
  // Without a button held, a moving mouse is no touch.
  EXPECT_EQ(Next(), "");
  EXPECT_TRUE(Input::HasMouse());
  Input::AddMouse({20, 10}, 1, true);  // the right button is no finger
  EXPECT_EQ(Next(), "");
  EXPECT_TRUE(Input::IsMouseDown(1) && Input::WasMousePressed(1));
  Input::AddMouse({20, 10}, 0, true);
  EXPECT_EQ(Next(), "0:0@20 ");
  EXPECT_TRUE(Input::IsMouseDown() && Input::WasMousePressed());
  EXPECT_FALSE(Input::WasMousePressed(1));
  Input::AddMouseMove({25, 10});
  EXPECT_EQ(Next(), "0:1@25 ");
  Input::AddMouse({25, 10}, 0, false);
  EXPECT_EQ(Next(), "0:3@25 ");
  EXPECT_TRUE(!Input::IsMouseDown() && Input::WasMouseReleased());
  EXPECT_EQ(Next(), "");
  EXPECT_FALSE(Input::WasMouseReleased());
  Input::ReleaseAll();  // the right one was still held
  Next();
  EXPECT_TRUE(Input::WasMouseReleased(1));
}

TEST_F(InputTest, NoFingerOutlastsTheLossOfTheFocus) {
  Input::AddTouch(1, TouchPhase::Began, {1, 0});
  Next();
  Input::AddTouch(2, TouchPhase::Began, {2, 0});  // no frame has seen it yet
  Input::ReleaseAll();
  // The second finger must be seen to begin before it can be cut off, so its end comes a frame
  // later than the first one's.
  EXPECT_EQ(Next(), "1:4@1 2:0@2 ");
  EXPECT_EQ(Next(), "2:4@2 ");
  EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, KeysTextAndWheelLastOneFrame) {
  Input::AddKey("K", true);
  Input::AddKey("K", false);  // shorter than a frame
  Input::AddKey("1", true);
  Input::AddKey("1", true);  // the system repeats it
  Input::AddText("k1");
  Input::AddScroll({0, 1});
  Input::AddScroll({0, 2});
  Input::BeginFrame();
  // Press and release fell between two frames: the press is still reported, though the key is no
  // longer down.
  EXPECT_TRUE(Input::WasKeyPressed("K"));
  EXPECT_FALSE(Input::IsKeyDown("K"));
  EXPECT_TRUE(Input::IsKeyDown("1"));
  EXPECT_EQ(Input::TypedText(), "k1");
  EXPECT_EQ(Input::Scroll(), Vector2(0, 3));
  // A repeat of a key that is held is no new press, in a later frame either.
  Input::AddKey("1", true);
  Input::BeginFrame();
  EXPECT_FALSE(Input::WasKeyPressed("1"));
  EXPECT_TRUE(Input::IsKeyDown("1"));
  EXPECT_EQ(Input::TypedText(), "");
  EXPECT_EQ(Input::Scroll(), Vector2());
}

}  // namespace
