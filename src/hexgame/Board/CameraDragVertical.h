#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
class RectTransform;
}  // namespace engine

namespace Tarnholm {

class HexGridBehaviour;

// The battle's camera is as wide as the board, or as high. The player scrolls it up and down with a finger,
// or by holding a dragged building near the screen's upper or lower edge.
class CameraDragVertical : public engine::Component {
  COMPONENT(CameraDragVertical)
public:
  void SetInputEnabled(bool enabled);
  void SyncToCamera();  // somebody else has moved the camera: stay there
  // Where the camera stands when it looks at that height, as far as the board allows.
  engine::Vector3 GetBoundedPosition(float targetY) const;

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

private:
  void FitToBoard();
  // Sets how far the view may go, and gives the camera's size by which the board fits into it.
  float FitBounds(const engine::Rect& board);
  float FindSize(float boardSize) const;
  void ReadTouch();
  void Drag(engine::Vector2 screenPosition);
  void ScrollAtEdges();
  void Move();
  float Clamp(float y) const;
  float UnitsPerPixel() const;
  float BottomUiHeight() const;

  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::Camera> _cameraDragging;  // gets the same size
  float _dragSpeed = 1;
  float _smoothTime = 0.08f;
  float _inertiaDecay = 12;     // world units a second, lost each second
  float _maxInertiaSpeed = 30;  // world units a second
  engine::Ref<HexGridBehaviour> _gridBehaviour;

  // The size, half the visible height: by the board's width, by its radius, or as it is.
  bool _fitGridWidth = true;
  float _widestView = 0;  // world units; the view may get so wide, to show a long board whole
  bool _enableAutoZoom = false;
  float _baseRadius = 8, _sizeAtBaseRadius = 13;
  float _sizeMargin = 1;
  float _autoZoomOffset = 0;
  float _widestAspect = 0;  // wider screens show as many rows as this one, and more beside the board
  float _minSize = 2, _maxSize = 50;

  bool _enableDragBounds = true;
  float _boundsPaddingBottom = 1, _boundsPaddingTop = 1;  // past the outermost tiles' centres
  float _paddingBoardWidth = 0;                           // the board width that both are meant for; 0: any
  bool _centerOnGridX = true;

  bool _enableEdgeScroll = true;
  float _edgeScrollThresholdPx = 60;
  float _edgeScrollSpeedPxPerSec = 800;
  engine::Ref<engine::RectTransform> _edgeScrollBottomUi;  // the lower edge begins above it
  float _edgeScrollBottomUiHeightPx = 0;                   // where there is none

  bool _inputEnabled = true;
  bool _dragging = false;
  int _finger = 0;  // that drags
  engine::Vector2 _lastScreenPosition;
  float _targetY = 0;
  float _smoothVelocity = 0;
  float _inertiaVelocity = 0;
  float _minBoundY = 0, _maxBoundY = 0, _centerX = 0;
  bool _hasBounds = false;
};

}  // namespace Tarnholm
