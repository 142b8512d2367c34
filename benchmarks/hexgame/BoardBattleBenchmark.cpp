/*
 * Measures a crowded battle twice: as whole frames with drawing, and as bare steps of the combat
 * manager. Both load the gameplay scene with a fixed random seed, let it run, call Fill to put
 * buildings and fighters on the board, and give the fight eight seconds before the clock starts.
 * Fill takes the managers from their instances, so the scene has to be loaded before it.
 */
#include "../GameFrame.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Random.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/Units/EnemyController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {
namespace {

// A full board with so many fighters, of whom nobody falls.
void Fill(int fighters) {
  TD::TDObjectManager& combat = *TD::TDObjectManager::Instance();
  BuildingManager& buildings = *GamePlayManager::Instance()->BuildingManager();
  const char* kinds[] = {"Farmland",   "SwordsmanBarracks", "ArcheryBarracks",
                         "Blacksmith", "WindmillBarn",      "TowerArrow"};
  for (const HexTile& tile : buildings.GridBehaviour()->Grid()->Tiles()) {
    // The kind follows from how many buildings stand already, so the six take turns: with 7
    // standing, 7 % 6 = 1 gives SwordsmanBarracks. Tiles that are taken are passed over, and so
    // are the rest once 60 stand.
    const char* id = kinds[buildings.Buildings().size() % std::size(kinds)];
    if (buildings.Buildings().size() >= 60 || buildings.TryGetBuildingAt(tile.Coord)) continue;
    auto* building = static_cast<BuildingController*>(combat.CreateUnit(id)->Controller());
    building->Setup(ConfigManager::Building->GetByIdAndStar(id, 1), BuildingTeam::Blue, 1);
    buildings.TryPlaceAtCoord(building, tile.Coord, true);
    building->Unit()->Invulnerable = true;
  }
  const char* horde[] = {"Normal1", "Range1", "Wolf", "Elite1", "Sandshaman"};
  for (int i = 0; i < fighters; ++i) {
    bool isEnemy = i % 2 == 0;
    // Even numbers are enemies, and halving them goes through the horde without gaps: 0, 2, 4, 6,
    // 8 give the kinds 0 to 4, and 10 begins again at 0.
    TD::Unit* unit = combat.CreateUnit(isEnemy ? horde[i / 2 % 5] : "Soldier");
    // Enemies start between -8 and 0 and soldiers between -16 and -9, so at least one unit of
    // height lies between the sides.
    unit->Owner()->SetPosition({engine::Random::Range(-4.0f, 4.0f),
                                engine::Random::Range(isEnemy ? -8.0f : -16.0f, isEnemy ? 0.0f : -9.0f)});
    if (auto* enemy = unit->GetComponent<EnemyController>()) enemy->ApplyStatScale(1, 1);
    if (auto* troop = unit->GetComponent<TroopController>()) troop->Setup(TroopId::Soldier, 1, {}, {});
    unit->Play();
    unit->Invulnerable = true;
  }
}

// The target: under 3 ms of one core for 300 fighters and 60 buildings.
void BoardBattle(benchmark::State& state) {
  engine::Application application({.Game = "hexgame", .WindowSize = ScreenSize, .Headless = true});
  engine::Random::Seed(1);
  application.LoadScene("scene_gameplay");
  application.Step(0.1);
  // The profile is reached through the game that the first load has started. The stage is chosen
  // before the second load, so that the scene is built with it selected.
  PlayerDataManager::Instance()->Profile()->SelectStage(100);
  application.LoadScene("scene_gameplay");
  application.StepFor(2);
  Fill(static_cast<int>(state.range(0)));
  application.StepFor(8);
  MeasureFrames(state);
  state.counters["fighters"] = static_cast<double>(TD::TDObjectManager::Instance()->ObjectCount());
}
BENCHMARK(BoardBattle)->Arg(40)->Arg(300)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(600);

// The rules alone. The target: under 1 ms.
void BoardBattleStep(benchmark::State& state) {
  engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false});
  engine::Random::Seed(1);
  application.LoadScene("scene_gameplay");
  application.StepFor(2);
  Fill(static_cast<int>(state.range(0)));
  application.StepFor(8);
  for (auto _ : state) {
    // The combat is stepped directly here and not through the application, so the game clock is
    // moved by hand, by the same 1/60 s and outside the measured time.
    engine::Time::Advance(1.0 / 60);
    double start = ThreadSeconds();
    TD::TDObjectManager::Instance()->Step(1.0f / 60);
    state.SetIterationTime(ThreadSeconds() - start);
  }
}
BENCHMARK(BoardBattleStep)->Arg(300)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(600);

}  // namespace
}  // namespace Tarnholm
