#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

// From which boxes the places of the battle's shop are filled, from one perk level on.
struct ConfigStageShopPoolRecord {
  int Stage = 0;
  int RogueliteLevel = 0;
  std::string BoxIdSlot1, BoxIdSlot2, BoxIdSlot3;
  std::string Note;  // for designers
  DESCRIBED(ConfigStageShopPoolRecord)
};

class ConfigStageShopPool : public Orvo::ConfigDataTable<ConfigStageShopPoolRecord> {
public:
  using Rows = Orvo::RecordList<const ConfigStageShopPoolRecord>;

  // By the row whose level is nearest, the lower one of two. Empty if there is none.
  const std::string& GetBoxId(int stage, int rogueliteLevel, int slotIndex) const;
  static int FindNearestLevel(const Rows& rows, int targetLevel);  // -1 without rows
  // Slots beyond the third take the first box that is named.
  static const std::string& GetBoxIdForSlot(const ConfigStageShopPoolRecord& row, int slotIndex);

protected:
  void RebuildIndex() override { RebuildIndexByField("Stage", true); }
};

}  // namespace Tarnholm
