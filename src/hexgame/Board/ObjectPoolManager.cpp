/*
 * Hands out one shared pool manager, and builds a new one whenever the reference to the last is
 * empty.
 */
#include "hexgame/Board/ObjectPoolManager.h"

namespace Tarnholm {

DESCRIBE(PooledObject) {
  FIELDS(PoolKey);
}
DESCRIBE(ObjectPoolManager) {}

ObjectPoolManager* ObjectPoolManager::Instance() {
  static engine::Ref<ObjectPoolManager> instance;
  if (!instance)
    instance = engine::SceneObject::Create("ObjectPoolManager")->AddComponent<ObjectPoolManager>();
  return instance;
}

}  // namespace Tarnholm
