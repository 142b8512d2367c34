/*
 * Drives animations, buttons, tabs, toggles and generated lists through small scenes and checks
 * what shows from outside: places, scales, active flags, events and logged errors. A scene comes
 * from JSON, loaded by the fixture or in the test itself; taps and presses go in, Wait or Frame
 * lets time pass, and the outcome is compared. Listeners append to a string or raise a counter, so
 * the order and number of calls are checked along with the end state. The waits are part of the
 * input: two taps with 0.3 s between them are single clicks, and without that pause they also make
 * a double click.
 */
#include "UiTestBase.h"
#include "engine/ui/Layout.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/offered/Effects.h"
#include "frameworks/ui/offered/Items.h"
#include "frameworks/ui/offered/Tabs.h"

namespace Orvo::UI {

using namespace engine;
using Animation::AnimationType;
using Animation::UIAnimation;
using Animation::UIAnimator;
using testing::ElementsAre;

// Animations -----------------------------------------------------------------------------------------------

class UIAnimatorTest : public UiTestBase {
protected:
  // Box has a Canvas and Bare has none. An off-screen start can be worked out for Box, while Bare
  // yields zero for it, which keeps the table of stored ends below free of screen sizes.
  void SetUp() override {
    Load(R"({"name": "Box", "rect": {"size": [400, 200]}, "components": [{"type": "Canvas"}]},
            {"name": "Bare", "rect": {"size": [400, 200]}})");
  }
};

TEST_F(UIAnimatorTest, AMoveBeginsJustOutsideTheScreen) {
  using Animation::Direction;
  UIAnimation show(AnimationType::Show);
  show.Move.Enabled = true;
  RectTransform* box = Find("Box")->GetRect();
  // The distances are half the canvas plus half the box: 540 + 200 = 740 across and 960 + 100 =
  // 1060 up. An axis that the direction leaves alone keeps the resting value, so Left keeps y = 7
  // and Top keeps x = 3. MiddleCenter gives zero, not the resting place.
  for (auto [direction, place] : {std::pair(Direction::Left, Vector3(-740, 7)),
                                  {Direction::Top, {3, 1060}},
                                  {Direction::BottomRight, {740, -1060}},
                                  {Direction::MiddleCenter, {0, 0}}}) {
    show.Move.Direction = direction;
    EXPECT_EQ(UIAnimator::GetAnimationMoveFrom(box, show, {3, 7}), place) << EnumName(direction);
  }
  // With no Canvas to measure against the result is zero, and the resting place {3, 7} is not used
  // in its stead.
  EXPECT_EQ(UIAnimator::GetAnimationMoveFrom(Find("Bare")->GetRect(), show, {3, 7}), Vector3());
}

TEST_F(UIAnimatorTest, ValuesComeFromTheStoredEndsOrFromRest) {
  struct Case {
    AnimationType Type;
    bool Custom;
    float MoveFrom, MoveTo, RotateFrom, RotateTo;
  };
  // Stored ends are 1 and 2 for the move, 3 and 4 for the rotation, and 9 is the resting value.
  // Without custom ends a Show runs towards rest and a Hide away from it, so rest is the To of one
  // and the From of the other. The far end of the move is then computed, which is 0 for Bare,
  // while that of the rotation is still the stored 3 or 4. A Punch has no such ends and gives 0
  // even with custom ones set.
  const Case cases[] = {{AnimationType::Show, true, 1, 2, 3, 4},
                        {AnimationType::Hide, true, 1, 2, 3, 4},
                        {AnimationType::Show, false, 0, 9, 3, 9},
                        {AnimationType::Hide, false, 9, 0, 9, 4},
                        {AnimationType::Punch, true, 0, 0, 0, 0}};
  for (const Case& test : cases) {
    SCOPED_TRACE(EnumName(test.Type));
    UIAnimation animation(test.Type);
    animation.Fade.Enabled = true;
    animation.Move.UseCustomFromAndTo = animation.Rotate.UseCustomFromAndTo = test.Custom;
    animation.Move.From = {1, 0};
    animation.Move.To = {2, 0};
    animation.Rotate.From = {3, 0};
    animation.Rotate.To = {4, 0};
    RectTransform* bare = Find("Bare")->GetRect();
    EXPECT_EQ(UIAnimator::GetAnimationMoveFrom(bare, animation, {9, 0}).x, test.MoveFrom);
    EXPECT_EQ(UIAnimator::GetAnimationMoveTo(bare, animation, {9, 0}).x, test.MoveTo);
    EXPECT_EQ(UIAnimator::GetAnimationRotateFrom(animation, {9, 0}).x, test.RotateFrom);
    EXPECT_EQ(UIAnimator::GetAnimationRotateTo(animation, {9, 0}).x, test.RotateTo);
  }
}

TEST_F(UIAnimatorTest, ALoopSwingsAroundItsPlaceUntilItIsStopped) {
  UIAnimation loop(AnimationType::Loop);
  loop.Move.Enabled = true;
  loop.Move.By = {40, 0};
  loop.Move.Duration = 0.2f;
  RectTransform* box = Find("Box")->GetRect();
  int ends = 0;
  UIAnimator::MoveLoop(box, loop, {100, 0}, {}, {Always, [&] { ++ends; }});
  float least = 1000, most = -1000;
  for (int i = 0; i < 120; ++i) {
    Frame();
    // The first 30 frames are left out because the box must first get from its own place to the
    // swing around 100. Counting that way in could pull the minimum below 60.
    if (i < 30) continue;
    least = std::min(least, box->AnchoredPosition().x);
    most = std::max(most, box->AnchoredPosition().x);
  }
  // By is 40 to either side of the start at 100, which makes 60 and 140. The tolerance of 8 is
  // there because a frame seldom falls exactly on a turning point.
  EXPECT_NEAR(least, 60, 8);
  EXPECT_NEAR(most, 140, 8);
  EXPECT_EQ(ends, 0);
  // An endless loop has not called its end callback so far; the stop calls it once. The box stays
  // where the stop caught it and does not jump back to 100.
  UIAnimator::StopAnimations(box, AnimationType::Loop, true);
  float stopped = box->AnchoredPosition().x;
  Wait(0.2);
  EXPECT_EQ(box->AnchoredPosition().x, stopped);
  EXPECT_EQ(ends, 1);
}

// Twice two swings between 60 and 140.
TEST_F(UIAnimatorTest, AFiniteLoopRepeatsItsSwingsAsOftenAsTheirSequence) {
  UIAnimation loop(AnimationType::Loop);
  loop.Move.Enabled = true;
  loop.Move.By = {40, 0};
  loop.Move.Duration = 0.2f;
  loop.Move.NumberOfLoops = 2;
  RectTransform* box = Find("Box")->GetRect();
  int ends = 0, passes = 0;
  UIAnimator::MoveLoop(box, loop, {100, 0}, {}, {Always, [&] { ++ends; }});
  Wait(0.15);
  // A pass is a change of side around 100, the middle of the swing, between two frames. The limit
  // of 10 passes ends the test if the loop never does.
  for (float last = box->AnchoredPosition().x; ends == 0 && passes < 10; last = box->AnchoredPosition().x) {
    Frame();
    if ((last < 100) != (box->AnchoredPosition().x < 100)) ++passes;
  }
  EXPECT_EQ(passes, 4);
  // The counting above stops at the first frame that changes the count, so both calls come within
  // that one frame. A callback given to a finite loop must bear being called twice.
  EXPECT_EQ(ends, 2) << "at its end, and as it goes";
}

TEST_F(UIAnimatorTest, APartShowsOnlyAfterItWasHidden) {
  auto* part = Find("Box")->AddComponent<UIAnimationComponent>();
  part->ShowBehavior.Animation.Fade.Enabled = true;
  part->ShowBehavior.Animation.Fade.Duration = 0.2f;
  // The part has not been hidden yet, so this Show does not run to its end: after 0.5 s, more than
  // twice the fade, the state is still Showing.
  part->Show();
  Wait(0.5);
  EXPECT_EQ(part->VisibilityState(), VisibilityState::Showing);
  // With true the part is hidden before the call returns, and its canvas is no longer drawn. From
  // here on a Show can run to Shown.
  part->Hide(true);
  EXPECT_EQ(part->VisibilityState(), VisibilityState::Hidden);
  EXPECT_FALSE(part->Canvas()->IsDrawn());
  part->Show();
  part->Show();
  part->Hide(true);  // neither of the two comes back
  Wait(0.5);
  EXPECT_EQ(part->VisibilityState(), VisibilityState::Hidden);
  // The same call as at the start now reaches Shown, since a Hide came before it, and the canvas
  // takes the pointer again.
  part->Show();
  Wait(0.5);
  EXPECT_EQ(part->VisibilityState(), VisibilityState::Shown);
  EXPECT_TRUE(part->Canvas()->TakesPointer());
}

// Buttons --------------------------------------------------------------------------------------------------

class UIButtonTest : public UiTestBase {
protected:
  void SetUp() override {
    Load(
        R"({"name": "Box", "template": "Tappable"}, {"name": "Icon", "template": "ButtonIcon", "rect": {"position": [0, 400]}})");
    Button = Get<UIButton>("Box");
    Button->OnDoubleClick.Enabled = Button->OnLongClick.Enabled = true;
    // The event is shared by all buttons and also carries other kinds of action. Only those of Box
    // whose name ends in "Click" are written down, so the strings in the tests hold single, double
    // and long clicks in the order they came.
    UIButton::OnUIButtonAction().Add(Always, [this](UIButton* button, UIButtonBehaviorType what) {
      std::string name = EnumName(what);
      if (button == Button && name.ends_with("Click")) Clicks += name + " ";
    });
  }
  UIButton* Button = nullptr;
  std::string Clicks;
};

TEST_F(UIButtonTest, TellsSingleDoubleAndLongClicksApart) {
  Tap("Box");
  Wait(0.3);
  Tap("Box");
  Wait(0.3);
  // Reading with exchange empties the record as well, so the next step starts from nothing.
  EXPECT_EQ(std::exchange(Clicks, {}), "OnClick OnClick ");
  Tap("Box");
  Tap("Box");
  Wait(0.3);
  // The single clicks are not held back until a double click is ruled out: both are told, and the
  // double click follows them.
  EXPECT_EQ(std::exchange(Clicks, {}), "OnClick OnClick OnDoubleClick ");
  Press(PlaceOf("Box"));
  Wait(1.1);
  // The long click is told while the finger still lies on the button. The release afterwards adds
  // no single click.
  EXPECT_EQ(Clicks, "OnLongClick ");
  Release(PlaceOf("Box"));
  Wait(0.3);
  EXPECT_EQ(std::exchange(Clicks, {}), "OnLongClick ");
  Press(PlaceOf("Box"));
  Wait(1.1);
  // The finger is lifted away from the button, so the long click is still pending there. The next
  // tap is used up by it, and of the two taps only the second counts as a click.
  Release({5, 5});
  Tap("Box");  // only ends the long one
  Tap("Box");
  Wait(0.3);
  EXPECT_EQ(Clicks, "OnLongClick OnClick ");
}

TEST_F(UIButtonTest, IsLockedForAMomentAfterAClick) {
  Button->AllowMultipleClicks = false;
  int answered = 0;
  Button->Button()->OnClick.Add(Always, [&] { ++answered; });
  Tap("Box");
  // This tap falls into the lock that the first one began and is dropped. After 0.15 s the lock is
  // over, so three taps make two clicks.
  Tap("Box");
  EXPECT_FALSE(Button->Interactable());
  Wait(0.15);
  Tap("Box");
  EXPECT_EQ(Clicks, "OnClick OnClick ");
  EXPECT_EQ(answered, 2);  // what the button is there for happens as often
  // The third tap has just locked the button again. Switching the object off must lift the lock at
  // once, as no time passes before the check.
  Button->Owner()->SetActive(false);
  EXPECT_TRUE(Button->Interactable());

  // A click that closes its own screen leaves nothing locked.
  Button->Owner()->SetActive(true);
  Button->OnClick.OnTrigger.Action = {Always, [](SceneObject* object) { object->SetActive(false); }};
  Tap("Box");
  EXPECT_TRUE(Button->Interactable());
}

TEST_F(UIButtonTest, GivesUnderTheFingerAndAlwaysComesBack) {
  auto scale = [&] { return Button->Owner()->LocalScale().x; };
  Press(PlaceOf("Box"));
  Wait(0.1);
  EXPECT_NEAR(scale(), 0.94, 0.001);
  Release(PlaceOf("Box"));
  Wait(0.4);
  EXPECT_NEAR(scale(), 1, 0.001);
  Press(PlaceOf("Box"));
  Wait(0.1);
  // The button loses its interaction while it is pressed down. Its scale must then be exactly 1 on
  // release, with no wait for an animation as in the ordinary case above.
  Button->SetInteractable(false);
  Release(PlaceOf("Box"));
  EXPECT_EQ(scale(), 1);
  Button->SetInteractable(true);
  Button->GetRect()->SetAnchoredPosition({200, 300});  // a list may move it at any time
  Press(PlaceOf("Box"));
  Wait(0.1);
  // Switching off in the middle of a press restores the scale in the same call. Only the scale may
  // be put back: a remembered position would undo the move to {200, 300}.
  Button->Owner()->SetActive(false);
  EXPECT_EQ(scale(), 1);
  EXPECT_EQ(Button->GetRect()->AnchoredPosition(), Vector2(200, 300));
}

TEST_F(UIButtonTest, KeepsItsSizeWhenSomethingPunchesItMeanwhile) {
  SceneObject* object = Button->Owner();
  // The first press ever comes while it grows into the screen, and while it swings.
  ScaleTo(object, 1, 0.3f).SetFrom(0.2f);
  // Three effects now work on one scale: growth from 0.2 to 1, the punch, and the tap 0.05 s
  // later. If the press took the size it finds as the one to return to, the button would stay too
  // small. The wait of 1 s outlasts them all.
  PunchScale(object, {0.18f, 0.18f, 0}, 0.35f, 6, 0.6f).SetUnscaled();
  Wait(0.05);
  Tap("Box");
  Wait(1);
  EXPECT_NEAR(object->LocalScale().x, 1, 0.001);
  // And one begins while a finger lies on it.
  Press(PlaceOf("Box"));
  Wait(0.1);
  PunchScale(object, {0.18f, 0.18f, 0}, 0.35f, 6, 0.6f).SetUnscaled();
  Wait(0.1);
  Release(PlaceOf("Box"));
  Wait(1);
  EXPECT_NEAR(object->LocalScale().x, 1, 0.001);
}

TEST_F(UIButtonTest, APressCanBeTimedByItself) {
  int told = 0;
  Button->Owner()->AddComponent<UILongPressEventTrigger>()->onLongPress.Add(Always, [&] { ++told; });
  Press(PlaceOf("Box"));
  // 0.9 s is too short for the trigger. The wait after the release shows that its clock stops with
  // the press and does not run out later.
  Wait(0.9);
  Release(PlaceOf("Box"));
  Wait(0.5);
  EXPECT_EQ(told, 0);
  Press(PlaceOf("Box"));
  // However long the finger stays, one press is told once.
  Wait(3);
  Release(PlaceOf("Box"));
  EXPECT_EQ(told, 1);
}

// Tabs and toggles -----------------------------------------------------------------------------------------

class TabsTest : public UiTestBase {};

TEST_F(TabsTest, AToggleGroupShowsOneOfItsLooks) {
  Load(R"({"name": "Looks", "rect": {}, "components": [{"type": "QDToggleGroup"}], "children": [
    {"name": "A", "components": [{"type": "QDToggle", "Group": ".."}]},
    {"name": "B", "components": [{"type": "QDToggle", "Group": ".."}]},
    {"name": "C", "active": false, "components": [{"type": "QDToggle", "Group": "..", "Effect": "Effect"}],
     "children": [{"name": "Effect", "active": false, "components": [{"type": "QDToggleEffect"}]}]}]},
    {"name": "Alone", "components": [{"type": "QDToggle"}]})");
  // Joins the names of the active children, so "A" also proves that the others are off, and an
  // empty string that none is on.
  auto shown = [] {
    std::string names;
    for (const SceneObject* look : Find("Looks")->Children()) names += look->IsActive() ? look->Name() : "";
    return names;
  };
  EXPECT_EQ(shown(), "A");
  Get<Utils::QDToggle>("Looks/B")->Show();
  EXPECT_EQ(shown(), "B");
  // C has an effect, so C itself stays off and its effect is switched on. IsActive reads an
  // object's own flag, which is why the effect counts as active below an inactive parent.
  Get<Utils::QDToggle>("Looks/C")->Show();  // its effect comes in its place
  EXPECT_EQ(shown(), "");
  EXPECT_TRUE(Find("Looks/C/Effect")->IsActive());
  // The toggle that belongs to no group is expected to leave an error that mentions it.
  ExpectedErrors = {"Alone"};
}

