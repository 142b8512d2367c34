/*
 * Checks the hex board as a player sees it: how many tiles it has and whose they are, which land
 * it lies in, how the camera frames it and how the opening ride of the camera runs. Tests that
 * shape the board call Grid().Setup() with rows, blue rows, red rows, tiles per row and a flag,
 * then read back counts, bounds or pictures. Each further Setup() replaces the board before it.
 * Whatever is animated or put off to a later frame needs Play() before it is checked.
 */
#include <set>

#include "BoardTest.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Scenes.h"
#include "hexgame/Battle/SceneGameplay.h"
#include "hexgame/Board/CameraDragVertical.h"
#include "hexgame/Board/HexTileObject.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/offered/Looks.h"
#include "hextools/Board/BoardSandbox.h"

namespace Tarnholm {

using testing::ElementsAre;

class BoardShapeTest : public BoardTest {
protected:
  // Ordered blue, neutral, red, so an expected list reads from the bottom of the board to its top.
  static std::vector<int> Zones() {
    return {Grid().CountTilesInArea(HexArea::Blue), Grid().CountTilesInArea(HexArea::Neutral),
            Grid().CountTilesInArea(HexArea::Red)};
  }
  // A failed lookup is reported but doesn't stop the test: the coordinate is returned as it was,
  // and the caller's comparison still runs.
  static HexCoord MiddleOf(int row) {
    HexCoord coord;
    EXPECT_TRUE(Grid().TryGetCenterCoordOfRowFromBottom(row, coord));
    return coord;
  }
};

TEST_F(BoardShapeTest, HasRowsAndGivesTheLowerOnesToThePlayer) {
  Grid().Setup(4, 1, 1, 3, false);
  EXPECT_EQ(Grid().RowCount(), 4);
  // Rows alternate between 3 and 2 tiles from the bottom up, 3 + 2 + 3 + 2 = 10. One blue row
  // makes 3, the two in the middle 2 + 3 = 5, one red row 2.
  EXPECT_THAT(Zones(), ElementsAre(3, 5, 2));
  EXPECT_EQ(MiddleOf(0), HexCoord(1, -3));
  // Row numbers beyond the board are clamped: -5 gives the bottom row and 99 the top one. Ranges
  // are cut to the board too, and one whose end lies before its start is empty.
  EXPECT_EQ(MiddleOf(-5), HexCoord(1, -3));
  EXPECT_EQ(MiddleOf(99), HexCoord(0, 0));
  EXPECT_EQ(Grid().CountTilesInRowRange(2, 1), 0);
  EXPECT_EQ(Grid().CountTilesInRowRange(-3, 100), 10);
  Grid().Setup(3, 5, 2, 3, false);
  // Five blue and two red rows are asked of a board with three, so blue takes all 3 + 2 + 3 = 8
  // tiles and nothing is left for the others.
  EXPECT_THAT(Zones(), ElementsAre(8, 0, 0)) << "blue land comes before red";
}

TEST_F(BoardShapeTest, GrowsItsBlueLandByWholeRows) {
  Grid().Setup(4, 1, 1, 3, false);
  int told = 0;
  Grid().OnGridUpdated.Add(&Board(), [&] { ++told; });
  // Growing by no rows changes nothing, so the listeners aren't told.
  Grid().ExpandBlueZoneRows(0);
  EXPECT_EQ(told, 0);
  Grid().ExpandBlueZoneRows(1);
  EXPECT_EQ(told, 1);
  // The second row's 2 tiles pass from neutral to blue: 3 + 2 = 5 and 5 - 2 = 3. Red is untouched,
  // and the base number of blue rows stays what Setup() was given.
  EXPECT_THAT(Zones(), ElementsAre(5, 3, 2));
  EXPECT_EQ(Grid().BaseBlueZoneRows(), 1);
  // The new tiles swell one after the other, and end as they were.
  engine::SceneObject* tile = Board().GridRenderer()->TryGetTile({0, -2})->Owner();
  Play(0.15);
  EXPECT_GT(tile->LocalScale().x, 1.05f);
  Play(1);
  EXPECT_EQ(tile->LocalScale().x, 1);
  // Shrinking by more rows than there are stops at none; the land becomes neutral, 5 + 3 = 8.
  Grid().ExpandBlueZoneRows(-10);
  EXPECT_THAT(Zones(), ElementsAre(0, 8, 2));
}

TEST_F(BoardShapeTest, TrimsOtherShapesToTheWidthOfRows) {
  Grid().Setup(0, 1, 1, 4, false);  // a hexagon with a radius of 6
  EXPECT_EQ(Grid().RowCount(), 13);
  // Without a number of rows the board is a hexagon, here 2 * 6 + 1 = 13 rows high, and the limit
  // leaves 4 tiles in each of them.
  EXPECT_EQ(static_cast<int>(Grid().Grid()->Tiles().size()), 13 * 4);
  Grid().Setup(0, 1, 1, 0, true);
  // A full hexagon with a radius of 6 has 1 + 3 * 6 * 7 = 127 tiles. Its lowest row has 7, whose
  // centres lie 6 steps of the square root of 3 apart; CenterBounds() measures from centre to
  // centre, not to the tiles' edges.
  EXPECT_LT(Grid().Grid()->Tiles().size(), 127u);
  EXPECT_FLOAT_EQ(Grid().CenterBounds()->width, 6 * 1.7320508f) << "as wide as its lowest row";
}

TEST_F(BoardShapeTest, LiesInAnotherLandOnEveryIsland) {
  auto tile = [&](int island) {
    Grid().ShowLand(island);
    Grid().Setup(4, 1, 1, 3, false);
    return Board().GridRenderer()->TryGetTile({0, -1})->Renderer()->GetSprite()->Name;
  };
  std::set<std::string> tiles;
  for (int island = 1; island <= 10; ++island) tiles.insert(tile(island));
  EXPECT_EQ(tiles.size(), 10u);
  // Islands outside 1 to 10 get the land of the nearest one.
  EXPECT_EQ(tile(99), tile(10));
  EXPECT_EQ(tile(0), tile(1));
  Play(0.1);
  // The land has been shown fourteen times by now, and still just one renderer may be left under
  // the grid.
  EXPECT_EQ(Grid().Owner()->GetComponentsInChildren<HexGridSpriteRenderer>(true).size(), 1u);
}

TEST_F(BoardShapeTest, IsAlwaysSurroundedAlikeInTheSameStage) {
  auto scenery = [this](int stage) {
    Grid().ShowLand(1, stage);
    Grid().Setup(8, 3, 2, 6, false);
    Play(0.1);
    std::vector<engine::Vector2> places;
    for (const char* part : {"Meadow/Border", "Meadow/Pattern"}) {
      for (const engine::SceneObject* picture : Grid().Owner()->Find(part)->Children()) {
        places.push_back(picture->Position().XY());
      }
    }
    return places;
  };
  // Stage 1 is laid out again after stage 2, with exactly the same places expected. The scenery
  // must therefore depend on the stage and not on how many random numbers were drawn in between.
  const auto before = scenery(1);
  EXPECT_GT(before.size(), 40u);
  EXPECT_NE(scenery(2), before);
  EXPECT_EQ(scenery(1), before);
}

// Renderers for whoever needs neither single tiles nor rigs.
TEST_F(BoardShapeTest, CanBeDrawnByStillPictures) {
  ASSERT_TRUE(engine::Scenes::LoadText(R"({ "objects": [
    { "name": "ConfigManager", "template": "ConfigManager" },
    { "name": "Battle", "template": "Battle" },
    { "name": "Board", "components": [ { "type": "HexGridBehaviour", "TotalRows": 8, "MaxTilesPerRow": 6 } ] },
    { "name": "Map", "components": [ { "type": "HexGridTilemapRenderer", "GridBehaviour": "/Board", "TileNeutral": "hex_tile_neutral" } ] },
    { "name": "Farm", "template": "Farmland", "children": [ { "name": "Still", "components": [
        { "type": "SpriteRenderer" }, { "type": "BuildingSpriteRenderer", "Building": "..", "SpriteRenderer": "." } ] } ] }
  ] })",
                                       "still"));
  Play(0.1);
  const auto* map = engine::World::FindFirst<HexGridTilemapRenderer>();
  const auto* board = engine::World::FindFirst<HexGridBehaviour>();
  // The map's bounds must at least reach around the outermost tile centres.
  EXPECT_GE(map->WorldBounds().width, board->CenterBounds()->width);
  EXPECT_GE(map->WorldBounds().height, board->CenterBounds()->height);
  auto* farm = engine::World::FindFirst<BuildingController>();
  farm->ApplyStar(2);
  EXPECT_EQ(farm->Owner()->Find("Still")->GetComponent<engine::SpriteRenderer>()->GetSprite()->Name,
            "Farmland_2");
}

