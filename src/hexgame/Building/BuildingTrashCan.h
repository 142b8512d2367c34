#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
class Canvas;
class Label;
class RectTransform;
}  // namespace engine

namespace Orvo::Utils {
class QDToggle;
}

namespace Tarnholm {

class BuildingController;

// The place on the screen where a building is dropped to sell it.
class BuildingTrashCan : public engine::Component {
  COMPONENT(BuildingTrashCan)
public:
  // Whether a point of the world lies over it. Shows what the building would bring.
  bool CheckDragging(const BuildingController* building, const engine::Camera* worldCamera,
                     engine::Vector2 worldPosition);
  bool IsInsideTrashCan() const { return _isInside; }  // at the last check
  void ShowActive();
  void ShowInactive();
  void SetVisible(bool visible);
  void CompleteMoveToTrash();

protected:
  void OnWake() override;

private:
  void ShowRefund(int refund);

  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::RectTransform> _rectTransform;
  engine::Ref<Orvo::Utils::QDToggle> _inactiveState, _activeState;
  engine::Ref<engine::Label> _txtRefund;
  bool _isInside = false;
};

}  // namespace Tarnholm
