#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

struct ConfigFirstCraftSpellRecord {
  int CraftIndex = 0;   // 1 for the first craft ever
  std::string Element;  // blank for any
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int MinLevel = 1;
  int MaxLevel = 1;
  DESCRIBED(ConfigFirstCraftSpellRecord)

  std::string_view GetPreferredElement() const;
  VelmoraRarity GetNormalizedRarity() const;
};

// What a new player's first crafts give.
class ConfigFirstCraftSpell : public Orvo::ConfigDataTable<ConfigFirstCraftSpellRecord> {
public:
  // None if that craft is left to chance.
  const ConfigFirstCraftSpellRecord* Get(int craftIndex) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
