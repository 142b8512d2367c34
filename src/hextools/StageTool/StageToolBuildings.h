#pragma once

#include <optional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// Buildings on the stage editor's board, and trying the stage with them.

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

// While a stage of the editor is tried in the real game: it leads back to the editor, by a button and after
// the battle. The player's own game doesn't hear of it.
class StageToolTrial : public engine::Component {
  COMPONENT(StageToolTrial)
public:
  static void Begin(int stageId);
  // The stage that was tried last, for the editor to go on with it; once.
  static std::optional<int> TakeStage();

  void Back();

protected:
  void OnUpdate() override;
};

}  // namespace Tarnholm
