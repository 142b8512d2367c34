#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "hexgame/Config/BuildingIds.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

// One value of a building: its picture, the number, and what the next star adds to it, as in "120 [+30]".
class UIBuildingStatsItem : public engine::Component {
  COMPONENT(UIBuildingStatsItem)
public:
  void Setup(BuildingStats stat, double value, double bonus = 0);
  std::string BuildValueText(double value, double bonus) const;

private:
  engine::Ref<engine::Label> _tmpStat;
  engine::Ref<engine::Image> _iconStat;
  bool _useColor = true;
  engine::Color _positiveColor{0.854902f, 1, 0.415686f, 1}, _negativeColor{1, 0.4f, 0.4f, 1};
};

}  // namespace Tarnholm
