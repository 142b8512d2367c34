/*
 * Gives each C++ type one Type object, a table of function pointers through which code that holds
 * just a void* can read, fill and copy a value. TypeOf<T>() strips const and hands T to the
 * MakeType specialisation that fits: by constraint for texts, numbers, enumerations and assets, by
 * pattern for containers and references, and otherwise to T's own DescribeType. The
 * specialisations here build their Type in a static local on the first call, so later calls return
 * the same object and Types can be compared by address. Containers ask TypeOf for their elements,
 * so nested types are built from the inside out.
 */
#pragma once

#include <cstddef>
#include <cstring>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/describe/Type.h"

// What the program knows of one of its types: TypeOf<Weapon>(). Numbers, texts, enumerations, references,
// assets and the standard library's containers are known by themselves; records are described, see
// Describe.h.

namespace engine {

template <class T>
const Type& TypeOf();

// Makes T a type that tables and documents write as one text. Specialise it with
//   static bool Read(T& value, std::string_view text);
//   static std::string Write(const T& value);
template <class T>
struct TextForm;

namespace detail {

// Gives "TD.Weapon" for a signature that ends in "[T = TD::Weapon]".
std::string DottedNameIn(std::string_view signature);
// The name comes from this function's own signature, so T has to be its one template parameter:
// DottedNameIn looks for the text after "T = ".
template <class T>
std::string DottedName() {
  return DottedNameIn(__PRETTY_FUNCTION__);
}
// Makes a Type that lives as long as the process.
Type& KeepType(std::string name, Kind kind, std::size_t size);

// Assigns rather than constructs, so both addresses must already hold a live T.
template <class T>
void Copy(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

}  // namespace detail

// Makes the Type of a T with what all kinds have in common: how to construct and destruct it.
template <class T>
Type& NewType(std::string name, Kind kind) {
  Type& type = detail::KeepType(std::move(name), kind, sizeof(T));
  // A T without a default constructor gets no Construct from here, so check it before making
  // values of such a type.
  if constexpr (std::is_default_constructible_v<T>) type.Construct = [](void* at) { new (at) T(); };
  type.Destruct = [](void* at) { static_cast<T*>(at)->~T(); };
  return type;
}

namespace detail {

// The null pointer carries nothing but the type T, which picks the DescribeType overload.
template <class T>
struct MakeType {  // for types with a DescribeType of their own
  static const Type& Get() { return DescribeType(static_cast<T*>(nullptr)); }
};

// TextForm is declared without a body, so for a T that nobody specialised the requirement fails
// quietly and another MakeType is chosen. The specialisation must therefore be visible before the
// first TypeOf<T>().
template <class T>
  requires requires(const T& value) { TextForm<T>::Write(value); }
struct MakeType<T> {
  static const Type& Get() {
    static const Type& type = []() -> Type& {
      // Such a type still counts as a Record; it is FromText and ToText that mark it as one text.
      Type& t = NewType<T>(DottedName<T>(), Kind::Record);
      t.FromText = [](void* value, std::string_view text) {
        return TextForm<T>::Read(*static_cast<T*>(value), text);
      };
      t.ToText = [](const void* value) { return TextForm<T>::Write(*static_cast<const T*>(value)); };
      return t;
    }();
    return type;
  }
};

// Numbers and texts ----------------------------------------------------------------------------------------

const Type& BasicType(const bool*);
const Type& BasicType(const int32_t*);
const Type& BasicType(const uint32_t*);
const Type& BasicType(const int64_t*);
const Type& BasicType(const float*);
const Type& BasicType(const double*);
const Type& BasicType(const std::string*);
// Pointers to different number types don't convert into each other, so just the exact types above
// match: an int16_t doesn't slip in as an int32_t, which would read two bytes too many.
template <class T>
  requires requires(const T* value) { BasicType(value); }
struct MakeType<T> {
  static const Type& Get() { return BasicType(static_cast<const T*>(nullptr)); }
};

// Enumerations ---------------------------------------------------------------------------------------------

// The compiler writes "... Values = <(TD::WeaponType)-1, TD::WeaponType::None, ...>", so it names all
// enumerators from -1 to 64.
inline constexpr int FirstEnumerator = -1, EnumeratorCount = 66;
template <class E, E... Values>
consteval std::string_view ListValues() {
  return __PRETTY_FUNCTION__;
}
// Steps run from 0 to 65 and are shifted by FirstEnumerator: step 0 asks for the value -1, step 65
// for 64. Enumerators outside that range don't get into the list.
template <class E, int... Steps>
consteval std::string_view ListEnumerators(std::integer_sequence<int, Steps...>) {
  return ListValues<E, static_cast<E>(FirstEnumerator + Steps)...>();
}
Type& NewEnum(std::string name, std::size_t size, std::string_view list);

// Copies the bytes instead of reading through a cast pointer, so exactly sizeof(Number) bytes are
// touched. The sign survives the widening: an int8_t of -1 gives -1, a uint8_t of 255 gives 255.
template <class Number>
int64_t GetNumber(const void* value) {
  Number number;
  std::memcpy(&number, value, sizeof number);
  return static_cast<int64_t>(number);
}
// Numbers that don't fit wrap around: 300 written to a uint8_t becomes 44. Callers that need a
// range check make it beforehand.
template <class Number>
void SetNumber(void* value, int64_t number) {
  const auto fitting = static_cast<Number>(number);
  std::memcpy(value, &fitting, sizeof fitting);
}

template <class E>
  requires std::is_enum_v<E>
struct MakeType<E> {
  static const Type& Get() {
    static const Type& type = []() -> Type& {
      // The view points into the signature text of ListValues, which lives as long as the program,
      // so NewEnum may keep parts of it.
      static constexpr std::string_view list =
          ListEnumerators<E>(std::make_integer_sequence<int, EnumeratorCount>());
      Type& t = NewEnum(DottedName<E>(), sizeof(E), list);
      // The accessors work on the underlying type, so that their width matches the enumeration's
      // storage.
      t.GetEnum = &GetNumber<std::underlying_type_t<E>>;
      t.SetEnum = &SetNumber<std::underlying_type_t<E>>;
      return t;
    }();
    return type;
  }
};

// Containers -----------------------------------------------------------------------------------------------

template <class T>
struct MakeType<std::vector<T>> {
  static const Type& Get() {
    static const Type& type = []() -> Type& {
      using List = std::vector<T>;
      Type& t = NewType<List>("List", Kind::List);
      t.Element = &TypeOf<T>();
      t.Count = [](const void* c) { return static_cast<const List*>(c)->size(); };
      // The index isn't checked and must be below Count.
      t.At = [](void* c, std::size_t i) -> void* { return &(*static_cast<List*>(c))[i]; };
      t.Clear = [](void* c) { static_cast<List*>(c)->clear(); };
      // The new element is value-initialised, so numbers start at 0. Its address holds until the
      // list grows again: fill it before the next Append.
      t.Append = [](void* c) -> void* { return &static_cast<List*>(c)->emplace_back(); };
      // Lists of classes other than std::string get no Copy. Instantiating it for a list of
      // std::unique_ptr, for one, wouldn't compile.
      if constexpr (!std::is_class_v<T> || std::is_same_v<T, std::string>) t.Copy = &Copy<List>;
      return t;
    }();
    return type;
  }
};

template <class K, class V, class Less>
struct MakeType<std::map<K, V, Less>> {
  static const Type& Get() {
    static const Type& type = []() -> Type& {
      using Map = std::map<K, V, Less>;
      Type& t = NewType<Map>("Map", Kind::Map);
      t.Key = &TypeOf<K>();
      t.Element = &TypeOf<V>();
      t.Count = [](const void* c) { return static_cast<const Map*>(c)->size(); };
      // A plain function pointer can't capture anything, so the caller's state travels in context.
      // Keys are passed as const because the map's order depends on them; values may be changed in
      // place.
      t.Each = [](void* c, void (*visit)(void*, const void*, void*), void* context) {
        for (auto& [key, value] : *static_cast<Map*>(c)) visit(context, &key, &value);
      };
      t.Clear = [](void* c) { static_cast<Map*>(c)->clear(); };
      // A key that is already there keeps its value, and the address of that value is returned; a
      // new key gets a value-initialised one. Unlike in a list, the address stays good when more
      // keys follow.
      t.AppendKey = [](void* c, const void* key) -> void* {
        return &(*static_cast<Map*>(c))[*static_cast<const K*>(key)];
      };
      return t;
    }();
    return type;
  }
};

// Treats whatever may hold one value as a container of none or one, so that std::optional and the
// smart pointers share this code.
template <class Holder, class T>
struct MakeOptional {
  static const Type& Get() {
    static const Type& type = []() -> Type& {
      Type& t = NewType<Holder>("Optional", Kind::Optional);
      t.Element = &TypeOf<T>();
      t.Count = [](const void* c) -> std::size_t { return *static_cast<const Holder*>(c) ? 1 : 0; };
      // The index is ignored. The holder must be full, so ask Count first.
      t.At = [](void* c, std::size_t) -> void* { return &**static_cast<Holder*>(c); };
      t.Clear = [](void* c) { static_cast<Holder*>(c)->reset(); };
      // On a full holder this replaces the value instead of adding a second one. Other owners of a
      // std::shared_ptr keep the old object.
      t.Append = [](void* c) -> void* {
        Holder& holder = *static_cast<Holder*>(c);
        if constexpr (std::is_same_v<Holder, std::optional<T>>) {
          holder.emplace();
        } else {
          holder.reset(new T());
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

// References and assets ------------------------------------------------------------------------------------

template <class T>
struct MakeType<Ref<T>> {
  static const Type& Get() {
    static const Type& type = []() -> Type& {
      Type& t = KeepType("Ref", Kind::Reference, sizeof(Ref<T>));
      // Target is a function, so T's Type is asked for when somebody needs it and not while this
      // one is still being made. Two classes that refer to each other could otherwise enter the
      // same static twice. A Ref<SceneObject> gets no Target here.
      if constexpr (!std::is_same_v<T, SceneObject>) t.Target = [] { return &TypeOf<T>(); };
      t.GetObject = [](const void* r) -> Object* { return static_cast<const Ref<T>*>(r)->Get(); };
      // An object of another class turns into null in the dynamic_cast, so the reference ends up
      // empty rather than wrong.
      t.SetObject = [](void* r, Object* object) { *static_cast<Ref<T>*>(r) = dynamic_cast<T*>(object); };
      return t;
    }();
    return type;
  }
};

// Declared by types that the asset library finds by name: static const T* FindAsset(name), and a member Name.
template <class T>
concept IsAsset = requires(const T* asset, std::string_view name) {
  { T::FindAsset(name) } -> std::convertible_to<const T*>;
  { asset->Name } -> std::convertible_to<std::string_view>;
};
template <class T>
  requires IsAsset<T>
struct MakeType<const T*> {
  static const Type& Get() {
    static const Type& type = []() -> Type& {
      Type& t = NewType<const T*>(DottedName<T>(), Kind::Asset);
      // Copies the pointer, not the asset: both values then share one asset.
      t.Copy = &Copy<const T*>;
      t.GetAssetName = [](const void* a) -> std::string_view {
        const T* asset = *static_cast<const T* const*>(a);
        return asset ? std::string_view(asset->Name) : std::string_view();
      };
      // An empty name clears the pointer and counts as success. A name for which FindAsset gives
      // null also leaves null behind, but returns false, so the caller can tell the two apart.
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

}  // namespace detail

// TypeOf<const float>() and TypeOf<float>() are the same object. For a const T* just the pointer's
// own const goes, so assets still match their specialisation.
template <class T>
const Type& TypeOf() {
  return detail::MakeType<std::remove_cv_t<T>>::Get();
}

// The name of an enumerator, as ids, tables and logs write it; its number where it has none.
std::string EnumName(const Type& type, int64_t value);
template <class E>
std::string EnumName(E value) {
  return EnumName(TypeOf<E>(), static_cast<int64_t>(value));
}
// An unknown name gives nullopt, which keeps it apart from an enumerator whose value is 0.
template <class E>
std::optional<E> ParseEnum(std::string_view name, bool anyCase = false) {
  const Enumerator* found = TypeOf<E>().FindEnumerator(name, anyCase);
  return found ? std::optional<E>(static_cast<E>(found->Value)) : std::nullopt;
}

}  // namespace engine
