#pragma once

namespace TD {

struct Define {
  // Configured speeds times this are world units a second.
  static constexpr float GlobalSpeedScale = 0.05f;
};

}  // namespace TD