TEST_F(TabsTest, TheCurrentTabCantBePressed) {
  Load(R"({"name": "Tabs", "template": "TabBar", "children": [
    {"name": "A", "template": "Tab", "components": [{"type": "UIQDTab", "IsDefault": true}]},
    {"name": "B", "template": "Tab"}]})");
  auto* a = Get<UIQDTab>("Tabs/A");
  auto* b = Get<UIQDTab>("Tabs/B");
  EXPECT_TRUE(a->IsCurrentTab());
  std::string heard;  // whatever is heard makes its sound
  // Added after the scene is loaded, so the choice of the default tab is not heard. A tap on B
  // must give exactly one sound.
  UIButton::OnUIButtonAction().Add(Always, [&](UIButton* button, UIButtonBehaviorType what) {
    heard += button->Name() + "." + EnumName(what) + " ";
  });
  Tap("Tabs/B");
  EXPECT_EQ(heard, "B.OnClick ");
  Wait(0.1);
  EXPECT_GT(Find("Tabs/B/Current")->LocalScale().x, 1);
  EXPECT_FALSE(a->IsCurrentTab());
  EXPECT_TRUE(b->IsCurrentTab());
  EXPECT_TRUE(Find("Tabs/B/Current")->IsActive());
  EXPECT_FALSE(Find("Tabs/A/Current")->IsActive());
  // Calls the click directly, past whatever keeps a finger from the current tab. B must stay
  // current and not be switched off by it.
  b->OnBaseClick();
  EXPECT_TRUE(b->IsCurrentTab());

  auto* controller = Get<UIQDTabController>("Tabs");
  // Registering a tab that is already there leaves an error. Index 0 is A, and the unknown index
  // -1 leaves an error too but does not take the current tab away.
  controller->RegisterTab(a);
  controller->RegisterTab(a);
  controller->ShowTab(0);
  controller->ShowTab(-1);
  EXPECT_TRUE(a->IsCurrentTab());
  ExpectedErrors = {"Error!!! Same tab", "Error!!! Not found item -1"};
}

