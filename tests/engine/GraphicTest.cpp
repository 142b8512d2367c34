/*
 * Loads small scenes from JSON, runs frames and checks what graphics look like and in which order
 * they are drawn. Drawn runs one frame and composes it; the composer calls Draw on the probes, and
 * these append to a string that the test compares. The screen, atlas and draw list are made by the
 * first Compose, so tests that look at component values alone do without them. The last test
 * counts memory allocations instead.
 */
#include "Allocations.h"
#include "UiTest.h"

#include "engine/graphics/Screen.h"
#include "engine/graphics/TextLayout.h"
#include "engine/inner/Atlas.h"
#include "engine/inner/Composer.h"
#include "engine/inner/DrawData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace {

// Shared by the probes, which have no way to the running test. Drawn empties it before its frame.
std::string drawn;

// Writes down that it was drawn, how visible, and with ~ that it is a part of what fades as one picture.
class DrawProbe : public Graphic {
  COMPONENT(DrawProbe)
public:
  void Draw(DrawList& list, const Look& look) override {
    // BeginFade is used as a question: a refusal is taken to mean that a fade is already open
    // around this graphic. If it does open one, that is closed at once at full strength, so that
    // later graphics don't fall into it.
    const bool isPart = !list.BeginFade();
    if (!isPart) list.EndFade(1);
    drawn += fmt::format("{}{}:{} ", isPart ? "~" : "", Name(), look.Tint.a);
  }
};
DESCRIBE(DrawProbe) {
  BASE(Graphic);
}

class GraphicTest : public UiTest {
protected:
  void TearDown() override {
    UiTest::TearDown();
    // Without a call of Compose there is no screen to close. Otherwise things go in the reverse of
    // the order they were made in: the list was built on the atlas, and the atlas after the screen
    // was opened.
    if (!List) return;
    List.reset();
    _atlas.reset();
    Screen::Close();
  }
  void Compose() {
    if (!List) {
      Screen::Open({ScreenKind::Picture, "", {1080, 1920}});
      _atlas = std::make_unique<Atlas>();
      List = std::make_unique<DrawList>(*_atlas);
    }
    // Composing shows what the atlas lacks; when LoadMissing has loaded something, the frame is
    // composed again with it. A repeated pass would also append to drawn a second time, so scenes
    // with probes hold no text or sprites.
    do {
      _atlas->BeginFrame(1);
      ComposeFrame(*List, {1080, 1920});
    } while (_atlas->LoadMissing());
  }
  std::string Drawn() {
    drawn.clear();
    Frame();
    Compose();
    return drawn;
  }

  std::unique_ptr<DrawList> List;

private:
  std::unique_ptr<Atlas> _atlas;
};

TEST_F(GraphicTest, DrawnInOrderAndAsVisibleAsItsGroups) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}, {"type": "DrawProbe"}], "children": [
      {"name": "A", "rect": {}, "components": [{"type": "DrawProbe"}, {"type": "CanvasGroup", "Alpha": 0.5}], "children": [
        {"name": "A1", "rect": {}, "components": [{"type": "DrawProbe", "Color": "#FFFFFF00"}]},
        {"name": "A2", "rect": {}, "components": [{"type": "DrawProbe"}, {"type": "CanvasGroup", "Alpha": 0.5}]},
        {"name": "A3", "rect": {}, "components": [{"type": "DrawProbe"}, {"type": "CanvasGroup", "IgnoreParentGroups": true}]}]},
      {"name": "B", "rect": {}, "components": [{"type": "Canvas"}], "children": [
        {"name": "B1", "rect": {}, "components": [{"type": "DrawProbe"}]}]}]})");
  // A's alpha of 0.5 is missing from its tint because it belongs to the fade of the whole picture,
  // while A2's group inside that fade shows up as 0.5. A1 is fully transparent and isn't drawn at
  // all. A3 ignores its parents' groups and so stands outside the fade.
  EXPECT_EQ(Drawn(), "Canvas:1 ~A:1 ~A2:0.5 A3:1 B1:1 ");
  Get<Canvas>("Canvas/B")->SetDrawn(false);
  // A now comes after B. Its alpha of 0 hides A and A2, but not A3, which doesn't listen to it.
  Find("Canvas/A")->SetSiblingIndex(1);
  Get<CanvasGroup>("Canvas/A")->SetAlpha(0);
  EXPECT_EQ(Drawn(), "Canvas:1 A3:1 ");
  Get<Canvas>("Canvas/B")->SetDrawn(true);
  Get<Graphic>("Canvas/A/A3")->SetEnabled(false);
  EXPECT_EQ(Drawn(), "Canvas:1 B1:1 ");
  Find("Canvas/B")->SetParent(nullptr);
  Get<Canvas>("Canvas")->SetEnabled(false);
  EXPECT_EQ(Drawn(), "B1:1 ");  // a root of its own now
}

