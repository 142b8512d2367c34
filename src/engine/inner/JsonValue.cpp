/*
 * Turns JSON text into a tree, and the tree into values whose layout a `Type` describes. ParseJson
 * has the library's parser call JsonBuilder, which writes straight into the caller's tree.
 * JsonReader::Read then picks a method by the type's kind, and those methods call Read again for
 * elements and fields. Values are passed as untyped pointers, so each must really point to what
 * its `Type` says. All levels share `_path`, which Within lengthens and cuts back around nested
 * reads. `ForScenes` changes how nulls, unknown members and short forms are treated, so it has to
 * be set before reading starts.
 */
#include "engine/inner/JsonValue.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "engine/base/Text.h"
#include "engine/data/Json.h"

namespace engine {

namespace {

// Read calls itself for nested containers, so a limit on the tree's depth also limits how much
// stack reading it takes.
constexpr size_t DeepestNesting = 100;

// `value` must point to an `Int`. It is written just before returning true, so a refused number
// leaves it alone.
template <class Int>
bool FitInt(const JsonValue& json, void* value) {
  if (json.is_number_unsigned()) {
    auto number = json.get<uint64_t>();
    // Compared as unsigned, because a number above the int64 range would turn negative in a signed
    // comparison. 3000000000 is refused for int32, whose largest is 2147483647, but fits uint32.
    if (number > static_cast<uint64_t>(std::numeric_limits<Int>::max())) return false;
    *static_cast<Int*>(value) = static_cast<Int>(number);
    return true;
  }
  if (json.is_number_integer()) {
    auto number = json.get<int64_t>();
    if (number < static_cast<int64_t>(std::numeric_limits<Int>::min())) return false;
    *static_cast<Int*>(value) = static_cast<Int>(number);
    return true;
  }

  // "3.0" is a whole number too.
  double number = json.get<double>();
  // 3.5 is refused. So is anything beyond 9e15, which is just under 2^53: above that a double
  // can't hold every whole number. NaN and the infinities fail here too, before the cast, which
  // would be undefined for them.
  if (number != std::floor(number) || std::abs(number) > 9e15) return false;
  return FitInt<Int>(JsonValue(static_cast<int64_t>(number)), value);
}

// JSON has no numbers for these.
constexpr std::pair<std::string_view, double> NamedNumbers[] = {
    {"NaN", std::numeric_limits<double>::quiet_NaN()},
    {"Infinity", std::numeric_limits<double>::infinity()},
    {"-Infinity", -std::numeric_limits<double>::infinity()}};

// Names come first, then plain numbers such as "4" or "-1". The number has to take up the whole
// text, so "4x" and an empty text fail.
bool ReadEnumerator(const Type& type, std::string_view text, int64_t& number) {
  if (const Enumerator* found = type.FindEnumerator(text, true)) {
    number = found->Value;
    return true;
  }
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

// "Stun", or for flags "Impact|Stun".
bool SetEnumFromText(const Type& type, void* value, std::string_view text) {
  // Collected here and stored after the last part, so one unknown name leaves the value untouched.
  int64_t all = 0;
  for (bool more = true; more;) {
    size_t bar = text.find('|');
    int64_t number = 0;
    if (!ReadEnumerator(type, text.substr(0, bar), number)) return false;
    all |= number;
    // For "Impact|Stun" the first pass finds the bar at 6, reads "Impact" and removes 7
    // characters. The second finds no bar, reads all of "Stun" and ends the loop.
    more = bar != std::string_view::npos;
    if (more) text.remove_prefix(bar + 1);
  }
  type.SetEnum(value, all);
  return true;
}

// Puts a value together from what the library reads. Left to itself it looks through all earlier members of
// an object for each new one, and saved games have objects with thousands.
class JsonBuilder {
public:
  std::string Error;

  explicit JsonBuilder(JsonValue& root) : _root(root) {}

  bool null() { return Put(nullptr); }
  bool boolean(bool value) { return Put(value); }
  bool number_integer(int64_t value) { return Put(value); }
  bool number_unsigned(uint64_t value) { return Put(value); }
  bool number_float(double value, const std::string&) { return Put(value); }
  bool string(std::string& value) { return Put(std::move(value)); }
  // JSON text has no binary values; they come only from the library's binary formats.
  bool binary(JsonValue::binary_t&) { return false; }
  bool start_object(size_t) { return Open(JsonValue::object()); }
  bool start_array(size_t) { return Open(JsonValue::array()); }
  bool end_object() { return Close(); }
  bool end_array() { return Close(); }
  bool key(std::string& name) {
    auto& members = _open.back()->get_ref<JsonValue::object_t&>();
    // Making room first means that neither way of adding below has to reallocate, which would copy
    // every member with all that is beneath it.
    if (members.size() == members.capacity()) Grow(members);
    // Of two with one name the last one counts. In large objects both stay, and are read in their order.
    if (members.size() < FewMembers) {
      _member = &members[name];
    } else {
      members.emplace_back(std::move(name), nullptr);
      _member = &members.back().second;
    }
    return true;
  }
  bool parse_error(size_t, const std::string&, const std::exception& problem) {
    Error = problem.what();
    return false;
  }

private:
  static constexpr size_t FewMembers = 32;

  // Left to itself an object that grows copies all that is in it.
  static void Grow(JsonValue::object_t& members) {
    // The names are const inside the container and have to be copied, but the values are moved,
    // whatever their size. Room goes 4, 8, 16 and so on, so adding stays cheap on average.
    JsonValue::object_t larger;
    larger.reserve(std::max<size_t>(4, 2 * members.size()));
    for (auto& [name, value] : members) larger.emplace_back(name, std::move(value));
    members = std::move(larger);
  }
  // Returns where the value now lies, so that Open can keep the address. With nothing open that is
  // the root, in a list a new last element, and in an object the member that `key` has just
  // prepared.
  JsonValue* Put(JsonValue value) {
    JsonValue* place = _open.empty() ? &_root : _member;
    if (!_open.empty() && _open.back()->is_array()) {
      _open.back()->push_back(nullptr);
      place = &_open.back()->back();
    }
    *place = std::move(value);
    return place;
  }
  bool Open(JsonValue container) {
    // The kept pointer stays good because a container gets no further elements while one inside it
    // is open. With 100 open, the next one is refused, and returning false makes the parser stop.
    if (_open.size() < DeepestNesting) {
      _open.push_back(Put(std::move(container)));
      return true;
    }
    Error = fmt::format("nested deeper than {} levels", DeepestNesting);
    return false;
  }
  bool Close() {
    // `_member` needn't be restored for the outer object: its next value is preceded by a call of
    // `key`, which sets it anew.
    _open.pop_back();
    return true;
  }

  JsonValue& _root;
  std::vector<JsonValue*> _open;
  JsonValue* _member = nullptr;  // that the next value is for
};

}  // namespace

template <class Action>
void JsonReader::Within(std::string_view member, Action action) {
  // Inside "Waves", "[2]" makes "Waves[2]" and then "Speed" makes "Waves[2].Speed". Cutting back
  // to the old length undoes just this step.
  size_t length = _path.size();
  if (!_path.empty() && member.front() != '[') _path += '.';
  _path += member;
  action();
  _path.resize(length);
}

void JsonReader::Wrong(const std::string& reason) {
  if (Complain) Complain(_path, reason);
}

void JsonReader::Read(const Type& type, void* value, const JsonValue& json) {
  if (json.is_null() && !ForScenes && type.What != Kind::Asset) {
    // A saved document has nothing there: texts and containers are empty then, the rest keeps its default.
    if (type.What == Kind::Text) static_cast<std::string*>(value)->clear();
    if (type.Clear) type.Clear(value);
    return;
  }
  switch (type.What) {
    case Kind::Bool:
      if (!json.is_boolean()) return Wrong("expected true or false");
      *static_cast<bool*>(value) = json.get<bool>();
      return;
    case Kind::Int32:
    case Kind::UInt32:
    case Kind::Int64:
    case Kind::Float:
    case Kind::Double:
      return ReadNumber(type, value, json);
    case Kind::Text:
      if (!json.is_string()) return Wrong("expected a text");
      *static_cast<std::string*>(value) = json.get<std::string>();
      return;
    case Kind::Enum:
      return ReadEnum(type, value, json);
    case Kind::Record:
      return ReadRecord(type, value, json);
    case Kind::List:
      return ReadList(type, value, json);
    case Kind::Map:
      return ReadMap(type, value, json);
    case Kind::Optional:
      if (json.is_null()) return type.Clear(value);
      // A value that is already there is read into, not replaced, so a record's members that the
      // JSON doesn't mention keep what they had.
      return Read(*type.Element, type.Count(value) ? type.At(value, 0) : type.Append(value), json);
    case Kind::Asset:
      // Saved documents get here with null as well, since the check at the top leaves assets out.
      if (json.is_null()) {
        type.SetAssetByName(value, "");
        return;
      }
      if (!json.is_string()) return Wrong("expected the name of a " + type.Name);
      if (!type.SetAssetByName(value, json.get_ref<const std::string&>())) {
        Wrong(fmt::format("there is no {} {}", type.ShortName(), json.dump()));
      }
      return;
    case Kind::Reference:
    case Kind::Event:
      if (Resolve) Resolve(type, value, json);
      return;
  }
}

void JsonReader::ReadEnum(const Type& type, void* value, const JsonValue& json) {
  // A number is taken as it is, without looking for an enumerator of that value. One that isn't
  // whole, such as 2.5, falls through to the complaint.
  if (int64_t number = 0; json.is_number() && FitInt<int64_t>(json, &number)) {
    return type.SetEnum(value, number);
  }
  if (!json.is_string()) return Wrong("expected a name of " + type.Name);

  const auto& name = json.get_ref<const std::string&>();
  if (SetEnumFromText(type, value, name)) return;
  std::vector<std::string_view> names;
  for (const Enumerator& entry : type.Enumerators) names.push_back(entry.Name);
  Wrong(fmt::format("{} has no {}{}", type.Name, json.dump(), DidYouMean(name, names)));
}

// Accepts several forms. The test for a single list field must come before the one for fields in
// order, or a curve with three keys would be refused as having more than one value.
void JsonReader::ReadRecord(const Type& type, void* value, const JsonValue& json) {
  if (json.is_object()) {
    for (const auto& [name, member] : json.items()) ReadField(type, value, name, member);
  } else if (json.is_string() && type.FromText) {
    if (!type.FromText(value, json.get_ref<const std::string&>())) Wrong("can't read " + json.dump());
  } else if (json.is_array() && type.Fields.size() == 1 && type.Fields[0].GetType().What == Kind::List) {
    // Such as a curve's keys.
    Read(type.Fields[0].GetType(), type.Fields[0].In(value), json);
  } else if (json.is_array()) {
    // The fields in their order.
    if (json.size() > type.Fields.size())
      return Wrong(fmt::format("more than {} values", type.Fields.size()));
    // A shorter list is fine: for three fields, [1, 2] sets the first two and leaves the third as
    // it was.
    for (size_t i = 0; i < json.size(); ++i)
      Read(type.Fields[i].GetType(), type.Fields[i].In(value), json[i]);
  } else if (json.is_number() && !type.Fields.empty() && ForScenes) {
    // One number for all, such as a scale.
    for (const Field& field : type.Fields) Read(field.GetType(), field.In(value), json);
  } else {
    Wrong("expected the members of " + type.Name);
  }
}

void JsonReader::ReadNumber(const Type& type, void* value, const JsonValue& json) {
  bool isReal = type.What == Kind::Float || type.What == Kind::Double;
  double real = json.is_number() ? json.get<double>() : 0;
  if (!json.is_number()) {
    // Null if the JSON isn't a text, which the search below checks before comparing.
    auto* name = json.get_ptr<const std::string*>();
    auto named = std::find_if(std::begin(NamedNumbers), std::end(NamedNumbers),
                              [&](const auto& entry) { return name && *name == entry.first; });
    if (!isReal || ForScenes || named == std::end(NamedNumbers))
      return Wrong("expected a number, not " + json.dump());
    real = named->second;
  }

  bool fits = true;
  switch (type.What) {
    case Kind::Int32:
      fits = FitInt<int32_t>(json, value);
      break;
    case Kind::UInt32:
      fits = FitInt<uint32_t>(json, value);
      break;
    case Kind::Int64:
      fits = FitInt<int64_t>(json, value);
      break;
    case Kind::Float:
      // Infinities and NaN pass, as a float has them too. A finite 1e39 is refused, since the
      // largest float is about 3.4e38.
      fits = !std::isfinite(real) || std::abs(real) <= std::numeric_limits<float>::max();
      if (fits) *static_cast<float*>(value) = static_cast<float>(real);
      break;
    default:
      *static_cast<double*>(value) = real;
      break;
  }
  if (!fits) Wrong(fmt::format("{} is not a {}number of this size", json.dump(), isReal ? "" : "whole "));
}

void JsonReader::ReadList(const Type& type, void* value, const JsonValue& json) {
  if (!json.is_array()) return Wrong("expected a list");
  // Cleared only once it is sure that a list follows, so a wrong kind of value doesn't empty it.
  // An element that can't be read still takes its place, and the later ones keep their indices.
  type.Clear(value);
  for (size_t i = 0; i < json.size(); ++i) {
    Within(fmt::format("[{}]", i), [&] { Read(*type.Element, type.Append(value), json[i]); });
  }
}

void JsonReader::ReadMap(const Type& type, void* value, const JsonValue& json) {
  if (!json.is_object()) return Wrong("expected members by name");
  type.Clear(value);
  // Raw memory for one key, in units that suit the strictest standard alignment, rounded up. If a
  // unit has 32 bytes, a key of 40 gets (40 + 31) / 32 = 2 of them.
  std::vector<std::max_align_t> room((type.Key->Size + sizeof(std::max_align_t) - 1) /
                                     sizeof(std::max_align_t));
  void* key = room.data();
  for (const auto& [name, member] : json.items()) {
    // The same memory serves each member in turn, so every pass has to reach the Destruct at its
    // end; leaving the pass early would leak what the key owns.
    type.Key->Construct(key);

    bool known = true;
    if (type.Key->What == Kind::Text) {
      *static_cast<std::string*>(key) = name;
    } else if (type.Key->What == Kind::Enum) {
      known = SetEnumFromText(*type.Key, key, name);
    } else {
      // Member names are always texts in JSON, so a number as key is parsed as a small document of
      // its own: "12" gives 12, while "true" parses but is no number.
      JsonValue number;
      std::string error;
      known = ParseJson(name, number, error) && number.is_number();
      if (known) ReadNumber(*type.Key, key, number);
    }

    if (known) {
      Within(name, [&] { Read(*type.Element, type.AppendKey(value, key), member); });
    } else {
      Wrong(fmt::format("\"{}\" can't be read as {}", name, type.Key->Name));
    }
    type.Key->Destruct(key);
  }
}

void JsonReader::ReadField(const Type& type, void* record, std::string_view name, const JsonValue& member) {
  // Scenes get the lenient search and a complaint with a suggestion. Elsewhere the name must match
  // as FindField has it, and an unknown member is skipped silently, so documents with members that
  // the type no longer has can still be read.
  const Field* field = ForScenes ? FindSceneField(type, name) : type.FindField(name);
  if (field) {
    Within(name, [&] { Read(field->GetType(), field->In(record), member); });
  } else if (ForScenes) {
    std::vector<std::string_view> names;
    for (const Field& known : type.Fields) names.push_back(known.Name);
    Wrong(fmt::format("{} has no field \"{}\"{}", type.Name, name, DidYouMean(name, names)));
  }
}

// Goes through text, so the tree has exactly the form that ToJson writes, at the cost of writing
// and parsing it.
JsonValue WriteJson(const Type& type, const void* value) {
  JsonValue json;
  std::string error;
  ParseJson(ToJson(type, value), json, error);
  return json;
}

bool ParseJson(std::string_view text, JsonValue& json, std::string& error) {
  JsonBuilder builder(json);
  // The two flags refuse anything that follows the value, and skip comments. After a failure
  // `json` may hold the part that was read before it.
  if (JsonValue::sax_parse(text.begin(), text.end(), &builder, JsonValue::input_format_t::json, true, true)) {
    return true;
  }
  // "[json.exception.parse_error.101] parse error at line 3, column 5: ..."
  size_t end = builder.Error.find("] ");
  // The builder's own message about nesting has no such prefix and is passed on whole.
  error = end == std::string::npos ? builder.Error : builder.Error.substr(end + 2);
  return false;
}

const Field* FindSceneField(const Type& type, std::string_view key) {
  // An exact match wins over any looser one further up in the list of fields.
  if (const Field* exact = type.FindField(key)) return exact;
  for (const Field& field : type.Fields) {
    std::string_view name = field.Name;
    if (!name.empty() && name.front() == '_') name.remove_prefix(1);
    // For "Speed", `_speed` is first cut to "speed"; the lengths agree, the first letters match
    // without regard to case, and "peed" must match exactly. "SPEED" therefore finds nothing.
    if (name.size() == key.size() && !name.empty() && ToLower(name[0]) == ToLower(key[0]) &&
        name.substr(1) == key.substr(1)) {
      return &field;
    }
  }
  return nullptr;
}

}  // namespace engine
