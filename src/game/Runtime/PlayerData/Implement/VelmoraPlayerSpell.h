#pragma once

#include "game/Runtime/PlayerData/Implement/VelmoraPlayerSection.h"
#include "game/Runtime/PlayerData/Model/VelmoraSpellModel.h"

namespace Quillora {

// Written by the main game object alone.
class VelmoraPlayerSpell : public VelmoraPlayerSection<VelmoraSpellModel> {
public:
  static constexpr const char* MODEL_KEY = "QL_Spell";

  VelmoraPlayerSpell() : VelmoraPlayerSection(MODEL_KEY) {}
};

}  // namespace Quillora
