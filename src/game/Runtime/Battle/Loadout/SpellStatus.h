#pragma once

namespace Quillora {

// Where an equipped spell stands in its cycle.
struct SpellStatus {
  bool IsActive = false;  // casting or in effect, else cooling down
  float RemainSeconds = 0;
  float TotalSeconds = 0;
};

}  // namespace Quillora
