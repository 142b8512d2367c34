/*
 * Checks the arithmetic of the hexagonal board: coordinates, the way between points and tiles,
 * lists of tiles, paths, and the texts that give a building's shape and zones. Where several
 * answers would be equally good, the tests pin down one of them, so a change of order or of
 * tie-breaking shows up here.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "hexgame/BoardTest.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Hex/HexGrid.h"
#include "hexgame/offered/Looks.h"

namespace Tarnholm {

using testing::ElementsAre;
using Coords = std::vector<HexCoord>;

TEST(HexCoordTest, GoesRoundInBothDirections) {
  EXPECT_EQ(HexCoord::Direction(-1), HexCoord::Direction(5));
  // Directions repeat after six, also below zero: -7 + 12 = 5.
  EXPECT_EQ(HexCoord::Direction(-7), HexCoord::Direction(5));
  EXPECT_EQ(HexCoord::Direction(6), HexCoord::Direction(0));
  EXPECT_EQ(HexCoord(2, -1).DistanceTo({0, 0}), 2);
  EXPECT_EQ(HexCoord(-1, 0).GetHashCode(), -397);
  EXPECT_EQ(HexCoord(0, -3).ToString(), "Hex(Q=0, R=-3)");
}

TEST(HexLayoutTest, FindsTheTileUnderEachPoint) {
  for (auto orientation : {HexOrientation::PointyTop, HexOrientation::FlatTop}) {
    HexLayout layout(orientation, 0.7f, {3, -2});
    for (HexCoord coord : HexAlgorithms::GetWithinRange({4, -9}, 6)) {
      engine::Vector2 center = layout.HexToWorld(coord);
      EXPECT_EQ(layout.WorldToHex(center), coord);
      // Nearly at each neighbour's edge.
      for (HexCoord near : coord.GetNeighbors()) {
        // The shared edge is at 0.5 of the way to the neighbour, so 0.49 must still belong to this
        // tile.
        EXPECT_EQ(layout.WorldToHex(engine::Lerp(center, layout.HexToWorld(near), 0.49f)), coord);
      }
    }
  }
  // A size below the smallest allowed one is raised to it.
  EXPECT_FLOAT_EQ(HexLayout(HexOrientation::PointyTop, -1, {}).HexSize(), 0.0001f);
}

TEST(HexAlgorithmsTest, ListTilesInAFixedOrder) {
  EXPECT_THAT(HexAlgorithms::GetRing({0, 0}, 1),
              ElementsAre(HexCoord{-1, 1}, HexCoord{0, 1}, HexCoord{1, 0}, HexCoord{1, -1}, HexCoord{0, -1},
                          HexCoord{-1, 0}));
  EXPECT_THAT(HexAlgorithms::GetRing({2, 5}, -3), ElementsAre(HexCoord{2, 5}));
  // The centre and two rings: 1 + 6 + 12 = 19.
  EXPECT_EQ(HexAlgorithms::GetSpiral({0, 0}, 2).size(), 19u);
  EXPECT_THAT(HexAlgorithms::GetWithinRange({1, 1}, -1), ElementsAre(HexCoord{1, 1}));
  EXPECT_THAT(HexAlgorithms::GetLine({0, 0}, {2, -1}),
              ElementsAre(HexCoord{0, 0}, HexCoord{1, -1}, HexCoord{2, -1}));
  // The middle of this line, (0.5, 0.5), lies between {0, 1} and {1, 0}; the first of them has to
  // win.
  EXPECT_THAT(HexAlgorithms::GetLine({0, 0}, {1, 1}),
              ElementsAre(HexCoord{0, 0}, HexCoord{0, 1}, HexCoord{1, 1}));
}

struct WayCase {
  // The way includes both the start and the goal. An empty one means that the goal can't be
  // reached, as with {9, 9}, which is off the grid.
  HexCoord Goal;
  Coords Way;
};

TEST(HexPathfinderTest, FindsTheCheapestWayAndAlwaysTheSame) {
  HexGrid grid;
  grid.BuildHexagon(6);
  HexPathfinder finder(grid);
  for (const WayCase& test : std::vector<WayCase>{{{0, 0}, {{0, 0}}},
                                                  {{1, 1}, {{0, 0}, {1, 0}, {1, 1}}},
                                                  {{3, -1}, {{0, 0}, {1, 0}, {2, 0}, {3, -1}}},
                                                  {{-2, 3}, {{0, 0}, {-1, 1}, {-1, 2}, {-2, 3}}},
                                                  {{9, 9}, {}}}) {
    EXPECT_EQ(finder.TryFindPath({0, 0}, test.Goal), test.Way);
  }
  const Coords around{{0, 0}, {1, -1}, {2, -1}, {2, 0}};
  // At a cost of 5 the two steps through {1, 0} are dearer than the three steps around it.
  grid.TryGetTile({1, 0})->SetMoveCost(5);
  EXPECT_EQ(finder.TryFindPath({0, 0}, {2, 0}), around);
  grid.TryGetTile({1, 0})->SetMoveCost(-5);
  EXPECT_EQ(grid.TryGetTile({1, 0})->MoveCost(), 1);
  grid.TryGetTile({1, 0})->Walkable = false;
  EXPECT_EQ(finder.TryFindPath({0, 0}, {2, 0}), around);
  for (int r = -6; r <= 6; ++r) {
    // This walls off the whole column between start and goal. Some of these coordinates, such as
    // {1, 6}, are off the grid and have no tile.
    if (HexTile* tile = grid.TryGetTile({1, r})) tile->Walkable = false;
  }
  EXPECT_TRUE(finder.TryFindPath({0, 0}, {3, 0}).empty());
}

TEST(BuildingPlacesTest, AreReadFromAnyText) {
  // Tiles are parted by semicolons or bars, and their numbers by commas or underscores. {0, 0}
  // belongs to every shape and is added at the end if missing; doubles and unreadable tiles are
  // dropped.
  EXPECT_THAT(ParseFootprint("1_0;0,1"), ElementsAre(HexCoord{1, 0}, HexCoord{0, 1}, HexCoord{0, 0}));
  EXPECT_THAT(ParseFootprint(" 0,0 | 1,0 |1,0"), ElementsAre(HexCoord{0, 0}, HexCoord{1, 0}));
  EXPECT_THAT(ParseFootprint("a_b;2_0;1_2_3"), ElementsAre(HexCoord{2, 0}, HexCoord{0, 0}));
  EXPECT_THAT(ParseFootprint(""), ElementsAre(HexCoord{0, 0}));
  EXPECT_THAT(ParseZones("Blue; Neutral,red"), ElementsAre(HexArea::Blue, HexArea::Neutral));
}

}  // namespace Tarnholm
