#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/Callback.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/core/Utils/ObjectPool.h"

// Small things that are seen over the board, and the pools from which they come.

namespace TD {
class ArcFly;
}

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine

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

// A picture that flies in an arc from one point of the board to another, and then goes back to its pool.
class ArcFlySprite : public engine::Component {
  COMPONENT(ArcFlySprite)
public:
  struct Flight {
    engine::Vector2 Start, Target;
    float Speed = 20;  // x 0.05 flights a second
    float ArcHeight = 1;
    std::string SortingLayer;  // empty: its own
    int SortingOrder = 0;
  };

  engine::Event<ArcFlySprite*> OnCompleted;  // once; its listeners are removed then

  ArcFlySprite();
  ~ArcFlySprite() override;
  void Setup(const engine::Sprite* sprite, const Flight& flight);  // none: it keeps its own

protected:
  void OnUpdate() override;

private:
  void Land();

  engine::Ref<engine::SpriteRenderer> _renderer;
  std::unique_ptr<TD::ArcFly> _fly;
  bool _hasLanded = false;
};

// A small bar in the world, such as a building's progress.
class SpriteFillBar : public engine::Component {
  COMPONENT(SpriteFillBar)
public:
  void SetValue(float normalized);
  void SetVisible(bool visible);

private:
  engine::Ref<engine::SceneObject> _fill;  // shows the value by its width
  engine::Ref<engine::Renderer> _background;
  bool _hideWhenNotVisible = true;
};

}  // namespace Tarnholm
