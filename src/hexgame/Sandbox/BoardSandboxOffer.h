#pragma once

#include "engine/ui/Pointer.h"
#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

// A building that can be dragged onto the board, again and again.
class BoardSandboxOffer : public engine::Component, public engine::DragListener {
  COMPONENT(BoardSandboxOffer)
public:
  void OnBeginDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent& event) override;

private:
  BuildingId _id = BuildingId::Farmland;
  int _star = 1;
  engine::Ref<BuildingController> _building;  // while it is dragged
};

}  // namespace Tarnholm
