#pragma once

#include <span>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace TD {

// A circle on the collision grid. It hears of the circles that touch it, once a pass.
class QDCircle2DObject : public engine::Component {
  COMPONENT(QDCircle2DObject)
public:
  engine::Event<QDCircle2DObject*> OnColliderEnter, OnColliderExit, OnColliderStay;

  engine::Vector2 Position() const { return Owner()->Position().XY(); }
  float Radius() const { return _radius; }
  void SetRadius(float radius) { _radius = radius; }
  uint32_t CollisionMask() const { return _collisionMask; }  // a bit for each layer that it reacts to

  // `current`: all that it touches in this pass.
  void HandleCollision(std::span<const engine::Ref<QDCircle2DObject>> current);
  // What it touches next is new to it, even if it has touched it before.
  void ForgetCollisions() { _previousCollisions.clear(); }

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  friend class SpatialGridCollision;
  float _radius = 1;
  uint32_t _collisionMask = ~0u;
  std::vector<engine::Ref<QDCircle2DObject>> _previousCollisions, _olderCollisions;
  int _gridIndex = -1;         // its place among the registered ones
  uint32_t _registration = 0;  // another one each time that it is registered
};

}  // namespace TD
