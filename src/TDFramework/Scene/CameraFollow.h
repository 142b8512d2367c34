#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
}

namespace TD {

// Glides after its target, and never shows what lies outside the background.
class CameraFollow : public engine::Component {
  COMPONENT(CameraFollow)
public:
  engine::SceneObject* Target() const { return _target; }
  void SetTarget(engine::SceneObject* target) { _target = target; }
  engine::Camera* Camera() const { return _camera; }
  void SetCamera(engine::Camera* camera);
  void SetMinmax(engine::SceneObject* min, engine::SceneObject* max);  // the background's corners

protected:
  void OnStart() override;
  void OnLateUpdate() override;

private:
  engine::Ref<engine::SceneObject> _target;
  float _smoothSpeed = 5;
  engine::Vector3 _offset{0, 0, -10};
  engine::Ref<engine::SceneObject> _backgroundMin, _backgroundMax;
  engine::Ref<engine::Camera> _camera;
  bool _lockX = false, _lockY = false;
};

}  // namespace TD