TEST_F(GraphicTest, ALabelAndItsStyleHaveOneColour) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Plain", "rect": {}, "components": [{"type": "Label", "Text": "a", "Color": "#FF0000"}]},
      {"name": "Styled", "rect": {}, "components": [{"type": "Label", "Text": "a<color=#0000FF>b</color>", "Style": {"Color": "#00FF00"}}]}]})");
  // The colour can be given on the label or in its style; whichever is set, both getters must
  // return it.
  EXPECT_EQ(Get<Label>("Canvas/Plain")->Style().Color, Color(1, 0, 0, 1));
  auto* label = Get<Label>("Canvas/Styled");
  EXPECT_EQ(label->GetColor(), Color(0, 1, 0, 1));
  label->SetColor({1, 1, 0, 0.5f});
  EXPECT_EQ(label->Style().Color, Color(1, 1, 0, 0.5f));
  const std::vector<TextLayout::Glyph>& glyphs = label->Layout().Glyphs();
  ASSERT_EQ(glyphs.size(), 2u);
  // The alpha is 1 although the label's is 0.5: it is kept out of the glyphs, so that a fade needs
  // no new layout.
  EXPECT_EQ(glyphs[0].Tint, Color(1, 1, 0, 1));
  EXPECT_EQ(glyphs[1].Tint, Color(0, 0, 1, 1));  // a tag's colour isn't mixed with the label's

  uint32_t version = label->Version();
  label->SetAlpha(0.2f);
  label->SetText("a<color=#0000FF>b</color>");
  EXPECT_EQ(label->Version(), version);  // neither fading nor the same text sets it anew
}

TEST_F(GraphicTest, FadesFillsAndReveals) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Image", "rect": {}, "components": [{"type": "Image", "Type": "Filled", "FillAmount": 0}, {"type": "CanvasGroup"}]},
      {"name": "Text", "rect": {}, "components": [{"type": "Label", "Text": "<b>Zo\u00EB</b>!"}]}]})");
  auto* image = Get<Image>("Canvas/Image");
  auto* group = Get<CanvasGroup>("Canvas/Image");
  auto* label = Get<Label>("Canvas/Text");
  ColorTo(image, {0, 1, 0, 0}, 1).SetEase(Ease::Linear);
  FillTo(image, 0.8f, 1).SetEase(Ease::Linear);
  FadeTo(group, 0, 1).SetEase(Ease::Linear);
  RevealText(label, 1);
  // Four frames of 0.125 make half a second, half of every fade. The white image is then halfway
  // to a transparent green, and the fill halfway from 0 to 0.8. An eighth is exact in binary, so
  // the colour can be compared exactly.
  for (int i = 0; i < 4; ++i) Frame(0.125);
  EXPECT_EQ(image->GetColor(), Color(0.5f, 1, 0.5f, 0.5f));
  EXPECT_FLOAT_EQ(image->FillAmount(), 0.4f);
  EXPECT_FLOAT_EQ(group->Alpha(), 0.5f);
  // Four characters are counted: the tags don't count, and the accented letter is one although it
  // takes two bytes. Halfway through, some but not all of them must show.
  EXPECT_GT(label->VisibleCharacters(), 0);
  EXPECT_LT(label->VisibleCharacters(), 4);
  // 1.125 seconds in all, past the end. The reveal must then leave -1, no limit, rather than 4,
  // which would cut a longer text.
  for (int i = 0; i < 5; ++i) Frame(0.125);
  EXPECT_EQ(label->VisibleCharacters(), -1);  // whatever text comes next
}

TEST_F(GraphicTest, AnUnchangedScreenAsksForNoMemory) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "List", "rect": {"size": [800, 900]}, "components": [{"type": "Image", "Sprite": "ui_panel", "Type": "Sliced"},
          {"type": "ScrollView", "Content": "Content"}, {"type": "Mask"}], "children": [
        {"name": "Content", "rect": {"size": [800, 1200]}, "components": [{"type": "StackLayout", "FitHeight": true}], "children": [
          {"name": "Row", "rect": {"size": [800, 100]}, "components": [{"type": "Image"}, {"type": "Button"}], "children": [
            {"name": "Text", "rect": {"size": [10, 10]}, "components": [{"type": "Label", "Text": "Ember Bolt"}, {"type": "FitContent"}]}]}]}]}]})");
  Input::AddMouseMove({540, 960});
  // The first frames may allocate while the atlas fills and buffers grow. Counting starts after
  // them, and nothing else that allocates may stand between the two counts.
  for (int i = 0; i < 5; ++i) {
    Frame();
    Compose();
  }
  int before = AllocationCount();
  for (int i = 0; i < 5; ++i) {
    Frame();
    Compose();
  }
  EXPECT_EQ(AllocationCount(), before);
  // This and the next line keep the test from passing for nothing: a counter that doesn't count
  // would stay at 0, and a screen with nothing on it would ask for no memory either.
  EXPECT_GT(before, 0);
  EXPECT_GT(List->GetParts().QuadCount, 10);
}

}  // namespace
