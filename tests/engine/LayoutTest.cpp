/*
 * Builds panels with children from JSON, lets the layout groups place them and compares the
 * resulting positions as text. LoadPanel makes the scene, Frame lets pending changes take effect,
 * and Places lists the active children in their current order. Rects count y upwards from the
 * bottom of a screen 1920 high, Places counts downwards from its top. Expected numbers follow from
 * the sizes, spacing and padding given in each test.
 */
#include "UiTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace {

class LayoutTest : public UiTest {
protected:
  // In a panel whose upper left corner is the screen's.
  static void LoadPanel(std::string_view size, std::string_view layout, int children,
                        std::string_view childSize = "[100, 50]") {
    std::string list;
    for (int i = 0; i < children; ++i) {
      // Children are named by their number at the start, so a name still tells which one it is
      // after they change places. Doubled braces are how fmt writes a single one.
      list += fmt::format(R"({}{{"name": "{}", "rect": {{"size": {}}}}})", i ? "," : "", i, childSize);
    }
    Load(fmt::format(R"({{"name": "Canvas", "components": [{{"type": "Canvas"}}], "children": [
        {{"name": "Panel", "rect": {{"anchors": "UpperLeft", "pivot": [0, 1], "size": {}}},
          "components": [{{{}}}], "children": [{}]}}]}})",
                     size, layout, list));
  }
  static SceneObject* Panel() { return Find("Canvas/Panel"); }
  // The children's upper left corners, counted from the screen's.
  static std::string Places() {
    std::string text;
    for (SceneObject* child : Panel()->Children()) {
      if (!child->IsActive()) continue;
      Rect box = Box(child);
      text += fmt::format("{}{}:{},{}", text.empty() ? "" : " ", child->Name(), box.x, 1920 - box.Top());
    }
    return text;
  }
};

TEST_F(LayoutTest, AColumnFollowsWhatHappensToItsChildren) {
  // The children are 50 high: the first stands at the padding of 20, the next at 20 + 50 + 10 =
  // 80, the third at 140.
  LoadPanel("[300, 400]", R"("type": "StackLayout", "Spacing": 10, "Padding": {"Left": 5, "Top": 20})", 3);
  EXPECT_EQ(Places(), "0:5,20 1:5,80 2:5,140");
  Panel()->Child(1)->SetActive(false);
  Frame();
  EXPECT_EQ(Places(), "0:5,20 2:5,80");
  Panel()->Child(0)->SetSiblingIndex(2);
  Frame();
  EXPECT_EQ(Places(), "2:5,20 0:5,80");
  // Child counts in the present order, which is 1, 2, 0 by name. So the one named 2 becomes 90
  // high and the one named 1 comes back, which puts 0 at 80 + 90 + 10 = 180.
  Panel()->Child(1)->GetRect()->SetSize({100, 90});
  Panel()->Child(0)->SetActive(true);
  Frame();
  EXPECT_EQ(Places(), "1:5,20 2:5,80 0:5,180");
  Panel()->Child(0)->SetParent(nullptr);
  Frame();
  EXPECT_EQ(Places(), "2:5,20 0:5,120");
  Panel()->Child(0)->AddComponent<IgnoreLayout>();
  Panel()->GetComponent<LayoutGroup>()->SetDirty();
  Frame();
  // The first child has left the layout, so the one named 0 moves up to the padding: 1920 - 20 =
  // 1900.
  EXPECT_EQ(Box(Panel()->Child(1)).Top(), 1900);
}

TEST_F(LayoutTest, StacksAlignStretchAndShare) {
  struct Case {
    const char* layout;
    const char* places;
    Vector2 firstSize;
  };
  // The panel is 300 by 400. Centred, two children take 100 of the height and start at 150. In a
  // row at the lower right they start at 300 - 200 = 100. Stretched along a row with a gap of 20,
  // each gets (300 - 20) / 2 = 140, so the second starts at 160.
  const Case cases[] = {
      {R"("type": "StackLayout", "ChildAlignment": "MiddleCenter")", "0:100,150 1:100,200", {100, 50}},
      {R"("type": "StackLayout", "ChildAlignment": "LowerRight", "Vertical": false)",
       "0:100,350 1:200,350",
       {100, 50}},
      {R"("type": "StackLayout", "StretchAcross": true, "Reversed": true)", "0:0,50 1:0,0", {300, 50}},
      {R"("type": "StackLayout", "StretchAlong": true, "Spacing": 20, "Vertical": false)",
       "0:0,0 1:160,0",
       {140, 50}},
  };
  for (const Case& c : cases) {
    LoadPanel("[300, 400]", c.layout, 2);
    EXPECT_EQ(Places(), c.places) << c.layout;
    EXPECT_EQ(Panel()->Child(0)->GetRect()->Size(), c.firstSize) << c.layout;
    // Every round loads another object named Canvas, so the old one has to go before the next
    // search by name. The screen is then set again, because Places counts from 1920.
    ResetProcessState();
    SetScreen({1080, 1920});
  }
}

