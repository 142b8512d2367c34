#pragma once

#include <string>

#include "engine/ui/Pointer.h"

namespace Quillora::UI {

// Plays a sound when its element is tapped.
class UIButtonSfx : public engine::Component, public engine::ClickListener {
  COMPONENT(UIButtonSfx)
public:
  void OnPointerClick(const engine::PointerEvent& event) override;

private:
  std::string _sfxName;
};

}  // namespace Quillora::UI
