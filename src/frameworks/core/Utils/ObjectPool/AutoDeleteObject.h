#pragma once

#include "frameworks/core/Utils/ObjectPool/QDObjectPool.h"

namespace Orvo {

// Removes itself some time after each enabling: into its pool if it has one, else for good.
class AutoDeleteObject : public engine::Component {
  COMPONENT(AutoDeleteObject)
public:
  QDObjectPool<AutoDeleteObject>* ObjectPool = nullptr;

  virtual void Delete();
  // At once.
  virtual void ForceDelete();

protected:
  void OnEnable() override;

  float _timeLife = 0;  // seconds; 0: stays
};

}  // namespace Orvo
