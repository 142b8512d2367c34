#pragma once

#include "engine/base/Callback.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

namespace engine {

// Moves a content larger than itself under the finger, with momentum and soft ends.
class ScrollView : public Component, public DragListener, public ScrollListener {
  COMPONENT(ScrollView)
public:
  engine::Event<> OnMoved;  // once a frame, whoever moved the content

  RectTransform* Content() const { return _content; }
  RectTransform* Viewport() const;  // its own rectangle if none is set
  bool IsHorizontal() const { return _horizontal; }

  // How far the content has moved from its start (its left and upper edges at those of the viewport).
  Vector2 Offset() const;
  void SetOffset(Vector2 offset);
  Vector2 MaxOffset() const;  // 0 where everything can be seen
  // 0 to 1 from the start (the top, or the left).
  float NormalizedPosition() const;
  void SetNormalizedPosition(float part);
  void StopMoving();
  void SetLocked(bool locked) { _locked = locked; }

  bool OnMayDrag(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;

protected:
  void OnDisable() override;
  void OnLateUpdate() override;

private:
  Vector2 Beyond(Vector2 offset) const;  // by how much this offset lies outside the allowed range
  void Glide(float seconds);

  Ref<RectTransform> _content, _viewport;
  bool _horizontal = false, _vertical = true;

  bool _locked = false, _dragging = false;
  int _dragTouch = 0;
  Vector2 _dragStart, _offsetAtStart;  // the finger's place in the viewport and Offset() at that time
  Vector2 _velocity, _lastOffset;
};

}  // namespace engine
