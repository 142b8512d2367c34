#pragma once

#include "engine/ui/Canvas.h"

namespace Orvo::UI {

// Where an element belongs and how it looks when nothing moves it, and the way back there. Screens store
// these values or capture them.
class UIRestValues {
public:
  engine::Vector3 StartPosition;  // anchored
  engine::Vector3 StartRotation;
  engine::Vector3 StartScale{1, 1, 1};
  float StartAlpha = 1;

  virtual ~UIRestValues() = default;

  // Restores all, and lets the element be touched again.
  virtual void ResetToStartValues();
  virtual void ResetPosition();
  virtual void ResetRotation();
  virtual void ResetScale();
  virtual void ResetAlpha();

  // Takes what the element shows now.
  virtual void UpdateStartValues();
  virtual void UpdateStartPosition();
  virtual void UpdateStartRotation();
  virtual void UpdateStartScale();
  virtual void UpdateStartAlpha();

protected:
  virtual engine::RectTransform* RestingRect() const = 0;
  DESCRIBED(UIRestValues)
};

}  // namespace Orvo::UI
