/*
 * Tests buttons, toggles, sliders, dropdowns and text fields as a player would use them. LoadOn
 * builds a scene from JSON below a canvas, then taps, pointer moves and keys go in and the test
 * compares the control's state with what its callbacks were told. The two are checked apart
 * because some setters take a false that changes the state without telling anyone. Typed text and
 * keys take effect with the next Frame.
 */
#include "UiTest.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

using namespace engine;

namespace {

class ControlsTest : public UiTest {
protected:
  static void LoadOn(std::string_view objects) {
    // The doubled braces are fmt's way to write single ones; the objects go in at the bare {}, so
    // several need commas between them.
    Load(fmt::format(R"({{"name": "Canvas", "components": [{{"type": "Canvas"}}], "children": [{}]}})",
                     objects));
  }
};

TEST_F(ControlsTest, AButtonReactsOnlyWhileItAndItsGroupsAreInteractable) {
  LoadOn(
      R"({"name": "Popup", "rect": {"anchors": "stretch"}, "components": [{"type": "CanvasGroup"}], "children": [
      {"name": "Ok", "rect": {"size": [200, 80]}, "components": [{"type": "Image"}, {"type": "Button"}]}]})");
  auto* button = Get<Button>("Canvas/Popup/Ok");
  auto* group = Get<CanvasGroup>("Canvas/Popup");
  int clicks = 0;
  button->OnClick.Add(Always, [&] { ++clicks; });
  Tap("Canvas/Popup/Ok");
  EXPECT_EQ(clicks, 1);
  group->SetInteractable(false);
  Tap("Canvas/Popup/Ok");
  group->SetInteractable(true);
  button->SetInteractable(false);
  Tap("Canvas/Popup/Ok");
  EXPECT_EQ(clicks, 1);
  // A button that can't be used darkens its graphic, which shows as a tint below full white.
  EXPECT_LT(button->TargetGraphic()->LookInGroup(1).Tint.r, 1);
  button->SetInteractable(true);
  EXPECT_EQ(button->TargetGraphic()->LookInGroup(1).Tint, Color::White);
  button->OnPointerClick({});  // made by code
  EXPECT_EQ(clicks, 2);
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn) {
  LoadOn(
      R"({"name": "Tabs", "rect": {"anchors": "stretch"}, "components": [{"type": "ToggleGroup"}], "children": [
      {"name": "A", "rect": {"position": [0, 200]}, "components": [{"type": "Image"}, {"type": "Toggle", "Group": "..", "IsOn": true}]},
      {"name": "B", "rect": {}, "components": [{"type": "Image"}, {"type": "Toggle", "Group": "..", "IsOn": true, "Checkmark": "Check"}],
       "children": [{"name": "Check", "rect": {}, "components": [{"type": "Image", "RaycastTarget": false}]}]}]})");
  auto *a = Get<Toggle>("Canvas/Tabs/A"), *b = Get<Toggle>("Canvas/Tabs/B");
  std::string log;
  a->OnChanged.Add(Always, [&](bool on) { log += on ? "A+" : "A-"; });
  b->OnChanged.Add(Always, [&](bool on) { log += on ? "B+" : "B-"; });
  EXPECT_TRUE(a->IsOn() && !b->IsOn());  // both can't be
  EXPECT_FALSE(Get<Image>("Canvas/Tabs/B/Check")->IsEnabled());
  Tap("Canvas/Tabs/B");
  Tap("Canvas/Tabs/B");  // stays on
  // The toggle that goes off is told before the one that comes on. The second tap adds nothing,
  // since the group won't let its current toggle go off.
  EXPECT_EQ(log, "A-B+");
  EXPECT_TRUE(Get<Image>("Canvas/Tabs/B/Check")->IsEnabled());
  // Silent for the listeners, but the group still has to learn of it, as Current shows below.
  a->SetOn(true, false);
  EXPECT_EQ(log, "A-B+");
  EXPECT_EQ(Get<ToggleGroup>("Canvas/Tabs")->Current(), a);
}

TEST_F(ControlsTest, ASliderClampsRoundsAndFollowsTheFinger) {
  LoadOn(
      R"({"name": "Slider", "rect": {"size": [400, 60]}, "components": [{"type": "Image"}, {"type": "Slider", "FillRect": "Fill"}],
       "children": [{"name": "Fill", "rect": {"anchors": "stretch"}, "components": [{"type": "Image", "RaycastTarget": false}]}]})");
  auto* slider = Get<Slider>("Canvas/Slider");
  std::vector<float> told;
  slider->OnChanged.Add(Always, [&](float value) { told.push_back(value); });
  // Until SetLimits the slider ends at 1, so 7 is cut to 1, and that is the first value told.
  slider->SetValue(7);
  EXPECT_EQ(slider->Value(), 1);
  slider->SetLimits(0, 10, true);
  // Halves go to the even neighbour: 2.5 becomes 2 here, and 7.5 becomes 8 further down.
  slider->SetValue(2.5f);
  EXPECT_EQ(slider->Value(), 2);
  slider->SetValue(2.2f);  // still 2
  slider->SetValue(5, false);
  EXPECT_EQ(told, (std::vector<float>{1, 2}));
  // 5 of 10 is half of the slider's 400. The silent SetValue moves the fill too.
  EXPECT_EQ(Box("Canvas/Slider/Fill").width, 200);

  // The slider lies between x 340 and 740, so 100 pixels in is a quarter of 10, 2.5, which rounds
  // to 2.
  Press({340 + 100, 960});
  EXPECT_EQ(slider->Value(), 2);
  MoveTo({340 + 300, 1200});  // off the slider: it still follows
  EXPECT_EQ(slider->Value(), 8);
  MoveTo({2000, 960});
  Release({2000, 960});
  EXPECT_EQ(slider->Value(), 10);
  // Limits without a distance between them would mean a division by zero; the part is 0 then.
  slider->SetLimits(3, 3, false);
  EXPECT_EQ(slider->Part(), 0);
}

