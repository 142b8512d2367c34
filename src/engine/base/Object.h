#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <type_traits>

namespace engine {

// Anything that can be destroyed while others still know it. Others hold a Ref to it.
class Object {
public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  // Unique while the process lives.
  int InstanceId() const { return _instanceId; }
  // Its place in the scene, for log lines: "Hud/BtnCraft". Empty for what isn't in a scene.
  virtual std::string Path() const { return {}; }

private:
  template <class T>
  friend class Ref;

  uint32_t _slot;
  int _instanceId;
};

// Every object has a slot while it lives. The slot's generation tells its current owner from earlier ones.
class ObjectSlots {
public:
  static uint32_t Generation(uint32_t slot) { return _generations[slot]; }

private:
  friend class Object;
  static uint32_t Take();
  static void GiveBack(uint32_t slot);

  inline static uint32_t* _generations = nullptr;
};

// A reference that reads as null once its object has been destroyed. Dereferencing null is a crash, as with a
// pointer; the tests' build reports where.
template <class T>
class Ref {
public:
  Ref() = default;
  Ref(std::nullptr_t) {}  // NOLINT: none is a reference
  Ref(T* object) {        // NOLINT: as a pointer would
    if (!object) return;
    _object = object;
    _slot = static_cast<const Object*>(object)->_slot;
    _generation = ObjectSlots::Generation(_slot);
  }
  template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
  Ref(const Ref<U>& other) : Ref(other.Get()) {}  // NOLINT

  T* Get() const { return _object && ObjectSlots::Generation(_slot) == _generation ? _object : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  operator T*() const { return Get(); }  // NOLINT: reads like the pointer it guards
  // True if it once pointed to an object that has been destroyed since.
  bool IsLost() const { return _object && !Get(); }

private:
  T* _object = nullptr;
  uint32_t _slot = 0;
  uint32_t _generation = 0;
};

}  // namespace engine
