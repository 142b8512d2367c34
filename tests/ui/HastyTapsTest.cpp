/*
 * Checks which of several quick taps or key presses count when the screen changes between them. A
 * tap on something that has only just appeared under the finger is dropped, while a tap elsewhere,
 * or on something that was there before, must not be lost. Buttons count their clicks by name and
 * may change the scene as they do so; popups are judged by whether they are still visible. The
 * pauses carry the meaning: around 0.1 s is haste, and half a second or more is intent.
 */
#include "UiTestBase.h"
#include "engine/ui/Button.h"

namespace Orvo::UI {

using namespace engine;

class HastyTapsTest : public UiTestBase {
protected:
  void LoadButtons(std::string_view buttons) {
    AddPopup("Window", "UIPopup");
    Load(buttons);
  }
  static void SwitchOver(std::string_view from, std::string_view to) {
    Find(from)->SetActive(false);
    Find(to)->SetActive(true);
  }
  // Counts what becomes of it, and does something else besides.
  void Count(std::string_view button, std::function<void()> action = [] {}) {
    // The name is copied into a string because the view may no longer be valid when the click
    // comes. The click is counted before the action runs, as the action may switch off the very
    // button that was hit.
    Get<Button>(button)->OnClick.Add(Always, [this, name = std::string(button), action] {
      ++Clicks[name];
      action();
    });
  }
  std::map<std::string, int> Clicks;
};

// Wherever the button is: the second tap hits the window's cover or its panel.
TEST_F(HastyTapsTest, ADoubleTapOpensAWindowAndLeavesItOpen) {
  LoadButtons(R"json({"name": "Beside", "rect": {"size": [100, 100], "position": [0, 800]},
                  "components": [{"type": "Image"}, {"type": "Button", "OnClick": "/UI.ShowPopup(Window)"}]},
                 {"name": "Below", "rect": {"size": [100, 100]},
                  "components": [{"type": "Image"}, {"type": "Button", "OnClick": "/UI.ShowPopup(Window)"}]})json");
  for (const char* button : {"Beside", "Below"}) {
    // The pauses range from a tap with no delay to one at 0.3 s. None of these second taps may
    // close the window that the first has opened.
    for (double pause : {0.0, 0.05, 0.1, 0.2, 0.3}) {
      SCOPED_TRACE(fmt::format("{}, {} s", button, pause));
      const Vector2 place = PlaceOf(button);
      Tap(place);
      Wait(pause);
      Tap(place);
      Wait(1);
      ASSERT_TRUE(UIManager::GetVisiblePopup("Window"));

      // A second later the same kind of tap, outside the panel, has to close the window. This also
      // clears the screen for the next round.
      Tap({20, 20});  // now it is meant
      Wait(1);
      ASSERT_FALSE(UIManager::GetVisiblePopup("Window"));
    }
  }
}

TEST_F(HastyTapsTest, TheSecondTapSpendsNothingThatTheFirstHasUncovered) {
  LoadButtons(
      R"({"name": "Start", "rect": {"size": [300, 100]}, "components": [{"type": "Image"}, {"type": "Button"}]},
                 {"name": "Skip", "active": false, "rect": {"size": [300, 100]}, "components": [{"type": "Image"}, {"type": "Button"}]},
                 {"name": "Other", "rect": {"size": [300, 100], "position": [0, 300]}, "components": [{"type": "Image"}, {"type": "Button"}]})");
  Count("Start", [] { SwitchOver("Start", "Skip"); });
  Count("Other");
  const Vector2 place = PlaceOf("Start");
  Tap(place);
  Count("Skip");
  Wait(0.1);
  // Skip has lain under the finger for only 0.1 s, and the tap is just 10 off the last one in both
  // directions, so it is taken for the second half of a double tap.
  Tap(place + Vector2(10, 10));
  Wait(0.1);
  Tap("Other");  // nobody taps there by mistake
  EXPECT_EQ(Clicks["Skip"], 0);
  EXPECT_EQ(Clicks["Other"], 1);

  // Once Skip has been there for a while, speed no longer matters: all five taps count, without a
  // pause between them.
  Wait(0.5);
  for (int i = 0; i < 5; ++i) Tap(place);  // as fast as one likes
  EXPECT_EQ(Clicks["Skip"], 5);
}

// Boxes lie close together, and each jumps when it is ticked: for a moment the finger at its edge misses it.
TEST_F(HastyTapsTest, WhoTicksOneBoxAfterAnotherLosesNoTap) {
  LoadButtons(
      R"({"name": "First", "rect": {"size": [300, 50]}, "components": [{"type": "Image"}, {"type": "Button"}]},
                 {"name": "Second", "rect": {"size": [300, 50], "position": [0, 50]}, "components": [{"type": "Image"}, {"type": "Button"}]})");
  // At 0.8 half the height shrinks from 25 to 20, so a finger just inside the edge is off the box
  // until it has its size back.
  Count("First", [] { Find("First")->SetLocalScale(0.8f); });
  Count("Second");
  const Vector2 edge = (PlaceOf("First") + PlaceOf("Second")) * 0.5f;
  Tap(edge - Vector2(0, 2));
  Wait(0.1);
  Find("First")->SetLocalScale(1);
  Wait(0.1);
  // Only 0.2 s later and 4 further up, but Second has been there all along. A rule that looked at
  // time and distance alone would lose this tap.
  Tap(edge + Vector2(0, 2));
  EXPECT_EQ(Clicks["First"], 1);
  EXPECT_EQ(Clicks["Second"], 1);
}

