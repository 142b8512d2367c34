/*
 * Builds the run-time descriptions of types and finds them by name. Registrations only link a
 * getter into a list, and a description is made when its getter is first called. For a record,
 * NewRecord then passes a RecordBuilder to the type's describing function, which appends fields
 * and methods in the order of its calls. Type::Find walks the list once and answers from a map
 * after that. Descriptions are never freed, so pointers to them and views of their names stay good
 * until the program ends.
 */
#include "engine/describe/Type.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <unordered_map>

#include "engine/base/Text.h"
#include "engine/describe/Describe.h"

namespace engine {

namespace {

// Set at compile time, before any constructor runs, so registrations in other source files can
// link themselves in whatever order those files are initialised.
TypeRegistration* firstRegistration = nullptr;

// The first match wins, so if a field name occurs twice, the inherited field is found, as base
// fields stand in front. FindMethod searches the other way.
template <class T>
const T* FindByName(const std::vector<T>& list, std::string_view name) {
  for (const T& entry : list) {
    if (entry.Name == name) return &entry;
  }
  return nullptr;
}

bool ColorFromText(void* value, std::string_view text) {
  if (text.size() != 7 && text.size() != 9) return false;
  if (text[0] != '#') return false;
  uint32_t rgba = 0;
  // Parsing must reach the end of the text: "#12G456" stops at the G and is refused, with the
  // colour left as it was.
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), rgba, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  // Six digits leave the top byte free, so the shift loses nothing: FF8000 becomes FF8000FF, which
  // is opaque.
  if (text.size() == 7) rgba = rgba << 8 | 255;
  *static_cast<Color*>(value) = Color::FromHex(rgba);
  return true;
}

std::string ColorToText(const void* value) {
  const Color& c = *static_cast<const Color*>(value);
  std::string text = "#";
  for (float channel : {c.r, c.g, c.b, c.a}) {
    // Clamping keeps both digit lookups within the 16 characters. A channel of 0.5 gives 127.5 +
    // 0.5 = 128, written as 80.
    int byte = ToInt32(Clamp01(channel) * 255 + 0.5f);
    text += "0123456789ABCDEF"[byte >> 4];
    text += "0123456789ABCDEF"[byte & 15];
  }
  return text;
}

}  // namespace

// Doesn't call the getter yet, since other statics may not be ready. Next takes the old head
// before the body replaces it, so the list runs from the newest registration to the oldest.
TypeRegistration::TypeRegistration(const Type& (*get)()) : Get(get), Next(firstRegistration) {
  firstRegistration = this;
}

std::string_view Type::ShortName() const {
  std::string_view name = Name;
  // Without a dot, rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
  return name.substr(name.rfind('.') + 1);
}

const Field* Type::FindField(std::string_view name) const {
  return FindByName(Fields, name);
}

const Method* Type::FindMethod(std::string_view name) const {
  // A derived class may describe a method again: its own stands behind the inherited one.
  for (std::size_t i = Methods.size(); i-- > 0;) {
    if (Methods[i].Name == name) return &Methods[i];
  }
  return nullptr;
}

std::string_view Type::EnumName(int64_t value) const {
  for (const Enumerator& entry : Enumerators) {
    if (entry.Value == value) return entry.Name;
  }
  return {};
}

const Enumerator* Type::FindEnumerator(std::string_view name, bool anyCase) const {
  for (const Enumerator& entry : Enumerators) {
    if (anyCase ? SameIgnoringCase(entry.Name, name) : entry.Name == name) return &entry;
  }
  return nullptr;
}

std::vector<const Type*> Type::All() {
  std::vector<const Type*> all;
  for (const TypeRegistration* r = firstRegistration; r; r = r->Next) all.push_back(&r->Get());
  return all;
}

