#pragma once

#include <string>
#include <string_view>

#include "engine/inner/JsonValue.h"

// Scene and template data before it becomes objects.

namespace engine {

// Empty, or false, if there is no such member.
std::string TextOf(const JsonValue& json, const char* key);
bool IsTrue(const JsonValue& json, const char* key);

// What the template files say under this name, and in which file; none if nothing does.
const JsonValue* FindTemplateData(std::string_view name, std::string& place);

// An object's data with those of the templates that it is built from; `place` is its file, for messages.
JsonValue ExpandTemplates(JsonValue json, const std::string& place, int depth = 0);

}  // namespace engine
