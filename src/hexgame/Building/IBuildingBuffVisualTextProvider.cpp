/*
 * Supplies the short text and the sentence for buildings that bring tokens, both taken from the
 * SpawnValue of their table row.
 */
#include "hexgame/Building/IBuildingBuffVisualTextProvider.h"

#include <algorithm>

#include "hexgame/Building/BuildingBuffDescriptionUtils.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Config/ConfigBuilding.h"

namespace Tarnholm {

std::string TokenBuffTextProvider::BuildBuffText(const BuildingController* source,
                                                 const BuildingController* target) const {
  const auto* other = dynamic_cast<const IBuildingBuffVisualTextProvider*>(target);
  // The target's own words win. The comparison with this ends the recursion when the target is
  // this very building.
  if (other && other != this) return other->BuildBuffText(source, target);
  // The cast to a reference throws if a provider is not a building.
  const ConfigBuildingRecord* row = dynamic_cast<const BuildingController&>(*this).Config();
  return row && row->SpawnValue > 0 ? "+Token" : "";
}

std::string TokenBuffTextProvider::BuildBuffTextDescription() const {
  const auto& building = dynamic_cast<const BuildingController&>(*this);
  const ConfigBuildingRecord* row = building.Config();
  // A missing row or a negative value is shown as 0.
  return BuildingBuffDescriptionUtils::Format(BuildingBuffDescriptionUtils::GetTemplate(building.ID()),
                                              static_cast<float>(row ? std::max(0, row->SpawnValue) : 0));
}

}  // namespace Tarnholm
