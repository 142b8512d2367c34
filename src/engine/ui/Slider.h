#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Slider : public Selectable, public PressListener, public DragListener {
  COMPONENT(Slider)
public:
  engine::Event<float> OnChanged;

  float Value() const { return _value; }
  // Clamped to the limits and rounded if it has whole numbers only.
  void SetValue(float value, bool notify = true);
  void SetLimits(float min, float max, bool wholeNumbers);
  float Min() const { return _min; }
  float Max() const { return _max; }
  bool WholeNumbers() const { return _wholeNumbers; }
  float Part() const;  // 0 to 1
  RectTransform* FillRect() const { return _fillRect; }

  void OnPointerDown(const PointerEvent& event) override { Follow(event); }
  void OnPointerUp(const PointerEvent&) override {}
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override { Follow(event); }
  void OnEndDrag(const PointerEvent&) override {}

protected:
  void OnEnable() override;

private:
  void Follow(const PointerEvent& event);
  void ShowValue();

  // Both lie in a rectangle of their own, whose width is the way that they go. A fill whose image is of the
  // filled type is filled, another one is stretched.
  Ref<RectTransform> _fillRect, _handleRect;
  float _min = 0, _max = 1, _value = 0;
  bool _wholeNumbers = false;
};

}  // namespace engine
