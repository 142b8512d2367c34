#include "game/Runtime/Config/VelmoraConfigManager.h"

#include <fmt/format.h>

#include <exception>
#include <filesystem>
#include <string>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Assets.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/DungeonTables.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"

namespace Quillora {

DESCRIBE(VelmoraConfigManager) {
  FIELDS(_assets);
}

namespace {

// Each table with the name of its text, in the order of loading.
template <class Visitor>
void VisitTables(Visitor visit) {
  using Manager = VelmoraConfigManager;
  visit(Manager::Currency, "QL_ConfigCurrency");
  visit(Manager::BattleStageWave, "QL_ConfigBattleStageWave");
  visit(Manager::BattleStageMap, "QL_ConfigBattleStageMap");
  visit(Manager::Enemy, "QL_ConfigEnemy");
  visit(Manager::Spell, "QL_ConfigSpell");
  visit(Manager::AttackSpellWeapon, "QL_ConfigAttackSpellWeapon");
  visit(Manager::SpellSubStatCount, "QL_ConfigSpellSubStatCount");
  visit(Manager::SpellSubStatValue, "QL_ConfigSpellSubStatValue");
  visit(Manager::RarityStat, "QL_ConfigRarityStat");
  visit(Manager::ProbabilityLevel, "QL_ConfigProbabilityLevel");
  visit(Manager::FirstCraftSpell, "QL_ConfigFirstCraftSpell");
  visit(Manager::DefenseSpellEffect, "QL_ConfigDefenseSpellEffect");
  visit(Manager::DungeonMode, "QL_DungeonMode");
  visit(Manager::DungeonEntryCost, "QL_DungeonEntryCost");
  visit(Manager::DungeonStageWave, "QL_DungeonStageWave");
  visit(Manager::DungeonStageReward, "QL_DungeonStageReward");
  visit(Manager::DungeonBossEggProbability, "QL_DungeonBossEggProbability");
  visit(Manager::Pet, "QL_ConfigPet");
  visit(Manager::PetEgg, "QL_ConfigPetEgg");
  visit(Manager::PetLevelUp, "QL_ConfigPetLevelUp");
  visit(Manager::PetPassive, "QL_ConfigPetPassive");
  visit(Manager::NameAndDescription, "QL_ConfigNameAndDescription");
  visit(Manager::ItemType, "QL_ConfigItemType");
}

bool isInit = false;
engine::ProcessState forgetVelmoraConfigManager([] {
  isInit = false;
  VisitTables([](auto& table, const char*) { table = nullptr; });
});

}  // namespace

void VelmoraConfigManager::Init() {
  if (isInit) return;
  if (!Instance()) return engine::Log::Error("VelmoraConfigManager instance not found.");
  isInit = true;
  VisitTables([]<class Table>(std::shared_ptr<Table>& table, const char* assetName) {
    table = std::make_shared<Table>();
    try {
      Instance()->LoadTable(*table, assetName);
    } catch (const std::exception& error) {
      engine::Log::Exception(assetName, error);
      table = std::make_shared<Table>();
    }
  });
  if (!RarityStat->ValidateStrictRarityOrder()) {
    engine::Log::Error(
        "Rarity config invalid: higher rarity must always be stronger than lower rarity at any level.");
  }
}

std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> VelmoraConfigManager::Tables() {
  std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> tables;
  VisitTables([&](auto& table, const char* assetName) {
    if (table) tables.emplace_back(assetName, table.get());
  });
  return tables;
}

void VelmoraConfigManager::LoadTable(Orvo::IQDConfigDataTable& table, const char* assetName) const {
  std::string file =
      fmt::format("{}/_Quillora/_GameResources/ConfigCsv/{}.csv", engine::Assets::DataFolder(), assetName);
  if (const Orvo::TextAsset* asset = GetAsset(assetName)) {
    table.LoadFromString(asset->Text);
  } else if (std::filesystem::exists(file)) {
    table.LoadFromFilePath(file);
  } else {
    return engine::Log::Error(fmt::format("Config asset missing: {}", assetName));
  }
  if (!table.HasData()) engine::Log::Error(fmt::format("Config asset without rows: {}", assetName));
}

const Orvo::TextAsset* VelmoraConfigManager::GetAsset(std::string_view name) const {
  for (const Orvo::TextAsset* asset : _assets) {
    if (asset && asset->Name == name) return asset;
  }
  return nullptr;
}

}  // namespace Quillora