TEST_F(LayoutTest, AGridAlignsItsCellsAsABlock) {
  constexpr const char* grid = R"("type": "GridLayout", "CellSize": [90, 40], "Spacing": [10, 5])";
  LoadPanel("[300, 400]", grid, 5);
  // Three cells and two gaps take 3 * 90 + 2 * 10 = 290 of the 300, so the fourth child starts a
  // new row, 40 + 5 lower.
  EXPECT_EQ(Places(), "0:0,0 1:100,0 2:200,0 3:0,45 4:100,45");
  Panel()->GetComponent<LayoutGroup>()->SetChildAlignment(AnchorCorner::MiddleCenter);
  Frame();
  // The block is 290 by 85, which leaves 5 at the side and 157.5 above. The short last row keeps
  // to the block's left edge and isn't centred by itself.
  EXPECT_EQ(Places(), "0:5,157.5 1:105,157.5 2:205,157.5 3:5,202.5 4:105,202.5");
  for (int i = 1; i < 5; ++i) Panel()->Child(i)->SetActive(false);
  Frame();
  EXPECT_EQ(Places(), "0:105,180");  // a single one is centred
  Panel()->GetRect()->SetSize({50, 400});
  for (int i = 1; i < 3; ++i) Panel()->Child(i)->SetActive(true);
  Frame();
  // (50 - 90) / 2 = -20: the cell keeps its width and sticks out on both sides.
  EXPECT_EQ(Box(Panel()->Child(2)).x, -20);  // narrower than a cell: still one a row
}

// A card grows with its text, the column with its cards, the panel with the column.
TEST_F(LayoutTest, SizesFlowFromTheInsideOutInOneFrame) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Panel", "rect": {"size": [500, 10]}, "components": [{"type": "StackLayout", "FitHeight": true, "StretchAcross": true}],
       "children": [
        {"name": "Column", "rect": {"size": [10, 10]},
         "components": [{"type": "StackLayout", "FitHeight": true, "StretchAcross": true, "Padding": {"Top": 7, "Bottom": 8}}],
         "children": [
           {"name": "Text", "rect": {"size": [10, 10]}, "components": [{"type": "Label", "Text": "short"}, {"type": "FitContent", "Width": false}]}]},
        {"name": "Foot", "rect": {"size": [10, 30]}}]}]})");
  auto* label = Get<Label>("Canvas/Panel/Column/Text");
  float line = label->PreferredSize(500).y;
  EXPECT_GT(line, 10);
  // The width goes inwards first, from the panel through the column to the text; the height that
  // the text needs at 500 then goes outwards, rounded up to a whole unit.
  EXPECT_EQ(label->GetRect()->Size(), Vector2(500, std::ceil(line)));
  // 45 is the column's padding, 7 + 8, and the foot's 30.
  EXPECT_EQ(Box("Canvas/Panel").height, std::ceil(line) + 45);
  label->SetText("a text that is so long that it can't possibly stand in one line of this narrow panel");
  Frame();
  EXPECT_EQ(Box("Canvas/Panel").height, std::ceil(label->PreferredSize(500).y) + 45);
  // Makes sure that the text really broke into several lines; otherwise the check before it would
  // prove little. The 1 is slack for rounding.
  EXPECT_GT(Box("Canvas/Panel").height, 2 * line + 45 - 1);
  EXPECT_EQ(Box("Canvas/Panel/Foot").y, Box("Canvas/Panel").y);
}

// Places nothing and counts how often it is asked to, so a needless pass shows up as a number.
class CountingLayout : public LayoutGroup {
  COMPONENT(CountingLayout)
public:
  int Count = 0;
  void Arrange() override { ++Count; }
};
DESCRIBE(CountingLayout) {
  BASE(LayoutGroup);
}

TEST_F(LayoutTest, NothingIsArrangedWithoutNeed) {
  LoadPanel("[300, 400]", R"("type": "CountingLayout")", 3);
  auto* layout = Panel()->GetComponent<CountingLayout>();
  // Loading may already have arranged the panel; from here on only what the test does is counted.
  layout->Count = 0;
  Frame();
  EXPECT_EQ(layout->Count, 0);
  for (int i = 0; i < 3; ++i) {  // a list is filled: all off and on again
    Panel()->Child(i)->SetActive(false);
    Panel()->Child(i)->SetActive(true);
  }
  Panel()->Child(0)->GetRect()->SetSize({1, 2});
  Frame();
  // Six switches and a new size lead to a single pass, because changes just mark the layout and
  // the frame does the work.
  EXPECT_EQ(layout->Count, 1);

  Get<Canvas>("Canvas")->SetDrawn(false);
  Panel()->Child(0)->SetActive(false);
  Frame();
  EXPECT_EQ(layout->Count, 1);  // hidden: not before it is seen
  // Asked for directly, the work is done even while the canvas is hidden.
  LayoutGroup::ArrangeNow(Panel());
  EXPECT_EQ(layout->Count, 2);
  // Changed while still hidden, so the mark has to last until the canvas is drawn again.
  Panel()->Child(0)->SetActive(true);
  Get<Canvas>("Canvas")->SetDrawn(true);
  Frame();
  EXPECT_EQ(layout->Count, 3);
}

}  // namespace
