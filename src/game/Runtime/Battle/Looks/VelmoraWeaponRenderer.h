#pragma once

#include <string>
#include <vector>

#include "TDFramework/Renderers/WeaponSkeletonRenderer.h"

namespace Quillora {

// The rig of one of this game's weapons.
class VelmoraWeaponRenderer : public TD::WeaponSkeletonRenderer {
  COMPONENT(VelmoraWeaponRenderer)
protected:
  void OnWake() override;
};

// One that looks like its owner: wears the skin of a kind of unit and those of its equipment.
class VelmoraTroopWeaponRenderer : public VelmoraWeaponRenderer {
  COMPONENT(VelmoraTroopWeaponRenderer)
public:
  void Idle() override;  // also turns it back to how it rests
  // Of an evolved unit the skin's name ends in "_1". Skins that the rig doesn't have are left out.
  void UpdateSkin(const std::string& unitSkinName, const std::vector<std::string>& equipmentSkins,
                  int evolveLevel);

private:
  void Rest();

  engine::Vector3 _defaultLocalPosition;
  float _defaultRotation = 0;
  bool _isInitialized = false;
};

}  // namespace Quillora
