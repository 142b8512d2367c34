#pragma once

#include "game/Runtime/PlayerData/Implement/VelmoraPlayerSection.h"
#include "game/Runtime/PlayerData/Model/VelmoraDungeonModel.h"

namespace Quillora {

// Dungeons change the model themselves, then save it.
class VelmoraPlayerDungeon : public VelmoraPlayerSection<VelmoraDungeonModel> {
public:
  static constexpr const char* MODEL_KEY = "QL_Dungeon";

  VelmoraPlayerDungeon() : VelmoraPlayerSection(MODEL_KEY) {}
};

}  // namespace Quillora
