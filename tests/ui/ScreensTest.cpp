/*
 * Drives screens of the interface through whole cases: views under a manager, scene changes behind
 * a loading screen, transitions, countdowns, tooltips, and texts with pictures, links or typing. A
 * case loads its objects from JSON, calls the component, lets time pass with Wait and then looks
 * at what stands in the scene. Many waits end between two states, so their order and length are
 * part of what is checked. A case that provokes errors lists them in ExpectedErrors, which the
 * fixture compares at the end.
 */
#include "UiTestBase.h"
#include "frameworks/ui/LoadingCover.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/UIPopup/UIView.h"
#include "frameworks/ui/UITooltip.h"
#include "frameworks/ui/offered/SceneLoading.h"
#include "frameworks/ui/offered/Texts.h"

namespace Orvo::UI {

using namespace engine;
using namespace Sorvani;
using testing::ElementsAre;

class ScreensTest : public UiTestBase {};

TEST_F(ScreensTest, AViewTakesThePlaceOfTheOthers) {
  // The text passes through fmt: doubled braces come out single, and {0} puts the same name on the
  // object and its controller. As it is a plain variable and no constant, fmt can't check it while
  // compiling, hence fmt::runtime below.
  const char* view =
      R"({{"name": "{0}", "rect": {{}}, "components": [{{"type": "Canvas", "Drawn": false}}, {{"type": "UIView"}},
    {{"type": "UIViewController", "ViewName": "{0}", "ShowBehavior": {{"InstantAnimation": true}}, "HideBehavior": {{"InstantAnimation": true}}}}]}})";
  Load(fmt::format(
      R"({{"name": "Views", "rect": {{}}, "components": [{{"type": "UIViewManager"}}], "children": [{}, {}]}})",
      fmt::format(fmt::runtime(view), "Map"), fmt::format(fmt::runtime(view), "Shop")));
  auto* views = Get<UIViewManager>("Views");
  views->ShowView("Map");
  Wait(0.1);
  EXPECT_FALSE(Get<UIView>("Views/Map")->IsVisible());  // before they are set up
  views->InitAllViews();
  // Shop is asked for twice in a row. The repeat must leave no entry of its own: after the return
  // to Map, LastShownView holds just Map and Shop.
  for (const char* name : {"Map", "Shop", "Shop"}) {
    views->ShowView(name);
    Wait(0.1);
  }
  EXPECT_FALSE(Get<UIView>("Views/Map")->IsVisible());
  EXPECT_TRUE(Get<UIView>("Views/Shop")->IsVisible());
  views->ShowView("Map", {}, true);
  EXPECT_THAT(views->LastShownView, ElementsAre("Map", "Shop"));
  EXPECT_EQ(views->ShowView("Cellar"), nullptr);
  ExpectedErrors = {"No ViewController with name Cellar"};
}

TEST_F(ScreensTest, ChangesScenesBehindALoadingScreen) {
  Scenes::LoadText(R"({"objects": [{"name": "Switcher", "template": "SceneSwitcher"}]})", "first");
  Frame();
  auto* switcher = SorvaniSceneManager::Instance();
  // Both pointers are used again after the scene has changed, so the switcher and its overlay have
  // to outlive the scene that made them.
  auto* overlay = switcher->OverlayLoading();
  std::string steps;
  switcher->OnChangeSceneEvent.Add(
      Always, [&](const std::string&, LoadState state) { steps += EnumName(state) + " "; });
  bool isReady = false;
  switcher->SetCurrentScene("first");
  switcher->ChangeScene("ui", 5, {Always, [&] { isReady = true; }});
  // At 0.15 seconds the overlay is up but the old scene isn't unloaded yet; by 0.45 seconds the
  // remaining three states have been told.
  Wait(0.15);
  EXPECT_TRUE(overlay->IsShowing());
  EXPECT_EQ(steps, "Reset ");
  Wait(0.3);
  EXPECT_EQ(steps, "Reset Unload Loading Loaded ");
  EXPECT_TRUE(World::Find("Gallery"));
  EXPECT_EQ(SorvaniSceneManager::Instance(), switcher);
  EXPECT_EQ(std::any_cast<int>(switcher->Param), 5);
  // A loaded scene doesn't count as ready. The callback and the end of the overlay wait for
  // Finish.
  EXPECT_FALSE(isReady);
  switcher->Finish();
  Wait(0.5);
  EXPECT_TRUE(isReady);
  EXPECT_FALSE(overlay->Owner()->IsActive());
  EXPECT_EQ(switcher->PrevScene(), "first");

  Label* percent = overlay->GetComponentInChildren<Label>(true);
  // The percentage is rounded up: 5.1 shows as 6%. The first value is the delicate one, as 0.05f
  // lies a little above 0.05: times 100 it is exactly 5 in float, but more than 5 in double, where
  // rounding up would give 6%.
  overlay->SetPercent(0.05f);
  EXPECT_EQ(percent->Text(), "5%");
  overlay->SetPercent(0.051f);
  EXPECT_EQ(percent->Text(), "6%");
}

