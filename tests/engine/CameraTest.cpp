/*
 * Tests cameras by drawing small scenes and looking at single pixels, or by their coordinate maths
 * alone. The numbers rest on a screen of 100 by 100 pixels and a camera that sees ten units in
 * height, so the world's (x, y) lies at pixel (50 + 10x, 50 + 10y) while the camera stands at the
 * origin. SetUp makes the Base camera, AddSquare adds squares 20 pixels wide, and Shows looks at
 * the picture that the last DrawFrame made, so a change to the scene needs another DrawFrame
 * before it can be checked.
 */
#include "engine/graphics/Camera.h"

#include "PictureTest.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"

namespace engine {
namespace {

class CameraTest : public PictureTest {
protected:
  void SetUp() override {
    PictureTest::SetUp();
    Base = AddCamera();
  }
  // Ten pixels for a unit.
  static Camera* AddCamera() {
    auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->SetOrthographicSize(5);
    return camera;
  }
  // A square of two units.
  static SpriteRenderer* AddSquare(Color color, Vector2 place, int order = 0, SceneObject* parent = nullptr) {
    // One white sprite, made at the first call, serves all squares; the renderer's colour tints
    // it.
    static const Sprite* sprite = Quarters(Color::White, Color::White, Color::White, Color::White, 27);
    SceneObject* object = SceneObject::Create("Square", parent);
    object->SetLocalPosition(place);
    object->SetLocalScale(10);
    auto* renderer = object->AddComponent<SpriteRenderer>();
    renderer->SetSprite(sprite);
    renderer->SetColor(color);
    renderer->SetSortingOrder(order);
    return renderer;
  }