TEST_F(TabsTest, ScenesHandValuesToWhatTheyCall) {
  Load(
      R"json({"name": "Lock", "template": "CheckBox", "components": [{"type": "UIToggleButton", "OnClickChangeEvent": "../Other.SetInteraction"}]},
    {"name": "Other", "template": "CheckBox", "rect": {"position": [0, 300]}, "components": [{"type": "UIToggleButton", "Interaction": false}]},
    {"name": "Off", "template": "Tappable", "rect": {"position": [0, 600]}, "components": [{"type": "Button", "OnClick": ["../Other.SetInteraction(false)", "../Other.SetInteraction(maybe)"]}]
  })json");
  auto* other = Get<Sorvani::UI::UIToggleButton>("Other");
  // The call is named without an argument in the scene, so it receives the new value of the check
  // box: true, which turns Other on.
  Tap("Lock");
  EXPECT_TRUE(other->Interaction());
  // Here the arguments are written in the scene. "false" becomes a bool and turns Other off; the
  // second call cannot be converted, is logged and changes nothing.
  Tap("Off");
  EXPECT_FALSE(other->Interaction());
  EXPECT_EQ(Errors.size(), 1u);  // "maybe" is neither
  Errors.clear();
}

TEST_F(TabsTest, ASelectedTabButtonTellsOnlyWhenItIsTapped) {
  Load(R"({"name": "Tabs", "rect": {}, "components": [{"type": "UITabGroup"}], "children": [
    {"name": "A", "rect": {"position": [-200, 0]}, "components": [{"type": "Image"}, {"type": "UITabButton", "Group": "..", "IsDefault": true}]},
    {"name": "B", "rect": {"position": [200, 0]}, "components": [{"type": "Image"}, {"type": "UITabButton", "Group": ".."}]}]})");
  std::string told;
  for (const char* name : {"A", "B"}) {
    auto* tab = Get<UITabButton>(std::string("Tabs/") + name);
    // The name is captured by value because the loop variable is gone when the listener runs; the
    // record is shared by reference.
    tab->onTabSelected.Add(Always, [&told, name] { told += std::string("+") + name; });
    tab->onTabDeselected.Add(Always, [&told, name] { told += std::string("-") + name; });
  }
  EXPECT_TRUE(Get<UITabButton>("Tabs/A")->IsSelected());
  Tap("Tabs/B");
  Tap("Tabs/B");
  // The first tap moves the choice from A to B. The second finds B chosen already and still tells
  // both, first its loss and then its gain, so listeners must expect a repeat.
  EXPECT_EQ(std::exchange(told, {}), "-A+B-B+B");
  // Choosing from code tells no listener.
  Get<UITabButton>("Tabs/A")->ActiveMe();
  EXPECT_EQ(told, "");
}

