/*
 * Gives the board tests a headless game with an emptied first board, and shortcuts to its battle,
 * buildings, grid and tile positions. SetUp() loads the scene before each test, so the shortcuts
 * work only from then on. Time passes only through Play() or the driver, in simulated steps.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/World.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"

namespace Tarnholm {

// GoogleTest calls this to show a coordinate readably when a check fails.
inline void PrintTo(HexCoord coord, std::ostream* out) {
  *out << coord.ToString();
}

// The first stage's board with nothing on it, nor any battle. Its bottom rows are (1..6, -7), (1..5, -6) and
// (0..5, -5), all of them blue. It may log no error.
class BoardTest : public testing::Test {
protected:
  void SetUp() override {
    // Counted before the scene loads, so that errors while loading fail the test too.
    errors = engine::Log::ErrorCount();
    engine::Random::Seed(1);
    application.LoadScene("board");
    Play(0.05);
    while (!Board().Buildings().empty()) Board().Buildings().front()->Unit()->Delete();
    Battle().SetGold(0);
  }
  // The number must match exactly: a test that raises expectedErrors has to cause just as many.
  void TearDown() override { EXPECT_EQ(engine::Log::ErrorCount(), errors + expectedErrors); }

  void Play(double seconds) { application.StepFor(seconds, 1.0 / 60); }
  static GamePlayManager& Battle() { return *GamePlayManager::Instance(); }
  static BuildingManager& Board() { return *Battle().BuildingManager(); }
  static HexGridBehaviour& Grid() { return *Board().GridBehaviour(); }

  // Stands there and works at once.
  template <class T = BuildingController>
  T* Place(BuildingId id, HexCoord coord, int star = 1) {
    // A failure here doesn't end the test. The result is null if the building isn't a T.
    BuildingController* building = BuildingManager::CreateBuilding(id, star);
    EXPECT_TRUE(building && Board().TryPlaceAtCoord(building, coord, true)) << engine::EnumName(id);
    return dynamic_cast<T*>(building);
  }
  static engine::Vector2 PlaceOf(HexCoord coord) { return Grid().Layout()->HexToWorld(coord); }
  // Depends on where the camera is now, so ask again after it has moved.
  static engine::Vector2 PixelsOf(HexCoord coord) { return Battle().Camera()->WorldToScreen(PlaceOf(coord)); }

  engine::Application application{
      {.Game = "hexgame", .WindowSize = {540, 960}, .Headless = true, .Draws = false}};
  // Declared after the application, which it needs when it is constructed.
  engine::Driver driver{application};
  int errors = 0, expectedErrors = 0;
};

}  // namespace Tarnholm
