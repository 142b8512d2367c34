#pragma once

#include <vector>

#include "TDFramework/Core/TextId.h"
#include "engine/scene/SceneObject.h"

namespace TD {

// Base of what the combat frame loop drives. Objects come from a pool of TDObjectManager and go back there.
class TDObject : public engine::Component {
  COMPONENT(TDObject)
public:
  // Whether it takes part in the simulation.
  bool IsRunning() const { return _isRunning; }
  void SetRunning(bool running) { _isRunning = running; }
  // How often it went back to its pool. Whoever keeps a pointer to it can tell by this that it has become
  // another unit or shot.
  int PoolReturnCount() const { return _poolReturnCount; }
  void SetPoolReturnCount(int count) { _poolReturnCount = count; }

  virtual void UpdateDt(float dt) = 0;
  virtual TextId GetPoolId() const = 0;

protected:
  void OnDestroy() override;

private:
  friend class TDObjectManager;
  bool _isRunning = false;
  int _poolReturnCount = 0;
  int _frameIndex = -1;  // its place in the frame loop
};

// One use of a pooled object, from leaving its pool to its return. Afterwards it becomes another unit, shot
// or weapon.
class Life {
public:
  explicit Life(const TDObject& object) : _object(object), _returns(object.PoolReturnCount()) {}
  bool IsOver() const { return _object.PoolReturnCount() != _returns; }

private:
  const TDObject& _object;  // pooled, so it isn't destroyed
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

class Unit;
using UnitList = std::vector<Unit*>;

}  // namespace TD
