#include <benchmark/benchmark.h>

#include <ctime>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Application.h"
#include "engine/app/Driver.h"
#include "engine/graphics/Composer.h"
#include "engine/graphics/DrawData.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "engine/time/Coroutine.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {
namespace {

constexpr engine::Vector2 ScreenSize{1080, 1920};

double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// All that a frame does up to the point where its vertices go to the graphics driver.
void Frame(engine::DrawList& list) {
  using namespace engine;
  Time::Advance(1.0 / 60);
  Input::BeginFrame();
  Pointers::Update();
  World::RunStarts();
  Physics::UpdateContacts();
  World::RunUpdates();
  CoroutineRun::RunDue();
  Tweens::Update(Time::Delta(), Time::RealDelta());
  World::RunLateUpdates();
  Arranger::ArrangeDirty();
  ComposeFrame(list, ScreenSize);
  World::RunDestruction();
}

// The wizard with the eight best spells and three pets against a horde that never falls.
//
// The target: under 3 ms of one core.
void FullFight(benchmark::State& state) {
  engine::Application application({.WindowSize = ScreenSize, .Headless = true});
  application.LoadScene("game");
  engine::Driver driver(application);
  driver.Run(
      "seed 1; equip Fire_10a 100; equip Lightning_10a 100; equip Ice_10a 100; equip Wind_10a 100; equip "
      "Earth_10a 100;"
      "equip Arcane_10a 100; equip Light_10a 100; equip Dark_10a 100; pet FireSpirit_M; pet WaterSpirit_U; "
      "pet WindSpirit_L");
  VelmoraBattleManager& battle = *VelmoraPrototypeGame::Instance()->BattleManager();
  battle.EnterExternalCombatMode();
  const char* kinds[] = {"Slime", "Imp_Variant", "Salamander", "Snowman", "Yeti", "Wisp"};
  for (int i = 0; i < state.range(0); ++i) {
    TD::Unit* enemy = battle.SpawnExternalEncounterEnemy(kinds[i % 6], "", 1e6f, 0, i % 12 + 1);
    enemy->IsKnockbackImmune = true;
  }
  driver.Wait(10);
  engine::DrawList list(engine::Screen::GetAtlas());
  for (int i = 0; i < 60; ++i) Frame(list);
  for (auto _ : state) {
    double start = ThreadSeconds();
    Frame(list);
    state.SetIterationTime(ThreadSeconds() - start);
  }
  state.counters["quads"] = list.GetParts().QuadCount;
  state.counters["draw calls"] = static_cast<double>(list.GetParts().Batches.size());
  state.counters["fighters"] = static_cast<double>(TD::TDObjectManager::Instance()->ObjectCount());
}
BENCHMARK(FullFight)->Arg(12)->Arg(30)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1200);

}  // namespace
}  // namespace Quillora
