#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

namespace engine {

class Camera;
class Canvas;
class CanvasGroup;
class FitContent;
class Graphic;
class LayoutGroup;
class Mask;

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
// (0, 0) is a rectangle's lower left corner, (1, 1) its upper right one.
Vector2 PartOf(AnchorCorner corner);

// The other UI components on the same object, found once when it wakes, so that walks over many objects are
// fast.
struct RectCompanions {
  engine::Canvas* Canvas = nullptr;
  engine::CanvasGroup* Group = nullptr;
  engine::Graphic* Graphic = nullptr;
  engine::Mask* Mask = nullptr;
  engine::LayoutGroup* Layout = nullptr;
  engine::FitContent* Fit = nullptr;
};

// Gives its object a rectangle inside its parent's. The anchors are points of the parent's rectangle, 0 to 1;
// the size counts on top of the space between them; the pivot is the point of the rectangle that is placed
// and about which it turns and grows.
class RectTransform : public Component {
  COMPONENT(RectTransform)
public:
  Vector2 AnchorMin() const { return _anchorMin; }
  Vector2 AnchorMax() const { return _anchorMax; }
  void SetAnchors(Vector2 min, Vector2 max);  // keeps AnchoredPosition, so the rectangle may move
  Vector2 Pivot() const { return _pivot; }
  void SetPivot(Vector2 pivot);
  Vector2 SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(Vector2 size);
  // From the anchors to the pivot. Where the anchors differ, it counts from the point between them that the
  // pivot names.
  Vector2 AnchoredPosition() const { return _anchoredPosition; }
  void SetAnchoredPosition(Vector2 position);
  Vector3 AnchoredPosition3D() const { return {_anchoredPosition, Owner()->LocalPosition().z}; }
  void SetAnchoredPosition3D(Vector3 position);
  // The corners' distances from their anchors.
  Vector2 OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
  Vector2 OffsetMax() const { return OffsetMin() + _sizeDelta; }
  void SetOffsetMin(Vector2 offset);
  void SetOffsetMax(Vector2 offset);

  Rect LocalRect() const;  // in the object's own space
  Vector2 Size() const;
  // Sets the full size, whatever the anchors; the pivot stays where it is.
  void SetSize(Vector2 size);
  void WorldCorners(Vector2 corners[4]) const;  // from the lower left, clockwise
  // Screen points are pixels from the lower left; `camera` is that of the canvas, none for overlays. Both are
  // false for a rectangle that is scaled to nothing.
  bool ContainsScreenPoint(Vector2 pixels, const Camera* camera = nullptr) const;
  bool ScreenToLocal(Vector2 pixels, const Camera* camera, Vector2& local) const;

  // For the UI's own classes.
  RectCompanions& Companions() { return _companions; }
  const RectCompanions& Companions() const { return _companions; }
  // The component's RectTransform, which is added if its object has none.
  static RectTransform* Of(const Component* component);
  void Refresh();  // its place and size must be worked out anew
  // The object's scale, without the factor by which a root canvas fits the screen.
  Vector3 OwnScale() const { return _ownScale.value_or(Owner()->LocalScale()); }
  // Changes when an object joins or leaves a canvas, or changes its order there.
  static uint32_t HierarchyVersion() { return _hierarchyVersion; }
  static void NoteHierarchyChange() { ++_hierarchyVersion; }
  // Calls OnRectChanged of everything whose rectangle got another size since the last call.
  static void TellResized();

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  friend class SceneObject;
  void Place() const;  // from the parent's rectangle to the object's local position
  void OnMoved();      // it joined or left a parent, or changed its order there
  bool PlaceRootCanvas() const;
  void RestoreScale() const;
  void TellSize();
  void TellParent() const;

  Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
  Vector2 _anchoredPosition, _sizeDelta{100, 100};
  mutable Vector2 _size;
  Vector2 _toldSize{-1, -1};
  bool _mayHaveResized = false;
  mutable std::optional<Vector3> _ownScale;  // set while a root canvas is scaled to the screen
  RectCompanions _companions;
  inline static uint32_t _hierarchyVersion = 1;
};

// Between world points and pixels of the screen. Without a camera both are the same.
Vector2 WorldToScreen(const Camera* camera, Vector3 world);
Vector3 ScreenToWorld(const Camera* camera, Vector2 pixels);

}  // namespace engine
