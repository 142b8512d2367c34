#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class ParticleRenderer;
class Renderer;
}  // namespace engine

namespace TD {

class Projectile;

// Shows a shot while it flies. Once it has hit, only its sparks go on until they have burnt out.
class ShotLook : public engine::Component {
  COMPONENT(ShotLook)
protected:
  void OnEnable() override;
  void OnUpdate() override;

private:
  void Show(bool flying);

  engine::Ref<Projectile> _projectile;
  engine::Ref<engine::Renderer> _body;
  engine::Ref<engine::ParticleRenderer> _sparks;
  float _spin = 0;  // degrees a second
  bool _isFlying = false;
};

}  // namespace TD
