#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

struct ConfigSpellSubStatValueRecord {
  SpellSubStatType Type = SpellSubStatType::MaxHPPercent;
  float MinValue = 0;
  float MaxValue = 0;
  DESCRIBED(ConfigSpellSubStatValueRecord)
};

// Between which values each extra stat of a spell is rolled, as fractions. Of two rows for one stat the last
// counts.
class ConfigSpellSubStatValue : public Orvo::ConfigDataTable<ConfigSpellSubStatValueRecord> {
public:
  const ConfigSpellSubStatValueRecord* Get(SpellSubStatType type) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
