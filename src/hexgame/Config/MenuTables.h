#pragma once

#include <vector>

#include "engine/describe/Describe.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "frameworks/core/ConfigSystem/ItemTypeTable.h"

// The tables of the menu: rewards, features, the skill tree and what things are called.

namespace Tarnholm {

// What a reward can be.
enum class ItemType { None = 0, Coin = 1, Gem = 3, FeatureReward = 4 };

// What opens as the player advances.
enum class TholmFeature { None = 0, SkillTree = 2, Troops = 3, Battle = 8 };

enum class SkillId { TroopHP, TroopDMG, PowerupDMG, CoinBonus, BuildingHP, Luck, TroopLimit };

using ConfigItemTypeRecord = Orvo::ItemTypeRecord<ItemType>;

// Tells from a reward's id what it is.
class ConfigItemType : public Orvo::ItemTypeTable<ItemType> {};

// The Id is that of a building, troop or item; Blacksmith_Buff has what a blacksmith does for its neighbours.
struct ConfigNameAndDescriptionRecord {
  std::string Id;
  std::string Name;
  std::string Description;  // may hold {0}
  DESCRIBED(ConfigNameAndDescriptionRecord)
};

// The texts that players read about things.
class ConfigNameAndDescription : public Orvo::ConfigDataTable<ConfigNameAndDescriptionRecord> {
public:
  const ConfigNameAndDescriptionRecord* GetById(std::string_view id) const {
    return GetRecordByIndex("Id", id);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

// A feature that the player is told of when it opens.
struct ConfigFeatureRewardRecord {
  std::string Id;
  int StageUnlock = 0;
  TholmFeature Feature = TholmFeature::None;
  std::string IconName;
  std::string Name;
  DESCRIBED(ConfigFeatureRewardRecord)
};

class ConfigFeatureReward : public Orvo::ConfigDataTable<ConfigFeatureRewardRecord> {
public:
  const ConfigFeatureRewardRecord* GetById(std::string_view id) const { return GetRecordByIndex("Id", id); }
  std::vector<const ConfigFeatureRewardRecord*> GetByStage(int stage) const;

protected:
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

struct ConfigSkillTreeRecord {
  Tarnholm::SkillId SkillId = Tarnholm::SkillId::TroopHP;
  std::string SkillName;
  DESCRIBED(ConfigSkillTreeRecord)
};

class ConfigSkillTree : public Orvo::ConfigDataTable<ConfigSkillTreeRecord> {
public:
  const ConfigSkillTreeRecord* GetSkillRecord(SkillId id) const { return GetRecordByIndex("SkillId", id); }

protected:
  void RebuildIndex() override { RebuildIndexByField("SkillId"); }
};

// A node of the skill tree. They are bought in the order of their Index: 1, 2, 3...
struct ConfigSkillTreeUnlockRecord {
  int Index = 0;
  int Stage = 0;  // to be reached first
  Tarnholm::SkillId SkillId = Tarnholm::SkillId::TroopHP;
  float Value = 0;  // what the skill gives from here on, in all
  float AddValue = 0;
  int Cost = 0;
  DESCRIBED(ConfigSkillTreeUnlockRecord)
};

class ConfigSkillTreeUnlock : public Orvo::ConfigDataTable<ConfigSkillTreeUnlockRecord> {
public:
  const ConfigSkillTreeUnlockRecord* GetSkillRecordByIndex(int index) const {
    return GetRecordByIndex("Index", index);
  }
  Orvo::RecordList<const ConfigSkillTreeUnlockRecord> GetSkillRecordsBySkillId(SkillId id) const {
    return GetRecordsByIndex("SkillId", id);
  }

protected:
  void RebuildIndex() override {
    RebuildIndexByField("Index");
    RebuildIndexByField("SkillId", true);
  }
};

// What so many wins in a row bring.
struct ConfigWinstreakRecord {
  int WinstreakCount = 0;
  int Reward = 0;  // coins
  DESCRIBED(ConfigWinstreakRecord)
};

class ConfigWinstreak : public Orvo::ConfigDataTable<ConfigWinstreakRecord> {
public:
  const ConfigWinstreakRecord* GetRecordByWinstreakCount(int count) const {
    return count == 0 ? nullptr : GetRecordByIndex("WinstreakCount", count);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("WinstreakCount"); }
};

}  // namespace Tarnholm
