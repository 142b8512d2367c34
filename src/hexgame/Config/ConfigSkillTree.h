/*
 * Gives each skill a record with its name, found by the skill's id through an index that is
 * rebuilt from the rows.
 */
#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/MenuIds.h"

namespace Tarnholm {

struct ConfigSkillTreeRecord {
  Tarnholm::SkillId SkillId = Tarnholm::SkillId::TroopHP;
  std::string SkillName;
  DESCRIBED(ConfigSkillTreeRecord)
};

class ConfigSkillTree : public Orvo::ConfigDataTable<ConfigSkillTreeRecord> {
public:
  const ConfigSkillTreeRecord* GetSkillRecord(SkillId id) const { return GetRecordByIndex("SkillId", id); }

protected:
  // The field name here must be the one that GetSkillRecord asks for.
  void RebuildIndex() override { RebuildIndexByField("SkillId"); }
};

}  // namespace Tarnholm
