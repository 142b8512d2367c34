#pragma once

#include "TDFramework/CPI/CPIAction.h"
#include "engine/tween/Ease.h"

namespace engine {
class Camera;
}

namespace TD {

// A move of the camera, a zoom, or both at once; neither is a rest. It jumps to where the step begins.
struct CPICameraStep {
  bool UsingMoving = false;
  engine::Vector3 FromPos, ToPos;
  engine::Ease PosEase = engine::Ease::Linear;
  bool UsingZoom = false;
  float FromSize = 7, ToSize = 10;  // half the visible height
  engine::Ease SizeEase = engine::Ease::Linear;
  float Delay = 0, Dur = 0.5f;  // seconds
  DESCRIBED(CPICameraStep)
};

// Leads the camera through its steps, one after another. As an action it has ended once they have begun.
class CPICamera : public CPIAction {
  COMPONENT(CPICamera)
public:
  engine::Camera* Cam() const { return _camera; }
  void SetCam(engine::Camera* camera);

  engine::Task<> Run() override;
  engine::Task<> Play();  // no longer follows the battle then
  engine::Task<> PlayStep(CPICameraStep step);

private:
  engine::Ref<engine::Camera> _camera;
  std::vector<CPICameraStep> _lstSteps;
};

}  // namespace TD
