#include "engine/data/Json.h"

#include "engine/data/JsonValue.h"

namespace engine {

std::string ToJson(const Type& type, const void* value, bool pretty) {
  // Texts that are no valid UTF-8 are mended, so that what is written can always be read.
  return WriteJson(type, value).dump(pretty ? 2 : -1, ' ', false, JsonValue::error_handler_t::replace);
}

bool FromJson(const Type& type, void* value, std::string_view text, std::string& error) {
  JsonValue json;
  if (!ParseJson(text, json, error)) return false;
  bool fits = true;
  JsonReader reader;
  reader.Complain = [&](const std::string& path, const std::string& reason) {
    if (fits) error = path.empty() ? reason : path + ": " + reason;
    fits = false;
  };
  reader.Read(type, value, json);
  return fits;
}

}  // namespace engine
