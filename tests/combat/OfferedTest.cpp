/*
 * Checks components that can be used on their own: path arrows, sorting by height, range displays,
 * hit effects, unit pictures, interface effects and lists of ids. Each test but the last adds
 * small templates, clones or creates an object from them, drives it by calls or frames and checks
 * what it would show. Most of these objects are handled directly, without a fight around them.
 */
#include "CombatTest.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/offered/IdListHelper.h"
#include "TDFramework/offered/Looks.h"
#include "TDFramework/offered/Ways.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/SpriteRenderer.h"

namespace TD {

using engine::Clone;
using engine::SpriteRenderer;
using engine::Templates;

// What no battle uses yet.
class OfferedTest : public CombatTest {};

TEST_F(OfferedTest, ArrowsWalkAlongAPath) {
  // The arrow to be copied is itself a child of the path but inactive, so it isn't among the
  // arrows counted below.
  AddTemplates(R"([
      { "name": "Arrow1", "active": false, "components": [{ "type": "PathArrow", "Renderer": "." }, { "type": "SpriteRenderer" }] },
      { "name": "Path", "components": [{ "type": "PathDrawer", "ArrowTemplate": "Arrow" }],
        "children": [{ "name": "Arrow", "template": "Arrow1" }] }])");
  auto* path = Clone(Templates::Find<PathDrawer>("Path"));
  std::vector<engine::SceneObject*> points;
  for (engine::Vector3 place : {engine::Vector3(0, 0), {4, 0}, {4, 3}}) {
    points.push_back(engine::SceneObject::Create("Point"));
    points.back()->SetPosition(place);
  }
  path->DrawPath(points);
  auto arrows = path->Owner()->GetComponentsInChildren<PathArrow>();
  // Three points make two stretches, with one arrow on each.
  ASSERT_EQ(arrows.size(), 2u);
  RunFor(1);
  // After 1 s each arrow is 0.25 along its own stretch, the first from (0, 0) to the right and the
  // second from (4, 0) upwards, hence its turn of 90 degrees.
  EXPECT_THAT(PlaceOf(arrows[0]), IsAt(0.25, 0, 0.02));
  EXPECT_THAT(PlaceOf(arrows[1]), IsAt(4, 0.25, 0.02));
  EXPECT_NEAR(arrows[1]->Owner()->Rotation(), 90, 0.1);
  path->ClearPath();
  // The arrows are looked for only after a frame, in which their removal can be completed.
  Frame();
  EXPECT_TRUE(path->Owner()->GetComponentsInChildren<PathArrow>().empty());
}

TEST_F(OfferedTest, WhatStandsLowerIsDrawnLater) {
  AddTemplates(
      R"([{ "name": "Iso", "components": [{ "type": "IsoSorting" }, { "type": "SpriteRenderer" }] }])");
  auto* iso = Clone(Templates::Find<IsoSorting>("Iso"));
  // The order is y times -100 as a whole number: -1.234 gives 123, 0.005 gives 0 and 2 gives -200.
  // A smaller y thus means a higher order, drawn over the rest.
  for (auto [y, order] : {std::pair{-1.234f, 123}, {0.005f, 0}, {2, -200}}) {
    iso->Owner()->SetPosition({0, y, 0});
    Frame();
    EXPECT_EQ(iso->GetComponent<SpriteRenderer>()->SortingOrder(), order);
  }
}

TEST_F(OfferedTest, RangesAreShownAsLargeAsTheyAre) {
  AddTemplates(R"([
      { "name": "Ring", "scale": 2, "children": [
          { "name": "Line", "components": [{ "type": "RadarLineRenderer", "LineRenderer": "." }, { "type": "LineRenderer" }] }] },
      { "name": "Disc", "components": [{ "type": "HealingCarRadarRenderer", "HealingCircleScan": "." }, { "type": "SpriteRenderer" }] }])");
  auto* ring = Clone(Templates::Find("Ring"))->GetComponentInChildren<RadarLineRenderer>();
  // The ring's parent has a scale of 2, so the points lie at 3 / 2 = 1.5 in local units to appear
  // at a range of 3.
  ring->SetRange(3);
  const std::vector<engine::Vector2>& points = ring->GetComponent<engine::LineRenderer>()->Points();
  ASSERT_EQ(points.size(), 64u);
  EXPECT_THAT(points[0], IsAt(1.5, 0, 0.001));
  // Point 16 of 64 is a quarter of the way round, so it lies straight up.
  EXPECT_THAT(points[16], IsAt(0, 1.5, 0.001));
  auto* disc = Clone(Templates::Find<HealingCarRadarRenderer>("Disc"));
  disc->SetRange(2);
  // The disc takes the range itself as its scale.
  EXPECT_EQ(disc->Owner()->LocalScale().x, 2);
}

