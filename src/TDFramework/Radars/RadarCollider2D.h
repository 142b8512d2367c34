#pragma once

#include "TDFramework/Radars/Radar.h"

namespace engine {
class Collider;
}

namespace TD {

// Sees whose collider touches the one on its own object, which grows with the range.
class RadarCollider2D : public Radar {
  COMPONENT(RadarCollider2D)
public:
  void SetRange(float range) override;

protected:
  void OnWake() override;

private:
  void OnTriggerEnter(engine::Collider* other);
  void OnTriggerExit(engine::Collider* other);
};

}  // namespace TD
