#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

struct ConfigSpellSubStatCountRecord {
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int MinCount = 0;
  int MaxCount = 0;
  DESCRIBED(ConfigSpellSubStatCountRecord)
};

// How many extra stats a spell of a rarity rolls. Of two rows for one rarity the last counts.
class ConfigSpellSubStatCount : public Orvo::ConfigDataTable<ConfigSpellSubStatCountRecord> {
public:
  const ConfigSpellSubStatCountRecord* Get(VelmoraRarity rarity) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
