/*
 * Measures a board filled up to a given number of buildings and fighters, first as whole frames
 * and then as 200 bare steps of the combat. Fill sets up the grid anew, places the buildings tile
 * by tile and spreads the fighters over it, so the board scene must be loaded before it is called.
 */
#include "../GameFrame.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Random.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"

namespace Tarnholm {
namespace {

void Fill(int buildings, int fighters) {
  BuildingManager& board = *GamePlayManager::Instance()->BuildingManager();
  board.GridBehaviour()->Setup(14, 9, 2, 7, false);
  int kind = 0;
  for (const HexTile& tile : board.GridBehaviour()->Grid()->Tiles()) {
    if (static_cast<int>(board.Buildings().size()) >= buildings) break;
    // Counts on for each tile looked at, even one that stays empty, and gives 1 to 13, then 0. A
    // tile whose turn falls on the castle gets nothing.
    auto id = static_cast<BuildingId>(++kind % 14);
    if (board.TryGetBuildingAt(tile.Coord) || id == BuildingId::Castle) continue;
    BuildingController* building = BuildingManager::CreateBuilding(id, 3);
    // A building that finds no place is deleted at once, or its unit would be left over without a
    // tile.
    if (!board.TryPlaceAtCoord(building, tile.Coord, true)) building->Unit()->Delete();
  }
  const char* kinds[] = {"Soldier", "Normal1", "Archer", "Range1", "Cavalry", "Elite1"};
  for (int i = 0; i < fighters; ++i) {
    TD::Unit* unit = TD::TDObjectManager::Instance()->CreateUnit(kinds[i % 6]);
    unit->Owner()->SetPosition({engine::Random::Range(-4.0f, 7.0f), engine::Random::Range(-14.0f, 0.0f)});
    // Hit points this far above the attack of 10 keep the number of fighters steady while it is
    // measured.
    unit->Stat() = {.MaxHP = 1e9, .Speed = 20, .Attack = 10};
    unit->Play();
  }
}

// The fullest board that a battle may come to.
//
// The targets: a step of the fight under 1 ms, a frame under 3 ms of one core.
void FullBoard(benchmark::State& state) {
  engine::Application application({.Game = "hexgame", .WindowSize = ScreenSize, .Headless = true});
  application.LoadScene("board");
  application.StepFor(0.1);
  Fill(static_cast<int>(state.range(0)), static_cast<int>(state.range(1)));
  application.StepFor(5);
  MeasureFrames(state);
  double start = ThreadSeconds();
  for (int i = 0; i < 200; ++i) TD::TDObjectManager::Instance()->Step(1.0f / 60);
  // Seconds for 200 steps become milliseconds for one: 1000 / 200 = 5, so 0.1 s in all is 0.5 ms a
  // step.
  state.counters["step ms"] = (ThreadSeconds() - start) * 5;
  state.counters["objects"] = static_cast<double>(TD::TDObjectManager::Instance()->ObjectCount());
}
BENCHMARK(FullBoard)
    ->Args({60, 0})
    ->Args({60, 300})
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(600);

}  // namespace
}  // namespace Tarnholm
