#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

struct Padding {
  float Left = 0, Right = 0, Top = 0, Bottom = 0;
  DESCRIBED(Padding)
};

// Base of components that set the sizes and places of rectangles. They work only after a change, once a
// frame, and on canvases that are drawn.
class Arranger : public Component {
  COMPONENT(Arranger)
public:
  void SetDirty();
  virtual void Arrange() = 0;

  // For the application: arranges what is dirty, inner ones first.
  static void ArrangeDirty();
  static void ArrangeNow(SceneObject* top);  // where a caller needs the result at once

protected:
  void OnEnable() override { SetDirty(); }
  void OnRectChanged() override;

private:
  static void ArrangeAll(SceneObject* top);

  bool _dirty = false;
  Vector2 _arrangedSize;
};

// Base of layouts that place their active children, which get anchored to the upper left corner.
class LayoutGroup : public Arranger {
  COMPONENT(LayoutGroup)
public:
  AnchorCorner ChildAlignment() const { return _childAlignment; }
  void SetChildAlignment(AnchorCorner alignment);

protected:
  void OnWake() override;
  void OnDestroy() override;
  std::vector<RectTransform*> ActiveChildren() const;
  // Resizes the group to the content plus padding, where it is set to fit. Returns the space that children
  // have.
  Vector2 FitTo(Vector2 content);
  // `place`: from the group's upper left corner, padding not counted.
  void PlaceChild(RectTransform* child, Vector2 place) const;

  Padding _padding;
  AnchorCorner _childAlignment = AnchorCorner::UpperLeft;
  bool _fitWidth = false, _fitHeight = false;  // takes the size that its children need
};

// Places children in a row or a column.
class StackLayout : public LayoutGroup {
  COMPONENT(StackLayout)
public:
  void Arrange() override;

private:
  bool _vertical = true;
  float _spacing = 0;
  bool _stretchAcross = false;  // children fill the whole height of a row, or width of a column
  bool _stretchAlong = false;   // children share the length of the row or column equally
  bool _reversed = false;
};

// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
  COMPONENT(GridLayout)
public:
  void SetCellSize(Vector2 size);
  void Arrange() override;

private:
  Vector2 _cellSize{100, 100}, _spacing;
  int _columns = 0;  // 0: as many as fit
};

// Keeps its rectangle as large as its content plus padding. The content is its own text, else a child's text,
// else its children.
class FitContent : public Arranger {
  COMPONENT(FitContent)
public:
  void Arrange() override;

protected:
  void OnWake() override;
  void OnDestroy() override;

private:
  Vector2 ContentSize(float maxWidth) const;

  bool _width = true, _height = true;
  Vector2 _padding, _minSize;  // the padding of both sides together
  float _maxWidth = 0;         // where a text breaks; 0: nowhere
};

// An object that layout groups leave where it is.
class IgnoreLayout : public Component {
  COMPONENT(IgnoreLayout)
};

}  // namespace engine
