#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

struct PetData;

// What his spells and pets make of the wizard. Only good for comparing.
struct VelmoraStrength {
  double Damage = 1;   // that he deals in a second
  double Defense = 1;  // the damage that he endures

  int Power() const;
  bool IsFeltAfter(const VelmoraStrength& before) const;  // in the next battles
  // "defense +12%": what has most to do with the difference in power; then what speaks against it, "damage
  // -2%". None if hardly anything has changed.
  std::vector<std::string> ChangesSince(const VelmoraStrength& before) const;
};

// How strong the player is, as one number: 0 for the bare wizard, and about as much more for each doubling of
// what his spells and pets let him deal and endure. Slots without a spell are left out.
struct VelmoraPowerSystem {
  static VelmoraStrength Measure(const VelmoraItems& spells,
                                 const std::vector<std::shared_ptr<PetData>>& equippedPets);
  static int CalculatePower(const VelmoraItems& spells,
                            const std::vector<std::shared_ptr<PetData>>& equippedPets);
};

}  // namespace Quillora
