#pragma once

#include <string>

#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

struct ConfigEquipmentRecord;

// An item that a troop wears, with what its workshop adds.
struct EquipmentInfo {
  EquipmentId Id = EquipmentId::None;
  int Star = 1;
  float AddHPPercent = 0;  // fractions
  float AddAttackPercent = 0;
  float AddSpeedValue = 0;
  const ConfigEquipmentRecord* Config = nullptr;  // filled when the troop takes it

  std::string SkinName() const { return engine::EnumName(Id); }
};

}  // namespace Tarnholm
