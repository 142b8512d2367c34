#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "engine/scene/Scenes.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora {

namespace {

constexpr int CraftCount = 1000;

// Each craft is saved when it is rolled and again when it is decided, as in the game. Auto-craft decides up
// to seven in a second, so a frame's write never holds more than one.
void ThousandSavedCrafts(benchmark::State& state) {
  char folder[] = "/tmp/quillora-benchmark-XXXXXX";
  engine::Assets::SetDataFolder(mkdtemp(folder));
  engine::Store::Open("quillora");
  engine::Clone(engine::Templates::Find("VelmoraConfigManager"));
  VelmoraConfigManager::Init();
  engine::Random::Seed(1);
  VelmoraPlayerDataManager& player = *VelmoraPlayerDataManager::InstanceOrNew();
  player.SetupSync();
  VelmoraProbabilitySystem probability;
  probability.LoadState(20, false, 0, false, false);
  VelmoraInventorySystem inventory;
  auto save = [&](const VelmoraCraftResult& pending) {
    inventory.SaveState(player.Spell()->Model());
    player.Spell()->Model().SetPendingCraft(pending);
    player.Spell()->Save();
  };
  for (auto _ : state) {
    for (int i = 0; i < CraftCount; ++i) {
      VelmoraCraftResult result = inventory.TryCraftPreview(probability);
      save(result);
      inventory.ResolveCraftConflictEquip(result.SlotIndex, result.CraftedItem);
      save(VelmoraCraftResult::Failed);
      engine::Store::Flush();
    }
  }
  engine::Store::Close();
  std::filesystem::remove_all(folder);
}
BENCHMARK(ThousandSavedCrafts)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Quillora
