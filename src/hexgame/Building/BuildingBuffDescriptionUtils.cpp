/*
 * Turns a building's buff row from the config into a sentence, with the number filled in by
 * Format.
 */
#include "hexgame/Building/BuildingBuffDescriptionUtils.h"

#include <cmath>

#include "frameworks/core/Utils/Format.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigNameAndDescription.h"

namespace Tarnholm {

std::string BuildingBuffDescriptionUtils::GetTemplate(const std::string& buildingId) {
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(buildingId + "_Buff");
  return row ? row->Description : std::string();
}

std::string BuildingBuffDescriptionUtils::Format(const std::string& text, float value) {
  return Orvo::Format(text, FormatNumber(value));
}

std::string BuildingBuffDescriptionUtils::FormatNumber(float value) {
  return Orvo::Format("{0:0.##}", value);
}

float BuildingBuffDescriptionUtils::ResolvePrimaryValue(float valueAtk, float valueHp, float valueSpd,
                                                        float fallback) {
  for (float value : {valueAtk, valueHp, valueSpd}) {
    // Compares the size, so negative values count too: 0, -5 and 3 give -5. The fallback is used
    // only if all three are within 0.0001 of zero.
    if (std::abs(value) > 0.0001f) return value;
  }
  return fallback;
}

}  // namespace Tarnholm