TEST_F(OfferedTest, AHitTintsSpritesOrSwitchesOthersOn) {
  AddTemplates(R"([
      { "name": "Tint", "components": [{ "type": "ColorOnHitSpr", "Sprs": ["."] }, { "type": "SpriteRenderer" }] },
      { "name": "Extra", "components": [{ "type": "FlashOnHitEnableSpr" }], "children": [
          { "name": "A_Flash", "components": [{ "type": "SpriteRenderer" }] },
          { "name": "B", "components": [{ "type": "SpriteRenderer" }] }] }])");
  auto* tint = Clone(Templates::Find<ColorOnHitSpr>("Tint"));
  tint->PlayEffect(nullptr, nullptr, nullptr);
  // The hit takes the green out of the sprite's colour, and after 0.26 s it is back.
  EXPECT_EQ(tint->GetComponent<SpriteRenderer>()->GetColor().g, 0);
  tint->UpdateDt(0.26f);
  EXPECT_EQ(tint->GetComponent<SpriteRenderer>()->GetColor().g, 1);

  auto* extra = Clone(Templates::Find<FlashOnHitEnableSpr>("Extra"));
  // The sprites are gathered first, so that Reset has something to switch off.
  extra->GetLstSpriteRenderer();
  extra->Reset();
  // The order follows the children: 0 is A_Flash, 1 is B. Only A_Flash is switched by the hit,
  // while B stays on.
  auto sprites = extra->Owner()->GetComponentsInChildren<SpriteRenderer>(true);
  EXPECT_FALSE(sprites[0]->IsEnabled());
  extra->PlayEffect(nullptr, nullptr, nullptr);
  EXPECT_TRUE(sprites[0]->IsEnabled());
  extra->UpdateDt(0.25f);
  EXPECT_FALSE(sprites[0]->IsEnabled());
  EXPECT_TRUE(sprites[1]->IsEnabled());
}

TEST_F(OfferedTest, AUnitHasAPictureForEachState) {
  AddTemplates(R"([{ "name": "Card", "components": [
      { "type": "UnitSpriteRenderer", "SpriteRenderer": ".", "SprWalk": "ui_panel", "SprDie": "icon_info" },
      { "type": "SpriteRenderer" }] }])");
  auto* card = Clone(Templates::Find<UnitSpriteRenderer>("Card"));
  // The expected pictures are compared by pointer, so no knowledge of their content is needed.
  const engine::Ref<SpriteRenderer> sprite = card->GetComponent<SpriteRenderer>();
  card->Walk();
  const engine::Sprite* walk = sprite->GetSprite();
  // A state without a picture leaves the last one in place.
  card->Attack("");  // it has none for that
  EXPECT_EQ(sprite->GetSprite(), walk);
  card->Die();
  EXPECT_NE(sprite->GetSprite(), walk);
}

TEST_F(OfferedTest, AnEffectOnTheInterfaceGoesByItself) {
  AddTemplates(
      R"([{ "name": "Shine", "components": [{ "type": "UIEffectObject", "Id": "Shine", "Duration": 0.3 }] }])");
  // Held by a Ref because the effect may be destroyed when it ends; the last check accepts that as
  // well as an inactive object.
  engine::Ref<UIEffectObject> shine = battle->CreateUIEffect("Shine");
  ASSERT_TRUE(shine);
  // Longer than its Duration of 0.3, which shows that the time counts only from Play.
  RunFor(0.5);
  EXPECT_TRUE(shine->Owner()->IsActive()) << "not before it is played";
  shine->Play();
  RunFor(0.4);
  EXPECT_TRUE(!shine || !shine->Owner()->IsActive());
}

TEST_F(OfferedTest, AMissingListOfIdsHoldsOneEmptyText) {
  // The result is a list with one entry and not an empty list, so a caller finds a first element
  // even here.
  EXPECT_THAT(IdListHelper::GetTeamIdFromSO(), testing::ElementsAre(""));
  EXPECT_THAT(IdListHelper::GetSFXName(), testing::ElementsAre(""));
}

}  // namespace TD