TEST_F(TabsTest, AListMakesWhatItNeedsAndKeepsIt) {
  Load(
      R"({"name": "Bar", "template": "TabBar", "components": [{"type": "ListItemGenerator", "Container": ".", "LstAllItems": ["Tab"]}],
           "children": [{"name": "Tab", "template": "Tab", "components": [{"type": "UIQDTab", "IsDefault": true}]}]},
          {"name": "Empty", "components": [{"type": "ListItemGenerator"}]})");
  auto* list = Get<Sorvani::Utils::ListItemGenerator>("Bar");
  EXPECT_EQ(list->Setup(3).size(), 3u);
  // Asking for fewer keeps the third child and only switches it off, so that a later, larger Setup
  // can use it again.
  EXPECT_EQ(list->Setup<UIQDTab>(2).size(), 2u);
  EXPECT_EQ(Find("Bar")->ChildCount(), 3);
  EXPECT_FALSE(Find("Bar")->Child(2)->IsActive());
  // The result has one entry for an item even if the item lacks the wanted component; callers must
  // check for null.
  EXPECT_EQ(list->Setup<Canvas>(1), std::vector<Canvas*>{nullptr});
  // Copies of a tab work as the tab does.
  std::vector<UIQDTab*> tabs = list->Setup<UIQDTab>(3);
  // The layout is arranged now so that the third tab has its place before it is tapped. That place
  // is the middle between two opposite corners, taken through the UI camera to the screen.
  LayoutGroup::ArrangeNow(Find("Bar"));
  Frame();
  Vector2 corners[4];
  tabs[2]->GetRect()->WorldCorners(corners);
  Tap(WorldToScreen(UIManager::Instance()->UICamera, (corners[0] + corners[2]) * 0.5f));
  EXPECT_TRUE(tabs[2]->IsCurrentTab());
  EXPECT_FALSE(tabs[0]->IsCurrentTab());

  EXPECT_TRUE(list->Setup(0).empty());
  // A generator without any item to copy returns an empty list and logs an error.
  EXPECT_TRUE(Get<Sorvani::Utils::ListItemGenerator>("Empty")->Setup(2).empty());
  ExpectedErrors = {"[ListItemGenerator]: need at least 1 item for prefab!"};
}

}  // namespace Orvo::UI
