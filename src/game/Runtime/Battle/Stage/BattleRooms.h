#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/describe/Describe.h"

// A stage's rooms, and where the campaign stands in them.

namespace Quillora {

// A stage: a row of equally wide rooms, and how far the wizard has come in it. Rooms count from 1; a number
// beyond the row means the nearest room.
class BattleRooms {
  DESCRIBED(BattleRooms)
public:
  static constexpr float ROOM_CHECKPOINT_MIN_MARGIN = 0.01f;

  // A fresh row, with nobody in it.
  void Lay(int roomCount, float startX, float roomWidth, int startRoom = 1);
  bool IsLaid() const { return !_rooms.empty(); }

  int Count() const { return IsLaid() ? static_cast<int>(_rooms.size()) : 1; }
  float Width() const { return _runtimeRoomWidth; }
  float StartX() const { return _stageStartX; }
  float EndX() const { return GetRoomEndX(Count()); }
  float GetRoomStartX(int room) const;
  float GetRoomEndX(int room) const { return GetRoomStartX(room) + _runtimeRoomWidth; }
  float GetRoomCheckpointX(int room) const;  // where he waits until the room is cleared
  int GetRoomIndexByX(float x) const;

  int CurrentRoom() const { return _currentRoom; }  // the farthest that he has entered
  void Enter(int room) { _currentRoom = Clamp(room); }
  // All of these are false for rooms that don't exist.
  bool IsSpawned(int room) const { return Has(room) && At(room).IsSpawned; }
  bool IsRoomCleared(int room) const { return Has(room) && At(room).IsCleared; }
  void SetSpawned(int room, bool isSpawned) { At(room).IsSpawned = isSpawned; }
  void SetCleared(int room) { At(room).IsCleared = true; }
  bool AreAllCleared() const;
  int ResolveProgressWaveFromClearedRooms() const;  // the first room that isn't cleared, else the last one

private:
  struct Room {
    bool IsSpawned = false;  // its enemies have appeared
    bool IsCleared = false;  // and are gone
  };
  int Clamp(int room) const;
  bool Has(int room) const { return room > 0 && room <= static_cast<int>(_rooms.size()); }
  Room& At(int room) { return _rooms[static_cast<size_t>(room - 1)]; }
  const Room& At(int room) const { return _rooms[static_cast<size_t>(room - 1)]; }

  float _roomCheckpointPaddingFromStart = 0.3f;

  std::vector<Room> _rooms;
  int _currentRoom = 1;
  float _stageStartX = 0;
  float _runtimeRoomWidth = 8;
};

// A moment in which the battle waits for what comes next. There is one at a time.
struct StageWait {
  enum class For { Nothing, Defeat, StageClear, StageTransition };

  For What = For::Nothing;
  float Remain = 0;  // seconds
  // The stage that follows.
  int Chapter = 1, Stage = 1;
  bool IsDeathReturn = false;

  bool IsRunning() const { return What != For::Nothing; }
  // True once the time is up.
  bool Advance(float seconds) {
    Remain -= std::max(seconds, 0.0f);
    return Remain <= 0;
  }
};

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
