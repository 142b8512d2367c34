#pragma once

#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// One of a spell's rolled extra stats. The value is a fraction: 0.05 is 5 %.
struct VelmoraSpellSubStat {
  SpellSubStatType Type = SpellSubStatType::MaxHPPercent;
  float Value = 0;
  DESCRIBED(VelmoraSpellSubStat)

  bool operator==(const VelmoraSpellSubStat&) const = default;
};

}  // namespace Quillora
