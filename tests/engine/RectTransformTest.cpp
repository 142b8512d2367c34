/*
 * Checks how anchors, pivot, anchored position and size delta turn into a rectangle, and how
 * canvases scale that rectangle to the screen. The tests on plain rectangles mostly build a parent
 * and a child by hand, with the parent at the world's origin, so that a world box can be compared
 * with numbers in the parent's space. The canvas tests load JSON, set a screen size and usually
 * run a frame before they measure. Where a test sets no screen, its numbers rest on one of 1080 x
 * 1920.
 */
#include "UiTest.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

using namespace engine;

namespace {

class RectTransformTest : public UiTest {
protected:
  // A parent of 200 x 100 whose lower left corner is its own origin.
  static RectTransform* Parent() {
    auto* parent = SceneObject::Create("Parent")->AddComponent<RectTransform>();
    parent->SetPivot({0, 0});
    parent->SetSizeDelta({200, 100});
    return parent;
  }
  static RectTransform* Child(RectTransform* parent) {
    return SceneObject::Create("Child", parent->Owner())->AddComponent<RectTransform>();
  }
};

TEST_F(RectTransformTest, AnchorsPivotAndSizeGiveTheRectangle) {
  struct Case {
    Vector2 anchorMin, anchorMax, pivot, position, size;
    Rect expected;  // in the parent's space
  };
  // The size is the span between the anchors plus the size delta, and the pivot sits at its own
  // share of that span plus the position. In the last row the anchors span 50 to 150, so the width
  // is 100 + 0; a pivot of x = 1 puts the right edge at 150 and the left one at 50.
  const Case cases[] = {
      {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0}, {20, 10}, {90, 45, 20, 10}},
      {{0, 1}, {0, 1}, {0, 1}, {5, -5}, {20, 10}, {5, 85, 20, 10}},          // from the upper left corner
      {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -10}, {10, 5, 180, 90}},  // stretched, with margins
      {{0, 0}, {1, 1}, {0, 1}, {10, -5}, {-20, -10}, {10, 5, 180, 90}},      // the same about another pivot
      {{0.25f, 0}, {0.75f, 0}, {1, 0}, {0, 8}, {0, 30}, {50, 8, 100, 30}},   // stretched one way only
  };
  RectTransform* child = Child(Parent());
  for (const Case& c : cases) {
    child->SetAnchors(c.anchorMin, c.anchorMax);
    child->SetPivot(c.pivot);
    child->SetAnchoredPosition(c.position);
    child->SetSizeDelta(c.size);
    EXPECT_EQ(Box(child->Owner()), c.expected);
    EXPECT_EQ(child->LocalRect().Size(), c.expected.Size());
  }
}

TEST_F(RectTransformTest, ResizingKeepsThePivotWhereItIs) {
  RectTransform* child = Child(Parent());
  child->SetAnchors({0, 0}, {1, 1});
  child->SetPivot({0, 1});
  child->SetSizeDelta({-100, -50});
  Rect before = Box(child->Owner());
  // The stretched child is 200 - 100 by 100 - 50, and its pivot is the upper left corner at (0,
  // 100). Growing to 120 x 80 must therefore extend it to the right and downwards only, from y =
  // 50 to y = 20.
  child->SetSize({120, 80});
  Rect after = Box(child->Owner());
  EXPECT_EQ(after.Size(), Vector2(120, 80));
  EXPECT_EQ(after.x, before.x);
  EXPECT_EQ(after.Top(), before.Top());
}

TEST_F(RectTransformTest, OffsetsMoveOneEdgeOnly) {
  RectTransform* child = Child(Parent());
  child->SetAnchors({0, 0}, {1, 1});
  // An uneven pivot, because each offset changes both size and position: a wrong share for the
  // pivot would shift the opposite edge, which a centred pivot could hide.
  child->SetPivot({0.3f, 0.6f});
  child->SetOffsetMin({10, 20});
  // Offsets count from the anchors at the parent's corners, so the upper right corner goes to (200
  // - 30, 100 - 40), while the lower left one must stay at (10, 20).
  child->SetOffsetMax({-30, -40});
  Rect box = Box(child->Owner());
  EXPECT_NEAR(box.x, 10, 1e-4);
  EXPECT_NEAR(box.y, 20, 1e-4);
  EXPECT_NEAR(box.Right(), 170, 1e-4);
  EXPECT_NEAR(box.Top(), 60, 1e-4);
}

