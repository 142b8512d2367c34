#pragma once

#include "frameworks/ui/FloatingText/FloatingText.h"

namespace Quillora {

using Orvo::UI::FloatingTextLook;

// What the battle says above its fighters: healed, blocked, cast twice.
class UIFloatingText : public Orvo::UI::FloatingText {
  COMPONENT(UIFloatingText)
};

}  // namespace Quillora
