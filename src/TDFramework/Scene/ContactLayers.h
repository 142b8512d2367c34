#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace TD {

// Keeps the colliders of some object layers from noticing each other, so that a crowd costs nothing.
class ContactLayers : public engine::Component {
  COMPONENT(ContactLayers)
protected:
  void OnWake() override;

private:
  std::vector<std::vector<int>> _apart;  // pairs of layers
};

}  // namespace TD
