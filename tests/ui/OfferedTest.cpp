/*
 * Tries components from scene text: a test loads a few objects written as JSON, finds a component
 * by its path, lets it work and reads the outcome from the objects around it. Animated changes
 * need a Wait longer than their duration before the end state can be read. The two classes at the
 * top only give a template a concrete enumeration, so that the scene text can name them as a
 * component type.
 */
#include "UiTestBase.h"
#include "engine/ui/Pointer.h"
#include "frameworks/ui/UIAlert.h"
#include "frameworks/ui/UIGallery.h"
#include "frameworks/ui/offered/Effects.h"
#include "frameworks/ui/offered/Items.h"
#include "frameworks/ui/offered/Tabs.h"
#include "frameworks/ui/offered/Texts.h"
#include "frameworks/ui/offered/Tutorial.h"
#include "frameworks/ui/offered/UICanvas.h"

namespace Orvo::UI {

using namespace engine;

class AlertTypeDropDown : public Sorvani::Utils::UIDropDownEnum<AlertType> {
  COMPONENT(AlertTypeDropDown)
};
DESCRIBE(AlertTypeDropDown) {
  // The scene text below writes these fields without the underscore and with a capital, _dropDown
  // as "DropDown", so a field renamed here has to be renamed there too.
  FIELDS(_dropDown, _defaultValue);
}

class AlertTypeTabs : public Sorvani::UI::UITabController<AlertType> {
  COMPONENT(AlertTypeTabs)
};
DESCRIBE(AlertTypeTabs) {
  FIELDS(_tabs, _qdTglTabContents);
}

// What neither a game nor the gallery uses yet.
class OfferedTest : public UiTestBase {};

TEST_F(OfferedTest, DropDownsAndTabsNameAMemberOfAnEnumeration) {
  Load(
      R"({"name": "Drop", "rect": {"size": [300, 80]}, "components": [{"type": "Image"}, {"type": "Dropdown"}, {"type": "AlertTypeDropDown", "DropDown": "."}]},
    {"name": "Bar", "template": "TabBar", "children": [{"name": "A", "template": "Tab"}, {"name": "B", "template": "Tab"}]},
    {"name": "In", "components": [{"type": "QDToggleGroup"}], "children": [
      {"name": "A", "components": [{"type": "QDToggle", "Group": ".."}]}, {"name": "B", "components": [{"type": "QDToggle", "Group": ".."}]}]},
    {"name": "Tabs", "components": [{"type": "AlertTypeTabs", "Tabs": ["../Bar/A", "../Bar/B"], "QdTglTabContents": ["../In/A", "../In/B"]}]})");
  auto* drop = Get<AlertTypeDropDown>("Drop");
  EXPECT_EQ(drop->Value(), AlertType::Normal);
  drop->SetValue(AlertType::Error);
  EXPECT_EQ(drop->Value(), AlertType::Error);

  auto* tabs = Get<AlertTypeTabs>("Tabs");
  // Tab 1 reads back as AlertType::Error, so the order of "Tabs" and "QdTglTabContents" in the
  // text must follow the order of the enumeration.
  tabs->ShowTab(1);
  EXPECT_EQ(tabs->CurTab(), AlertType::Error);
  EXPECT_FALSE(Find("In/A")->IsActive());
  EXPECT_TRUE(Find("In/B")->IsActive());
  EXPECT_TRUE(Get<UIQDTab>("Bar/B")->IsCurrentTab());
}

TEST_F(OfferedTest, PanelsSlideInAndOut) {
  Load(R"({"name": "Side", "rect": {"size": [100, 100]}, "components": [{"type": "CanvasGroup"},
      {"type": "UIMoveToEffect", "RectTrans": ".", "CanvasGr": ".", "MoveToPosLeft": [-200, 0], "MoveToPosRight": [200, 0]}]},
    {"name": "Panel", "rect": {"size": [300, 100]}, "components": [{"type": "Canvas"},
      {"type": "UITweenAnchorY", "RTrans": ".", "YShow": 50, "YHide": -500, "Duration": 0.2}]})");
  // Starts from 0.4, so that the alpha of 1 below can only come from the fade.
  Get<CanvasGroup>("Side")->SetAlpha(0.4f);
  Sequence slide = Get<UIMoveToEffect>("Side")->PlayMoveFadeIn(true);
  EXPECT_TRUE(slide.IsAlive());
  Wait(0.5);
  EXPECT_EQ(Find("Side")->GetRect()->AnchoredPosition().x, -200);
  EXPECT_EQ(Get<CanvasGroup>("Side")->Alpha(), 1);

  auto* panel = Get<Sorvani::UI::UITweenAnchorY>("Panel");
  panel->Hide(false);
  // The hiding takes 0.2 seconds: after 0.1 the canvas is still drawn, after 0.4 the panel is at
  // -500 and the canvas is off.
  Wait(0.1);
  EXPECT_TRUE(Get<Canvas>("Panel")->IsDrawn());
  Wait(0.3);
  EXPECT_EQ(Find("Panel")->GetRect()->AnchoredPosition().y, -500);
  EXPECT_FALSE(Get<Canvas>("Panel")->IsDrawn());
  // With true there is no animation, so 50 is read without a frame in between.
  panel->Show(true);
  EXPECT_EQ(Find("Panel")->GetRect()->AnchoredPosition().y, 50);
}

