#pragma once

#include "TDFramework/Radars/QDCircle2DObject.h"
#include "TDFramework/Radars/Radar.h"

namespace TD {

// Sees whose circle touches its own on the collision grid.
class RadarSpatialGrid : public Radar {
  COMPONENT(RadarSpatialGrid)
public:
  void SetRange(float range) override;

protected:
  void OnWake() override;
  void OnDisable() override;

private:
  void OnCircleEnter(QDCircle2DObject* other);
  void OnCircleExit(QDCircle2DObject* other);

  engine::Ref<QDCircle2DObject> _spObject;
};

}  // namespace TD
