#include "game/Runtime/Config/VelmoraConfigManager.h"

#include <fmt/format.h>

#include <exception>
#include <filesystem>
#include <string>

#include "engine/base/Log.h"
#include "frameworks/core/ConfigSystem/TextAsset.h"
#include "game/Runtime/Config/ConfigAttackSpellWeapon.h"
#include "game/Runtime/Config/ConfigBattleStageMap.h"
#include "game/Runtime/Config/ConfigBattleStageWave.h"
#include "game/Runtime/Config/ConfigCurrency.h"
#include "game/Runtime/Config/ConfigDefenseSpellEffect.h"
#include "game/Runtime/Config/ConfigDungeonBossEggProbability.h"
#include "game/Runtime/Config/ConfigDungeonEntryCost.h"
#include "game/Runtime/Config/ConfigDungeonMode.h"
#include "game/Runtime/Config/ConfigDungeonStageReward.h"
#include "game/Runtime/Config/ConfigDungeonStageWave.h"
#include "game/Runtime/Config/ConfigEnemy.h"
#include "game/Runtime/Config/ConfigFirstCraftSpell.h"
#include "game/Runtime/Config/ConfigItemType.h"
#include "game/Runtime/Config/ConfigNameAndDescription.h"
#include "game/Runtime/Config/ConfigPet.h"
#include "game/Runtime/Config/ConfigPetEgg.h"
#include "game/Runtime/Config/ConfigPetLevelUp.h"
#include "game/Runtime/Config/ConfigPetPassive.h"
#include "game/Runtime/Config/ConfigProbabilityLevel.h"
#include "game/Runtime/Config/ConfigRarityStat.h"
#include "game/Runtime/Config/ConfigSpell.h"
#include "game/Runtime/Config/ConfigSpellSubStatCount.h"
#include "game/Runtime/Config/ConfigSpellSubStatValue.h"

namespace Quillora {

namespace {

void LoadTable(Orvo::IQDConfigDataTable& table, const std::string& assetName) {
  std::string file =
      fmt::format("{}/_Quillora/_GameResources/ConfigCsv/{}.csv", Orvo::DataFolder(), assetName);
  if (const Orvo::TextAsset* asset = Orvo::TextAsset::FindAsset(assetName)) {
    table.LoadFromString(asset->Text);
  } else if (std::filesystem::exists(file)) {
    table.LoadFromFilePath(file);
  } else {
    engine::Log::Error("Config asset missing: " + assetName);
  }
}

template <class Table>
void Load(std::shared_ptr<Table>& field, const std::string& assetName) {
  field = std::make_shared<Table>();
  try {
    LoadTable(*field, assetName);
  } catch (const std::exception& error) {
    engine::Log::Exception(assetName, error);
    field = std::make_shared<Table>();
  }
}

}  // namespace

void VelmoraConfigManager::Init() {
  if (_isInit) return;
  _isInit = true;
  Load(Currency, "QL_ConfigCurrency");
  Load(BattleStageWave, "QL_ConfigBattleStageWave");
  Load(BattleStageMap, "QL_ConfigBattleStageMap");
  Load(Enemy, "QL_ConfigEnemy");
  Load(Spell, "QL_ConfigSpell");
  Load(AttackSpellWeapon, "QL_ConfigAttackSpellWeapon");
  Load(SpellSubStatCount, "QL_ConfigSpellSubStatCount");
  Load(SpellSubStatValue, "QL_ConfigSpellSubStatValue");
  Load(RarityStat, "QL_ConfigRarityStat");
  Load(ProbabilityLevel, "QL_ConfigProbabilityLevel");
  Load(FirstCraftSpell, "QL_ConfigFirstCraftSpell");
  Load(DefenseSpellEffect, "QL_ConfigDefenseSpellEffect");
  Load(DungeonMode, "QL_DungeonMode");
  Load(DungeonEntryCost, "QL_DungeonEntryCost");
  Load(DungeonStageWave, "QL_DungeonStageWave");
  Load(DungeonStageReward, "QL_DungeonStageReward");
  Load(DungeonBossEggProbability, "QL_DungeonBossEggProbability");
  Load(Pet, "QL_ConfigPet");
  Load(PetEgg, "QL_ConfigPetEgg");
  Load(PetLevelUp, "QL_ConfigPetLevelUp");
  Load(PetPassive, "QL_ConfigPetPassive");
  Load(NameAndDescription, "QL_ConfigNameAndDescription");
  Load(ItemType, "QL_ConfigItemType");
  if (!RarityStat->ValidateStrictRarityOrder()) {
    engine::Log::Error(
        "Rarity config invalid: higher rarity must always be stronger than lower rarity at any level.");
  }
}

}  // namespace Quillora
