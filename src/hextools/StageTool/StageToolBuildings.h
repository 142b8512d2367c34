#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace Tarnholm {

class BuildingController;

// Sits on a building that the stage editor has put on its board, and keeps what only the table knows of it.
class StageToolBuildingMarker : public engine::Component {
  COMPONENT(StageToolBuildingMarker)
public:
  static const std::vector<StageToolBuildingMarker*>& Instances() { return _instances; }  // as enabled

  int StageId = 0;
  int GateIndex = -1;
  bool Locked = false;
  int Row = 0;  // its number in the loaded table; 0: a new building

  BuildingController* Building() const;  // none if the object is something else

protected:
  void OnEnable() override { _instances.push_back(this); }
  void OnDisable() override { std::erase(_instances, this); }

private:
  inline static std::vector<StageToolBuildingMarker*> _instances;
};

}  // namespace Tarnholm
