#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

// Goes on with the looping clip "idle" once the rig on its object has played its first one.
class StartThenIdle : public engine::Component {
  COMPONENT(StartThenIdle)
protected:
  void OnWake() override;

private:
  void PlayIdle();
};

}  // namespace TD
