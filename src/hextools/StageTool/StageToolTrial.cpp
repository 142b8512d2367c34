/*
 * Tries a stage in the gameplay scene and leads back to the tool. Begin makes a component that
 * outlives the change of scene, opens a trial in the store, fills in missing rows and loads the
 * gameplay. Back closes the trial and loads the tool again, either when it is called or once the
 * main scene is active. Meanwhile triedStage keeps the number until TakeStage fetches it.
 */
#include "hextools/StageTool/StageToolTrial.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Expect.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Store.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

DESCRIBE(StageToolTrial) {
  METHODS(Back);
}

namespace {
std::optional<int> triedStage;
const engine::ProcessState forgetStageToolTrial([] { triedStage.reset(); });

// A new stage has no hordes or shop of its own yet: until it has, it is tried with those of the one before
// it.
void BorrowRows(Orvo::ConfigTable& table, const char* name, int stageId) {
  const Orvo::TextAsset* asset = Orvo::TextAsset::FindAsset(name);
  if (!asset) return;
  int lender = 0;
  std::string rows;
  for (std::string_view line : engine::Split(asset->Text, '\n')) {
    std::size_t end = std::min(line.find('\t'), line.size());
    int stage = engine::ParseInt(line.substr(0, end)).value_or(0);
    if (stage == stageId) return;
    // Keeps the nearest stage below. For stage 7 and rows of 3, 5, 5 and 9, the row of 3 is
    // dropped at the first 5, both rows of 5 are taken under the number 7, and 9 is passed over.
    // Lines without a number count as 0 and are skipped.
    if (stage < std::max(lender, 1) || stage > stageId) continue;
    if (stage > lender) rows.clear();
    lender = stage;
    rows += fmt::format("\n{}{}", stageId, line.substr(end));
  }
  table.LoadFromString(rows);
}
}  // namespace

void StageToolTrial::Begin(int stageId) {
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!engine::Expect(player)) return;
  player->Setup();
  auto* trial = engine::Clone(engine::Templates::Find<StageToolTrial>("StageToolTrial"));
  if (!engine::Expect(trial)) return;
  engine::World::KeepAcrossScenes(trial->Owner());
  // Opened before the profile selects the stage, so that this change belongs to the trial.
  engine::Store::BeginTrial();
  BorrowRows(*ConfigManager::StageGateSpawn, "ConfigStageGateSpawn", stageId);
  BorrowRows(*ConfigManager::StageGateSpawnLoop, "ConfigStageGateSpawnLoop", stageId);
  BorrowRows(*ConfigManager::StageShopPool, "ConfigStageShopPool", stageId);
  triedStage = stageId;
  player->Profile()->SelectStage(stageId);
  engine::Scenes::Load("scene_gameplay");
}

std::optional<int> StageToolTrial::TakeStage() {
  return std::exchange(triedStage, std::nullopt);
}

void StageToolTrial::OnUpdate() {
  if (engine::Scenes::ActiveName() == "scene_main") Back();
}

void StageToolTrial::Back() {
  engine::Store::EndTrial();
  if (PlayerDataManager* player = PlayerDataManager::Instance()) {
    // Follows EndTrial, so that the player is set up outside the trial.
    player->Setup(true);
    player->NewRewards.clear();
    player->Profile()->SelectStage(0);
  }
  engine::Scenes::Load("scene_tool");
  engine::Destroy(Owner());
}

}  // namespace Tarnholm
