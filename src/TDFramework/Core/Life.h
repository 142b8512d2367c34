#pragma once

#include "TDFramework/Core/TDObject.h"

namespace TD {

// What an object plays between two returns to its pool. Afterwards it is another unit, shot or weapon.
class Life {
public:
  explicit Life(const TDObject& object) : _object(object), _returns(object.PoolReturnCount()) {}
  bool IsOver() const { return _object.PoolReturnCount() != _returns; }

private:
  const TDObject& _object;  // pooled, so it stays
  int _returns;
};

// Refers to an object for its present life only, and reads as none afterwards.
template <class T>
class LifeRef {
public:
  LifeRef() = default;
  LifeRef(T* object) : _object(object), _returns(object ? object->PoolReturnCount() : 0) {}

  T* Get() const {
    T* object = _object.Get();
    return object && object->PoolReturnCount() == _returns ? object : nullptr;
  }
  operator T*() const { return Get(); }
  T* operator->() const { return Get(); }

private:
  engine::Ref<T> _object;
  int _returns = 0;
};

}  // namespace TD
