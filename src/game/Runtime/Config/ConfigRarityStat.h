#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// A spell of level L has the base and L - 1 times what a level adds.
struct ConfigRarityStatRecord {
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int MaxLevel = 0;
  double BaseHp = 0;
  double BaseAttack = 0;
  double HpPerLevel = 0;
  double AttackPerLevel = 0;
  DESCRIBED(ConfigRarityStatRecord)
};

// What the rarity of a spell is worth.
class ConfigRarityStat : public Orvo::ConfigDataTable<ConfigRarityStatRecord> {
public:
  const ConfigRarityStatRecord* Get(VelmoraRarity rarity) const;
  // True if every rarity is stronger at level 1 than the one below it at its highest.
  bool ValidateStrictRarityOrder() const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