TEST_F(ControlsTest, ADropdownKeepsItsIndexAmongItsOptions) {
  LoadOn(R"({"name": "Kind", "rect": {"position": [0, 600], "size": [300, 60]},
       "components": [{"type": "Image"}, {"type": "Dropdown", "Caption": "Text", "List": "List", "ItemTemplate": "List/Item"}],
       "children": [
         {"name": "Text", "rect": {"anchors": "stretch"}, "components": [{"type": "Label", "RaycastTarget": false}]},
         {"name": "List", "rect": {"anchors": "LowerCenter", "pivot": [0.5, 1], "size": [300, 10]},
          "components": [{"type": "Image"}, {"type": "StackLayout", "FitHeight": true}], "children": [
            {"name": "Item", "rect": {"size": [300, 50]}, "components": [{"type": "Image"}, {"type": "Button"}], "children": [
              {"name": "Text", "rect": {"anchors": "stretch"}, "components": [{"type": "Label", "RaycastTarget": false}]}]}]}]})");
  auto* dropdown = Get<Dropdown>("Canvas/Kind");
  auto* caption = Get<Label>("Canvas/Kind/Text");
  int told = 0;
  dropdown->OnChanged.Add(Always, [&](int) { ++told; });
  EXPECT_EQ(dropdown->Value(), -1);
  dropdown->SetOptions({"Fire", "Ice", "Wind"});
  EXPECT_EQ(caption->Text(), "Fire");
  // 9 is cut to the last index, 2. With two options left that becomes 1, again without telling the
  // listeners.
  dropdown->SetValue(9, false);
  EXPECT_EQ(caption->Text(), "Wind");
  dropdown->SetOptions({"Fire", "Ice"});
  EXPECT_EQ(dropdown->Value(), 1);
  EXPECT_EQ(told, 0);

  for (int round = 0; round < 2; ++round) {  // the second time with the same items
    Tap("Canvas/Kind");
    ASSERT_TRUE(dropdown->IsOpen());
    SceneObject* list = Find("Canvas/Kind/List");
    // The template stays in the list as child 0 beside the two items, but takes no room: 2 * 50 =
    // 100. That is why the tap below goes to child 1 + round.
    EXPECT_EQ(list->ChildCount(), 3);
    EXPECT_EQ(Box(list).height, 100);
    Tap(Box(list->Child(1 + round)).Center());
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(dropdown->Value(), round);
    EXPECT_EQ(told, 1 + round);
  }
  Tap("Canvas/Kind");
  Tap({50, 50});  // anywhere else
  EXPECT_FALSE(dropdown->IsOpen());
}

TEST_F(ControlsTest, ATextFieldTakesWhatIsTyped) {
  LoadOn(
      R"({"name": "Name", "rect": {"size": [300, 60]}, "components": [{"type": "Image"}, {"type": "TextField", "Label": "Text", "MaxLength": 5}],
       "children": [{"name": "Text", "rect": {"anchors": "stretch"}, "components": [{"type": "Label", "RaycastTarget": false}]}]})");
  auto* field = Get<TextField>("Canvas/Name");
  std::string submitted;
  field->OnSubmitted.Add(Always, [&](const std::string& text) { submitted = text; });
  // Nothing has the focus yet, so this text must be dropped and not turn up after the tap.
  Input::AddText("x");
  Frame();
  EXPECT_EQ(field->Text(), "");
  Tap("Canvas/Name");
  EXPECT_TRUE(Input::WantsText());
  // The line break is left out and the rest cut to five characters, although ë alone takes two
  // bytes.
  Input::AddText("Zoë\n the");
  Frame();
  EXPECT_EQ(field->Text(), "Zoë t");  // five characters, whatever their bytes
  // Takes away the t, the space and the whole ë. Each key goes up again in a frame of its own, so
  // that the next one counts as a new press.
  for (int i = 0; i < 3; ++i) {
    Input::AddKey("Backspace", true);
    Frame();
    Input::AddKey("Backspace", false);
    Frame();
  }
  EXPECT_EQ(field->Text(), "Zo");
  Input::AddKey("Return", true);
  Frame();
  EXPECT_EQ(submitted, "Zo");
  EXPECT_FALSE(field->HasFocus() || Input::WantsText());
}

}  // namespace
