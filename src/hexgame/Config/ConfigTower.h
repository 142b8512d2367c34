/*
 * Holds a tower's shooting values for each id and star, found through the combined key of
 * IdStarTable.
 */
#pragma once

#include "hexgame/Config/IdStarTable.h"

namespace Tarnholm {

// How a tower shoots at one star.
struct ConfigTowerRecord {
  // A string and not an enum, so the index leaves out rows where it is empty.
  std::string Id;
  int Star = 0;
  double Attack = 0;
  float AttackRange = 0;
  float AttackSpeed = 0;
  float ReloadTime = 0;
  int MaxReloadCount = 0;
  DESCRIBED(ConfigTowerRecord)
};

class ConfigTower : public IdStarTable<ConfigTowerRecord> {
public:
  const ConfigTowerRecord* GetByIdAndStar(const std::string& id, int star) const { return Find(id, star); }
};

}  // namespace Tarnholm