const Type* Type::Find(std::string_view name) {
  // Filled at the first call, so a type registered later isn't found. The keys are views into each
  // type's Name.
  static const auto byName = [] {
    std::unordered_map<std::string_view, const Type*> map;
    for (const Type* type : All()) {
      // A full name replaces an entry that is there, while a short name only fills a gap. If
      // A.Item and B.Item both exist, "Item" means the one visited first.
      map[type->Name] = type;
      map.emplace(type->ShortName(), type);
    }
    return map;
  }();
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

std::string EnumName(const Type& type, int64_t value) {
  std::string_view name = type.EnumName(value);
  return name.empty() ? std::to_string(value) : std::string(name);
}

// Making types ---------------------------------------------------------------------------------------------

Type& detail::KeepType(std::string name, Kind kind, std::size_t size) {
  Type& type = *new Type;
  type.Name = std::move(name);
  type.What = kind;
  type.Size = size;
  return type;
}

std::string detail::DottedNameIn(std::string_view signature) {
  // From "[T = TD::Enemy]" this cuts "TD::Enemy", which the loop turns into "TD.Enemy".
  const std::size_t start = signature.find(" = ") + 3;
  std::string name(signature.substr(start, signature.rfind(']') - start));
  for (std::size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
  return name;
}

namespace {
// An enum is known here only by its size. Construct gives the number 0, even if no enumerator has
// that value.
template <std::size_t Size>
void HandleAsBytes(Type& type) {
  type.Construct = [](void* at) { std::memset(at, 0, Size); };
  type.Destruct = [](void*) {};
  type.Copy = [](void* to, const void* from) { std::memcpy(to, from, Size); };
}
}  // namespace

// The enumerators' names are views into `list`, so its characters must live as long as the type.
Type& detail::NewEnum(std::string name, std::size_t size, std::string_view list) {
  Type& type = KeepType(std::move(name), Kind::Enum, size);
  if (size == 1) HandleAsBytes<1>(type);
  if (size == 2) HandleAsBytes<2>(type);
  if (size == 4) HandleAsBytes<4>(type);
  if (size == 8) HandleAsBytes<8>(type);

  list = list.substr(list.rfind('<') + 1);
  list.remove_suffix(2);  // ">]"

  // The list has to name consecutive values from FirstEnumerator upwards, because an entry's value
  // comes from its position alone.
  int64_t value = FirstEnumerator;
  for (std::string_view entry : Split(list, ',')) {
    // TD::WeaponType::Melee, or a number after "(TD::WeaponType)"
    std::string_view last = entry.substr(entry.find_last_of(":) ") + 1);
    // A value without an enumerator appears as a number, and no identifier starts with a digit or
    // a minus. It is left out but still counted: if A, a number and C start at 0, C gets 2.
    if (last[0] != '-' && !(last[0] >= '0' && last[0] <= '9')) type.Enumerators.push_back({last, value});
    ++value;
  }
  return type;
}

// The static inside the function is built at the first call, so a description can be asked for
// even while other statics are being initialised.
#define BASIC_TYPE(T, kind)                            \
  const Type& detail::BasicType(const T*) {            \
    static const Type& type = []() -> Type& {          \
      Type& basic = NewType<T>(DottedName<T>(), kind); \
      basic.Copy = &Copy<T>;                           \
      return basic;                                    \
    }();                                               \
    return type;                                       \
  }
BASIC_TYPE(bool, Kind::Bool)
BASIC_TYPE(int32_t, Kind::Int32)
BASIC_TYPE(uint32_t, Kind::UInt32)
BASIC_TYPE(int64_t, Kind::Int64)
BASIC_TYPE(float, Kind::Float)
BASIC_TYPE(double, Kind::Double)
BASIC_TYPE(std::string, Kind::Text)

#define DESCRIBE_PLAIN(T, ...)                                                       \
  const Type& DescribeType(T*) {                                                     \
    static const Type& type = detail::NewRecord<T>(+[](TypeBuilder<T>& type) {       \
      FIELDS(__VA_ARGS__);                                                           \
      if constexpr (std::is_same_v<T, Color>) type.Text(ColorFromText, ColorToText); \
    });                                                                              \
    return type;                                                                     \
  }
DESCRIBE_PLAIN(Vector2, x, y)
DESCRIBE_PLAIN(Vector3, x, y, z)
DESCRIBE_PLAIN(Rect, x, y, width, height)
DESCRIBE_PLAIN(Color, r, g, b, a)

// Records --------------------------------------------------------------------------------------------------

void RecordBuilder::AddFields(std::initializer_list<Field> fields) {
  _type.Fields.insert(_type.Fields.end(), fields);
}

void RecordBuilder::TakeFields(const Type& part, std::size_t offset) {
  // Copied by value, as the part's own description must keep its offsets. A field at 8 in a part
  // at 16 ends up at 24.
  for (Field field : part.Fields) {
    field.Offset += offset;
    _type.Fields.push_back(field);
  }
}

// Has to run before the type adds anything of its own: base fields are to come first, FindMethod
// prefers later methods, and an update order set earlier would be overwritten here.
void RecordBuilder::TakeBase(const Type& base, std::size_t offset) {
  _type.Base = &base;
  TakeFields(base, offset);
  _type.Methods.insert(_type.Methods.end(), base.Methods.begin(), base.Methods.end());
  _type.UpdateOrder = base.UpdateOrder;
}

void RecordBuilder::Method(std::string_view name, void (*call)(Component* owner, const Argument& argument)) {
  // The name is kept as a view, so it must outlive the type; METHODS passes a literal.
  _type.Methods.push_back({name, call});
}

void RecordBuilder::Text(bool (*from)(void*, std::string_view), std::string (*to)(const void*)) {
  _type.FromText = from;
  _type.ToText = to;
}

}  // namespace engine
