#pragma once

#include "game/Runtime/Data/VelmoraEnums.h"
#include "game/Runtime/PlayerData/Implement/VelmoraPlayerSection.h"
#include "game/Runtime/PlayerData/Model/VelmoraProfileModel.h"

namespace Quillora {

// Written by the main game object alone; everybody may read.
class VelmoraPlayerProfile : public VelmoraPlayerSection<VelmoraProfileModel> {
public:
  static constexpr int AUTO_CRAFT_FILTER_MAX_MASK = 1023;  // all ten rarities
  static constexpr const char* MODEL_KEY = "QL_Profile";

  VelmoraPlayerProfile() : VelmoraPlayerSection(MODEL_KEY) {}

  // Its bit in GameplayFeatureUnlockNotifiedMask; 0 for what is no feature.
  static int ResolveGameplayFeatureBit(GameplayFeatureType type);
};

}  // namespace Quillora
