#pragma once

#include <optional>
#include <string>
#include <vector>

#include "hexgame/Config/BuildingTables.h"

namespace Tarnholm {

class BuildingController;
struct ConfigBuildingRecord;

// What the screens tell about buildings: one that stands on the board as it is now, or any by its row.
struct BuildingInfo {
  static std::string GetName(const std::string& id);
  static const char* GetKind(const std::string& id);  // "building", "enemy" or "perk"
  // What it does, with its values.
  static std::string GetDescription(const std::string& id, const ConfigBuildingRecord* config);
  static std::string GetDescription(BuildingController& building);
  // A warning for barracks whose troops are far behind the player's others; else empty.
  static std::string GetWarning(const std::string& id);
  // What it does for its neighbours or gets from them; empty if nothing.
  static std::string GetBuffText(const std::string& id, const ConfigBuildingRecord* config);
  static std::string GetBuffText(const BuildingController& building);

  static std::vector<BuildingStats> GetStats(const std::string& id, const ConfigBuildingRecord* config);
  static double GetValue(BuildingStats stat, const ConfigBuildingRecord* config);
  static double GetValue(BuildingStats stat, BuildingController& building);
  // How many tiles a castle of that star has opened.
  static int GetOpenedTiles(int castleStar);
};

}  // namespace Tarnholm
