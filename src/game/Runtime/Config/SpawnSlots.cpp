/*
 * Splits a text into slot numbers and lists them without duplicates, in the order of first
 * mention.
 */
#include "game/Runtime/Config/SpawnSlots.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

std::vector<int> ParseSpawnSlots(std::string_view text, int lastSlot) {
  constexpr std::string_view SPAWN_SLOT_SEPARATORS = ";,| ";
  std::vector<int> slots;
  while (!text.empty()) {
    size_t end = std::min(text.find_first_of(SPAWN_SLOT_SEPARATORS), text.size());
    std::optional<int> slot = engine::ParseInt(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    if (!slot) continue;
    // lastSlot must be at least 1, as clamp needs ordered bounds. Clamping before the duplicate
    // check makes "5;9" a single 5 when lastSlot is 5.
    slot = std::clamp(*slot, 1, lastSlot);
    if (std::find(slots.begin(), slots.end(), *slot) == slots.end()) slots.push_back(*slot);
  }
  return slots;
}

}  // namespace Quillora
