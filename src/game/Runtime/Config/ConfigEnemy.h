#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Quillora {

enum class VelmoraEnemyClass { None, Melee, Ranged };
DESCRIBED_ENUM(VelmoraEnemyClass)

// What an enemy can do before a room scales it.
struct ConfigEnemyRecord {
  std::string Id;  // also the name of its unit template
  VelmoraEnemyClass Class = VelmoraEnemyClass::None;
  double HP = 0;
  float Speed = 0;
  double Attack = 0;
  float AttackSpeed = 0;
  float AttackRange = 0;
  int MaxReloadCount = 0;  // shots before a reload
  float ReloadTime = 0;
  DESCRIBED(ConfigEnemyRecord)
};

// The enemies.
class ConfigEnemy : public Orvo::ConfigDataTable<ConfigEnemyRecord> {
public:
  // Letter case counts.
  const ConfigEnemyRecord* Get(std::string_view id) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
