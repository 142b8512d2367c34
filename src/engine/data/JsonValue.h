#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

// For sources that walk JSON themselves, such as the readers of scenes and rigs; no header includes this.
namespace engine {

// Comments are allowed. False, with the line and the reason, for anything else that is no JSON, and for
// texts nested deeper than 100 levels.
bool ParseJson(std::string_view text, nlohmann::json& parsed, std::string& error);

// One described value. Besides their objects, records may be written as a list of their fields' values in
// order, [x, y], or in their short form as text, "#FFC637".
bool ReadJson(const Type& type, void* value, const nlohmann::json& from, std::string& error);
nlohmann::ordered_json WriteJson(const Type& type, const void* value);

}  // namespace engine