// The camera -----------------------------------------------------------------------------------------------

struct ScreenCase {
  engine::Vector2 Screen;
  int Rows;
  float Width;  // in sight, at the middle of the screen
  bool Scrolls;
};

TEST_F(BoardShapeTest, IsSeenAsAWholeOnEveryScreen) {
  engine::Camera& camera = *Battle().Camera();
  for (const ScreenCase& test : std::vector<ScreenCase>{{{1080, 1920}, 8, 11.06f, false},
                                                        {{1080, 2400}, 8, 11.06f, false},
                                                        {{1200, 1600}, 8, 11.06f, false},
                                                        {{1080, 1920}, 11, 15.32f, false},
                                                        {{1080, 1920}, 24, 20, true}}) {
    application.SetScreen(test.Screen);
    Grid().Setup(test.Rows, 3, 2, 6, false);
    Play(0.5);
    engine::Rect board = *Grid().CenterBounds(), seen = camera.WorldRect();
    // A tablet shows no fewer rows than a phone.
    EXPECT_NEAR(std::min(seen.width, seen.height * 9 / 16), test.Width, 0.01f);
    EXPECT_NEAR(seen.Center().x, board.Center().x, 0.01f);
    float heights[2];
    for (int way : {0, 1}) {
      engine::Vector2 middle = test.Screen / 2;
      // The first drag goes 500 pixels one way, the second the other way, each with two seconds to
      // settle. Only a board that scrolls leaves the camera at two different heights; a smaller
      // one must bring it back.
      driver.Drag(middle, middle + engine::Vector2(0, way ? 500 : -500), 0.3);
      Play(2);
      heights[way] = camera.Owner()->Position().y;
    }
    EXPECT_EQ(heights[0] - heights[1] > 0.5f, test.Scrolls) << test.Rows;
  }
}