TEST_F(ScreensTest, ATransitionCoversSwapsAndUncovers) {
  Load();
  Transition::Load("nowhere");
  EXPECT_FALSE(Transition::IsRunning());
  ExpectedErrors = {"there is no scene \"nowhere\" to go to"};

  // With the scale at 0 game time stands still, and the transition must get through all the same.
  Time::SetScale(0);
  int loads = 0;
  ListenerToken counting = Scenes::OnLoaded().Add(Always, [&](std::string_view) { ++loads; });
  Transition::Load("ui", 0.2f);
  Transition::Load("gallery");  // a second tap
  Wait(0.1);
  // The objects under the corner tell how far the cover is. At 0.1 seconds it isn't yet the single
  // one there; at 0.8 seconds it is, while the old scene is still active. So the screen is covered
  // before the scenes are swapped.
  EXPECT_NE(Pointers::ObjectsAt({20, 20}).size(), 1u);
  Wait(0.7);  // those who asked have half a second to put their things away
  EXPECT_EQ(Scenes::ActiveName(), "test");
  EXPECT_EQ(Pointers::ObjectsAt({20, 20}).size(), 1u);
  Wait(1);
  EXPECT_EQ(Scenes::ActiveName(), "ui");
  // One load, and that of "ui": the second request was dropped, not queued.
  EXPECT_EQ(loads, 1);
  EXPECT_FALSE(Transition::IsRunning());
  EXPECT_FALSE(World::Find("Transition(Clone)"));
  // The listener writes to a local variable, so it has to go before the case returns. The time
  // scale is set back by hand too, as TearDown looks at nothing but errors.
  Scenes::OnLoaded().Remove(counting);
  Time::SetScale(1);
}

TEST_F(ScreensTest, AOneTimeBackgroundIsGoneAfterwards) {
  Load(R"({"name": "Cover", "template": "LoadingOverlay", "components": [{"type": "SorvaniOverlayLoading",
      "DefaultBackgorund": "Backgrounds/Own", "CurBackground": "Backgrounds/Own"}],
    "children": [{"name": "Backgrounds", "children": [{"name": "Own", "rect": {}, "components": [{"type": "SorvaniOverlayLoadingBackground", "RTrans": "."}]}]}]},
    {"name": "Guest", "rect": {}, "components": [{"type": "SorvaniOverlayLoadingBackground", "RTrans": "."}]})");
  auto* overlay = Get<Sorvani::Utils::SorvaniOverlayLoading>("Cover");
  // A Ref turns false once its object is destroyed, which a plain pointer couldn't tell.
  Ref<SceneObject> guest = Find("Guest");
  overlay->Show(true, guest->GetComponent<Sorvani::Utils::SorvaniOverlayLoadingBackground>());
  EXPECT_FALSE(Find("Cover/Backgrounds/Own")->IsActive());
  // Shown again without a guest, the overlay falls back on its own background, and the guest is
  // destroyed rather than kept for another time.
  overlay->Show(true);
  overlay->Hide(false);
  Wait(0.5);
  EXPECT_FALSE(guest);
  EXPECT_TRUE(Find("Cover/Backgrounds/Own")->IsActive());
}

TEST_F(ScreensTest, ACountdownTellsItsEndOnce) {
  Load(
      R"({"name": "Time", "rect": {}, "components": [{"type": "Label"}, {"type": "UITimeRemainCountdown", "TxtTime": "."}]})");
  int ends = 0;
  auto* time = Get<Sorvani::UI::UITimeRemainCountdown>("Time");
  auto text = [&] { return time->GetComponent<Label>()->Text(); };
  // The form depends on the length: up to a full hour it is minutes and seconds, so 3600 is 60:00;
  // 3725 is 1 hour, 2 minutes and 5 seconds; 90000 seconds are 25 hours, told as a day and an
  // hour. The first pair alone names its type, and the list takes the others to be the same.
  for (auto [seconds, shown] :
       {std::pair(59.0, "00:59"), {3600.0, "60:00"}, {3725.0, "01:02:05"}, {90000.0, "01d01h"}}) {
    time->Setup(seconds);
    EXPECT_EQ(text(), shown);
  }
  // The end comes after 1.5 seconds. The wait of 2.5 passes it, and 2 more would show a second
  // call.
  time->Setup(1.5, "", {Always, [&] { ++ends; }});
  Wait(2.5);
  EXPECT_EQ(text(), "00:00:00");
  Wait(2);
  EXPECT_EQ(ends, 1);
}

