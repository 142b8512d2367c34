/*
 * Plays a lesson of two steps as a player would meet it, then tries its parts one by one: hand,
 * cover, tip, skip button, tap block and dialogue. Most of these can be put off, shown and hidden
 * again, so many cases call one off while another is under way and check that the last wish wins.
 * The parts are reached through their Instance or by path, and exist only once SetUp has loaded
 * the scene.
 */
#include "UiTestBase.h"
#include "engine/data/Store.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "frameworks/ui/Tutorial/TutorialHand.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/Tutorial/TutorialOverlay.h"
#include "frameworks/ui/offered/Tutorial.h"

namespace Orvo::UI {

using namespace engine;
using namespace Sorvani::Tutorial;
using testing::ElementsAre;

class TutorialTest : public UiTestBase {
protected:
  // The steps are tied by name: First names Second as its NextStep, and Second names none, so the
  // lesson ends there. Both buttons go on by the handler Next.
  void SetUp() override {
    Load(R"({"name": "Tutorial", "template": "Tutorial",
      "components": [{"type": "TutorialManager", "ListSteps": ["Steps/First", "Steps/Second"]}],
      "children": [{"name": "Steps", "children": [
        {"name": "First", "template": "TutorialStep", "components": [{"type": "TutorialStep", "Step": "First", "NextStep": "Second"}],
         "children": [{"name": "Settings", "children": [{"name": "Tip", "components": [{"type": "TutorialTipSetting", "Message": "Tap!"}]}]},
                      {"name": "Target", "children": [{"name": "Button", "components": [{"type": "Button", "OnClick": "Next"}]}]}]},
        {"name": "Second", "template": "TutorialStep", "components": [{"type": "TutorialStep", "Step": "Second"}],
         "children": [{"name": "Target", "rect": {"position": [0, 400]},
                       "children": [{"name": "Button", "components": [{"type": "Button", "OnClick": "Next"}]}]}]}]}]})");
  }
  static TutorialManager& Manager() { return *TutorialManager::Instance(); }
  static constexpr const char* FirstButton = "Tutorial/Steps/First/Target/Button";
};

TEST_F(TutorialTest, LeadsFromStepToStep) {
  std::vector<std::string> done;
  Manager().OnCompleteStep.Add(Always, [&](const std::string& step) { done.push_back(step); });
  Task<> tutorial = Manager().Play("First");
  // Refused while the first is running, with the error expected at the end; the running lesson
  // isn't disturbed.
  Manager().Play("Second");  // one at a time
  Wait(0.2);
  int taps = 0;
  Get<Button>(FirstButton)->OnClick.Add(Always, [&] { ++taps; });
  // While a step is still showing, its button mustn't take taps, or the player could finish it
  // unseen.
  Tap(FirstButton);  // not yet: the step is still showing
  EXPECT_EQ(taps, 0);
  EXPECT_EQ(Manager().CurrentStep()->State(), TutorialStepState::Showing);
  Wait(1);
  EXPECT_EQ(Manager().CurrentStep()->State(), TutorialStepState::Shown);
  EXPECT_TRUE(Find("Tutorial/Hand")->IsActive());
  EXPECT_EQ(Get<Label>("Tutorial/Tip/Bubble/Text")->Text(), "Tap!");
  EXPECT_NEAR(Get<Image>("Tutorial/Cover")->GetColor().a, 0.7, 0.01);
  // At the corner the cover is in front, so taps beside the button end there.
  EXPECT_EQ(Pointers::ObjectsAt({20, 20}).front()->Name(), "Cover");

  // What points at the button stays with it.
  const Vector2 way = PlaceOf("Tutorial/Hand") - PlaceOf(FirstButton);
  // The button is moved, and a single frame has to be enough for the hand to catch up: its
  // distance from the button may change by less than a pixel.
  Find("Tutorial/Steps/First/Target")->GetRect()->SetAnchoredPosition({100, -300});
  Frame();
  EXPECT_LT((PlaceOf("Tutorial/Hand") - PlaceOf(FirstButton) - way).Length(), 1);

  // The second tap hits a step that is already done. It must neither complete it again nor skip
  // the next one, so First stands in the list once.
  for (int i = 0; i < 2; ++i) Tap(FirstButton);
  Wait(1.5);
  EXPECT_THAT(done, ElementsAre("First"));
  EXPECT_FALSE(Find("Tutorial/Steps/First")->IsActive());
  EXPECT_EQ(Manager().CurrentStep()->Step(), "Second");
  Tap("Tutorial/Steps/Second/Target/Button");
  Wait(1);
  EXPECT_TRUE(tutorial.IsDone());
  EXPECT_EQ(Manager().CurrentStep(), nullptr);
  EXPECT_THAT(done, ElementsAre("First", "Second"));
  // Nothing of the lesson is left over the screen to swallow taps.
  EXPECT_TRUE(Pointers::ObjectsAt({20, 20}).empty());
  ExpectedErrors = {"CurrentStep is running"};
}

