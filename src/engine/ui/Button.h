#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Button : public Selectable, public ClickListener, public PressListener {
  COMPONENT(Button)
public:
  SceneEvent OnClick;

  void OnPointerClick(const PointerEvent& event) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
};

}  // namespace engine
