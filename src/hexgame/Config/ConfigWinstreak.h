#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

// What so many wins in a row bring.
struct ConfigWinstreakRecord {
  int WinstreakCount = 0;
  int Reward = 0;  // coins
  DESCRIBED(ConfigWinstreakRecord)
};

class ConfigWinstreak : public Orvo::ConfigDataTable<ConfigWinstreakRecord> {
public:
  const ConfigWinstreakRecord* GetRecordByWinstreakCount(int count) const {
    return count == 0 ? nullptr : GetRecordByIndex("WinstreakCount", count);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("WinstreakCount"); }
};

}  // namespace Tarnholm
