#pragma once

#include <cstddef>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/describe/Type.h"

// How to describe a type:
//
//   // Enemy.h
//   enum class EnemyClass { None, Melee, Ranged };
//   DESCRIBED_ENUM(EnemyClass)
//   struct Enemy {
//     std::string Id;
//     EnemyClass Class = EnemyClass::None;
//     DESCRIBED(Enemy)
//   };
//
//   // Enemy.cpp
//   DESCRIBE_ENUM(EnemyClass, None, Melee, Ranged)
//   DESCRIBE(Enemy) { FIELDS(Id, Class); }
//
// Both macros stand in the type's own namespace. Components say COMPONENT(Enemy) in place of
// DESCRIBED(Enemy), and BASE(Unit) before their fields to take those of the class they derive from.
// PARTS(_legs) takes in the fields of a described member, as if they were the type's own.
//
// A class template lists its fields inside: DESCRIBED_TEMPLATE(InventoryItem) { FIELDS(Count, Param); }
// A value that is written as one text has a TextForm. Containers of another kind than the standard library's
// give the answer themselves, in a function `const engine::Type& DescribeType(Container*)`: see
// CombatMath.h.

namespace engine {

template <class T>
const Type& TypeOf();

// Makes T a type that tables and documents write as one text. Specialise it with
//   static bool Read(T& value, std::string_view text);
//   static std::string Write(const T& value);
template <class T>
struct TextForm;

namespace detail {

template <class T>
std::string DottedName() {
  // "... [T = TD::Weapon]"
  std::string_view text = __PRETTY_FUNCTION__;
  std::size_t start = text.find("T = ") + 4;
  std::string name(text.substr(start, text.rfind(']') - start));
  for (std::size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
  return name;
}

}  // namespace detail

// What every description begins with.
template <class T>
Type NewType(std::string name, Kind kind) {
  Type type;
  type.Name = std::move(name);
  type.What = kind;
  type.Size = sizeof(T);
  if constexpr (std::is_default_constructible_v<T>) type.Construct = [](void* at) { new (at) T(); };
  type.Destruct = [](void* at) { static_cast<T*>(at)->~T(); };
  if constexpr (std::is_copy_assignable_v<T>) {
    type.Copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
  }
  return type;
}

namespace detail {

// Declared by types that the asset library finds by name: static const T* Find(name), and a member Name.
template <class T>
concept IsAsset = requires(const T* asset, std::string_view name) {
  { T::FindAsset(name) } -> std::convertible_to<const T*>;
  { asset->Name } -> std::convertible_to<std::string_view>;
};

template <class T>
struct MakeType {  // described by its own macro
  static const Type& Get() { return DescribeType(static_cast<T*>(nullptr)); }
};

template <class T>
requires requires(const T& value) {
  TextForm<T>::Write(value);
}
struct MakeType<T> {
  static const Type& Get() {
    static const Type type = [] {
      Type t = NewType<T>(DottedName<T>(), Kind::Record);
      t.FromText = [](void* value, std::string_view text) {
        return TextForm<T>::Read(*static_cast<T*>(value), text);
      };
      t.ToText = [](const void* value) { return TextForm<T>::Write(*static_cast<const T*>(value)); };
      return t;
    }();
    return type;
  }
};

template <class T, Kind K>
struct MakeBasic {
  static const Type& Get() {
    static const Type type = NewType<T>(DottedName<T>(), K);
    return type;
  }
};
template <>
struct MakeType<bool> : MakeBasic<bool, Kind::Bool> {};
template <>
struct MakeType<int32_t> : MakeBasic<int32_t, Kind::Int32> {};
template <>
struct MakeType<uint32_t> : MakeBasic<uint32_t, Kind::UInt32> {};
template <>
struct MakeType<int64_t> : MakeBasic<int64_t, Kind::Int64> {};
template <>
struct MakeType<float> : MakeBasic<float, Kind::Float> {};
template <>
struct MakeType<double> : MakeBasic<double, Kind::Double> {};
template <>
struct MakeType<std::string> : MakeBasic<std::string, Kind::Text> {};

template <class T>
struct MakeType<std::vector<T>> {
  static const Type& Get() {
    static const Type type = [] {
      using List = std::vector<T>;
      Type t = NewType<List>("List", Kind::List);
      t.Element = &TypeOf<T>();
      t.Count = [](const void* c) { return static_cast<const List*>(c)->size(); };
      t.At = [](void* c, std::size_t i) -> void* { return &(*static_cast<List*>(c))[i]; };
      t.Clear = [](void* c) { static_cast<List*>(c)->clear(); };
      t.Append = [](void* c) -> void* { return &static_cast<List*>(c)->emplace_back(); };
      return t;
    }();
    return type;
  }
};

template <class K, class V, class Less>
struct MakeType<std::map<K, V, Less>> {
  static const Type& Get() {
    static const Type type = [] {
      using Map = std::map<K, V, Less>;
      Type t = NewType<Map>("Map", Kind::Map);
      t.Key = &TypeOf<K>();
      t.Element = &TypeOf<V>();
      t.Count = [](const void* c) { return static_cast<const Map*>(c)->size(); };
      t.Each = [](void* c, void (*visit)(void*, const void*, void*), void* context) {
        for (auto& [key, value] : *static_cast<Map*>(c)) visit(context, &key, &value);
      };
      t.Clear = [](void* c) { static_cast<Map*>(c)->clear(); };
      t.AppendKey = [](void* c, const void* key) -> void* {
        return &(*static_cast<Map*>(c))[*static_cast<const K*>(key)];
      };
      return t;
    }();
    return type;
  }
};

template <class Holder, class T>
struct MakeOptional {
  static const Type& Get() {
    static const Type type = [] {
      Type t = NewType<Holder>("Optional", Kind::Optional);
      t.Element = &TypeOf<T>();
      t.Count = [](const void* c) -> std::size_t { return *static_cast<const Holder*>(c) ? 1 : 0; };
      t.At = [](void* c, std::size_t) -> void* { return &**static_cast<Holder*>(c); };
      t.Clear = [](void* c) { static_cast<Holder*>(c)->reset(); };
      t.Append = [](void* c) -> void* {
        Holder& holder = *static_cast<Holder*>(c);
        if constexpr (std::is_same_v<Holder, std::shared_ptr<T>>) {
          holder = std::make_shared<T>();
        } else if constexpr (std::is_same_v<Holder, std::unique_ptr<T>>) {
          holder = std::make_unique<T>();
        } else {
          holder.emplace();
        }
        return &*holder;
      };
      return t;
    }();
    return type;
  }
};
template <class T>
struct MakeType<std::optional<T>> : MakeOptional<std::optional<T>, T> {};
template <class T>
struct MakeType<std::unique_ptr<T>> : MakeOptional<std::unique_ptr<T>, T> {};
template <class T>
struct MakeType<std::shared_ptr<T>> : MakeOptional<std::shared_ptr<T>, T> {};

template <class T>
struct MakeType<Ref<T>> {
  static const Type& Get() {
    static const Type type = [] {
      Type t = NewType<Ref<T>>("Ref", Kind::Reference);
      if constexpr (!std::is_same_v<T, SceneObject>) t.Target = [] { return &TypeOf<T>(); };
      t.GetObject = [](const void* r) -> Object* { return static_cast<const Ref<T>*>(r)->Get(); };
      t.SetObject = [](void* r, Object* object) { *static_cast<Ref<T>*>(r) = dynamic_cast<T*>(object); };
      return t;
    }();
    return type;
  }
};

template <class T>
requires IsAsset<T>
struct MakeType<const T*> {
  static const Type& Get() {
    static const Type type = [] {
      Type t = NewType<const T*>(DottedName<T>(), Kind::Asset);
      t.GetAssetName = [](const void* a) -> std::string_view {
        const T* asset = *static_cast<const T* const*>(a);
        return asset ? std::string_view(asset->Name) : std::string_view();
      };
      t.SetAssetByName = [](void* a, std::string_view name) {
        const T*& asset = *static_cast<const T**>(a);
        asset = name.empty() ? nullptr : T::FindAsset(name);
        return asset || name.empty();
      };
      return t;
    }();
    return type;
  }
};

template <class T, class Class, class Result>
void Answer(T* self, Result (Class::*method)(), const Argument&) {
  (self->*method)();
}
template <class T, class Class, class Result, class Parameter>
void Answer(T* self, Result (Class::*method)(Parameter), const Argument& argument) {
  using Value = std::remove_cvref_t<Parameter>;
  for (const Argument::Told& told : argument.Values) {
    if (*told.Type == typeid(Value)) {
      (self->*method)(*static_cast<Value*>(const_cast<void*>(told.Value)));
      return;
    }
  }
  if constexpr (std::is_convertible_v<Value, Parameter>) {
    Value value{};
    ReadArgument(TypeOf<Value>(), &value, argument.Text);
    (self->*method)(std::move(value));
  } else {
    throw std::invalid_argument("the event tells nothing of that type");
  }
}

// Hooks that a component doesn't override cost it nothing.
template <class T>
constexpr bool Overrides(void (T::*)()) {
  return !std::is_same_v<T, Component>;
}

}  // namespace detail

template <class T>
const Type& TypeOf() {
  return detail::MakeType<std::remove_cv_t<T>>::Get();
}

// The name of an enumerator, as ids, tables and logs write it; its number where it has none.
template <class E>
std::string EnumName(E value) {
  std::string_view name = TypeOf<E>().EnumName(static_cast<int64_t>(value));
  return name.empty() ? std::to_string(static_cast<int64_t>(value)) : std::string(name);
}
template <class E>
std::optional<E> ParseEnum(std::string_view name, bool anyCase = false) {
  const Enumerator* found = TypeOf<E>().FindEnumerator(name, anyCase);
  return found ? std::optional<E>(static_cast<E>(found->Value)) : std::nullopt;
}

template <class T>
class TypeBuilder {
public:
  explicit TypeBuilder(Type& type) : _type(type) {}

