#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class Object;
class SceneObject;
class Component;
struct Type;

enum class Kind : uint8_t {
  Bool,
  Int32,
  UInt32,
  Int64,
  Float,
  Double,
  Text,
  Enum,
  Record,     // described fields, held by value
  List,       // of one element type
  Map,        // from texts, numbers or enumerators to values, in order
  Optional,   // a value or none: std::optional, std::unique_ptr and std::shared_ptr
  Reference,  // Ref<T> to a scene object or component
  Asset,      // a pointer to something that the asset library finds by name
  Event       // listeners that scene files name
};

struct Field {
  std::string_view Name;
  const Type& (*GetType)();
  std::size_t Offset;

  void* In(void* owner) const { return static_cast<char*>(owner) + Offset; }
  const void* In(const void* owner) const { return static_cast<const char*>(owner) + Offset; }
};

// The argument for a method that a scene file names as the listener of an event: the text in brackets there,
// or else the values that the event itself passes. The method gets the one that has its parameter's type.
struct Argument {
  struct Told {
    const std::type_info* Type;
    const void* Value;
  };
  std::string_view Text;
  std::span<const Told> Values;
};
// Throws if the text is no such value.
void ReadArgument(const Type& type, void* value, std::string_view text);

// A method that scene files may name as an event's listener.
struct Method {
  std::string_view Name;
  void (*Call)(Component* owner, const Argument& argument);
};

struct Enumerator {
  std::string_view Name;
  int64_t Value;
};

// What the program knows of one of its types at run time: the one list of fields that serves table columns,
// saved documents, scene files, cloning and log texts.
struct Type {
  std::string Name;  // with its namespaces, parted by dots
  Kind What = Kind::Record;
  std::size_t Size = 0;

  // Every kind.
  void (*Construct)(void* at) = nullptr;
  void (*Destruct)(void* at) = nullptr;
  void (*Copy)(void* to, const void* from) = nullptr;  // none if the type can't be copied

  // Record. Fields of base types come first.
  const Type* Base = nullptr;
  std::vector<Field> Fields;
  std::vector<Method> Methods;
  Component* (*NewComponent)() = nullptr;  // none for plain records
  int UpdateOrder = 0;                     // lower ones update first; equal ones as they were enabled
  bool HasUpdate = false, HasLateUpdate = false;

  // Enum: by rising value.
  std::vector<Enumerator> Enumerators;
  int64_t (*GetEnum)(const void* value) = nullptr;
  void (*SetEnum)(void* value, int64_t number) = nullptr;

  // List, Map and Optional: what they hold. An Optional counts 0 or 1.
  const Type* Key = nullptr;
  const Type* Element = nullptr;
  std::size_t (*Count)(const void* container) = nullptr;
  void* (*At)(void* container, std::size_t index) = nullptr;
  void (*Clear)(void* container) = nullptr;
  void* (*Append)(void* container) = nullptr;                // a new element at the end
  void* (*AppendKey)(void* map, const void* key) = nullptr;  // the value under this key
  void (*Each)(void* map, void (*visit)(void* context, const void* key, void* value),
               void* context) = nullptr;
  template <class Visit>
  void ForEach(const void* map, Visit visit) const {
    Each(
        const_cast<void*>(map),
        [](void* call, const void* key, void* value) { (*static_cast<Visit*>(call))(key, value); }, &visit);
  }

  // Reference.
  const Type* (*Target)() = nullptr;  // none: the scene object itself
  Object* (*GetObject)(const void* reference) = nullptr;
  void (*SetObject)(void* reference, Object* object) = nullptr;  // none if it is of another type

  // Asset.
  std::string_view (*GetAssetName)(const void* asset) = nullptr;
  bool (*SetAssetByName)(void* asset, std::string_view name) = nullptr;

  // Types that have a short form as text, such as colours.
  bool (*FromText)(void* value, std::string_view text) = nullptr;
  std::string (*ToText)(const void* value) = nullptr;

  std::string_view ShortName() const;  // without namespaces
  const Field* FindField(std::string_view name) const;
  const Method* FindMethod(std::string_view name) const;

  std::string_view EnumName(int64_t value) const;  // empty without a member of that value
  // By member name; `anyCase` also takes "common" for Common.
  const Enumerator* FindEnumerator(std::string_view name, bool anyCase = false) const;

  // A described component or record by its name, with or without namespaces.
  static const Type* Find(std::string_view name);
  static std::vector<const Type*> All();
};

// Lets Type::Find know a described type without anybody naming it in code.
struct TypeRegistration {
  explicit TypeRegistration(const Type& (*get)());
  const Type& (*Get)();
  TypeRegistration* Next;
};

}  // namespace engine
