#pragma once

#include <memory>
#include <vector>

#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

struct PetData;

// How strong the player is, as one number: 0 for the bare wizard, and about as much more for each doubling of
// what his spells and pets let him deal and endure. Slots without a spell are left out.
struct VelmoraPowerSystem {
  static int CalculatePower(const VelmoraItems& spells,
                            const std::vector<std::shared_ptr<PetData>>& equippedPets);
};

}  // namespace Quillora
