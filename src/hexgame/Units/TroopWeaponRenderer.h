#pragma once

#include "TDFramework/Renderers/WeaponSkeletonRenderer.h"

namespace Tarnholm {

// A weapon with a drawing of its own, hung on a soldier's hand: so a bow points at whom he shoots, wherever
// that one stands. Other weapons are part of his own drawing.
class TroopWeaponRenderer : public TD::WeaponSkeletonRenderer {
  COMPONENT(TroopWeaponRenderer)
public:
  void UpdateDt(float dt) override;
};

}  // namespace Tarnholm
