#pragma once

#include "engine/describe/Describe.h"

namespace TD {

// Adds each number of `from` to the same one in `to`, `sign` times: for records of bonuses.
void AddFields(const engine::Type& type, void* to, const void* from, int sign);

template <class Record>
void AddFields(Record& to, const Record& from, int sign = 1) {
  AddFields(engine::TypeOf<Record>(), &to, &from, sign);
}

}  // namespace TD
