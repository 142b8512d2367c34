#pragma once

#include <limits>
#include <string_view>
#include <vector>

namespace Quillora {

// The places where enemies appear, as tables name them: "1;5;9", also with other marks between the numbers.
// Each counts once, kept within 1 and the last one there is. Anything but numbers is left out.
std::vector<int> ParseSpawnSlots(std::string_view text, int lastSlot = std::numeric_limits<int>::max());

}  // namespace Quillora
