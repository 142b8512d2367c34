#pragma once

#include <string>

namespace Quillora {

// A place in the campaign, all counted from 1. As text "2-10-3".
struct BattleProgress {
  int Chapter = 0;
  int Stage = 0;
  int Wave = 0;

  std::string ToString() const;
  bool operator==(const BattleProgress&) const = default;
};

}  // namespace Quillora
