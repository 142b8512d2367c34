#pragma once

#include <optional>

#include "game/Runtime/Battle/Stage/BattleRooms.h"

namespace Quillora {

// Where the campaign was left when something else borrowed the battle.
struct CampaignSnapshot {
  BattleRooms Rooms;
  int Wave = 1;
  std::optional<engine::Vector3> MainPosition;  // none if he was dead
};

// The landscape for whoever borrows the battle. Map id and seed 0 are those of the stage.
struct ExternalMapRequest {
  int MapId = 0;
  int StageSeed = 0;
  int RoomCount = 1;
  int StartRoom = 1;
};

}  // namespace Quillora
