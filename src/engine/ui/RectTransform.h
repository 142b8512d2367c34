#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// Numbered row by row from the upper left.
enum class AnchorCorner {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};
DESCRIBED_ENUM(AnchorCorner)

// Gives its object a rectangle inside its parent's. The anchors are points of the parent's rectangle, 0 to 1;
// the size counts on top of the space between them; the pivot is the point of the rectangle that is placed
// and about which it turns and grows.
class RectTransform : public Component {
  COMPONENT(RectTransform)
public:
  Vector2 AnchorMin() const { return _anchorMin; }
  Vector2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vector2 min, Vector2 max);  // the anchored position and size stay as numbers
  Vector2 Pivot() const { return _pivot; }
  void SetPivot(Vector2 pivot);
  Vector2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vector2 size);
  // From the anchors (at the pivot's part of the way between them) to the pivot.
  Vector2 AnchoredPosition() const { return _anchoredPosition; }
  void SetAnchoredPosition(Vector2 position);
  Vector3 AnchoredPosition3D() const { return {_anchoredPosition, Owner()->LocalPosition().z}; }
  void SetAnchoredPosition3D(Vector3 position);
  // The corners' distances from their anchors.
  Vector2 OffsetMin() const;
  Vector2 OffsetMax() const;
  void SetOffsetMin(Vector2 offset);
  void SetOffsetMax(Vector2 offset);

  Rect LocalRect() const;  // in the object's own space
  Vector2 Size() const { return LocalRect().Size(); }
  // Whatever the anchors, it will be that large.
  void SetSize(Vector2 size);
  void WorldCorners(Vector2 corners[4]) const;  // from the lower left, clockwise
  // Screen points are pixels from the lower left; `camera` is the canvas' one, none on the screen's own.
  bool ContainsScreenPoint(Vector2 pixels, const class Camera* camera = nullptr) const;
  bool ScreenToLocal(Vector2 pixels, const class Camera* camera, Vector2& local) const;

protected:
  void OnWake() override;
  void OnDestroy() override;

private:
  friend class SceneObject;
  friend class Canvas;
  void Place() const;  // from the parent's rectangle to the object's local position

  Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
  Vector2 _anchoredPosition, _sizeDelta{100, 100};
  mutable Vector2 _size;
};

// Where a world point is drawn, and back to the plane of a rectangle.
Vector2 WorldToScreen(const class Camera* camera, Vector3 world);
Vector3 ScreenToWorld(const class Camera* camera, Vector2 pixels);

}  // namespace engine
