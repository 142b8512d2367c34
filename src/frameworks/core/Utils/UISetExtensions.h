#pragma once

#include "engine/ui/Dropdown.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

namespace Orvo {

// Changes controls without telling their listeners, unless asked to.
namespace UISetExtensions {

inline void Set(engine::Toggle* toggle, bool value, bool sendCallback = false) {
  toggle->SetOn(value, sendCallback);
}
inline void Set(engine::Slider* slider, float value, bool sendCallback = false) {
  slider->SetValue(value, sendCallback);
}
inline void Set(engine::Dropdown* dropdown, int value) {
  dropdown->SetValue(value, false);
  dropdown->RefreshCaption();
}

}  // namespace UISetExtensions

}  // namespace Orvo
