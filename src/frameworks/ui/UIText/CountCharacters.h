#pragma once

#include <string_view>

namespace Orvo::UI {

// In 16-bit units, as text speeds and indexes are meant.
inline int CountCharacters(std::string_view text) {
  int count = 0;
  for (unsigned char byte : text) {
    if ((byte & 0xC0) != 0x80) count += byte < 0xF0 ? 1 : 2;
  }
  return count;
}

}  // namespace Orvo::UI
