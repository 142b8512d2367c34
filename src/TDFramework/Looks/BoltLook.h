#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class LineRenderer;
}

namespace TD {

class Projectile;

// Draws a crackling bolt from a shot to whom it strikes.
class BoltLook : public engine::Component {
  COMPONENT(BoltLook)
protected:
  void OnLateUpdate() override;

private:
  engine::Ref<Projectile> _projectile;
  std::vector<engine::Ref<engine::LineRenderer>> _lines;  // one over the other
  engine::Ref<engine::SceneObject> _end;
  float _jitter = 0.16f;
  float _period = 0.05f;  // seconds that one shape lasts
  float _timer = 0;
  std::vector<float> _offsets;
};

}  // namespace TD
