/*
 * Checks the helpers for rectangles, interface math, sprites and graphics quality. Rectangles are
 * built by hand and compared by size and corner positions, and the math is checked by plain
 * values. Sprite fitting and adaptive quality do their work as time passes, so those tests run
 * frames through CoreTest.
 */
#include "CoreTest.h"
#include "engine/app/Device.h"
#include "engine/scene/Scenes.h"
#include "frameworks/core/Utils/RectTransformExtensions.h"
#include "frameworks/core/offered/QualityManager.h"
#include "frameworks/core/offered/SceneUtils.h"
#include "frameworks/core/offered/UIMath.h"

namespace Orvo {

using engine::RectTransform;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

class InterfaceHelpersTest : public CoreTest {
protected:
  static RectTransform* Rectangle(Vector2 size, RectTransform* parent = nullptr) {
    auto* rect =
        SceneObject::Create("Rectangle", parent ? parent->Owner() : nullptr)->AddComponent<RectTransform>();
    rect->SetSizeDelta(size);
    return rect;
  }
  // The local position is that of the pivot, and part runs from 0 to 1 from the lower left. With
  // the pivot at (0, 1) and a size of 100 by 50, the corner (1, 1) lies 100 to the right of the
  // position.
  static Vector2 Corner(RectTransform* rect, Vector2 part) {
    return rect->Owner()->LocalPosition().XY() + (part - rect->Pivot()) * rect->Size();
  }
};

TEST_F(InterfaceHelpersTest, RectanglesGrowAboutTheirPivot) {
  RectTransform* parent = Rectangle({1000, 1000});
  RectTransform* rect = Rectangle({100, 50}, parent);
  rect->SetPivot({0, 1});
  rect->SetAnchors({0, 0}, {0.5f, 0.5f});  // whatever the anchors
  // Anchors that lie apart tie the size to the parent's, so a known size is set again before the
  // comparison starts.
  RectTransformExtensions::SetSize(rect, {100, 50});
  Vector2 upperLeft = Corner(rect, {0, 1});
  RectTransformExtensions::SetSize(rect, {120, 80});
  EXPECT_EQ(RectTransformExtensions::GetSize(rect), Vector2(120, 80));
  // The pivot is the upper left corner, so that corner must stay where it is while the rectangle
  // grows.
  EXPECT_EQ(Corner(rect, {0, 1}), upperLeft);
  RectTransformExtensions::SetWidth(rect, 10);
  EXPECT_EQ(RectTransformExtensions::GetSize(rect), Vector2(10, 80));

  // Places the named corner, not the pivot, at the given point.
  RectTransformExtensions::SetRightTopPosition(rect, {30, 40});
  EXPECT_EQ(Corner(rect, {1, 1}), Vector2(30, 40));
  RectTransformExtensions::SetLeftBottomPosition(rect, {3, 4});
  EXPECT_EQ(Corner(rect, {0, 0}), Vector2(3, 4));
}

TEST_F(InterfaceHelpersTest, RectanglesFillTheirParent) {
  RectTransform* parent = Rectangle({300, 200});
  RectTransform* rect = Rectangle({10, 10}, parent);
  rect->SetAnchoredPosition({50, 5});
  RectTransformExtensions::SetDefaultScale(rect);
  // The scale is zero here, so the check for 1 below shows that FullScreen sets the scale as well.
  EXPECT_EQ(rect->Owner()->LocalScale(), Vector3(0, 0, 0));
  RectTransformExtensions::FullScreen(rect, true);
  EXPECT_EQ(rect->Size(), Vector2(300, 200));
  EXPECT_EQ(rect->Owner()->LocalPosition(), Vector3());
  EXPECT_EQ(rect->Owner()->LocalScale(), Vector3(1, 1, 1));
  RectTransformExtensions::Center(rect);
  // Centering also takes the size away, which was the parent's until now.
  EXPECT_EQ(rect->Size(), Vector2());
  EXPECT_EQ(RectTransformExtensions::AsRectTransform(parent->Owner()), parent);
  EXPECT_EQ(RectTransformExtensions::AsRectTransform(SceneObject::Create("World")), nullptr);
}

TEST_F(InterfaceHelpersTest, CornersAreNumberedRowByRow) {
  RectTransform* rect = Rectangle({10, 10}, Rectangle({100, 100}));
  for (int i = 0; i < 9; ++i) {
    auto corner = static_cast<AnchorCorner>(i);
    RectTransformUtils::SetAnchorCorner(rect, corner);
    EXPECT_EQ(RectTransformUtils::GetAnchorCorner(rect), corner);
  }
  // The loop ended with corner 8, the lower right: the rows run from top to bottom.
  EXPECT_EQ(rect->AnchorMin(), Vector2(1, 0));
  // A number outside the nine leaves the anchors as they were, while asking for its anchors
  // directly gives the middle.
  RectTransformUtils::SetAnchorCorner(rect, static_cast<AnchorCorner>(9));
  EXPECT_EQ(rect->AnchorMax(), Vector2(1, 0));
  EXPECT_EQ(RectTransformUtils::GetAnchorMinMaxByCorner(static_cast<AnchorCorner>(-1)), Vector2(0.5f, 0.5f));
  rect->SetAnchors({0, 0}, {1, 1});
  // Anchors that are not a single point match no corner and are reported as the middle.
  EXPECT_EQ(RectTransformUtils::GetAnchorCorner(rect), AnchorCorner::MiddleCenter);
}

TEST_F(InterfaceHelpersTest, ElementsStayOnTheCanvas) {
  RectTransform* canvas = Rectangle({100, 100});
  // The canvas reaches 50 from its middle and the element needs 10 of that, so 90 is held at 40.
  // The -10 fits already, and z passes through.
  EXPECT_EQ(RectTransformUtils::KeepFullyOnScreen(Rectangle({20, 20}), canvas, {90, -10, 3}),
            Vector3(40, -10, 3));
  // An element wider than the canvas can't fit, so it is centered.
  EXPECT_EQ(RectTransformUtils::KeepFullyOnScreen(Rectangle({200, 20}), canvas, {90, 0}), Vector3(0, 0));
}

TEST_F(InterfaceHelpersTest, NumbersWrapAndTurn) {
  // The remainder in C++ would be -1; the index has to come round to 4. A count of 0 gives 0
  // instead of a division by zero.
  EXPECT_EQ(UIMath::RepeatIndex(-6, 5), 4);
  EXPECT_EQ(UIMath::RepeatIndex(7, 5), 2);
  EXPECT_EQ(UIMath::RepeatIndex(3, 0), 0);
  EXPECT_EQ(UIMath::ClampIndex(5, 5), 4);
  // Angles come out between -180 and 180: 540 - 360 = 180 and -190 + 360 = 170. Infinity has no
  // remainder and gives 0.
  EXPECT_EQ(UIMath::WrapAngle(540), 180);
  EXPECT_EQ(UIMath::WrapAngle(-190), 170);
  EXPECT_EQ(UIMath::WrapAngle(INFINITY), 0);
  EXPECT_TRUE(std::abs(UIMath::WrapAngle(1e30f)) <= 180);
  // Takes the short way of 20 degrees across 180, not the 340 back through 0.
  EXPECT_FLOAT_EQ(UIMath::RotateTowards(170, -170, 5), 175);
  EXPECT_EQ(UIMath::HexToDecimal('g'), 15);
  EXPECT_EQ(UIMath::IntToBinary(5, 4), "0101");
  // A group of eight digits gets a blank in front, hence the one at the start.
  EXPECT_EQ(UIMath::IntToBinary(5, 8), " 00000101");
  EXPECT_EQ(UIMath::DecimalToHex32(-1), "FFFFFFFF");
  // Red is in the highest byte and alpha in the lowest; 0.5 * 255 = 127.5 rounds up to 0x80.
  EXPECT_EQ(UIMath::ColorToInt({1, 0, 0.5f, 1}), static_cast<int>(0xFF0080FF));
}

TEST_F(InterfaceHelpersTest, SpringsDoNotDependOnTheFrameRate) {
  EXPECT_EQ(UIMath::SpringLerp(3.0f, 9.0f, 8, 0), 3);
  // The time of a step is capped at one second, so 3 counts as 1.
  EXPECT_EQ(UIMath::SpringLerp(8, 3), UIMath::SpringLerp(8, 1));
  // One step of 0.1 seconds must arrive where ten of 0.01 do, apart from rounding.
  float once = UIMath::SpringLerp(0.0f, 1.0f, 8, 0.1f), often = 0;
  for (int i = 0; i < 10; ++i) often = UIMath::SpringLerp(often, 1.0f, 8, 0.01f);
  EXPECT_NEAR(once, often, 1e-5f);

  Vector2 velocity{100, 0};
  // A strength of 0 leaves the velocity alone, and the result is the way covered: 100 * 500 * 0.06
  // = 3000. The velocity is passed by reference, and the next call slows it down.
  EXPECT_NEAR(UIMath::SpringDampen(velocity, 0, 0.5f).x, 100 * 500 * 0.06f, 0.01f);
  EXPECT_EQ(velocity, Vector2(100, 0));
  UIMath::SpringDampen(velocity, 9, 0.5f);
  EXPECT_GT(velocity.x, 0);
  EXPECT_LT(velocity.x, 10);
}

TEST_F(InterfaceHelpersTest, DistancesEndAtTheEdge) {
  const Vector2 square[4] = {{0, 0}, {0, 10}, {10, 10}, {10, 0}};
  EXPECT_EQ(UIMath::DistanceToRectangle(square, {5, 5}), 0);
  EXPECT_EQ(UIMath::DistanceToRectangle(square, {5, 13}), 3);
  // Outside both edges the nearest point is the corner (10, 10): 3 across and 4 up make 5.
  EXPECT_EQ(UIMath::DistanceToRectangle(square, {13, 14}), 5);
  // A segment without length counts as a point and must not lead to a division by zero.
  EXPECT_EQ(UIMath::DistancePointToLineSegment({3, 4}, {0, 0}, {0, 0}), 5);
  // The result is the shift to apply. The left edge needs 5; the height of 10 does not fit into 5,
  // so the lower edges are lined up, which they already are.
  EXPECT_EQ(UIMath::ConstrainRect({-5, 0}, {5, 10}, {0, 0}, {100, 5}), Vector2(5, 0));
  EXPECT_EQ(UIMath::MakePixelPerfect({0.4f, 0.6f, 10, 10}), engine::Rect(0, 1, 10, 10));
}

TEST_F(InterfaceHelpersTest, SpritesFillTheView) {
  engine::Device::SetScreen({1080, 1920}, {}, 258);
  engine::Scenes::LoadText(R"({ "objects": [
    { "name": "Camera", "components": [{ "type": "Camera", "OrthographicSize": 5 }] },
    { "name": "Picture", "components": [
      { "type": "SpriteRenderer" },
      { "type": "AutoResizeSpriteRendererToScreen", "Cam": "/Camera", "SprRenderer": ".", "FitWidth": true }] },
    { "name": "Group", "components": [
      { "type": "GroupRendererSortingByZ", "LstRenderers": ["/Picture", "/Picture", "/Picture"] }] }] })",
                           "fitting");
  // Static, because the renderer is given its address and is cleared away after the test body has
  // ended.
  static engine::Sprite sprite{.Name = "2 x 4 units", .Size = {270, 540}};
  auto* picture = engine::World::FindFirst<engine::SpriteRenderer>();
  picture->SetSprite(&sprite);
  RunFrame();
  // The camera sees 10 units in height and 10 * 1080 / 1920 = 5.625 in width. For a sprite of 2 by
  // 4 units that makes 5.625 / 2 = 2.8125 and 10 / 4 = 2.5.
  EXPECT_EQ(picture->Owner()->LocalScale(), Vector3(2.8125f, 2.5f, 0));
  picture->Owner()->SetLocalScale(7);  // by hand: stays
  RunFrame();
  EXPECT_EQ(picture->Owner()->LocalScale(), Vector3(7, 7, 7));

  auto* group = engine::World::FindFirst<GroupRendererSortingByZ>();
  group->SetSortingOrder(10);
  // The one picture is listed three times and gets 10, 11 and 12 in turn, so the last stays; the
  // group reports the next free number.
  EXPECT_EQ(picture->SortingOrder(), 12);
  EXPECT_EQ(group->SortingOrder(), 13);
}

