/*
 * Times services that a game calls often or at its start: an object pool, text formatting, saving
 * and opening player data, and waking the audio manager. The three saving benchmarks share
 * SavedGame, which opens a store in a temporary folder, fills it and removes it all again at the
 * end.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "engine/scene/World.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/core/LocalPlayerData/PlayerInventory.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/ObjectPool.h"
#include "frameworks/core/offered/SceneUtils.h"

namespace Orvo {
namespace {

using engine::SceneObject;

// What every projectile and every damage number costs besides itself, among so many others in flight.
void GetAndRemove(benchmark::State& state) {
  SceneObject* original = SceneObject::Create("Spark");
  original->SetActive(false);
  for (int i = 0; i < 3; ++i) SceneObject::Create("Part", original);
  QDObjectPool<AutoDeleteObject> pool(original->AddComponent<AutoDeleteObject>(),
                                      SceneObject::Create("Pool"));
  pool.Preload(static_cast<int>(state.range(0)));
  // Takes out all but one of the requested number, so with 10 there are 9 objects in flight while
  // the loop gets and returns one more.
  for (int i = 1; i < state.range(0); ++i) pool.Get();
  for (auto _ : state) pool.Remove(pool.Get());
  engine::ResetProcessState();
}
BENCHMARK(GetAndRemove)->Arg(10)->Arg(1000);

void FormatCountdown(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Format("{0:00}:{1:00}", 7, 42));
}
BENCHMARK(FormatCountdown);

// Three currencies and an inventory of 60 items.
struct SavedGame {
  SavedGame() {
    engine::Assets::SetDataFolder(folder);
    engine::Store::Open("benchmark");
    LocalPlayerData::Init();
    bag.Load();
    LocalPlayerData::Pause = true;
    for (int i = 0; i < 60; ++i) bag.Add("item_" + std::to_string(i), 1, "");
    // Lifted before Change, so the timed changes run without the pause.
    LocalPlayerData::Pause = false;
    Change();
  }
  ~SavedGame() {
    // The store has to be closed before its folder is deleted.
    engine::Store::Close();
    engine::ResetProcessState();
    std::filesystem::remove_all(folder);
  }
  // Makes four changes, so that each timed save has something new to write.
  void Change() {
    for (const char* name : {"Gold", "Gem", "Essence"})
      LocalPlayerData::Currencies->UpdateCurrency({name, 5});
    bag.Add("item_1", 1, "");
  }
  // Initialised before the constructor body runs, so the path is ready for SetDataFolder. The bag
  // is also constructed before the store opens, hence its separate Load.
  std::string folder = (std::filesystem::temp_directory_path() / "services_benchmark").string();
  PlayerInventory<int> bag{"Bag"};
};

void SaveAFrame(benchmark::State& state) {
  SavedGame game;
  for (auto _ : state) {
    game.Change();
    engine::Store::Flush();
  }
}
BENCHMARK(SaveAFrame)->Unit(benchmark::kMicrosecond);

void SaveAtAPause(benchmark::State& state) {
  SavedGame game;
  for (auto _ : state) {
    game.Change();
    engine::Store::Flush(true);
  }
}
BENCHMARK(SaveAtAPause)->Unit(benchmark::kMicrosecond);

void OpenSavedGame(benchmark::State& state) {
  SavedGame game;
  // Writes the changes out first, so that each Open in the loop finds a saved game.
  engine::Store::Flush(true);
  for (auto _ : state) {
    engine::Store::Abandon();
    engine::Store::Open("benchmark");
  }
}
BENCHMARK(OpenSavedGame)->Unit(benchmark::kMicrosecond);

void WakeAudioManager(benchmark::State& state) {
  for (auto _ : state) {
    // Creation and the reset after it are both timed.
    SceneObject::Create("Audio")->AddComponent<AudioManager>();
    engine::ResetProcessState();
  }
}
BENCHMARK(WakeAudioManager)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvo
