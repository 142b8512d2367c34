#include "engine/data/Json.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/data/JsonValue.h"

namespace engine {

namespace {

using nlohmann::json;
using nlohmann::ordered_json;

constexpr int DeepestLevel = 100;

// JSON has no numbers for these, so they are written as texts.
constexpr std::string_view NotANumber = "NaN", Infinity = "Infinity", MinusInfinity = "-Infinity";

ordered_json WriteNumber(double number) {
  if (std::isnan(number)) return NotANumber;
  if (std::isinf(number)) return number > 0 ? Infinity : MinusInfinity;
  return number;
}

// The double that prints as short as the float itself would, wherever that reads back as the same float.
double Widened(float number) {
  char digits[32];
  double wide = number;
  auto end = std::to_chars(digits, digits + sizeof digits, number).ptr;
  std::from_chars(digits, end, wide);
  return static_cast<float>(wide) == number ? wide : number;
}

std::string KeyText(const Type& type, const void* key) {
  switch (type.What) {
    case Kind::Text:
      return *static_cast<const std::string*>(key);
    case Kind::Enum: {
      int64_t number = type.GetEnum(key);
      std::string_view name = type.EnumName(number);
      return name.empty() ? std::to_string(number) : std::string(name);
    }
    default:
      return WriteJson(type, key).dump();
  }
}

bool Read(const Type& type, void* value, const json& from, std::string& error);

// Reasons are built from the inside out: ".Items", "[3]", ".Count" and ": expected a number, not true".
bool Expected(std::string_view what, const json& found, std::string& error) {
  std::string shown = found.dump(-1, ' ', false, json::error_handler_t::replace);
  if (shown.size() > 40) shown = shown.substr(0, 37) + "...";
  error = fmt::format(": expected {}, not {}", what, shown);
  return false;
}
bool Within(std::string_view place, std::string& error) {
  error.insert(0, place);
  return false;
}
bool WithinField(const Field& field, std::string& error) {
  return Within(fmt::format(".{}", field.Name), error);
}

template <class Int>
bool ReadWhole(void* value, const json& from, std::string& error) {
  constexpr auto lowest = std::numeric_limits<Int>::min(), highest = std::numeric_limits<Int>::max();
  Int& number = *static_cast<Int*>(value);
  if (from.is_number_unsigned()) {
    auto read = from.get<uint64_t>();
    if (read > static_cast<uint64_t>(highest)) return Expected("a smaller number", from, error);
    number = static_cast<Int>(read);
  } else if (from.is_number_integer()) {
    auto read = from.get<int64_t>();
    if (read < static_cast<int64_t>(lowest)) return Expected("a larger number", from, error);
    number = static_cast<Int>(read);
  } else {
    auto read = from.is_number_float() ? from.get<double>() : 0.5;
    if (read != std::floor(read) || std::abs(read) > 9e15 || read < static_cast<double>(lowest) ||
        read > static_cast<double>(highest)) {
      return Expected("a whole number", from, error);
    }
    number = static_cast<Int>(read);
  }
  return true;
}

template <class Real>
bool ReadReal(void* value, const json& from, std::string& error) {
  Real& number = *static_cast<Real*>(value);
  if (from.is_number()) {
    auto read = from.get<double>();
    if (std::abs(read) > static_cast<double>(std::numeric_limits<Real>::max())) {
      return Expected("a smaller number", from, error);
    }
    number = static_cast<Real>(read);
  } else if (from == NotANumber) {
    number = std::numeric_limits<Real>::quiet_NaN();
  } else if (from == Infinity || from == MinusInfinity) {
    number =
        from == Infinity ? std::numeric_limits<Real>::infinity() : -std::numeric_limits<Real>::infinity();
  } else {
    return Expected("a number", from, error);
  }
  return true;
}

bool ReadEnum(const Type& type, void* value, const json& from, std::string& error) {
  int64_t number = 0;
  if (from.is_string()) {
    const auto& text = from.get_ref<const std::string&>();
    if (const Enumerator* found = type.FindEnumerator(text, true)) {
      number = found->Value;
    } else {
      const char* end = text.data() + text.size();
      auto read = std::from_chars(text.data(), end, number);
      if (read.ec != std::errc() || read.ptr != end) {
        return Expected(fmt::format("a member of {}", type.ShortName()), from, error);
      }
    }
  } else if (!ReadWhole<int64_t>(&number, from, error)) {
    return Expected(fmt::format("a member of {}", type.ShortName()), from, error);
  }
  type.SetEnum(value, number);
  return true;
}

bool ReadRecord(const Type& type, void* value, const json& from, std::string& error) {
  if (from.is_string() && type.FromText) {
    return type.FromText(value, from.get_ref<const std::string&>()) ||
           Expected(type.ShortName(), from, error);
  }
  if (from.is_array()) {
    // A record that only wraps a list is written as that list.
    if (type.Fields.size() == 1 && type.Fields[0].GetType().What == Kind::List) {
      return Read(type.Fields[0].GetType(), type.Fields[0].In(value), from, error);
    }
    if (from.size() > type.Fields.size()) {
      return Expected(fmt::format("at most {} values", type.Fields.size()), from, error);
    }
    for (std::size_t i = 0; i < from.size(); ++i) {
      const Field& field = type.Fields[i];
      if (!Read(field.GetType(), field.In(value), from[i], error)) return WithinField(field, error);
    }
    return true;
  }
  if (!from.is_object()) return Expected("an object", from, error);
  for (const Field& field : type.Fields) {
    auto member = from.find(field.Name);
    if (member == from.end()) continue;
    if (!Read(field.GetType(), field.In(value), *member, error)) return WithinField(field, error);
  }
  return true;
}

bool ReadList(const Type& type, void* list, const json& from, std::string& error) {
  if (!from.is_array()) return Expected("a list", from, error);
  type.Clear(list);
  for (std::size_t i = 0; i < from.size(); ++i) {
    if (!Read(*type.Element, type.Append(list), from[i], error)) {
      return Within(fmt::format("[{}]", i), error);
    }
  }
  return true;
}

bool ReadMap(const Type& type, void* map, const json& from, std::string& error) {
  if (!from.is_object()) return Expected("an object", from, error);
  type.Clear(map);
  auto storage = std::make_unique<std::byte[]>(type.Key->Size);  // aligned for any type
  for (const auto& [name, member] : from.items()) {
    void* key = storage.get();
    type.Key->Construct(key);
    std::unique_ptr<void, void (*)(void*)> guard(key, type.Key->Destruct);
    bool isText = type.Key->What == Kind::Text || type.Key->What == Kind::Enum;
    json keyValue = isText ? json(name) : json::parse(name, nullptr, false);
    if (keyValue.is_discarded()) return Expected("a number as key", json(name), error);
    if (!Read(*type.Key, key, keyValue, error)) return false;
    if (!Read(*type.Element, type.AppendKey(map, key), member, error))
      return Within(fmt::format("[\"{}\"]", name), error);
  }
  return true;
}

bool Read(const Type& type, void* value, const json& from, std::string& error) {
  if (from.is_null()) {
    // Nothing there: containers and texts are empty then, anything else keeps what it was.
    if (type.Clear) type.Clear(value);
    if (type.What == Kind::Text) static_cast<std::string*>(value)->clear();
    if (type.What == Kind::Asset) type.SetAssetByName(value, {});
    return true;
  }
  switch (type.What) {
    case Kind::Bool:
      if (!from.is_boolean()) return Expected("true or false", from, error);
      *static_cast<bool*>(value) = from.get<bool>();
      return true;
    case Kind::Int32:
      return ReadWhole<int32_t>(value, from, error);
    case Kind::UInt32:
      return ReadWhole<uint32_t>(value, from, error);
    case Kind::Int64:
      return ReadWhole<int64_t>(value, from, error);
    case Kind::Float:
      return ReadReal<float>(value, from, error);
    case Kind::Double:
      return ReadReal<double>(value, from, error);
    case Kind::Text:
      if (!from.is_string()) return Expected("a text", from, error);
      *static_cast<std::string*>(value) = from.get_ref<const std::string&>();
      return true;
    case Kind::Enum:
      return ReadEnum(type, value, from, error);
    case Kind::Record:
      return ReadRecord(type, value, from, error);
    case Kind::List:
      return ReadList(type, value, from, error);
    case Kind::Map:
      return ReadMap(type, value, from, error);
    case Kind::Optional:
      type.Clear(value);
      return Read(*type.Element, type.Append(value), from, error);
    case Kind::Asset:
      if (!from.is_string()) return Expected("a name", from, error);
      if (!type.SetAssetByName(value, from.get_ref<const std::string&>())) {
        return Expected(fmt::format("a known {}", type.ShortName()), from, error);
      }
      return true;
    case Kind::Reference:
    case Kind::Event:
      return true;
  }
  return false;
}

}  // namespace

ordered_json WriteJson(const Type& type, const void* value) {
  switch (type.What) {
    case Kind::Bool:
      return *static_cast<const bool*>(value);
    case Kind::Int32:
      return *static_cast<const int32_t*>(value);
    case Kind::UInt32:
      return *static_cast<const uint32_t*>(value);
    case Kind::Int64:
      return *static_cast<const int64_t*>(value);
    case Kind::Float: {
      float number = *static_cast<const float*>(value);
      return WriteNumber(std::isfinite(number) ? Widened(number) : number);
    }
    case Kind::Double:
      return WriteNumber(*static_cast<const double*>(value));
    case Kind::Text:
      return *static_cast<const std::string*>(value);
    case Kind::Enum: {
      int64_t number = type.GetEnum(value);
      std::string_view name = type.EnumName(number);
      return name.empty() ? ordered_json(number) : ordered_json(name);
    }
    case Kind::Record: {
      ordered_json object = ordered_json::object();
      for (const Field& field : type.Fields) {
        const Type& fieldType = field.GetType();
        if (fieldType.What == Kind::Reference || fieldType.What == Kind::Event) continue;
        object[std::string(field.Name)] = WriteJson(fieldType, field.In(value));
      }
      return object;
    }
    case Kind::List: {
      ordered_json list = ordered_json::array();
      std::size_t count = type.Count(value);
      for (std::size_t i = 0; i < count; ++i) {
        list.push_back(WriteJson(*type.Element, type.At(const_cast<void*>(value), i)));
      }
      return list;
    }
    case Kind::Map: {
      ordered_json object = ordered_json::object();
      std::size_t count = type.Count(value);
      for (std::size_t i = 0; i < count; ++i) {
        object[KeyText(*type.Key, type.KeyAt(value, i))] =
            WriteJson(*type.Element, type.At(const_cast<void*>(value), i));
      }
      return object;
    }
    case Kind::Optional:
      if (type.Count(value) == 0) return nullptr;
      return WriteJson(*type.Element, type.At(const_cast<void*>(value), 0));
    case Kind::Asset:
      return type.GetAssetName(value);
    case Kind::Reference:
    case Kind::Event:
      return nullptr;
  }
  return nullptr;
}

bool ReadJson(const Type& type, void* value, const json& from, std::string& error) {
  if (Read(type, value, from, error)) return true;
  error.erase(0, error.starts_with('.') ? 1 : error.starts_with(": ") ? 2 : 0);
  return false;
}

bool ParseJson(std::string_view text, json& parsed, std::string& error) {
  struct TooDeep {};
  try {
    parsed = json::parse(
        text,
        [](int depth, json::parse_event_t event, json&) {
          bool begins =
              event == json::parse_event_t::object_start || event == json::parse_event_t::array_start;
          if (begins && depth >= DeepestLevel) throw TooDeep();
          return true;
        },
        true, true);
    return true;
  } catch (const TooDeep&) {
    error = fmt::format("nested deeper than {} levels", DeepestLevel);
  } catch (const json::exception& exception) {
    // "[json.exception.parse_error.101] parse error at line 1, column 5: syntax error ..."
    std::string_view reason = exception.what();
    reason.remove_prefix(std::min(reason.find("] "), reason.size() - 2) + 2);
    error = reason;
  }
  parsed = nullptr;
  return false;
}

std::string ToJson(const Type& type, const void* value, bool pretty) {
  return WriteJson(type, value).dump(pretty ? 2 : -1, ' ', false, ordered_json::error_handler_t::replace);
}

bool FromJson(const Type& type, void* value, std::string_view text, std::string& error) {
  json parsed;
  return ParseJson(text, parsed, error) && ReadJson(type, value, parsed, error);
}

}  // namespace engine
