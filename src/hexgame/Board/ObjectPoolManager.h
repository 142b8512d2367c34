#pragma once

#include <map>
#include <memory>
#include <string>

#include "frameworks/core/Utils/ObjectPool.h"

namespace Tarnholm {

// Tells to which pool an object belongs.
class PooledObject : public engine::Component {
  COMPONENT(PooledObject)
public:
  std::string PoolKey;
};

// Pools for small effects, each known by a key and made when it is first used.
class ObjectPoolManager : public engine::Component {
  COMPONENT(ObjectPoolManager)
public:
  static ObjectPoolManager* Instance();  // made on first use in each scene

  template <class T>
  T* Spawn(const std::string& key, T* templateItem) {
    if (!templateItem) return nullptr;
    T* object = GetOrCreatePool(key, templateItem).Get();
    object->Owner()->template GetOrAddComponent<PooledObject>()->PoolKey = key;
    return object;
  }
  // Back to the pool of that key; without one it is destroyed.
  template <class T>
  void Despawn(const std::string& key, T* object) {
    if (!object) return;
    if (PoolOf<T>* pool = FindPool<T>(key)) {
      pool->Objects.Remove(object);
    } else {
      engine::Destroy(object->Owner());
    }
  }

private:
  struct Pool {
    virtual ~Pool() = default;
  };
  template <class T>
  struct PoolOf : Pool {
    Orvo::QDObjectPool<T> Objects;
    PoolOf(T* templateItem, engine::SceneObject* container) : Objects(templateItem, container) {}
  };

  template <class T>
  PoolOf<T>* FindPool(const std::string& key) {
    auto found = _pools.find(key);
    return found == _pools.end() ? nullptr : dynamic_cast<PoolOf<T>*>(found->second.get());
  }
  template <class T>
  Orvo::QDObjectPool<T>& GetOrCreatePool(const std::string& key, T* templateItem) {
    PoolOf<T>* pool = FindPool<T>(key);
    if (!pool) {
      auto made =
          std::make_unique<PoolOf<T>>(templateItem, engine::SceneObject::Create(key + "_Pool", Owner()));
      pool = made.get();
      _pools[key] = std::move(made);
    }
    return pool->Objects;
  }

  std::map<std::string, std::unique_ptr<Pool>> _pools;
};

}  // namespace Tarnholm
