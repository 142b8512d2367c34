#pragma once

#include "frameworks/ui/Touch/QDPanZoom.h"

namespace Orvo::UI {

// Keeps a camera on a thing that moves, within the camera's limits. On as long as there is such a thing.
class SorvaniLockCameraFollowTransform : public engine::Component {
  COMPONENT(SorvaniLockCameraFollowTransform)
public:
  engine::Ref<QDPanZoom> PanZoom;
  engine::Vector3 Offset;

  engine::SceneObject* Target() const { return _target; }
  void SetTarget(engine::SceneObject* target);

protected:
  void OnUpdate() override;

private:
  engine::Ref<engine::SceneObject> _target;
};

}  // namespace Orvo::UI