TEST_F(InterfaceHelpersTest, QualityFollowsTheDevice) {
  QualityManager& quality = QualityManager::Instance();
  int changes = 0;
  quality.OnQualityChanged.Add(engine::Always, [&] { ++changes; });
  quality.AutoDetectQualityLevel({5, 128, 2, 720, 1280});
  EXPECT_EQ(quality.GetQualityLevel(), QualityLevel::Low);
  EXPECT_FALSE(quality.EnableBeautify);
  quality.AutoDetectQualityLevel({35, 3072, 8, 1080, 2400});
  EXPECT_EQ(quality.GetQualityLevel(), QualityLevel::High);
  EXPECT_EQ(log.back(), "Auto detect quality: 1080x2400 need 81.36 has 18000 = High level");
  quality.IncreaseLevel();
  // High is the top, so raising it reports no change; the two come from the detections.
  EXPECT_EQ(changes, 2);
  quality.DecreaseLevel();
  EXPECT_TRUE(quality.EnableBeautify);
  EXPECT_FALSE(quality.EnableReflection);
}

TEST_F(InterfaceHelpersTest, QualityAdaptsUntilItSettles) {
  QualityManager& quality = QualityManager::Instance();
  // A Ref turns false once its component is destroyed, which is how the test sees that the
  // adapting has ended.
  engine::Ref<QualityAdaptive> adaptive = SceneObject::Create("Quality")->AddComponent<QualityAdaptive>();
  RunFrame(0);  // a frame without time has no rate
  RunFor(11, 1.0 / 10);
  EXPECT_EQ(quality.GetQualityLevel(), QualityLevel::Low);
  // At the lowest level a slow rate can't lower anything further, and the component keeps
  // watching. A steady 30 frames a second then lets it finish and remove itself.
  RunFor(15, 1.0 / 10);
  EXPECT_TRUE(adaptive);
  RunFor(30, 1.0 / 30);
  EXPECT_FALSE(adaptive);

  // Down, up and down again: it swings, so it stays.
  quality.SetLevel(QualityLevel::High);
  adaptive = SceneObject::Create("Quality")->AddComponent<QualityAdaptive>();
  // Five slow seconds cost one level and five fast ones win it back. After the second drop the
  // component gives up and leaves the lower level in place.
  RunFor(5.1, 1.0 / 10);
  RunFor(5, 1.0 / 60);
  EXPECT_EQ(quality.GetQualityLevel(), QualityLevel::High);
  RunFor(5.1, 1.0 / 10);
  EXPECT_FALSE(adaptive);
  EXPECT_EQ(quality.GetQualityLevel(), QualityLevel::Medium);
}

}  // namespace Orvo
