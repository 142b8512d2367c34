#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/RogueliteChoiceId.h"

namespace Tarnholm {

// A perk.
struct ConfigRogueliteChoiceRecord {
  RogueliteChoiceId Id = RogueliteChoiceId::None;
  RogueliteChoiceRarity Rarity = RogueliteChoiceRarity::Rare;
  int MaxStack = 0;                       // times it can be taken
  int StageUnlock = 0;                    // the first stage that offers it
  float Star1 = 0, Star2 = 0, Star3 = 0;  // what it gives once it was taken so often
  float Rate = 0;                         // its weight among the offers
  std::string Description;                // with {0} for the value
  std::string Icon;
  DESCRIBED(ConfigRogueliteChoiceRecord)

  std::string GetDescription(int star) const;
  // Those of the player's gold and experience are amounts, all others fractions.
  static bool IsIntegerValue(RogueliteChoiceId id);
};

class ConfigRogueliteChoice : public Orvo::ConfigDataTable<ConfigRogueliteChoiceRecord> {
public:
  const ConfigRogueliteChoiceRecord* GetRogueliteChoice(RogueliteChoiceId id) const {
    return GetRecordByIndex("Id", id);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

}  // namespace Tarnholm