TEST_F(OfferedTest, FramesFollowTheirText) {
  Load(
      R"json({"name": "Text", "rect": {"size": [300, 60]}, "components": [{"type": "Label", "Text": "Hello", "Style": {"Size": 40, "Wrap": false}},
      {"type": "RichTextSizer", "Text": ".", "Padding": [20, 10], "OnChangeSizeEvent": "../Back.OnChangeSize"}]},
    {"name": "Back", "components": [{"type": "SpriteRenderer", "Sprite": "ui_panel"}, {"type": "BgAutoResizeFollowText", "SprBg": ".", "RTransText": "../Text"}]})json");
  Frame();
  // Taken before the text changes, as the measure for the comparison at the end. Wrap is off, so
  // 53 characters in place of 5 grow in width and not in lines.
  const Vector2 text = Find("Text")->GetRect()->Size();
  EXPECT_NEAR(Get<SpriteRenderer>("Back")->Size().x, text.x + 0.2f, 0.01);
  Get<Label>("Text")->SetText("Hello, that is a much longer text than the one before");
  Wait(0.1);
  EXPECT_GT(Find("Text")->GetRect()->Size().x, text.x * 3);
}

TEST_F(OfferedTest, ACameraTakesAPicture) {
  Load(R"({"name": "Shot", "components": [{"type": "ScreenshotHandler", "Cam": "/Camera"}]})");
  auto* shot = Get<ScreenshotHandler>("Shot");
  Vector2 size;
  // Set before the picture is asked for, since the callback is the only way the test gets to see
  // it.
  shot->Callback = {Always, [&](const Bitmap& picture) {
                      size = {static_cast<float>(picture.Width), static_cast<float>(picture.Height)};
                    }};
  shot->TakeScreenshot(120, 90);
  Wait(0.1);
  EXPECT_EQ(size, Vector2(120, 90));
}

TEST_F(OfferedTest, ACanvasFindsTheInterfacesCamera) {
  ASSERT_TRUE(Scenes::LoadText(
      R"({"objects": [{"name": "Camera", "components": [{"type": "Camera"}]}, {"name": "UI", "template": "UIManager"},
        {"name": "Sheet", "layer": 5, "rect": {}, "components": [{"type": "Canvas", "Mode": "Camera"}, {"type": "AutoSetUiCamera"}]}]})",
      "test"));
  Frame();
  // The text gives the sheet no camera; AutoSetUiCamera has to fill in the one the UIManager
  // holds.
  EXPECT_EQ(Get<Canvas>("Sheet")->WorldCamera(), UIManager::Instance()->UICamera.Get());
}

TEST_F(OfferedTest, SeveralControlsAreLockedAtOnce) {
  Load(R"({"name": "A", "rect": {}, "components": [{"type": "Image"}, {"type": "Button"}]},
          {"name": "List", "components": [{"type": "UIListSelectedInteraction", "LstUISelectable": ["../A"]}]})");
  // Locked first and opened after, so that opening is tried on a control that is really locked.
  for (bool isOpen : {false, true}) {
    Get<Sorvani::UI::UIListSelectedInteraction>("List")->SetInteractable(isOpen);
    EXPECT_EQ(Get<Button>("A")->Interactable(), isOpen);
  }
}

TEST_F(OfferedTest, TheSamplePopupAsksBeforeItGoes) {
  AddPopup("Sample", "UISamplePopup");
  Load(R"({"name": "Samples", "components": [{"type": "UIBasicSample"}]})");
  UIManager::ShowPopup("Sample");
  Wait(0.5);
  auto* sample = dynamic_cast<UISamplePopup*>(UIManager::GetVisiblePopup("Sample"));
  ASSERT_TRUE(sample);
  sample->OnHidePopupClick();
  Wait(0.5);
  // The popup does not go at the click but asks in a message box first; the tap on BtnYes is what
  // hides it.
  Tap("MessageBox/Container/Panel/Buttons/YesNo/BtnYes");
  Wait(0.6);
  EXPECT_EQ(sample->VisibilityState(), VisibilityState::Hidden);
  Get<UIBasicSample>("Samples")->OnShowAlertClick();
  EXPECT_FALSE(UIManager::IsQuiet());
}

}  // namespace Orvo::UI
