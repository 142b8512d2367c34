#include "engine/describe/Type.h"

#include <algorithm>
#include <charconv>
#include <unordered_map>

#include "engine/base/Text.h"
#include "engine/describe/Describe.h"

namespace engine {

namespace {

TypeRegistration* firstRegistration = nullptr;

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
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), rgba, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if (text.size() == 7) rgba = rgba << 8 | 255;
  *static_cast<Color*>(value) = Color::FromHex(rgba);
  return true;
}

std::string ColorToText(const void* value) {
  const Color& c = *static_cast<const Color*>(value);
  std::string text = "#";
  for (float channel : {c.r, c.g, c.b, c.a}) {
    int byte = ToInt32(Clamp01(channel) * 255 + 0.5f);
    text += "0123456789ABCDEF"[byte >> 4];
    text += "0123456789ABCDEF"[byte & 15];
  }
  return text;
}

}  // namespace

TypeRegistration::TypeRegistration(const Type& (*get)()) : Get(get), Next(firstRegistration) {
  firstRegistration = this;
}

std::string_view Type::ShortName() const {
  std::string_view name = Name;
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
  static const auto byName = [] {
    std::unordered_map<std::string_view, const Type*> map;
    for (const Type* type : All()) {
      map[type->Name] = type;
      map.emplace(type->ShortName(), type);
    }
    return map;
  }();
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

void detail::SetEnumerators(Type& type, std::vector<Enumerator> names) {
  std::sort(names.begin(), names.end(), [](auto& a, auto& b) { return a.Value < b.Value; });
  type.Enumerators = std::move(names);
}

#define DESCRIBE_PLAIN(T, ...)                                                       \
  const Type& DescribeType(T*) {                                                     \
    static const Type type = detail::BuildRecord<T>(+[](TypeBuilder<T>& type) {      \
      FIELDS(__VA_ARGS__);                                                           \
      if constexpr (std::is_same_v<T, Color>) type.Text(ColorFromText, ColorToText); \
    });                                                                              \
    return type;                                                                     \
  }
DESCRIBE_PLAIN(Vector2, x, y)
DESCRIBE_PLAIN(Vector3, x, y, z)
DESCRIBE_PLAIN(Rect, x, y, width, height)
DESCRIBE_PLAIN(Color, r, g, b, a)

}  // namespace engine
