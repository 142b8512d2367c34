#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace TD {
class Unit;
}

namespace Tarnholm {

class BuildingController;

// Ends a battle soon once it is decided.
//
// - When the last gate has fallen, what is left of the horde gives up.
// - A town without soldiers is stormed, until it has new ones or its castle falls.
// - When the castle can't grow any more, or a battle has lasted for long, the gates crumble: who holds out
// has won. Why, and how long it takes, is told.
class BattleEnding : public engine::Component {
  COMPONENT(BattleEnding)
public:
  void Begin();
  int SecondsLeft() const { return _secondsLeft; }  // until the last gate has crumbled; 0: none does
  bool HaveGatesCrumbled() const;                   // so much that the battle was decided by it

protected:
  void OnUpdate() override;

private:
  void GiveUp(float dt);
  void Storm(float dt);
  float Patience() const;                                             // of the horde, until it storms
  static void Burn(const std::vector<TD::Unit*>& horde, float heat);  // what it can reach
  void Crumble(float dt);
  void CountDown(const std::vector<BuildingController*>& gates, bool isGrown);

  float _seconds = 0;               // of the battle
  float _crumbling = 0;             // of these
  int _secondsLeft = 0, _told = 0;  // what is left of them, and what was last said of it
  float _givingUp = 0;              // so many more should have done so by now
  bool _hadTroops = false, _isStorming = false;
  float _undefended = 0;  // seconds since the last of them fell
};

}  // namespace Tarnholm