  template <class B>
  void Base() {
    static_assert(std::is_base_of_v<B, T>);
    const Type& base = TypeOf<B>();
    const T* probe = reinterpret_cast<const T*>(0x1000);
    auto shift = static_cast<std::size_t>(reinterpret_cast<const char*>(static_cast<const B*>(probe)) -
                                          reinterpret_cast<const char*>(probe));
    _type.Base = &base;
    for (struct Field field : base.Fields) {
      field.Offset += shift;
      _type.Fields.push_back(field);
    }
    _type.Methods.insert(_type.Methods.end(), base.Methods.begin(), base.Methods.end());
    _type.UpdateOrder = base.UpdateOrder;
  }
  template <class M>
  void Field(std::string_view name, std::size_t offset) {
    _type.Fields.push_back({name, &TypeOf<M>, offset});
  }
  template <class P>
  void Part(std::size_t offset) {
    for (struct Field field : TypeOf<P>().Fields) {
      field.Offset += offset;
      _type.Fields.push_back(field);
    }
  }
  template <auto M>
  void Method(std::string_view name) {
    _type.Methods.push_back({name, [](Component* owner, const Argument& argument) {
                               detail::Answer(static_cast<T*>(owner), M, argument);
                             }});
  }
  // One that is no member.
  void Method(std::string_view name, void (*call)(Component* owner, const Argument& argument)) {
    _type.Methods.push_back({name, call});
  }
  void UpdateOrder(int order) { _type.UpdateOrder = order; }
  void Text(bool (*from)(void*, std::string_view), std::string (*to)(const void*)) {
    _type.FromText = from;
    _type.ToText = to;
  }

private:
  Type& _type;
};

namespace detail {
template <class T>
Type BuildRecord(void (*describe)(TypeBuilder<T>&)) {
  Type type = NewType<T>(DottedName<T>(), Kind::Record);
  if constexpr (std::is_base_of_v<Component, T>) {
    if constexpr (!std::is_abstract_v<T>) type.NewComponent = []() -> Component* { return new T(); };
    T::FindHooks(type);
  }
  TypeBuilder<T> builder(type);
  describe(builder);
  return type;
}
void SetEnumerators(Type& type, std::vector<Enumerator> names);
template <class E>
Type BuildEnum(std::vector<Enumerator> names) {
  Type type = NewType<E>(DottedName<E>(), Kind::Enum);
  SetEnumerators(type, std::move(names));
  type.GetEnum = [](const void* v) { return static_cast<int64_t>(*static_cast<const E*>(v)); };
  type.SetEnum = [](void* v, int64_t number) { *static_cast<E*>(v) = static_cast<E>(number); };
  return type;
}
}  // namespace detail

}  // namespace engine

#define DESCRIBED(T)                                     \
public:                                                  \
  static void DescribeFields(::engine::TypeBuilder<T>&); \
  friend const ::engine::Type& DescribeType(T*);

#define DESCRIBED_TEMPLATE(T)                                                                \
public:                                                                                      \
  friend const ::engine::Type& DescribeType(T*) {                                            \
    static const ::engine::Type type = ::engine::detail::BuildRecord<T>(&T::DescribeFields); \
    return type;                                                                             \
  }                                                                                          \
  static void DescribeFields([[maybe_unused]] ::engine::TypeBuilder<T>& type)

#define COMPONENT(T)                                                    \
  DESCRIBED(T)                                                          \
  const ::engine::Type& GetType() const override {                      \
    return ::engine::TypeOf<T>();                                       \
  }                                                                     \
  static void FindHooks(::engine::Type& type) {                         \
    type.HasUpdate = ::engine::detail::Overrides(&T::OnUpdate);         \
    type.HasLateUpdate = ::engine::detail::Overrides(&T::OnLateUpdate); \
  }

#define DESCRIBED_ENUM(E) const ::engine::Type& DescribeType(E*);

#define DESCRIBE(T)                                                                          \
  const ::engine::Type& DescribeType(T*) {                                                   \
    static const ::engine::Type type = ::engine::detail::BuildRecord<T>(&T::DescribeFields); \
    return type;                                                                             \
  }                                                                                          \
  static const ::engine::TypeRegistration registered##T(&::engine::TypeOf<T>);               \
  void T::DescribeFields([[maybe_unused]] ::engine::TypeBuilder<T>& type)

#define ENGINE_EXPAND(...) ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(ENGINE_EXPAND4(__VA_ARGS__))))
#define ENGINE_EXPAND4(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) __VA_ARGS__
#define ENGINE_PARENS ()
#define ENGINE_EACH(macro, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_STEP(macro, __VA_ARGS__)))
#define ENGINE_EACH_STEP(macro, head, ...) \
  macro(head) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_STEP

#define ENGINE_FIELD(name) type.template Field<decltype(Self::name)>(#name, offsetof(Self, name));
#define ENGINE_PART(name) type.template Part<decltype(Self::name)>(offsetof(Self, name));
#define ENGINE_METHOD(name) type.template Method<&Self::name>(#name);
#define ENGINE_ENUMERATOR(name) {#name, static_cast<int64_t>(Self::name)},

// In the body of DESCRIBE. `Self` is the described type.
#define SELF_TYPE using Self = std::remove_reference_t<decltype(::engine::detail::SelfOf(type))>;
#define BASE(B) type.template Base<B>()
#define FIELDS(...)                        \
  do {                                     \
    SELF_TYPE                              \
    ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__) \
  } while (false)
#define PARTS(...)                        \
  do {                                    \
    SELF_TYPE                             \
    ENGINE_EACH(ENGINE_PART, __VA_ARGS__) \
  } while (false)
#define METHODS(...)                        \
  do {                                      \
    SELF_TYPE                               \
    ENGINE_EACH(ENGINE_METHOD, __VA_ARGS__) \
  } while (false)

#define DESCRIBE_ENUM(E, ...)                                                          \
  const ::engine::Type& DescribeType(E*) {                                             \
    using Self = E;                                                                    \
    static const ::engine::Type type =                                                 \
        ::engine::detail::BuildEnum<E>({ENGINE_EACH(ENGINE_ENUMERATOR, __VA_ARGS__)}); \
    return type;                                                                       \
  }                                                                                    \
  static const ::engine::TypeRegistration registered##E(&::engine::TypeOf<E>);

namespace engine::detail {
template <class T>
T& SelfOf(TypeBuilder<T>&);
}

namespace engine {
DESCRIBED_ENUM(Kind)
const Type& DescribeType(Vector2*);
const Type& DescribeType(Vector3*);
const Type& DescribeType(Rect*);
const Type& DescribeType(Color*);
}  // namespace engine
