#pragma once

namespace Quillora::Dungeon::Integration {

// The campaign's battle, which a run borrows.
class IMainBattleController {
public:
  virtual ~IMainBattleController() = default;
  virtual void Pause() = 0;   // the campaign makes room
  virtual void Resume() = 0;  // and goes on
  virtual bool IsPaused() const = 0;
};

// What a battle controller may also be: it can stand still while a result is shown.
class IMainBattleHoldController {
public:
  virtual ~IMainBattleHoldController() = default;
  virtual void SetHoldState(bool isHeld) = 0;
};

}  // namespace Quillora::Dungeon::Integration
