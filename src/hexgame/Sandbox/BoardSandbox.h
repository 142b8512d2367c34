#pragma once

#include "hexgame/Building/BuildingManager.h"

namespace engine {
class Label;
}

namespace Tarnholm {

// A battle's board without a battle: any stage as it begins, and buildings of every kind to put on it. The
// key G shows what the rules see.
class BoardSandbox : public engine::Component {
  COMPONENT(BoardSandbox)
public:
  // For buttons and scripts.
  void Show(std::string stage);
  void Next() { Show(std::to_string(_stage + 1)); }
  void Previous() { Show(std::to_string(_stage - 1)); }
  void Pay();

protected:
  void OnStart() override;
  void OnUpdate() override;

private:
  engine::Ref<BuildingManager> _buildings;
  engine::Ref<engine::Label> _caption;
  engine::Ref<engine::SceneObject> _gizmos;
  int _stage = 1;
};

}  // namespace Tarnholm
