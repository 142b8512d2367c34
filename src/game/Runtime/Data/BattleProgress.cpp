/*
 * Joins the three numbers with dashes, without padding or range checks.
 */
#include "game/Runtime/Data/BattleProgress.h"

#include <fmt/format.h>

namespace Quillora {

std::string BattleProgress::ToString() const {
  return fmt::format("{}-{}-{}", Chapter, Stage, Wave);
}

}  // namespace Quillora
