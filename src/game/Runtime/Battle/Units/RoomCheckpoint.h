#pragma once

namespace Quillora {

// The point of a room that nobody passes before its enemies are gone.
class RoomCheckpoint {
public:
  static constexpr float ROOM_CHECKPOINT_REACH_EPSILON = 0.01f;

  RoomCheckpoint() = default;  // none
  RoomCheckpoint(int room, float x, bool isRoomCleared)
      : _room(room > 0 ? room : -1), _x(room > 0 ? x : 0), _isLocked(room > 0 && !isRoomCleared) {}

  float X() const { return _x; }
  bool IsStopActive() const { return _isLocked; }
  void MarkRoomWaveCompleted(int room) {
    if (room == _room) _isLocked = false;
  }
  // For who walks in this direction, +1 or -1. Whether it is locked doesn't matter.
  bool HasReached(float x, float direction) const {
    return _room > 0 && direction * (x - _x) >= -ROOM_CHECKPOINT_REACH_EPSILON;
  }
  // A step never leads over it.
  float Clamp(float fromX, float toX, float direction) const {
    bool passes = direction * (_x - fromX) > 0 && direction * (toX - _x) > 0;
    return _isLocked && passes ? _x : toX;
  }

private:
  int _room = -1;
  float _x = 0;
  bool _isLocked = false;
};

}  // namespace Quillora
