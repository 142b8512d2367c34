/*
 * Finds all rows of a workshop at one star through an index from key to record pointers.
 */
#include "hexgame/Config/ConfigBuildingWorkshop.h"

#include "hexgame/Config/IdStarTable.h"

namespace Tarnholm {

DESCRIBE(ConfigBuildingWorkshopRecord) {
  FIELDS(Id, Star, EquipmentType, EquipmentStar, AddHPPercent, AddAtkPercent, AddSpeedValue);
}

std::string ConfigBuildingWorkshop::GetKey(std::string_view id, int star) {
  return MakeKey(id, star);
}

Orvo::RecordList<const ConfigBuildingWorkshopRecord> ConfigBuildingWorkshop::GetByIdAndStar(
    std::string_view id, int star) const {
  auto found = _byIdStar.find(GetKey(id, star));
  // An unknown id or star gives an empty list, so callers can loop without a check.
  if (found == _byIdStar.end()) return {};
  return Orvo::RecordList<const ConfigBuildingWorkshopRecord>(found->second);
}

void ConfigBuildingWorkshop::RebuildIndex() {
  // The pointers lead into the table's own records, so old ones must go first.
  _byIdStar.clear();
  for (ConfigBuildingWorkshopRecord& record : OwnRecords()) {
    if (!record.Id.empty()) _byIdStar[GetKey(record.Id, record.Star)].push_back(&record);
  }
}

}  // namespace Tarnholm