TEST_F(HastyTapsTest, TheTapThatClosesAWindowHitsNothingBelowIt) {
  LoadButtons(R"({"name": "Spend", "rect": {}, "components": [{"type": "Image"}, {"type": "Button"}]})");
  Count("Spend");
  UIManager::ShowPopup("Window");
  Wait(1);
  // The first tap closes the window; the others come while it fades or just after it has gone.
  // None of them may reach Spend.
  for (int i = 0; i < 4; ++i) {
    Tap({20, 20});
    Wait(0.1);
  }
  EXPECT_FALSE(UIManager::GetVisiblePopup("Window"));
  EXPECT_EQ(Clicks["Spend"], 0);
}

// Two lie one above the other, and a third comes when they are gone. Beside each he taps once he sees it.
TEST_F(HastyTapsTest, WhoClosesOneWindowAfterAnotherLosesNoTap) {
  LoadButtons("");
  for (std::string_view name : {"First", "Second", "Third"}) AddPopup(name, "UIPopup");
  UIManager::ShowPopup("Second");
  Wait(1);
  UIManager::ShowPopup("First");
  Wait(1);
  // The listener belongs to the window shown now, so it can only be added after ShowPopup. Third
  // then opens as soon as Second is hidden, within the 0.6 s that follow the tap.
  UIManager::GetVisiblePopup("Second")->OnHiddenEvent.Add(Always, [] { UIManager::ShowPopup("Third"); });
  for (const char* name : {"First", "Second", "Third"}) {
    ASSERT_TRUE(UIManager::GetVisiblePopup(name)) << name;
    Tap({20, 20});
    Wait(0.6);
    EXPECT_FALSE(UIManager::GetVisiblePopup(name)) << name;
  }
}

TEST_F(HastyTapsTest, AQuestionIsAnsweredOnce) {
  Load();
  // Four rounds: the second tap goes to the same button or to the other one, by the same finger
  // afterwards or by another that was already down. In all of them the first completed tap
  // decides.
  for (const char* second : {"BtnYes", "BtnNo"}) {
    for (int fingers : {1, 2}) {
      SCOPED_TRACE(fmt::format("{} with {} fingers", second, fingers));
      std::vector<UIMessageBox::MessageBoxAction> answers;
      UIManager::ShowMessage("Confirm", "Spend it?", UIMessageBox::MessageBoxType::Yes_No,
                             {Always, [&](UIMessageBox::MessageBoxAction answer) {
                                answers.push_back(answer);
                                return true;
                              }});
      Wait(1);
      const std::string buttons = "MessageBox/Container/Panel/Buttons/YesNo/";
      // Both places are taken before the first tap, as the box begins to close with the answer.
      const Vector2 yes = PlaceOf(buttons + "BtnYes"), other = PlaceOf(buttons + second);
      // The second finger goes down first but is lifted only after Yes has been tapped. Its
      // release comes too late to give an answer of its own.
      if (fingers == 2) Input::AddTouch(1, TouchPhase::Began, other);
      Tap(yes);
      Wait(0.05);
      if (fingers == 2) {
        Input::AddTouch(1, TouchPhase::Ended, other);
        Frame();
      } else {
        Tap(other);
      }
      Wait(1);
      EXPECT_THAT(answers, testing::ElementsAre(UIMessageBox::MessageBoxAction::Accept));
    }
  }
}

TEST_F(HastyTapsTest, TheBackKeyClosesWhatHeSaw) {
  LoadButtons("");
  AddPopup("Below", "UIPopup");
  for (const char* name : {"Below", "Window"}) {
    UIManager::ShowPopup(name);
    Wait(1);
  }
  // Press and release get a frame each, so that two calls in a row are seen as two separate
  // presses.
  auto pressBack = [this] {
    Input::AddKey("Escape", true);
    Frame();
    Input::AddKey("Escape", false);
    Frame();
  };
  pressBack();
  // Window is already closing and Below was covered a moment ago, so this second press must not
  // close Below. After half a second the third press does.
  pressBack();
  Wait(0.5);
  EXPECT_FALSE(UIManager::GetVisiblePopup("Window"));
  ASSERT_TRUE(UIManager::GetVisiblePopup("Below"));
  pressBack();
  // A popup that is hiding is still returned by GetVisiblePopup; HideNow ends that state without
  // waiting for a frame.
  EXPECT_EQ(UIManager::GetVisiblePopup("Below")->VisibilityState(), VisibilityState::Hiding);
  UIManager::GetVisiblePopup("Below")->HideNow();
  EXPECT_FALSE(UIManager::GetVisiblePopup("Below")) << "one that is closing, too";
}

}  // namespace Orvo::UI