TEST_F(BoardShapeTest, IntroShowsTheEnemyAndGivesBackWhatItTook) {
  ASSERT_TRUE(engine::Scenes::LoadText(R"({ "objects": [
    { "name": "Battle", "template": "Battle" },
    { "name": "GamePlayManager", "components": [ { "type": "GamePlayManager", "BuildingManager": "/Board", "Camera": "/Camera" } ] },
    { "name": "Board", "template": "Board", "components": [ { "type": "HexGridBehaviour", "TotalRows": 24, "MaxTilesPerRow": 6 } ] },
    { "name": "Camera", "template": "BoardCamera", "components": [ { "type": "CameraDragVertical", "GridBehaviour": "/Board" } ] },
    { "name": "Shop", "components": [ { "type": "BuildingShopUI" } ] },
    { "name": "Intro", "components": [ { "type": "BattleIntroSequence", "Shop": "/Shop", "CameraDrag": "/Camera", "GridBehaviour": "/Board" } ] }
  ] })",
                                       "intro"));
  auto* intro = engine::World::FindFirst<BattleIntroSequence>();
  auto* camera = engine::World::FindFirst<CameraDragVertical>();
  engine::SceneObject* shop = engine::World::Find("Shop");
  int finished = 0;
  intro->OnIntroFinished.Add(intro, [&] { ++finished; });
  intro->PlayIntro();
  // The click comes while the intro is running, and yet it may finish only once.
  shop->GetComponent<BuildingShopUI>()->OnFightClick();  // once is enough
  float top = camera->Owner()->Position().y;
  EXPECT_FALSE(shop->IsActive() || camera->IsEnabled());
  EXPECT_TRUE(TD::TDObjectManager::Instance()->IsPause);
  // A second reason to pause is added during the intro. The end of the intro may lift only its
  // own, so the game stays paused until the settings are closed as well. The intro itself must run
  // on although the units are paused.
  Battle().SetPaused(PauseReason::Settings, true);
  Play(1.5);
  EXPECT_EQ(finished, 1);
  EXPECT_TRUE(shop->IsActive() && camera->IsEnabled());
  EXPECT_LT(camera->Owner()->Position().y, top - 5);
  EXPECT_TRUE(TD::TDObjectManager::Instance()->IsPause) << "the settings are still open";
  Battle().SetPaused(PauseReason::Settings, false);
  EXPECT_FALSE(TD::TDObjectManager::Instance()->IsPause);
}

}  // namespace Tarnholm
