#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/EnemyId.h"
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

// An enemy before its wave makes it stronger.
struct ConfigEnemyRecord {
  EnemyId Id = EnemyId::None;
  UnitClass Class = UnitClass::None;
  double HP = 0;
  float Speed = 0;
  double Attack = 0;
  float AttackSpeed = 0;
  float AttackRange = 0;
  int MaxReloadCount = 0;
  float ReloadTime = 0;
  int RogueliteExp = 0;  // for the perks of the battle
  DESCRIBED(ConfigEnemyRecord)
};

class ConfigEnemy : public Orvo::ConfigDataTable<ConfigEnemyRecord> {
public:
  const ConfigEnemyRecord* GetById(EnemyId id) const { return GetRecordByIndex("Id", id); }

protected:
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

}  // namespace Tarnholm
