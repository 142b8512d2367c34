/*
 * Writes one stat of a building into its icon and label. Setup picks the icon by the stat's enum
 * name and has BuildValueText join the value and its bonus, so renaming an enum value also changes
 * which icon is asked for.
 */
#include "hexgame/UI/UIBuildingStatsItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/QDUtils/Colors.h"
#include "hexgame/UI/Icons.h"

namespace Tarnholm {

using Orvo::Format;

DESCRIBE(UIBuildingStatsItem) {
  FIELDS(_tmpStat, _iconStat, _useColor, _positiveColor, _negativeColor);
}

void UIBuildingStatsItem::Setup(BuildingStats stat, double value, double bonus) {
  ShowIcon(_iconStat, "icon_" + engine::EnumName(stat));
  if (_tmpStat) _tmpStat->SetText(BuildValueText(value, bonus));
}

std::string UIBuildingStatsItem::BuildValueText(double value, double bonus) const {
  std::string text = Format("{0:0.##}", value), added = Format("{0:0.##}", bonus);
  // Tests the rounded text and not the number: a bonus of 0.004 prints as "0" and gets no bracket.
  if (added == "0" || added == "-0") return text;
  added = Format("[{0}{1}]", bonus > 0 ? "+" : "", added);
  if (_useColor) {
    engine::Color color = bonus > 0 ? _positiveColor : _negativeColor;
    added = Format("<color={0}>{1}</color>", Orvo::QDUtils::ColorToHex(color), added);
  }
  return text + " " + added;
}

}  // namespace Tarnholm
