#pragma once

#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

namespace Orvo::UI {

// Keeps an element over a thing in the world. It only moves when the thing or the camera has.
class UIFollowTarget : public engine::Component {
  COMPONENT(UIFollowTarget)
public:
  void SetFollowTarget(engine::SceneObject* newTarget);
  void ForgetTarget() { SetFollowTarget(nullptr); }
  engine::CanvasMode CanvasRenderMode() const;
  // Where on the canvas, from its centre, the camera shows that place.
  static engine::Vector3 GetScreenPosition(engine::Vector3 targetPos, const engine::Canvas* canvas,
                                           const engine::Camera* cam);

protected:
  void OnStart() override;
  void OnUpdate() override { Follow(); }
  void OnDisable() override { _oldTarget = nullptr; }

private:
  void Follow();

  engine::Ref<engine::Camera> _cam;
  engine::Ref<engine::SceneObject> target;
  engine::Ref<engine::Canvas> canvas;  // else the nearest above
  engine::Vector3 offset;              // in the world

  engine::Ref<engine::SceneObject> _oldTarget;
  engine::Vector3 _oldTargetPos, _oldCameraPos;
  float _oldCameraSize = 0;
};

}  // namespace Orvo::UI
