#pragma once

#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

namespace engine {

// Described values as JSON and back. Members that the type doesn't have are ignored, absent ones keep what
// they were; numbers survive exactly. Texts nested deeper than 100 levels are refused.
std::string ToJson(const Type& type, const void* value, bool pretty = false);
// False, with a reason, if the text is no JSON or a member has the wrong kind. Members before that one are
// set already.
bool FromJson(const Type& type, void* value, std::string_view text, std::string& error);

template <class T>
std::string ToJson(const T& value, bool pretty = false) {
  return ToJson(TypeOf<T>(), &value, pretty);
}
template <class T>
bool FromJson(T& value, std::string_view text, std::string& error) {
  return FromJson(TypeOf<T>(), &value, text, error);
}

}  // namespace engine
