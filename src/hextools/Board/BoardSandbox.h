#pragma once

#include "engine/ui/Pointer.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingManager.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace Tarnholm {

// A building that can be dragged onto the board, again and again.
class BoardSandboxOffer : public engine::Component, public engine::DragListener {
  COMPONENT(BoardSandboxOffer)
public:
  void Setup(BuildingId id);
  void OnBeginDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent& event) override;

private:
  engine::Ref<engine::Image> _icon;
  BuildingId _id = BuildingId::Farmland;
  engine::Ref<BuildingController> _building;  // while it is dragged
};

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
  void ShowOffers();

  engine::Ref<BuildingManager> _buildings;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _offers;
  engine::Ref<engine::Label> _caption;
  engine::Ref<engine::SceneObject> _gizmos;
  int _stage = 1;
};

}  // namespace Tarnholm
