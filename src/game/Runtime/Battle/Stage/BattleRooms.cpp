/*
 * Lays a stage out as a row of equal rooms and converts between room numbers and places on the x
 * axis. Lay comes first: SetSpawned and SetCleared need a room that it has made, while the place
 * queries move a wrong number to the nearest room.
 */
#include "game/Runtime/Battle/Stage/BattleRooms.h"

#include <algorithm>
#include <cmath>

namespace Quillora {

DESCRIBE(BattleRooms) {
  FIELDS(_roomCheckpointPaddingFromStart);
}

void BattleRooms::Lay(int roomCount, float startX, float roomWidth, int startRoom) {
  _rooms.assign(static_cast<size_t>(std::max(roomCount, 1)), {});
  _stageStartX = startX;
  _runtimeRoomWidth = roomWidth;
  // After the rooms are made, since Clamp goes by their count.
  Enter(startRoom);
}

int BattleRooms::Clamp(int room) const {
  return std::clamp(room, 1, Count());
}

float BattleRooms::GetRoomStartX(int room) const {
  return _stageStartX + _runtimeRoomWidth * static_cast<float>(Clamp(room) - 1);
}

float BattleRooms::GetRoomCheckpointX(int room) const {
  constexpr float Margin = ROOM_CHECKPOINT_MIN_MARGIN;
  float start = GetRoomStartX(room), least = start + Margin, most = GetRoomEndX(room) - Margin;
  // A room from 0 to 8 gives 0.3. One narrower than both margins gives its start, as std::clamp
  // needs ordered bounds.
  return least > most ? start : std::clamp(start + _roomCheckpointPaddingFromStart, least, most);
}

int BattleRooms::GetRoomIndexByX(float x) const {
  if (_runtimeRoomWidth <= 0) return 1;
  return Clamp(engine::ToInt32(std::floor((x - _stageStartX) / _runtimeRoomWidth)) + 1);
}

bool BattleRooms::AreAllCleared() const {
  return IsLaid() && std::all_of(_rooms.begin(), _rooms.end(),
                                 [](const Room& room) { return room.IsSpawned && room.IsCleared; });
}

int BattleRooms::ResolveProgressWaveFromClearedRooms() const {
  int room = 1;
  while (room < Count() && IsRoomCleared(room)) ++room;
  return room;
}

}  // namespace Quillora