  Camera* Base = nullptr;
};

TEST_F(CameraTest, MapsBetweenWorldAndScreen) {
  Base->Owner()->SetPosition({3, -2});
  EXPECT_EQ(Base->WorldToScreen({3, -2}), Vector2(50, 50));
  EXPECT_EQ(Base->WorldToScreen({8, 3, 7}), Vector2(100, 100));
  EXPECT_EQ(Base->ScreenToWorld({0, 0}), Vector3(-2, -7, 0));
  EXPECT_EQ(Base->WorldRect(), Rect(-2, -7, 10, 10));
  // The right half is 50 pixels wide and 100 high, so the camera still sees ten units in height
  // but five in width, from x 0.5 to 5.5, and its middle moves to pixel 75.
  Base->SetViewport({0.5f, 0, 0.5f, 1});
  EXPECT_EQ(Base->Aspect(), 0.5f);
  EXPECT_EQ(Base->WorldToScreen({3, -2}), Vector2(75, 50));
  EXPECT_EQ(Base->WorldToViewport({3, 3}), Vector2(0.5f, 1));
  EXPECT_EQ(Base->ViewportToWorld({0, 0}), Vector3(0.5f, -7, 0));
  Base->SetOrthographicSize(0);  // sees nothing, but breaks nothing either
  EXPECT_EQ(Base->ScreenToWorld({10, 10}), Vector3());
}

TEST_F(CameraTest, DrawsByOrderThenHierarchyAndGroupsTogether) {
  SpriteRenderer* first = AddSquare(Red, {-4, 0});
  SpriteRenderer* second = AddSquare(Green, {-4, 0});
  AddSquare(Red, {0, 0}, 1);
  AddSquare(Green, {0, 0});
  // What lies in a group is sorted among itself only.
  SceneObject* group = SceneObject::Create("Group");
  auto* sorting = group->AddComponent<SortingGroup>();
  AddSquare(Red, {4, 0}, 100, group);
  AddSquare(Blue, {4, 0}, -100, group);
  // The group is placed by its own order, so an order of 1 covers it even though a member has 100.
  SpriteRenderer* lone = AddSquare(Green, {4, 0}, 1);
  DrawFrame();
  EXPECT_TRUE(Shows(10, 50, Green));
  EXPECT_TRUE(Shows(50, 50, Red));
  EXPECT_TRUE(Shows(90, 50, Green));

  sorting->SetSortingOrder(2);
  // Both squares at the left have order 0, so the later one in the hierarchy lies on top. This
  // makes first the later one.
  first->Owner()->SetSiblingIndex(100);
  DrawFrame();
  EXPECT_TRUE(Shows(10, 50, Red));
  EXPECT_TRUE(Shows(90, 50, Red));

  first->Owner()->SetActive(false);
  Destroy(lone->Owner());
  World::RunDestruction();
  DrawFrame();
  EXPECT_TRUE(Shows(10, 50, Green));
  EXPECT_TRUE(Shows(90, 50, Red));
  second->SetEnabled(false);
  DrawFrame();
  EXPECT_TRUE(Shows(10, 50, Color::Black));
}

TEST_F(CameraTest, OverlaysDrawOverTheirBaseWhatTheirMaskHas) {
  ASSERT_TRUE(Scenes::LoadText(R"({"objects": [
      {"name": "Top", "components": [{"type": "Camera", "IsOverlay": true, "OrthographicSize": 5, "CullingMask": 512}]},
      {"name": "Base", "components": [{"type": "Camera", "OrthographicSize": 5, "CullingMask": 1}]}]})",
                               "test"));
  AddSquare(Red, {0, 0}, 50);
  SpriteRenderer* veil = AddSquare(Green, {0, 0});
  // Layer 9 is bit 1 << 9 = 512 of a CullingMask, so Top sees the veil, while Base with its mask
  // of 1 sees layer 0 alone.
  veil->Owner()->SetLayer(9);
  DrawFrame();
  EXPECT_TRUE(Shows(50, 50, Red));  // an overlay without a base draws nothing
  Base = World::Find("Base")->GetComponent<Camera>();
  EXPECT_EQ(Camera::Main(), Base);
  Base->AddOverlay(World::Find("Top")->GetComponent<Camera>());
  DrawFrame();
  // The overlay comes after its whole base, so the veil's order of 0 covers the red square's 50.
  EXPECT_TRUE(Shows(50, 50, Green));
  Base->ClearOverlays();
  DrawFrame();
  EXPECT_TRUE(Shows(50, 50, Red));

  // What a base has as its overlay is drawn once, whatever it was before.
  auto* top = World::Find("Top")->GetComponent<Camera>();
  top->SetOverlay(false);
  Base->AddOverlay(top);
  // Half of green over red gives (0.5, 0.5, 0). Were the overlay drawn twice, it would be (0.25,
  // 0.75, 0).
  veil->SetColor(Green.WithAlpha(0.5f));
  DrawFrame();
  EXPECT_TRUE(Shows(50, 50, {0.5f, 0.5f, 0}));
  EXPECT_EQ(Camera::Main(), Base);
}

TEST_F(CameraTest, BarsAreCutByTheirMask) {
  ASSERT_TRUE(Scenes::LoadText(R"({"objects": [
      {"name": "Camera", "components": [{"type": "Camera", "OrthographicSize": 5}]},
      {"name": "Bar", "children": [
        {"name": "Fill", "position": [-2, 0], "scale": [4, 2, 1], "components": [{"type": "SpriteMask"}]},
        {"name": "Color", "components": [{"type": "SpriteRenderer", "Sprite": "fx_glow", "DrawMode": "Sliced",
                                          "Size": [8, 2], "Mask": "../Fill"}]}]}]})",
                               "test"));
  auto* color = World::Find("Bar/Color")->GetComponent<SpriteRenderer>();
  color->SetSprite(Quarters(Red, Red, Red, Red));
  DrawFrame();
  // The bar is 8 units wide and reaches from pixel 10 to 90, but Fill, 4 wide around -2, lets it
  // through from 10 to 50.
  EXPECT_TRUE(Shows(15, 50, Red));
  EXPECT_TRUE(Shows(45, 50, Red));
  EXPECT_TRUE(Shows(55, 50, Color::Black));
  EXPECT_EQ(Screen::LastFrame().DrawCalls, 1);
  World::Find("Bar/Fill")->SetActive(false);
  DrawFrame();
  EXPECT_TRUE(Shows(15, 50, Color::Black));
}

