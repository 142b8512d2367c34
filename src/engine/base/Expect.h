#pragma once

#include <source_location>

namespace engine {

void LogUnexpected(const std::source_location& at);

// For what can only be missing or wrong by a mistake of ours: says where that happened, as an error, and the
// game plays on. What may well be missing is asked for with a plain `if`.
//
//   if (!Expect(_wallet && _tables)) return;
//   const auto* row = _tables->Find(id);
//   if (!row) return;  // many spells have none
inline bool Expect(bool holds, std::source_location at = std::source_location::current()) {
  if (!holds) LogUnexpected(at);
  return holds;
}

}  // namespace engine
