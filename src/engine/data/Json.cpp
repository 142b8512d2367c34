/*
 * Turns described values into JSON and back, led by their Type. Compact text comes from
 * JsonWriter, which walks the value recursively and appends to a single string; indented text
 * takes the slower way through a whole document. Reading parses everything first and only then
 * lets JsonReader fill the value, so broken JSON leaves it untouched. ReadArgument uses the same
 * path for a bare word or number.
 */
#include "engine/data/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/inner/JsonValue.h"

namespace engine {

namespace {

// Writes described values straight into a text: the game saves several times a second.
class JsonWriter {
public:
  std::string Text;

  // Calls itself for fields, elements and members. Each kind appends at least one character, which
  // KeyText relies on, and the commas are left to whoever writes the surrounding list or object.
  void Write(const Type& type, const void* value) {
    void* writable = const_cast<void*>(value);  // At() serves both ways
    switch (type.What) {
      case Kind::Bool:
        Text += *static_cast<const bool*>(value) ? "true" : "false";
        break;
      case Kind::Int32:
        WriteNumber(*static_cast<const int32_t*>(value));
        break;
      case Kind::UInt32:
        WriteNumber(*static_cast<const uint32_t*>(value));
        break;
      case Kind::Int64:
        WriteNumber(*static_cast<const int64_t*>(value));
        break;
      case Kind::Float:
        WriteFloat(*static_cast<const float*>(value));
        break;
      case Kind::Double:
        WriteReal(*static_cast<const double*>(value));
        break;
      case Kind::Text:
        WriteText(*static_cast<const std::string*>(value));
        break;
      case Kind::Enum: {
        std::string_view name = type.EnumName(type.GetEnum(value));
        // A value without a name is written as its number, so it isn't lost.
        if (name.empty()) {
          WriteNumber(type.GetEnum(value));
        } else {
          WriteText(name);
        }
        break;
      }
      case Kind::Record:
        // The short form goes before the fields: such a record becomes one text instead of an
        // object.
        if (type.ToText) {
          WriteText(type.ToText(value));
          break;
        }
        Begin('{');
        for (const Field& field : type.Fields) {
          WriteKey(field.Name);
          Write(field.GetType(), field.In(value));
        }
        End('}');
        break;
      case Kind::List:
        Begin('[');
        for (size_t i = 0, count = type.Count(value); i < count; ++i) {
          Part();
          Write(*type.Element, type.At(writable, i));
        }
        End(']');
        break;
      case Kind::Map:
        Begin('{');
        type.ForEach(value, [&](const void* key, void* member) {
          WriteKey(KeyText(*type.Key, key));
          Write(*type.Element, member);
        });
        End('}');
        break;
      case Kind::Optional:
        if (type.Count(value)) {
          Write(*type.Element, type.At(writable, 0));
        } else {
          Text += "null";
        }
        break;
      case Kind::Asset:
        WriteText(type.GetAssetName(value));
        break;
      case Kind::Reference: {  // for developers: no document has any
        const Object* object = type.GetObject(value);
        if (object) {
          WriteText(object->Path());
        } else {
          Text += "null";
        }
        break;
      }
      case Kind::Event:
        // The key is already written, so something has to follow it for the JSON to stay valid.
        Text += "null";
        break;
    }
  }

private:
  void Begin(char bracket) {
    Text += bracket;
    _isFirst = true;
  }
  // Goes before each element or key. In [[1],[2]] the outer 1st part writes no comma, the inner
  // bracket starts afresh, and its end clears the flag, so the 2nd part writes one.
  void Part() {
    if (!_isFirst) Text += ',';
    _isFirst = false;
  }
  void End(char bracket) {
    Text += bracket;
    // What has just ended is itself a part of what surrounds it. Without this, [[],[]] would lose
    // its comma, since an empty list never calls Part.
    _isFirst = false;
  }

  void WriteKey(std::string_view key) {
    Part();
    WriteText(key);
    Text += ':';
  }

  void WriteText(std::string_view text) {
    // Most texts need no escaping and skip the detour through a JsonValue. Bytes from 128 on fail
    // one of the two bounds, whether char is signed or not, and so take the careful way.
    bool isPlain = std::all_of(text.begin(), text.end(),
                               [](char c) { return c >= ' ' && c < 127 && c != '"' && c != '\\'; });
    if (isPlain) {
      Text.append(1, '"').append(text).append(1, '"');
    } else {
      // What is no valid UTF-8 is mended, so that what is written can always be read.
      Text += JsonValue(text).dump(-1, ' ', false, JsonValue::error_handler_t::replace);
    }
  }

  template <class Number>
  void WriteNumber(Number number) {
    // Enough for the longest results: 20 characters for an int64_t, 24 for a double in its
    // shortest exact form.
    char digits[32];
    Text.append(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
  }

  void WriteReal(double number) {
    if (std::isfinite(number)) return WriteNumber(number);
    // JSON has no such numbers, so they are written as texts.
    Text += std::isnan(number) ? "\"NaN\"" : number > 0 ? "\"Infinity\"" : "\"-Infinity\"";
  }

  // As short as the float prints itself, unless that would read back as another one.
  void WriteFloat(float number) {
    char digits[32];
    auto [end, error] = std::to_chars(digits, digits + sizeof digits, number);
    double read = 0;
    ReadNumber(digits, end, read);
    // 0.1f prints as 0.1, which reads back as the same float, so 0.1 is written and not
    // 0.10000000149011612. NaN equals nothing and goes on as itself.
    WriteReal(static_cast<float>(read) == number ? read : number);
  }

  // Keys in JSON are texts, and WriteKey adds the quotes. So a text is passed on raw, an enum's
  // "Fire" loses the quotes it was written with, and the number 7 stays 7.
  static std::string KeyText(const Type& type, const void* key) {
    if (type.What == Kind::Text) return *static_cast<const std::string*>(key);
    JsonWriter writer;
    writer.Write(type, key);
    if (writer.Text.front() == '"') return writer.Text.substr(1, writer.Text.size() - 2);
    return writer.Text;
  }

  // One flag serves all depths, because Begin and End set it anew at every bracket.
  bool _isFirst = true;
};

}  // namespace

std::string ToJson(const Type& type, const void* value, bool pretty) {
  if (pretty) return WriteJson(type, value).dump(2);
  JsonWriter writer;
  writer.Write(type, value);
  return writer.Text;
}

bool FromJson(const Type& type, void* value, std::string_view text, std::string& error) {
  JsonValue json;
  if (!ParseJson(text, json, error)) return false;
  bool fits = true;
  JsonReader reader;
  reader.Complain = [&](const std::string& path, const std::string& reason) {
    // Only the first complaint is kept, later ones don't replace it. The path is left out where
    // the value itself is wrong and not a member.
    if (fits) error = path.empty() ? reason : path + ": " + reason;
    fits = false;
  };
  reader.Read(type, value, json);
  return fits;
}

void ReadArgument(const Type& type, void* value, std::string_view text) {
  // These kinds are texts in JSON, so the bare word Craft has to be quoted and escaped first. A
  // number such as 12, or a list, is JSON as it stands.
  const bool isWord =
      type.What == Kind::Text || type.What == Kind::Enum || type.What == Kind::Asset || type.FromText;
  std::string error;
  if (FromJson(type, value, isWord ? ToJson(std::string(text)) : std::string(text), error)) return;
  // The value may be partly set by now, so a caller that catches this shouldn't go on using it.
  throw std::invalid_argument(fmt::format("\"{}\": {}", text, error));
}

}  // namespace engine
