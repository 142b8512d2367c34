#pragma once

#include "engine/scene/SceneObject.h"

namespace Orvo {

// Keeps its object when scenes change, and removes any later object of the same name: put it first on what
// several scenes hold and only one is wanted of. Names are never free again.
class GlobalData : public engine::Component {
  COMPONENT(GlobalData)
protected:
  void OnWake() override;
};

}  // namespace Orvo
