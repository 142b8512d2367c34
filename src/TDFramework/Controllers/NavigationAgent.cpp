/*
 * Walks the object straight to its destination at a fixed speed; the velocity is worked out anew
 * on each update and reads zero when stopped, without a path or on arrival.
 */
#include "TDFramework/Controllers/NavigationAgent.h"

#include "engine/time/Time.h"

namespace TD {

DESCRIBE(NavigationAgent) {
  FIELDS(_speed);
}

void NavigationAgent::SetDestination(engine::Vector3 destination) {
  _destination = destination;
  _hasPath = true;
}

void NavigationAgent::OnUpdate() {
  _velocity = {};
  if (!_hasPath || _isStopped) return;
  engine::Vector3 position = Owner()->Position(), way = _destination - position;
  float step = _speed * engine::Time::Delta();
  // Within one step it lands exactly instead of overshooting: at speed 2 and a 0.1 s frame, the
  // last 0.2 units.
  if (way.Length() <= step) {
    Owner()->SetPosition(_destination);
    _hasPath = false;
    return;
  }
  _velocity = way.Normalized() * _speed;
  Owner()->SetPosition(position + way.Normalized() * step);
}

}  // namespace TD
