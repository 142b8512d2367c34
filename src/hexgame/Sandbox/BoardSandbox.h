#pragma once

#include "hexgame/Building/BuildingManager.h"

namespace engine {
class Label;
}

namespace Tarnholm {

// A battle's board without a battle: any stage as it begins, and buildings of every kind to put on it.
class BoardSandbox : public engine::Component {
  COMPONENT(BoardSandbox)
public:
  // For buttons and scripts.
  void Show(std::string stage);
  void Next() { Show(std::to_string(_stage + 1)); }
  void Previous() { Show(std::to_string(_stage - 1)); }
  void Put(std::string what);  // "Farmland 2 3 -5": at star 2 on tile (3, -5)
  void Pay() const;

  // A new one, not yet on the board.
  BuildingController* Create(BuildingId id, int star) const;

protected:
  void OnStart() override;

private:
  engine::Ref<BuildingManager> _buildings;
  engine::Ref<engine::Label> _caption;
  int _stage = 1;
};

}  // namespace Tarnholm
