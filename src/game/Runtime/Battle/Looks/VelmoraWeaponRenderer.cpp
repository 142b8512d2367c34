/*
 * Holds a weapon's rig at its resting pose and dresses it in skins. Idle and UpdateSkin both begin
 * with Rest, which notes the pose on its first call, so that call must come before anything turns
 * the weapon.
 */
#include "game/Runtime/Battle/Looks/VelmoraWeaponRenderer.h"

#include <algorithm>

#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/RigRenderer.h"

namespace Quillora {

DESCRIBE(VelmoraWeaponRenderer) {
  BASE(TD::WeaponSkeletonRenderer);
}
DESCRIBE(VelmoraTroopWeaponRenderer) {
  BASE(VelmoraWeaponRenderer);
}

void VelmoraWeaponRenderer::OnWake() {
  if (!_skeletonAnim) engine::Log::Error("A weapon's skeleton animation is missing.", Owner());
}

// Where it rests is where it was first.
void VelmoraTroopWeaponRenderer::Rest() {
  if (!_transBody) _transBody = Owner();
  // Once only, as a later pose may already be turned to a target.
  if (!_isInitialized) {
    _defaultRotation = _transBody->Rotation();
    _defaultLocalPosition = _transBody->LocalPosition();
    _isInitialized = true;
  }
  // A weapon that doesn't turn to its target is left as it stands.
  if (!_rotateToTarget) return;
  _transBody->SetLocalPosition(_defaultLocalPosition);
  _transBody->SetRotation(_defaultRotation);
}

void VelmoraTroopWeaponRenderer::Idle() {
  Rest();
  VelmoraWeaponRenderer::Idle();
}

void VelmoraTroopWeaponRenderer::UpdateSkin(const std::string& unitSkinName,
                                            const std::vector<std::string>& equipmentSkins, int evolveLevel) {
  Rest();
  if (_isFlip) _transBody->SetLocalScale(1);
  const engine::Rig* rig = _skeletonAnim ? _skeletonAnim->Player().GetRig() : nullptr;
  if (!rig) return;
  std::vector<std::string> skins;  // that it wears, the last one on top
  auto wear = [&](const std::string& skin) {
    if (std::find(rig->Skins.begin(), rig->Skins.end(), skin) != rig->Skins.end()) skins.push_back(skin);
  };
  // The unit's skin goes first so that the equipment lies over it. Every level above 0 has the
  // same ending: "Archer" at level 3 wears "Archer_1".
  wear(evolveLevel > 0 ? unitSkinName + "_1" : unitSkinName);
  for (const std::string& skin : equipmentSkins) wear(skin);
  _skeletonAnim->Player().SetSkins(skins);
}

}  // namespace Quillora
