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

namespace Quillora {

class ConfigAttackSpellWeapon;
class ConfigBattleStageMap;
class ConfigBattleStageWave;
class ConfigCurrency;
class ConfigDefenseSpellEffect;
class ConfigDungeonBossEggProbability;
class ConfigDungeonEntryCost;
class ConfigDungeonMode;
class ConfigDungeonStageReward;
class ConfigDungeonStageWave;
class ConfigEnemy;
class ConfigFirstCraftSpell;
class ConfigItemType;
class ConfigNameAndDescription;
class ConfigPet;
class ConfigPetEgg;
class ConfigPetLevelUp;
class ConfigPetPassive;
class ConfigProbabilityLevel;
class ConfigRarityStat;
class ConfigSpell;
class ConfigSpellSubStatCount;
class ConfigSpellSubStatValue;

// The game's tables. Include the header of each table you read, and take it from here at each use: some modes
// put other tables in place for a while. A table is none until Init has run.
class VelmoraConfigManager : public Orvo::ManualSingletonMono<VelmoraConfigManager> {
  COMPONENT(VelmoraConfigManager)

  // Loads all tables once; without a manager in the scene it says so, and a later call tries again. A table
  // that can't be loaded is logged and stays empty.
  static void Init();

  static std::shared_ptr<ConfigCurrency> Currency;
  static std::shared_ptr<ConfigBattleStageWave> BattleStageWave;
  static std::shared_ptr<ConfigBattleStageMap> BattleStageMap;
  static std::shared_ptr<ConfigEnemy> Enemy;
  static std::shared_ptr<ConfigSpell> Spell;
  static std::shared_ptr<ConfigAttackSpellWeapon> AttackSpellWeapon;
  static std::shared_ptr<ConfigSpellSubStatCount> SpellSubStatCount;
  static std::shared_ptr<ConfigSpellSubStatValue> SpellSubStatValue;
  static std::shared_ptr<ConfigRarityStat> RarityStat;
  static std::shared_ptr<ConfigProbabilityLevel> ProbabilityLevel;
  static std::shared_ptr<ConfigFirstCraftSpell> FirstCraftSpell;
  static std::shared_ptr<ConfigDefenseSpellEffect> DefenseSpellEffect;
  static std::shared_ptr<ConfigDungeonMode> DungeonMode;
  static std::shared_ptr<ConfigDungeonEntryCost> DungeonEntryCost;
  static std::shared_ptr<ConfigDungeonStageWave> DungeonStageWave;
  static std::shared_ptr<ConfigDungeonStageReward> DungeonStageReward;
  static std::shared_ptr<ConfigDungeonBossEggProbability> DungeonBossEggProbability;
  static std::shared_ptr<ConfigPet> Pet;
  static std::shared_ptr<ConfigPetEgg> PetEgg;
  static std::shared_ptr<ConfigPetLevelUp> PetLevelUp;
  static std::shared_ptr<ConfigPetPassive> PetPassive;
  static std::shared_ptr<ConfigNameAndDescription> NameAndDescription;
  static std::shared_ptr<ConfigItemType> ItemType;

  // What is loaded now, each with the name of its text; for checks and tools.
  static std::vector<std::pair<std::string_view, const Orvo::ConfigTable*>> Tables();

private:
  void LoadTable(Orvo::IQDConfigDataTable& table, const char* assetName) const;
  const Orvo::TextAsset* GetAsset(std::string_view name) const;  // of exactly that name

  std::vector<const Orvo::TextAsset*> _assets;  // the tables' texts
};

}  // namespace Quillora
