#pragma once

#include "frameworks/ui/UIAnimation/UIRestValues.h"

namespace Orvo::UI {

// A part of a popup that is switched on and off as a whole: its content, or the cover behind it.
class UIContainer : public UIRestValues {
public:
  static constexpr bool DEFAULT_DISABLE_CANVAS = true;
  static constexpr bool DEFAULT_DISABLE_OBJECT = true;
  static constexpr bool DEFAULT_DISABLE_GRAPHIC_RAYCASTER = true;
  static constexpr bool DEFAULT_ENABLED = true;

  engine::Ref<engine::RectTransform> RectTransform;
  engine::Ref<engine::Canvas> Canvas;  // may be none; it is the raycaster too
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  // What Disable switches off. Without DisableCanvas the raycaster stays on too.
  bool DisableCanvas = DEFAULT_DISABLE_CANVAS;
  bool DisableObject = DEFAULT_DISABLE_OBJECT;
  bool DisableGraphicRaycaster = DEFAULT_DISABLE_GRAPHIC_RAYCASTER;
  bool Enabled = DEFAULT_ENABLED;  // without it Enable does nothing

  virtual void Disable();
  virtual void Enable();
  // Finds the canvas and the group, and captures the rest values.
  virtual void Init();
  // The flags only.
  void Reset();
  void FullScreen(bool resetScaleToOne);

protected:
  engine::RectTransform* RestingRect() const override { return RectTransform; }
  DESCRIBED(UIContainer)
};

}  // namespace Orvo::UI
