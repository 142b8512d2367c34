#pragma once

#include <initializer_list>
#include <stdexcept>

#include "engine/describe/TypeOf.h"

// How to describe a type:
//
//   // Enemy.h
//   enum class EnemyClass { None, Melee, Ranged };
//   struct Enemy {
//     std::string Id;
//     EnemyClass Class = EnemyClass::None;
//     DESCRIBED(Enemy)
//   };
//
//   // Enemy.cpp, in the type's own namespace
//   DESCRIBE(Enemy) { FIELDS(Id, Class); }
//
// Components say COMPONENT(Enemy) in place of DESCRIBED(Enemy), and BASE(Unit) before their fields to take
// those of the class they derive from. PARTS(_legs) adds the fields of the member _legs, as if they were the
// type's own.
//
// A class template lists its fields inside: DESCRIBED_TEMPLATE(InventoryItem) { FIELDS(Count, Param); }
// A type that is written as one text specialises TextForm (TypeOf.h). A container that isn't the standard
// library's has a function `const engine::Type& DescribeType(Container*)`: CombatMath.h has an example.

namespace engine {

// Collects what a record consists of.
class RecordBuilder {
public:
  explicit RecordBuilder(Type& type) : _type(type) {}

  void AddFields(std::initializer_list<Field> fields);
  void TakeFields(const Type& part, std::size_t offset);
  void Method(std::string_view name, void (*call)(Component* owner, const Argument& argument));
  void UpdateOrder(int order) { _type.UpdateOrder = order; }
  void Text(bool (*from)(void*, std::string_view), std::string (*to)(const void*));

protected:
  void TakeBase(const Type& base, std::size_t offset);

private:
  Type& _type;
};

namespace detail {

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

// The offset of base class or member B within a T.
template <class T, class B>
std::size_t OffsetOfBase() {
  alignas(T) std::byte place[sizeof(T)];
  auto* base = static_cast<B*>(reinterpret_cast<T*>(place));
  return static_cast<std::size_t>(reinterpret_cast<std::byte*>(base) - place);
}

// True if T overrides a hook of Component. Hooks that aren't overridden are never called, so they cost
// nothing.
template <class T>
constexpr bool Overrides(void (T::*)()) {
  return !std::is_same_v<T, Component>;
}

}  // namespace detail

template <class T>
class TypeBuilder : public RecordBuilder {
public:
  using RecordBuilder::Method;
  using RecordBuilder::RecordBuilder;

  template <class B>
  void Base() {
    static_assert(std::is_base_of_v<B, T>);
    TakeBase(TypeOf<B>(), detail::OffsetOfBase<T, B>());
  }
  template <auto M>
  void Method(std::string_view name) {
    Method(name, [](Component* owner, const Argument& argument) {
      detail::Answer(static_cast<T*>(owner), M, argument);
    });
  }
};

namespace detail {

template <class T>
const Type& NewRecord(void (*describe)(TypeBuilder<T>&)) {
  constexpr bool isComponent = std::is_base_of_v<Component, T>;
  Type* type;
  if constexpr (isComponent) {
    type = &KeepType(DottedName<T>(), Kind::Record, sizeof(T));
    if constexpr (!std::is_abstract_v<T>) type->NewComponent = []() -> Component* { return new T(); };
    T::FindHooks(*type);
  } else {
    type = &NewType<T>(DottedName<T>(), Kind::Record);
  }
  TypeBuilder<T> builder(*type);
  describe(builder);
  return *type;
}

template <class T>
T& SelfOf(TypeBuilder<T>&);

}  // namespace detail

const Type& DescribeType(Vector2*);
const Type& DescribeType(Vector3*);
const Type& DescribeType(Rect*);
const Type& DescribeType(Color*);

}  // namespace engine

#define DESCRIBED(T)                                     \
public:                                                  \
  static void DescribeFields(::engine::TypeBuilder<T>&); \
  friend const ::engine::Type& DescribeType(T*);

#define DESCRIBED_TEMPLATE(T)                                                               \
public:                                                                                     \
  friend const ::engine::Type& DescribeType(T*) {                                           \
    static const ::engine::Type& type = ::engine::detail::NewRecord<T>(&T::DescribeFields); \
    return type;                                                                            \
  }                                                                                         \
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

#define DESCRIBE(T)                                                                         \
  const ::engine::Type& DescribeType(T*) {                                                  \
    static const ::engine::Type& type = ::engine::detail::NewRecord<T>(&T::DescribeFields); \
    return type;                                                                            \
  }                                                                                         \
  static const ::engine::TypeRegistration registered##T(&::engine::TypeOf<T>);              \
  void T::DescribeFields([[maybe_unused]] ::engine::TypeBuilder<T>& type)

// In the body of DESCRIBE. `Self` is the described type.
#define SELF_TYPE using Self = std::remove_reference_t<decltype(::engine::detail::SelfOf(type))>;
#define BASE(B) type.template Base<B>()
#define FIELDS(...)                                           \
  do {                                                        \
    SELF_TYPE                                                 \
    type.AddFields({ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)}); \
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

#define ENGINE_FIELD(name) {#name, &::engine::TypeOf<decltype(Self::name)>, offsetof(Self, name)},
#define ENGINE_PART(name) type.TakeFields(::engine::TypeOf<decltype(Self::name)>(), offsetof(Self, name));
#define ENGINE_METHOD(name) type.template Method<&Self::name>(#name);

// macro(a) macro(b) ... for up to 85 arguments.
#define ENGINE_EACH(macro, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_STEP(macro, __VA_ARGS__)))
#define ENGINE_EACH_STEP(macro, head, ...) \
  macro(head) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_STEP
#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__