TEST_F(CameraTest, ViewportsAndDepthsSplitTheScreen) {
  Base->SetBackgroundColor(Blue);
  Camera* right = AddCamera();
  right->SetViewport({0.5f, 0, 0.5f, 1});
  right->SetBackgroundColor(Green);
  AddSquare(Red, {0, 0});
  // Base shows the square from pixel 40 to 60. The right camera clears its half to green over that
  // and shows the same square around its own middle, from 65 to 85.
  DrawFrame();
  EXPECT_TRUE(Shows(45, 50, Red));
  EXPECT_TRUE(Shows(10, 50, Blue));
  EXPECT_TRUE(Shows(75, 50, Red));
  EXPECT_TRUE(Shows(55, 10, Green));
  EXPECT_TRUE(Shows(52, 50, Green));  // the left camera's square ends at its neighbour's edge
}

TEST_F(CameraTest, DrawsIntoATargetThatCanBeRead) {
  auto target = std::make_shared<RenderTarget>(40, 20);
  EXPECT_EQ(target->Read().At(5, 5), Color::Clear);
  Base->SetBackgroundColor({0, 0, 0, 0});
  Base->SetTarget(target);
  // Four units now fill 20 rows, which makes five pixels for a unit: the square covers columns 15
  // to 25, so (20, 10) is its middle and (2, 10) lies beside it.
  Base->SetOrthographicSize(2);
  AddSquare({1, 0, 0, 0.5f}, {0, 0});
  DrawFrame();
  EXPECT_TRUE(Shows(50, 50, Color::Black));  // nothing of it on the screen
  Bitmap picture = target->Read();
  ASSERT_EQ(picture.Width, 40);
  // Read gives the colour undimmed beside its alpha: red stays 1 where the square is half
  // transparent.
  EXPECT_NEAR(picture.At(20, 10).r, 1, 0.02f);
  EXPECT_NEAR(picture.At(20, 10).a, 0.5f, 0.02f);
  EXPECT_EQ(picture.At(2, 10), Color::Clear);

  // The system may take all textures away.
  Screen::Renew();
  DrawFrame();
  EXPECT_EQ(target->Read().Pixels, picture.Pixels);

  Base->SetTarget(nullptr);
  DrawFrame();
  EXPECT_TRUE(Shows(50, 50, {0.5f, 0, 0}));
}

TEST_F(CameraTest, LinesAndTrailsFollowTheirPoints) {
  auto* line = SceneObject::Create("Line")->AddComponent<LineRenderer>();
  line->SetPoints({{-4, -4}, {4, -4}, {4, 4}});
  line->SetWidth(1);
  line->SetColor(Red);
  auto* trail = SceneObject::Create("Trail")->AddComponent<TrailRenderer>();
  DrawFrame();
  EXPECT_TRUE(Shows(50, 10, Red));
  EXPECT_TRUE(Shows(90, 50, Red));
  // This lies outside both strokes, which end at pixel 90 and 10 in their own direction, so it is
  // red just because the corner is filled.
  EXPECT_TRUE(Shows(93, 7, Red));
  EXPECT_TRUE(Shows(50, 50, Color::Black));
  EXPECT_TRUE(Shows(50, 17, Color::Black));
  line->SetClosed(true);
  DrawFrame();
  // The closing stroke runs from (4, 4) back to (-4, -4) and so through the middle.
  EXPECT_TRUE(Shows(50, 50, Red));

  line->SetEnabled(false);
  World::RunStarts();
  // The trail collects its points in the late updates, so time, place and update advance together.
  // Its head goes from x -4 to 1, pixel 10 to 60, at row 70.
  for (int i = 0; i <= 10; ++i) {
    Time::Advance(0.02);
    trail->Owner()->SetPosition({i * 0.5f - 4, 2});
    World::RunLateUpdates();
  }
  DrawFrame();
  EXPECT_FALSE(Shows(55, 70, Color::Black));  // near its head
  EXPECT_TRUE(Shows(70, 70, Color::Black));
  trail->SetEmitting(false);
  Time::Advance(1);
  World::RunLateUpdates();
  DrawFrame();
  EXPECT_TRUE(Shows(55, 70, Color::Black));
}

}  // namespace
}  // namespace engine
