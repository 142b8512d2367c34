#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// How shots look.

namespace engine {
class LineRenderer;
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