TEST_F(TutorialTest, TheHandGlidesAlongItsPath) {
  TutorialHand& hand = *TutorialHand::Instance();
  // Adding a half before the cut rounds to the nearest pixel, as places here are positive.
  auto place = [] { return ToInt32(PlaceOf("Tutorial/Hand").x + 0.5f); };
  // The hand waits 1 second, then glides from 200 to 600 in 0.5. At 0.9 it is still away, at 1.05
  // it is in the first half of its path, left of 400, and at 1.6 it has arrived.
  Task<> move = hand.ShowMove({{{{200, 500}, 0, {1, 1}}, {{600, 500}, 0, {1, 1}}}, 0.5f, true}, 1);
  Wait(0.9);
  EXPECT_FALSE(hand.Owner()->IsActive());
  Wait(0.15);
  EXPECT_TRUE(hand.Owner()->IsActive());
  EXPECT_LT(place(), 400);
  Wait(0.55);
  EXPECT_TRUE(move.IsDone());
  EXPECT_EQ(place(), 600);

  // Hidden while it waits, it stays away.
  Task<> touch = hand.ShowTouch({{300, 300}, 0, {1, 1}, true}, 0.5f);
  // Hide also calls off a showing that hasn't begun: its task ends as cancelled and can't bring
  // the hand back later.
  hand.Hide();
  Wait(1);
  EXPECT_EQ(touch.Status(), TaskStatus::Cancelled);
  EXPECT_FALSE(hand.Owner()->IsActive());
}

TEST_F(TutorialTest, TheNewestWishForTheCoverCounts) {
  TutorialOverlay& cover = *TutorialOverlay::Instance();
  // The calls follow each other every 0.1 seconds, so that one may meet the unfinished work of
  // another. The last is Hide, and the cover must end inactive.
  cover.Show({0.5f, true});
  Wait(0.1);
  cover.Hide();
  Wait(0.1);
  cover.Show({0.7f, true});
  Wait(0.1);
  cover.Hide();
  Wait(1);
  EXPECT_FALSE(cover.Owner()->IsActive());
  cover.Show({0.7f, true}, 0.3f);
  // No frame passes between the two calls. What Show still has to do must not turn the cover on
  // after Hide.
  cover.Hide();
  Wait(1);
  EXPECT_FALSE(cover.Owner()->IsActive());
}

TEST_F(TutorialTest, WhatIsToldOfTheSavedGameLiesOverALesson) {
  Task<> tutorial = Manager().Play("First");
  // By now the step is shown and the cover catches taps. The message has to lie above it, or its
  // button couldn't be reached and the player would be stuck.
  Wait(1);
  Store::AddNotice("The disk is full.");
  Wait(0.5);
  EXPECT_TRUE(UIManager::GetVisiblePopup("MessageBox"));
  Tap("MessageBox/Container/Panel/Buttons/OK/BtnOK");
  Wait(0.5);
  EXPECT_FALSE(UIManager::GetVisiblePopup("MessageBox"));
}

