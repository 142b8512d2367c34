/*
 * Each tick the walker either stands to attack or takes one step through its body. Bind must come
 * before UpdateDT, which uses the unit and the body without a check. A step that the body refuses
 * counts as standing.
 */
#include "game/Runtime/Sandbox/LaneWalker.h"

#include <algorithm>

#include "TDFramework/Controllers/FakeRigibody.h"
#include "TDFramework/Core/Define.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"

namespace Quillora {

DESCRIBE(LaneWalker) {
  BASE(UnitController);
}

void LaneWalker::Bind(TD::Unit* unit, TD::AvoidGridSystem* grid) {
  _unit = unit;
  unit->SetController(this);
  unit->Renderer()->Rotate(TD::Direction::Left);
  _isWalking = false;
  _body = Owner()->GetOrAddComponent<TD::FakeRigibody>();
  _body->SetUseAvoidMoving(true);
  _body->ChangeAvoidGridSystem(grid);
}

void LaneWalker::UpdateDT(float dt) {
  // These returns leave _isWalking as it was, so the first tick after them still knows whether
  // Idle is due.
  if (Pause || _unit->IsStunning() || _unit->Knockback()) return;
  const auto& weapons = _unit->Weapons();
  bool canAttack =
      std::any_of(weapons.begin(), weapons.end(), [](TD::Weapon* weapon) { return weapon->CanAttack(); });
  bool walks = !canAttack && Step(dt);
  // Standing still begins once: asked for again and again it would cut off an attack.
  if (walks) {
    _unit->Renderer()->Walk();
  } else if (_isWalking) {
    _unit->Renderer()->Idle();
  }
  _isWalking = walks;
}

bool LaneWalker::Step(float dt) {
  engine::Vector3 place = Owner()->Position();
  // Left is towards smaller x: speed 2 for 0.5 seconds at scale 1 takes 1 off.
  place.x -= _unit->GetSpeed() * dt * TD::Define::GlobalSpeedScale;
  return _body->Move(place, dt);
}

}  // namespace Quillora
