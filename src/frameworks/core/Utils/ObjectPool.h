#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "frameworks/core/Utils/QDUtils.h"

// Pools of scene objects that are used again and again.

namespace Orvo {

class SorvaniObjectPool;

// Hands out clones of a template's component and takes them back, so that what comes and goes all the time is
// made only once. Whoever takes an object returns it once, and never destroys it.
template <class T>
class QDObjectPool {
public:
  // Where an object is when it leaves the pool, within the container: out of sight until it is placed.
  engine::Vector3 DefaultPosition{1000, 1000, 0};

  QDObjectPool(T* templateItem, engine::SceneObject* container, const std::vector<T*>& preloads = {})
      : _template(templateItem), _container(container) {
    for (T* object : preloads) {
      _allObjs.push_back(object);
      Park(object);
    }
  }

  // Active; the object returned last comes first. None without a template.
  T* Get() {
    T* object = TakeParked();
    if (object) {
      object->Owner()->SetLocalPosition(DefaultPosition);
    } else {
      object = QDUtils::InstantiateObject(_template.Get(), _container, DefaultPosition);
      if (!object) return nullptr;
      _allObjs.push_back(object);
    }
    object->Owner()->SetActive(true);
    return object;
  }
  void Remove(T* object) {
    if (!object) return;
    if (!_container) return engine::Destroy(object->Owner());  // the pool's scene is gone
    object->Owner()->SetParent(_container);
    Park(object);
  }
  // Afterwards at least that many are ready.
  void Preload(int count) {
    std::vector<T*> taken;
    for (int i = 0; i < count; ++i) taken.push_back(Get());
    for (T* object : taken) Remove(object);
  }
  // Takes back all that are in use.
  void RemoveAll() {
    for (size_t i = 0; i < _allObjs.size(); ++i) {
      T* object = _allObjs[i];
      if (object && object->Owner()->IsActive()) Park(object);
    }
  }

private:
  void Park(T* object) {
    object->Owner()->SetActive(false);
    _inActiveObjs.push_back(object);
  }
  T* TakeParked() {
    while (!_inActiveObjs.empty()) {
      T* object = _inActiveObjs.back();
      _inActiveObjs.pop_back();
      if (object) return object;
    }
    return nullptr;
  }

  engine::Ref<T> _template;
  engine::Ref<engine::SceneObject> _container;
  std::vector<engine::Ref<T>> _allObjs;
  std::vector<engine::Ref<T>> _inActiveObjs;
};

// Sits on the root of what a SorvaniObjectPool clones, and goes back to its pool whenever it is deactivated.
class SorvaniObjectPoolItem : public engine::Component {
  COMPONENT(SorvaniObjectPoolItem)
public:
  void Init(SorvaniObjectPool* pool) { _poolManager = pool; }

protected:
  void OnDisable() override;

private:
  friend class SorvaniObjectPool;
  engine::Ref<SorvaniObjectPool> _poolManager;
  bool _isParked = false;
};

// A pool whose objects come back by themselves: deactivate one, or anything above it, and it is free again.
class SorvaniObjectPool : public engine::Component {
  COMPONENT(SorvaniObjectPool)
public:
  // Active, where it last was; new ones at the container's origin. None without a template.
  SorvaniObjectPoolItem* Get();
  // Called by the item itself.
  void Disable(SorvaniObjectPoolItem* item);
  void RemoveAll();

private:
  engine::Ref<SorvaniObjectPoolItem> _templateItem;
  engine::Ref<engine::SceneObject> _transContainer;
  std::vector<engine::Ref<SorvaniObjectPoolItem>> _allObjs;
  std::vector<engine::Ref<SorvaniObjectPoolItem>> _inActiveObjs;
};

}  // namespace Orvo
