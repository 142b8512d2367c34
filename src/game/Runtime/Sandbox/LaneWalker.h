#pragma once

#include "TDFramework/Units/UnitController.h"

namespace TD {
class AvoidGridSystem;
class FakeRigibody;
}  // namespace TD

namespace Quillora {

// Walks its unit to the left along its row until there is somebody to strike. Those behind queue up.
class LaneWalker : public TD::UnitController {
  COMPONENT(LaneWalker)
public:
  void Bind(TD::Unit* unit, TD::AvoidGridSystem* grid);
  void UpdateDT(float dt) override;

private:
  bool Step(float dt);

  engine::Ref<TD::FakeRigibody> _body;
  bool _isWalking = false;
};

}  // namespace Quillora
