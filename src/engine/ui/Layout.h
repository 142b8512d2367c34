#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

struct Padding {
  float Left = 0, Right = 0, Top = 0, Bottom = 0;
  DESCRIBED(Padding)
};

// Base of what places its active children. It runs at most once a frame, and only after a change.
class LayoutGroup : public Component {
  COMPONENT(LayoutGroup)
public:
  AnchorCorner ChildAlignment() const { return _childAlignment; }
  void SetChildAlignment(AnchorCorner alignment);
  void SetDirty();
  virtual void Arrange() = 0;

  // For the application: arranges what is dirty, inner groups first.
  static void ArrangeDirty();
  static void ArrangeNow(SceneObject* top);  // where a caller needs the result at once

protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnRectChanged() override;
  std::vector<RectTransform*> ActiveChildren() const;

  Padding _padding;
  AnchorCorner _childAlignment = AnchorCorner::UpperLeft;
  bool _fitWidth = false, _fitHeight = false;  // takes the size that its children need
};

// In a row or a column.
class StackLayout : public LayoutGroup {
  COMPONENT(StackLayout)
public:
  void Arrange() override;

private:
  bool _vertical = true;
  float _spacing = 0;
  bool _stretchAcross = false;  // children take the full size across
  bool _stretchAlong = false;   // and share the rest of the size along
  bool _reversed = false;
};

// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
  COMPONENT(GridLayout)
public:
  void Arrange() override;

private:
  Vector2 _cellSize{100, 100}, _spacing;
  int _columns = 0;  // 0: as many as fit
};

// Keeps a label's, or any other element's, rectangle as large as its content, plus a padding.
class FitContent : public Component {
  COMPONENT(FitContent)
protected:
  void OnLateUpdate() override;

private:
  bool _width = true, _height = true;
  Vector2 _padding, _minSize;
  float _maxWidth = 0;
};

// Is left out by layout groups.
class IgnoreLayout : public Component {
  COMPONENT(IgnoreLayout)
};

}  // namespace engine
