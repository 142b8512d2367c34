#pragma once

#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "frameworks/core/Utils/AssetLoader.h"
#include "frameworks/core/Utils/Singleton.h"

namespace Orvo {
class ConfigTable;
}

namespace Tarnholm {

class ConfigBoxShopPool;
class ConfigBuilding;
class ConfigBuildingWorkshop;
class ConfigEnemy;
class ConfigEquipment;
class ConfigFeatureReward;
class ConfigItemType;
class ConfigNameAndDescription;
class ConfigRogueliteChoice;
class ConfigRogueliteLevel;
class ConfigSkillTree;
class ConfigSkillTreeUnlock;
class ConfigStage;
class ConfigStageBuilding;
class ConfigStageGateSpawn;
class ConfigStageGateSpawnLoop;
class ConfigStageShopPool;
class ConfigTower;
class ConfigTroop;
class ConfigTroopEquipment;
class ConfigTroopLevel;
class ConfigTroopUnlock;
class ConfigWinstreak;

// The game's tables. Include the header of each table that you read:
//
//   ConfigManager::Stage->GetStage(5)
//
// They are always there, and empty until Init has run.
class ConfigManager : public Orvo::ManualSingletonMono<ConfigManager> {
  COMPONENT(ConfigManager)

  // Loads all tables, once. Without a manager in the scene it says so, and a later call tries again. A table
  // whose text is missing is logged and stays empty.
  static void Init();
  // Reads all that makes a stage again, since its files have changed. The records are new ones.
  static void ReloadStages();

  static std::unique_ptr<ConfigBuilding> Building;
  static std::unique_ptr<ConfigBuildingWorkshop> BuildingWorkshop;
  static std::unique_ptr<ConfigTower> Tower;
  static std::unique_ptr<ConfigTroop> Troop;
  static std::unique_ptr<ConfigEquipment> Equipment;
  static std::unique_ptr<ConfigTroopEquipment> TroopEquipment;
  static std::unique_ptr<ConfigTroopUnlock> TroopUnlock;
  static std::unique_ptr<ConfigEnemy> Enemy;
  static std::unique_ptr<ConfigStage> Stage;
  static std::unique_ptr<ConfigStageBuilding> StageBuilding;
  static std::unique_ptr<ConfigStageGateSpawn> StageGateSpawn;
  static std::unique_ptr<ConfigStageGateSpawnLoop> StageGateSpawnLoop;
  static std::unique_ptr<ConfigStageShopPool> StageShopPool;
  static std::unique_ptr<ConfigBoxShopPool> BoxShopPool;
  static std::unique_ptr<ConfigSkillTreeUnlock> SkillTreeUnlock;
  static std::unique_ptr<ConfigItemType> ItemType;
  static std::unique_ptr<ConfigNameAndDescription> NameDescription;
  static std::unique_ptr<ConfigTroopLevel> TroopLevel;
  static std::unique_ptr<ConfigFeatureReward> FeatureReward;
  static std::unique_ptr<ConfigSkillTree> SkillTree;
  static std::unique_ptr<ConfigWinstreak> Winstreak;
  static std::unique_ptr<ConfigRogueliteChoice> RogueliteChoice;
  static std::unique_ptr<ConfigRogueliteLevel> RogueliteLevel;

  static std::string Version();  // changes with any of the tables' texts
  // Each with the name of its text, in the order of loading; for checks and tools.
  static std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> Tables();

private:
  template <class Table>
  static void Load(std::unique_ptr<Table>& table, const char* name);
  const Orvo::TextAsset* GetAsset(std::string_view name) const;  // of exactly that name

  std::vector<const Orvo::TextAsset*> _assets;  // the tables' texts
};

}  // namespace Tarnholm
