#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/describe/Type.h"

namespace engine {

using JsonValue = nlohmann::ordered_json;

// Reads JSON into described values. What is wrong is told to `Complain` with the member's path, and left as
// it was; everything else is read.
class JsonReader {
public:
  std::function<void(const std::string& path, const std::string& reason)> Complain;
  // For references and events, which only scene files have.
  std::function<void(const Type& type, void* value, const JsonValue& json)> Resolve;
  // Scene files may write `_speed` as "Speed", and a misspelt member is a fault there.
  bool ForScenes = false;

  void Read(const Type& type, void* value, const JsonValue& json);
  void ReadField(const Type& type, void* record, std::string_view name, const JsonValue& member);

private:
  void ReadEnum(const Type& type, void* value, const JsonValue& json);
  void ReadRecord(const Type& type, void* value, const JsonValue& json);
  void ReadNumber(const Type& type, void* value, const JsonValue& json);
  void ReadList(const Type& type, void* value, const JsonValue& json);
  void ReadMap(const Type& type, void* value, const JsonValue& json);
  void Wrong(const std::string& reason);
  template <class Action>
  void Within(std::string_view member, Action action);

  std::string _path;
};

JsonValue WriteJson(const Type& type, const void* value);

// With comments allowed; false and a reason, with line and column, if it is no JSON or nested too deeply.
bool ParseJson(std::string_view text, JsonValue& json, std::string& error);

// The field that a scene file means by this key: "Speed" is also `_speed` or `speed`.
const Field* FindSceneField(const Type& type, std::string_view key);

}  // namespace engine