TEST_F(RectTransformTest, LocalAndAnchoredPositionsAreOne) {
  RectTransform* child = Child(Parent());
  child->SetAnchors({1, 1}, {1, 1});
  // Both anchors lie on the parent's corner at (200, 100), so the local position is that corner
  // plus the anchored one. The depth passes through unchanged.
  child->SetAnchoredPosition3D({-10, -20, 7});
  EXPECT_EQ(child->Owner()->LocalPosition(), Vector3(190, 80, 7));
  child->Owner()->SetLocalPosition({100, 50, 3});
  EXPECT_EQ(child->AnchoredPosition3D(), Vector3(-100, -50, 3));
  // The parent's pivot is at the world's origin, so a world position of zero is also a local zero,
  // which lies (-200, -100) from the anchor.
  child->Owner()->SetPosition({0, 0, 0});
  EXPECT_EQ(child->AnchoredPosition(), Vector2(-200, -100));
}

TEST_F(RectTransformTest, ScaledToNothingItIsNowhere) {
  RectTransform* child = Child(Parent());
  // With a scale of zero there is no way back from the screen into the rectangle, so both
  // questions have to answer false instead of dividing by zero.
  child->Owner()->SetLocalScale(0.0f);
  Vector2 local;
  EXPECT_FALSE(child->ContainsScreenPoint({100, 50}));
  EXPECT_FALSE(child->ScreenToLocal({100, 50}, nullptr, local));
  // Somebody moves it all the same.
  child->Owner()->SetPosition({20, 30, 0});
  EXPECT_EQ(child->Owner()->Position(), Vector3(20, 30, 0));
  child->Owner()->SetLocalScale(1.0f);
  EXPECT_TRUE(child->ContainsScreenPoint({20, 30}));
}

// Counts its OnRectChanged calls, so that a test can tell a rectangle that grew from one that only
// moved.
class ResizeProbe : public Component {
  COMPONENT(ResizeProbe)
public:
  int Resized = 0;
  void OnRectChanged() override { ++Resized; }
};
DESCRIBE(ResizeProbe) {}

TEST_F(RectTransformTest, OnlyThoseThatGrewHearOfIt) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Wide", "rect": {"anchors": "stretch"}, "components": [{"type": "ResizeProbe"}], "children": [
        {"name": "Fixed", "rect": {"size": [10, 10]}, "components": [{"type": "ResizeProbe"}]}]}]})");
  Frame();
  auto* wide = Get<ResizeProbe>("Canvas/Wide");
  auto* fixed = Get<ResizeProbe>("Canvas/Wide/Fixed");
  // Loading may already have raised the counts, so the frame before settles them and only the
  // differences are compared from here on.
  int wideBefore = wide->Resized, fixedBefore = fixed->Resized;
  Frame();
  EXPECT_EQ(wide->Resized, wideBefore);
  // The width stays at 1080, so the scale stays at 1 and the canvas grows in height only. Wide is
  // stretched and grows along; Fixed keeps its 10 x 10 and must not be told.
  SetScreen({1080, 2400});
  Frame();
  EXPECT_EQ(wide->Resized, wideBefore + 1);
  EXPECT_EQ(fixed->Resized, fixedBefore);
  wide->GetRect()->SetAnchoredPosition({5, 5});  // moving is not growing
  Frame();
  EXPECT_EQ(wide->Resized, wideBefore + 1);
}

// Canvases -------------------------------------------------------------------------------------------------

TEST_F(RectTransformTest, ARootCanvasScalesItsReferenceResolutionToTheScreen) {
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}], "children": [
      {"name": "Corner", "rect": {"anchors": "UpperRight", "pivot": [1, 1], "size": [100, 50]}}]})");
  auto* canvas = Get<Canvas>("Canvas");
  EXPECT_EQ(Box("Canvas/Corner"), Rect(980, 1870, 100, 50));

  // The width decides the scale at first: 540 / 1080 = 0.5. The canvas is then 1200 / 0.5 = 2400
  // units high, and the corner of 100 x 50 units covers 50 x 25 pixels.
  SetScreen({540, 1200});
  Frame();
  EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 0.5f);
  EXPECT_EQ(canvas->GetRect()->Size(), Vector2(1080, 2400));
  EXPECT_EQ(Box("Canvas/Corner"), Rect(490, 1175, 50, 25));

  // Now the height decides: 1200 / 1920 = 0.625, which brings the canvas back to 1920 units. The
  // new scale must be readable at once, without a frame in between.
  canvas->SetMatchWidthOrHeight(1);
  EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 0.625f);
  EXPECT_FLOAT_EQ(canvas->GetRect()->Size().y, 1920);
}

