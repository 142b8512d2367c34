#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace Orvo {

class SorvaniObjectPool;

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
