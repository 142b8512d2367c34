#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "engine/scene/World.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/core/LocalPlayerData/PlayerCurrencies.h"
#include "frameworks/core/LocalPlayerData/PlayerInventory.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/ObjectPool.h"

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
  for (int i = 1; i < state.range(0); ++i) pool.Get();
  for (auto _ : state) pool.Remove(pool.Get());
  engine::ResetProcessState();
}
BENCHMARK(GetAndRemove)->Arg(10)->Arg(1000);

void FormatCountdown(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Format("{0:00}:{1:00}", 7, 42));
}
BENCHMARK(FormatCountdown);

// A frame that saves three currencies and an inventory of 60 items.
void SaveAFrame(benchmark::State& state) {
  std::string folder = (std::filesystem::temp_directory_path() / "services_benchmark").string();
  engine::Assets::SetDataFolder(folder);
  engine::Store::Open("benchmark");
  LocalPlayerData::Init();
  PlayerInventory<int> bag("Bag");
  bag.Load();
  LocalPlayerData::Pause = true;
  for (int i = 0; i < 60; ++i) bag.Add("item_" + std::to_string(i), 1, "");
  LocalPlayerData::Pause = false;
  for (auto _ : state) {
    for (const char* name : {"Gold", "Gem", "Essence"})
      LocalPlayerData::Currencies->UpdateCurrency({name, 5});
    bag.Add("item_1", 1, "");
    engine::Store::Flush();
  }
  engine::Store::Close();
  engine::ResetProcessState();
  std::filesystem::remove_all(folder);
}
BENCHMARK(SaveAFrame)->Unit(benchmark::kMicrosecond);

void WakeAudioManager(benchmark::State& state) {
  for (auto _ : state) {
    SceneObject::Create("Audio")->AddComponent<AudioManager>();
    engine::ResetProcessState();
  }
}
BENCHMARK(WakeAudioManager)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvo
