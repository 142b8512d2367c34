/*
 * Keeps the game's config tables behind static pointers and fills them from text assets. One macro
 * list drives their definition, loading, reset and listing, so a table added to it takes part in
 * each. Init walks that list once, and Load puts in a fresh table and parses the asset named like
 * the table's type. ReloadStages repeats this for the stage and shop tables alone, which ends the
 * life of their former records.
 */
#include "hexgame/Config/ConfigManager.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

DESCRIBE(ConfigManager) {
  FIELDS(_assets);
}

// Every table with its type, whose name is also that of its text. They load in this order.
#define TABLES(DO)                                 \
  DO(Building, ConfigBuilding)                     \
  DO(BuildingWorkshop, ConfigBuildingWorkshop)     \
  DO(Tower, ConfigTower)                           \
  DO(Troop, ConfigTroop)                           \
  DO(Equipment, ConfigEquipment)                   \
  DO(TroopEquipment, ConfigTroopEquipment)         \
  DO(TroopUnlock, ConfigTroopUnlock)               \
  DO(Enemy, ConfigEnemy)                           \
  DO(Stage, ConfigStage)                           \
  DO(StageBuilding, ConfigStageBuilding)           \
  DO(StageGateSpawn, ConfigStageGateSpawn)         \
  DO(StageGateSpawnLoop, ConfigStageGateSpawnLoop) \
  DO(StageShopPool, ConfigStageShopPool)           \
  DO(BoxShopPool, ConfigBoxShopPool)               \
  DO(SkillTreeUnlock, ConfigSkillTreeUnlock)       \
  DO(ItemType, ConfigItemType)                     \
  DO(NameDescription, ConfigNameAndDescription)    \
  DO(TroopLevel, ConfigTroopLevel)                 \
  DO(FeatureReward, ConfigFeatureReward)           \
  DO(SkillTree, ConfigSkillTree)                   \
  DO(Winstreak, ConfigWinstreak)                   \
  DO(RogueliteChoice, ConfigRogueliteChoice)       \
  DO(RogueliteLevel, ConfigRogueliteLevel)

// Each pointer starts with an empty table, so a read before Init finds no rows instead of a null
// pointer.
#define MAKE_TABLE(name, type) std::unique_ptr<type> ConfigManager::name = std::make_unique<type>();
TABLES(MAKE_TABLE)

namespace {

template <class Visitor>
void VisitTables(Visitor visit) {
// The type's name becomes the text's name: Tower is visited with "ConfigTower".
#define VISIT_TABLE(name, type) visit(ConfigManager::name, #type);
  TABLES(VISIT_TABLE)
}

bool isInit = false;
// Brings back the state before Init. The flag falls together with the tables, so that the next
// Init fills them again.
const engine::ProcessState forgetConfigManager([] {
  isInit = false;
  VisitTables(
      []<class Table>(std::unique_ptr<Table>& table, const char*) { table = std::make_unique<Table>(); });
});

}  // namespace

template <class Table>
void ConfigManager::Load(std::unique_ptr<Table>& table, const char* name) {
  // Replaced before the asset is looked up, so that no old rows stay behind when the text is
  // missing. Pointers to the old table or its records must not be used afterwards.
  table = std::make_unique<Table>();
  if (const Orvo::TextAsset* asset = Instance()->GetAsset(name)) {
    table->LoadFromString(asset->Text);
  } else {
    engine::Log::Error(std::string(name) + " asset not found.");
  }
}

void ConfigManager::Init() {
  if (isInit) return;
  if (!Instance()) return engine::Log::Error("ConfigManager instance not found.");
  // Set only once an instance is known, so a call that came too early can be repeated. Missing
  // texts don't clear it again.
  isInit = true;
  VisitTables([](auto& table, const char* name) {
    Load(table, name);
    // Checked only at the start, since the stage editor may empty a table.
    const bool isEmpty = Instance()->GetAsset(name) && !table->HasData();
    // A missing asset was already logged by Load, so this tells only of a text that gave no rows.
    if (isEmpty) engine::Log::Error(std::string(name) + " has no rows.");
  });
}

void ConfigManager::ReloadStages() {
  // Before Init there is nothing to renew, as Init will load these tables with the others.
  if (!isInit || !Instance()) return;
  auto reload = [](auto& table, const char* name) {
    // Comes before Load, which parses whatever text the asset holds by then.
    Orvo::TextAsset::Refresh(name);
    Load(table, name);
  };
  // These names are written by hand and must equal the type names that Init uses.
  reload(Stage, "ConfigStage");
  reload(StageBuilding, "ConfigStageBuilding");
  reload(StageGateSpawn, "ConfigStageGateSpawn");
  reload(StageGateSpawnLoop, "ConfigStageGateSpawnLoop");
  reload(StageShopPool, "ConfigStageShopPool");
  reload(BoxShopPool, "ConfigBoxShopPool");
}

std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> ConfigManager::Tables() {
  std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> tables;
  // The tables stay the manager's own, and a reload leaves the pointers to the replaced ones
  // stale.
  VisitTables([&](auto& table, const char* name) { tables.emplace_back(name, table.get()); });
  return tables;
}

std::string ConfigManager::Version() {
  std::size_t sum = 0;
  for (const Orvo::TextAsset* asset : Instance()->_assets) {
    // The order of the assets counts: hashes 5 and 7 give 5 * 31 + 7 = 162, but the other way
    // round 222.
    if (asset) sum = sum * 31 + engine::AnyCaseHash()(asset->Text);
  }
  return std::to_string(sum);
}

const Orvo::TextAsset* ConfigManager::GetAsset(std::string_view name) const {
  // Empty entries are passed over, and of two assets with the same name the first wins.
  for (const Orvo::TextAsset* asset : _assets) {
    if (asset && asset->Name == name) return asset;
  }
  return nullptr;
}

}  // namespace Tarnholm
