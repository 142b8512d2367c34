#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

// Walks its object to a destination, straight: our battlefields have no walls.
class NavigationAgent : public engine::Component {
  COMPONENT(NavigationAgent)
public:
  void SetSpeed(float unitsPerSecond) { _speed = unitsPerSecond; }
  void SetDestination(engine::Vector3 destination);
  bool HasPath() const { return _hasPath; }
  void ResetPath() { _hasPath = false; }
  bool IsStopped() const { return _isStopped; }
  void SetStopped(bool stopped) { _isStopped = stopped; }
  engine::Vector3 Velocity() const { return _velocity; }

protected:
  void OnUpdate() override;

private:
  float _speed = 1;
  engine::Vector3 _destination, _velocity;
  bool _hasPath = false, _isStopped = false;
};

}  // namespace TD