TEST_F(ScreensTest, ATooltipOpensBesideItsPointAndATapClosesIt) {
  Load();
  auto* tooltip = Sorvani::UI::UITooltip::Instance();
  // The text is wrapped in a std::string because the content goes by the type it is given: the int
  // further down throws.
  tooltip->Show(Sorvani::UI::UITooltip::Position::Top, {{540, 900}, true, {300, 100}}, "TooltipText",
                std::string("Hello"));
  Wait(0.5);
  EXPECT_TRUE(tooltip->IsActive());
  EXPECT_EQ(Get<Label>("Tooltip/Top/Content/TooltipText(Clone)/Text")->Text(), "Hello");
  // 950 is the point's 900 and half of the 100 given with it, so the middle of the content lies
  // clear above the point.
  EXPECT_GT(PlaceOf("Tooltip/Top/Content").y, 950);
  tooltip->Show(Sorvani::UI::UITooltip::Position::Bot, {{540, 900}, true, {300, 100}}, "TooltipText",
                std::string("Again"));
  Wait(0.5);
  EXPECT_FALSE(Find("Tooltip/Top")->IsActive());
  EXPECT_THROW(tooltip->Show(Sorvani::UI::UITooltip::Position::Bot, {}, "TooltipText", 5),
               std::invalid_argument);
  // Neither the call that threw nor this unknown content may leave the tooltip stuck: one tap
  // still closes it, and nothing stays behind to catch later taps.
  tooltip->Show(Sorvani::UI::UITooltip::Position::Left, {}, "Nothing", {});
  Tap({20, 20});
  Wait(0.5);
  EXPECT_FALSE(tooltip->IsActive());
  EXPECT_TRUE(Pointers::ObjectsAt({20, 20}).empty());
  ExpectedErrors = {"Not found tooltip content Nothing"};
}

TEST_F(ScreensTest, TextsHavePicturesAndLinks) {
  Load(
      R"({"name": "Text", "rect": {"size": [800, 200]}, "components": [{"type": "Label", "Style": {"Size": 40}},
    {"type": "UITextPic", "InspectorIconList": [["[gem]", "icon_gem"], ["", "icon_gold"]]}]})");
  auto* text = Get<UITextPic>("Text");
  text->SetText("Get 5 [gem] [gem]");
  EXPECT_EQ(text->GetOutputText(),
            "Get 5 <quad name=[gem] size=40 width=1 /> <quad name=[gem] size=40 width=1 />");
  ASSERT_EQ(text->Owner()->ChildCount(), 2);
  // Pictures are children of the text, in the order of their tags from left to right.
  EXPECT_LT(text->Owner()->Child(0)->LocalPosition().x, text->Owner()->Child(1)->LocalPosition().x);
  EXPECT_EQ(text->Owner()->Child(0)->GetComponent<Image>()->GetSprite(), Sprite::FindAsset("icon_gem"));

  // A copy shows no more than it has.
  SceneObject* copy = Clone(text->Owner(), text->Owner()->Parent());
  // The copy takes over two pictures along with the text. Its new text needs none, so those left
  // must be switched off.
  copy->GetComponent<UITextPic>()->SetText("none");
  for (const SceneObject* picture : copy->Children())
    EXPECT_FALSE(picture->GetComponent<Image>()->IsEnabled());

  // A name with a space makes no link, and its tag stays in the text as it was written.
  text->SetText("<a href=shop>Open</a> now, <a href=my shop>not</a>");
  EXPECT_EQ(text->GetOutputText(), "<color=blue>Open</color> now, <a href=my shop>not</a>");
  ASSERT_EQ(text->Links().size(), 1u);
  EXPECT_EQ(text->Links()[0].name, "shop");
  // The indices count four corners for each character of the output, tags included. "<color=blue>"
  // has 12 characters, so Open starts at 12 * 4 = 48; its last letter is character 15, whose last
  // corner is 15 * 4 + 3 = 63.
  EXPECT_EQ(text->Links()[0].startIndex, 48);
  EXPECT_EQ(text->Links()[0].endIndex, 63);
  EXPECT_EQ(text->Links()[0].boxes.size(), 1u);
  EXPECT_FALSE(text->Owner()->Child(0)->GetComponent<Image>()->IsEnabled());
  // Far wider than the 800 units of the label, the link breaks into lines, and one box can't hold
  // it.
  text->SetText("<a href=shop>" + std::string(400, 'w') + " " + std::string(20, 'w') + "</a>");
  EXPECT_GT(text->Links()[0].boxes.size(), 1u);
  text->SetText(std::string(200000, '<'));  // no text is too long to be read
}

TEST_F(ScreensTest, TypingThatWasCutOffHidesNoLaterText) {
  Load(
      R"({"name": "Text", "rect": {"size": [800, 200]}, "components": [{"type": "Label"}, {"type": "TweenDoText", "Txt": "."}]})");
  Get<Sorvani::Utils::TweenDoText>("Text")->Play("Once upon a time", 0, 0, {});
  Wait(0.3);
  // Switched off in mid-word, the typing can't lift its own limit on the visible characters. A new
  // text has to do it; -1 means no limit.
  Find("Text")->SetActive(false);
  auto* label = Get<Label>("Text");
  EXPECT_GT(label->VisibleCharacters(), 0);
  label->SetText("Something else");
  EXPECT_EQ(label->VisibleCharacters(), -1);
}

}  // namespace Orvo::UI
