/*
 * Describes the price of entering a dungeon as an amount of a key item and an amount of energy, in
 * rows looked up by id.
 */
#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Quillora {

struct ConfigDungeonEntryCostRecord {
  std::string Id;
  std::string KeyItemId;
  int KeyAmount = 0;
  int EnergyAmount = 0;
  DESCRIBED(ConfigDungeonEntryCostRecord)
};

// What it takes to enter a dungeon.
class ConfigDungeonEntryCost : public Orvo::ConfigDataTable<ConfigDungeonEntryCostRecord> {
public:
  // Null if there is no such price.
  const ConfigDungeonEntryCostRecord* Get(std::string_view id) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
