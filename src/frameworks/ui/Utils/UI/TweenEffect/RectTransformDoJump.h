#pragma once

#include "engine/graphics/Camera.h"
#include "engine/time/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"

namespace Sorvani::Utils {

// Lets its element jump across the screen.
class RectTransformDoJump : public engine::Component {
  COMPONENT(RectTransformDoJump)
public:
  struct Jump {
    float Duration = 1, Delay = 0;
    int JumpPower = 1, JumpNumber = 1;  // height in world units; arcs on the way
    engine::Ease Ease = engine::Ease::Linear;
    bool InactiveWhenComplete = false;
  };
  // Between places of the world. Completes when it has landed.
  engine::Task<> PlayAsync(engine::Vector2 from, engine::Vector2 to, Jump jump);
  // Between things that two cameras see; none: its own camera.
  engine::Task<> PlayAsync(const engine::SceneObject* from, const engine::SceneObject* to,
                           engine::Camera* fromCam, engine::Camera* toCam, Jump jump);

  engine::Camera* Cam() const { return _cam; }
  void SetCam(engine::Camera* cam) { _cam = cam; }
  engine::RectTransform* RectTransform() const { return _rTrans; }

private:
  engine::Ref<engine::Camera> _cam;
  engine::Ref<engine::RectTransform> _rTrans;
};

}  // namespace Sorvani::Utils
