/*
 * Joins an id and a detail or star into one key: "Archer" and 3 give "Archer_3".
 */
#include "hexgame/Config/IdStarTable.h"

#include <fmt/format.h>

namespace Tarnholm {

std::string MakeKey(std::string_view id, std::string_view detail) {
  return fmt::format("{}_{}", id, detail);
}

std::string MakeKey(std::string_view id, int star) {
  return fmt::format("{}_{}", id, star);
}

}  // namespace Tarnholm
