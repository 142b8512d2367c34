#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/MenuIds.h"

namespace Tarnholm {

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

}  // namespace Tarnholm
