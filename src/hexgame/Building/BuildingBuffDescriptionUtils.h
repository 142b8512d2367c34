#pragma once

#include <string>

namespace Tarnholm {

// The sentences that tell how a building helps its neighbours: "+{0} gold for every farm next door".
class BuildingBuffDescriptionUtils {
public:
  static std::string GetTemplate(const std::string& buildingId);  // empty if there is none
  static std::string Format(const std::string& text, float value);
  static std::string FormatNumber(float value);  // with at most two decimals
  // The first that isn't 0.
  static float ResolvePrimaryValue(float valueAtk, float valueHp, float valueSpd, float fallback);
};

}  // namespace Tarnholm
