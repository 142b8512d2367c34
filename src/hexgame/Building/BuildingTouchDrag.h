#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Building/BuildingManager.h"

namespace Orvo::Utils {
class QDToggle;
}

namespace TD {
class SpriteTouchController;
}

namespace engine {
class Camera;
class Canvas;
class Label;
class RectTransform;
}  // namespace engine

namespace Tarnholm {

class BuildingController;

// The place on the screen where a building is dropped to sell it.
class BuildingTrashCan : public engine::Component {
  COMPONENT(BuildingTrashCan)
public:
  // Whether a point of the world lies over it. Shows what the building would bring.
  bool CheckDragging(const BuildingController* building, const engine::Camera* worldCamera,
                     engine::Vector2 worldPosition);
  bool LiesAt(engine::Vector2 screenPosition) const;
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

// Lets the player move a building with a finger, on the board or out of the shop. One building at a time is
// dragged; meanwhile it lies on a layer of its own, over everything else.
class BuildingTouchDrag : public engine::Component {
  COMPONENT(BuildingTouchDrag)
public:
  static BuildingController* CurrentDraggingBuilding() { return _currentDraggingBuilding; }  // or none
  static void PutBackHeld();  // before anything opens above the board: it would hang over that
  static bool IsAnyDragging() { return _draggingCount > 0; }
  static bool IsAnyTouching() { return _touchingCount > 0; }
  // True where the shop covers the board: nobody who drops a building there means the tiles behind it.
  static bool IsBehindShop(engine::Vector2 screenPosition);

  void SetInteractionEnabled(bool isEnabled);  // off: also ends its drag
  void CancelDrag();                           // whoever holds it lets go, and it is back where it came from
  void SetFixed(bool isFixed) { _isFixed = isFixed; }

  // A new building follows a finger that the shop tells about. `onDropFinished` learns how it ended; one that
  // wasn't placed is the shop's to take back. False, and nothing happens, if it can't be dragged now.
  bool BeginDragFromShop(engine::Vector2 screenPosition, engine::Callback<void(DropResult)> onDropFinished);
  void SetExternalScreenPosition(engine::Vector2 screenPosition) { _externalScreenPos = screenPosition; }
  void EndDragFromExternalScreen(engine::Vector2 screenPosition);
  // The same with a place in the world.
  void DragFromExternal(engine::Vector2 worldPosition);
  void EndDragFromExternal(engine::Vector2 worldPosition);
  // While the shop moves a building back it stays over everything else.
  void HoldLayerForExternalReturn();
  void ReleaseLayerForExternalReturn();

protected:
  void OnWake() override;
  void OnLateUpdate() override;
  void OnDisable() override;

private:
  void HandleTouchStart();
  void HandleTouchEnd();
  void ForgetTouch();
  void HandleBeginDrag();
  void HandleDrag(engine::Vector2 worldPosition);
  void HandleEndDrag();
  void HandleTap();

  void FillReferences();
  bool TryBegin();
  void Follow(engine::Vector2 worldPosition);
  void FollowScreenPosition();
  void SetDragging(bool dragging);
  void FinishDrag();
  void ReturnToOrigin();
  void UpdateTrashCan();

  void CacheLayers(engine::SceneObject* object);
  void ApplyDraggingLayer();
  void RestoreLayers();

  engine::Ref<BuildingManager> _manager;
  engine::Ref<engine::Camera> _camera;
  float _dragZ = 0;
  engine::Ref<TD::SpriteTouchController> _touch;
  engine::Ref<BuildingController> _building;
  engine::Ref<engine::SceneObject> _disableWhenDrag;
  std::string _draggingLayerName = "Dragging";  // that only the dragging camera sees
  bool _isFixed = false;                        // a tap tells about it, but nobody moves it

  bool _isTouched = false, _dragging = false;
  bool _externalDrag = false;
  engine::Vector2 _externalScreenPos;
  std::optional<HexCoord> _originCoord;
  engine::Vector3 _originPosition;
  engine::Vector2 _lastDragWorld;
  engine::Callback<void(DropResult)> _onDropFinished;
  struct LayerOf {
    engine::Ref<engine::SceneObject> Object;
    int Layer;
  };
  std::vector<LayerOf> _layers;
  bool _holdDraggingLayer = false;
  engine::Tween _layerReleaseTween;

  inline static engine::Ref<BuildingController> _currentDraggingBuilding;
  inline static int _draggingCount = 0, _touchingCount = 0;
};

}  // namespace Tarnholm
