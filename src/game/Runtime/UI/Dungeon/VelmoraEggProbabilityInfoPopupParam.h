#pragma once

#include <string>

namespace Quillora::UI {

// For "EggProbabilityInfo": which eggs a dungeon's bosses leave behind.
struct VelmoraEggProbabilityInfoPopupParam {
  std::string ModeId;
};

}  // namespace Quillora::UI
