/*
 * Turns a feature's number into its mask bit: 3 gives 4, 31 gives 0.
 */
#include "game/Runtime/PlayerData/Implement/VelmoraPlayerProfile.h"

namespace Quillora {

int VelmoraPlayerProfile::ResolveGameplayFeatureBit(GameplayFeatureType type) {
  int number = static_cast<int>(type);
  return number >= 1 && number <= 30 ? 1 << (number - 1) : 0;
}

}  // namespace Quillora