TEST_F(TutorialTest, TipsSkipAndBlock) {
  // Must come before a localizer is registered: without one a key gives no text at all.
  EXPECT_EQ(TutorialTip::GetMessage({{}, 1, "key", true}), "");
  TutorialTip::RegisterLocalizer([](const std::string& key) { return "<" + key + ">"; });
  EXPECT_EQ(TutorialTip::GetMessage({{}, 1, "key", true}), "<key>");

  auto* skip = Get<TutorialSkip>("Tutorial/Skip");
  skip->Show(AnchorCorner::LowerCenter, {0, 100}, 200, true);
  Wait(0.1);
  EXPECT_FALSE(skip->Owner()->IsActive());
  // At 0.1 seconds the button isn't up yet. Hide has to end that wait, so it is still away at 0.4
  // seconds.
  skip->Hide();
  Wait(0.3);
  EXPECT_FALSE(skip->Owner()->IsActive());

  auto* block = Get<TutorialBlockTap>("Tutorial/BlockTap");
  // Only whole seconds count, so 1.9 blocks for 1. The second call comes while the block is on and
  // doesn't lengthen it: at 0.9 seconds taps are still caught, at 1.1 they pass.
  block->Show(1.9f);
  block->Show(5);
  Wait(0.9);
  EXPECT_FALSE(Pointers::ObjectsAt({20, 20}).empty());
  Wait(0.2);
  EXPECT_TRUE(Pointers::ObjectsAt({20, 20}).empty());
}

TEST_F(TutorialTest, ADialogueTypesItsMessages) {
  Load(R"({"name": "Dialogue", "rect": {}, "active": false, "components": [
      {"type": "TutorialDialogue", "DoTextMessage": "Text", "ObjBtnNext": "Next", "ObjBtnSkip": "Skip", "ObjBtnQuickSpeak": "Quick"}],
    "children": [{"name": "Text", "rect": {}, "components": [{"type": "Label"}, {"type": "TweenDoText", "Txt": "."}]},
                 {"name": "Next", "rect": {}}, {"name": "Skip", "rect": {}}, {"name": "Quick", "rect": {}}]})");
  auto* dialogue = Get<TutorialDialogue>("Dialogue");
  auto* label = Get<Label>("Dialogue/Text");
  int ended = 0;
  DialogueMessage first, second;
  first.Content = "Hello";
  second.Content = "You";
  second.CanSkip = true;
  dialogue->Show({first, second}, {Always, [&] { ++ended; }});
  // At 0.6 seconds not all five letters of Hello are there, and Next stays hidden until the typing
  // is over.
  Wait(0.6);
  EXPECT_FALSE(Find("Dialogue/Next")->IsActive());
  EXPECT_LT(label->VisibleCharacters(), 5);
  Wait(0.9);
  EXPECT_TRUE(Find("Dialogue/Next")->IsActive());
  // The skip button follows each message: the first doesn't allow it, the second does.
  EXPECT_FALSE(Find("Dialogue/Skip")->IsActive());
  dialogue->OnBtnNextClick();
  EXPECT_EQ(label->Text(), "You");
  EXPECT_TRUE(Find("Dialogue/Skip")->IsActive());
  // The rest of the message appears at once, with the limit on visible characters gone.
  dialogue->OnBtnQuickSpeakClick();
  EXPECT_EQ(label->VisibleCharacters(), -1);
  dialogue->OnBtnNextClick();
  EXPECT_EQ(ended, 1);
  dialogue->Hide(true);
  Wait(0.3);
  // With no messages there is nothing to wait for: the end is told within the call. The dialogue
  // must still be active half a second on, so the earlier Hide may not switch it off late.
  dialogue->Show({}, {Always, [&] { ++ended; }});
  EXPECT_EQ(ended, 2);
  Wait(0.5);
  EXPECT_TRUE(dialogue->Owner()->IsActive());
}

}  // namespace Orvo::UI