TEST_F(RectTransformTest, APopupTakesItsOwnScaleToItsCanvas) {
  SetScreen({540, 960});
  Load(R"({"name": "Canvas", "components": [{"type": "Canvas"}]})");
  SceneObject* popup = SceneObject::Create("Popup");
  popup->AddComponent<Canvas>();
  // As long as the popup is a root, its canvas sets the scale and this value must not show. It has
  // to be kept nevertheless, for it applies again under a parent.
  popup->SetLocalScale(0.9f);
  Frame();
  EXPECT_EQ(Box(popup), Rect(0, 0, 540, 960));  // alone it fills the screen

  popup->SetParent(Find("Canvas"), false);
  EXPECT_FALSE(popup->GetComponent<Canvas>()->IsRoot());
  EXPECT_FLOAT_EQ(popup->LocalScale().x, 0.9f);
  // The size is counted in the parent canvas's units, so it is the full 1080 x 1920 although the
  // screen has half of that and the popup is scaled by 0.9.
  popup->GetRect()->SetAnchors({0, 0}, {1, 1});
  popup->GetRect()->SetSizeDelta({0, 0});
  EXPECT_EQ(popup->GetRect()->Size(), Vector2(1080, 1920));
}

TEST_F(RectTransformTest, ACanvasInTheWorldStaysWhereItIsPut) {
  Load(R"({"name": "Unit", "position": [3, 4], "children": [
      {"name": "Bar", "position": [0, 2], "scale": 0.01, "components": [{"type": "Canvas", "Mode": "World"}]},
      {"name": "Name", "position": [0, 3], "scale": 0.01, "rect": {"size": [200, 50]}, "components": [{"type": "Canvas", "Mode": "World"}]}]})");
  EXPECT_EQ(Find("Unit/Bar")->Position(), Vector3(3, 6, 0));
  EXPECT_EQ(Box("Unit/Name").Center(), Vector2(3, 7));
  EXPECT_FLOAT_EQ(Box("Unit/Name").width, 2);
}

TEST_F(RectTransformTest, ACameraAndItsCanvasAgree) {
  // Holder is moved and doubled on purpose: a canvas in camera mode has to fill the camera's view
  // whatever its parents' pose is.
  Load(R"({"name": "Eye", "position": [30, -20], "components": [{"type": "Camera", "OrthographicSize": 8}]},
          {"name": "Holder", "position": [3, 4], "scale": [2, 2], "children": [
            {"name": "Canvas", "components": [{"type": "Canvas", "Mode": "Camera", "WorldCamera": "/Eye"}],
             "children": [{"name": "Mark", "rect": {"anchors": "LowerLeft", "position": [270, 480]}}]}]})");
  auto* eye = Get<Camera>("Eye");
  RectTransform* mark = Find("Holder/Canvas/Mark")->GetRect();
  for (Vector2 screen : {Vector2(1080, 1920), Vector2(720, 1600)}) {
    SetScreen(screen);
    Frame();
    float scale = screen.x / 1080;
    Vector2 pixels = WorldToScreen(eye, mark->Owner()->Position());
    EXPECT_NEAR(pixels.x, 270 * scale, 0.01);
    EXPECT_NEAR(pixels.y, 480 * scale, 0.01);
    Vector2 local;
    // ScreenToLocal measures from the rectangle's pivot in canvas units. An offset of (10, 20)
    // units is scaled to pixels here and must come back as (10, 20).
    ASSERT_TRUE(mark->ScreenToLocal(pixels + Vector2(10, 20) * scale, eye, local));
    EXPECT_NEAR(local.x, 10, 0.01);
    EXPECT_NEAR(local.y, 20, 0.01);
  }
  // The camera moves on: the canvas stays in its view.
  eye->Owner()->SetPosition({-5, 5, 0});
  Frame();
  // The screen is still 720 wide from the last round, so the mark stands at 270 * 720 / 1080 =
  // 180.
  EXPECT_NEAR(WorldToScreen(eye, mark->Owner()->Position()).x, 180, 0.01);
}

}  // namespace
