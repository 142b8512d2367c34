#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace Quillora {

// Presses the button on its object with a key.
class KeyShortcut : public engine::Component {
  COMPONENT(KeyShortcut)
protected:
  void OnUpdate() override;

private:
  std::string _key;
};

}  // namespace Quillora
