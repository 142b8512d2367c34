/*
 * Loads the game's tables from their texts and hands them out through static pointers. One macro
 * list drives the definitions, the loading, the listing and the reset, so these can't drift apart.
 * Init needs a manager instance, because the texts hang on it; it then fills each table in list
 * order and checks the rarity stats at the end. The pointers and the isInit flag are shared by the
 * whole process and are reset together.
 */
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

// Each table with the name of its text, in the order of loading.
#define TABLES(DO)                                              \
  DO(Currency, "QL_ConfigCurrency")                             \
  DO(BattleStageWave, "QL_ConfigBattleStageWave")               \
  DO(BattleStageMap, "QL_ConfigBattleStageMap")                 \
  DO(Enemy, "QL_ConfigEnemy")                                   \
  DO(Spell, "QL_ConfigSpell")                                   \
  DO(AttackSpellWeapon, "QL_ConfigAttackSpellWeapon")           \
  DO(SpellSubStatCount, "QL_ConfigSpellSubStatCount")           \
  DO(SpellSubStatValue, "QL_ConfigSpellSubStatValue")           \
  DO(RarityStat, "QL_ConfigRarityStat")                         \
  DO(ProbabilityLevel, "QL_ConfigProbabilityLevel")             \
  DO(FirstCraftSpell, "QL_ConfigFirstCraftSpell")               \
  DO(DefenseSpellEffect, "QL_ConfigDefenseSpellEffect")         \
  DO(DungeonMode, "QL_DungeonMode")                             \
  DO(DungeonEntryCost, "QL_DungeonEntryCost")                   \
  DO(DungeonStageWave, "QL_DungeonStageWave")                   \
  DO(DungeonStageReward, "QL_DungeonStageReward")               \
  DO(DungeonBossEggProbability, "QL_DungeonBossEggProbability") \
  DO(Pet, "QL_ConfigPet")                                       \
  DO(PetEgg, "QL_ConfigPetEgg")                                 \
  DO(PetLevelUp, "QL_ConfigPetLevelUp")                         \
  DO(PetPassive, "QL_ConfigPetPassive")                         \
  DO(NameAndDescription, "QL_ConfigNameAndDescription")         \
  DO(ItemType, "QL_ConfigItemType")

// The type comes from the header's declaration, so the list needs only the name. A table declared
// there but not listed here gets no definition, and using it fails at link time.
#define MAKE_TABLE(name, text) decltype(VelmoraConfigManager::name) VelmoraConfigManager::name;
TABLES(MAKE_TABLE)

namespace {

// Calls visit with a reference to the pointer itself, not a copy, so a visitor can replace or drop
// the table.
template <class Visitor>
void VisitTables(Visitor visit) {
#define VISIT_TABLE(name, text) visit(VelmoraConfigManager::name, text);
  TABLES(VISIT_TABLE)
}

bool isInit = false;
// The flag and the tables must go together: with the flag still true, Init would return at once
// and leave the tables null.
engine::ProcessState forgetVelmoraConfigManager([] {
  isInit = false;
  VisitTables([](auto& table, const char*) { table = nullptr; });
});

}  // namespace

void VelmoraConfigManager::Init() {
  if (isInit) return;
  if (!Instance()) return engine::Log::Error("VelmoraConfigManager instance not found.");
  // Set before loading, so a table that fails is not tried again by the next call, and a call made
  // during loading returns at once.
  isInit = true;
  VisitTables([]<class Table>(std::shared_ptr<Table>& table, const char* assetName) {
    table = std::make_shared<Table>();
    try {
      Instance()->LoadTable(*table, assetName);
    } catch (const std::exception& error) {
      engine::Log::Exception(assetName, error);
      // The load may have thrown halfway, so a fresh table replaces one that could hold part of
      // the rows.
      table = std::make_shared<Table>();
    }
  });
  // The pointer is not null here, as the loop above gives every listed table an object even when
  // its load fails. A bad order is only logged; the table stays in use.
  if (!RarityStat->ValidateStrictRarityOrder()) {
    engine::Log::Error(
        "Rarity config invalid: higher rarity must always be stronger than lower rarity at any level.");
  }
}

std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> VelmoraConfigManager::Tables() {
  std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> tables;
  // Reads the pointers as they are now, so a table swapped in by an override is the one listed.
  // The raw pointers don't keep a table alive: don't hold them across a swap or a reset.
  VisitTables([&](auto& table, const char* assetName) {
    if (table) tables.emplace_back(assetName, table.get());
  });
  return tables;
}

void VelmoraConfigManager::LoadTable(Orvo::IQDConfigDataTable& table, const char* assetName) const {
  std::string file =
      fmt::format("{}/_Quillora/_GameResources/ConfigCsv/{}.csv", engine::Assets::DataFolder(), assetName);
  // A text set on the manager wins over the CSV file of the same name; the file is read only if
  // there is no such text.
  if (const Orvo::TextAsset* asset = GetAsset(assetName)) {
    table.LoadFromString(asset->Text);
  } else if (std::filesystem::exists(file)) {
    table.LoadFromFilePath(file);
  } else {
    return engine::Log::Error(fmt::format("Config asset missing: {}", assetName));
  }
  // Reached only after a text or file was read, so a missing one is logged once, not also as a
  // table without rows.
  if (!table.HasData()) engine::Log::Error(fmt::format("Config asset without rows: {}", assetName));
}

const Orvo::TextAsset* VelmoraConfigManager::GetAsset(std::string_view name) const {
  for (const Orvo::TextAsset* asset : _assets) {
    if (asset && asset->Name == name) return asset;
  }
  return nullptr;
}

}  // namespace Quillora
