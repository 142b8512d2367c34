#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"

namespace TD {

// A step in the staging of a film of the battle. The capture scene says what it does and what starts it.
class CPIAction : public engine::Component {
  COMPONENT(CPIAction)
public:
  virtual engine::Task<> Run() = 0;

protected:
  float _delay = 0;  // seconds of game time, as everywhere here
};

// Starts several at once and ends when all of them have ended. Each keeps its own delay.
class CPIActionMulti : public CPIAction {
  COMPONENT(CPIActionMulti)
public:
  engine::Task<> Run() override;
  void GetActions();  // takes the first action of each child

private:
  std::vector<engine::Ref<CPIAction>> _lstActions;
};

// Freezes the whole combat, or lets it go on.
class CPIBattlePause : public CPIAction {
  COMPONENT(CPIBattlePause)
public:
  engine::Task<> Run() override;

private:
  bool _pause = false;
};

}  // namespace TD
