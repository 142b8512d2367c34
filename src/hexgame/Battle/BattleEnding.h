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

  float _seconds = 0;    // of the battle
  float _crumbling = 0;  // seconds since the gates began to crumble
  int _secondsLeft = 0;  // until the last of them has
  int _told = 0;         // the last of these seconds that the player was told; 0: none yet
  float _givingUp = 0;   // how many more of the horde should have given up by now
  bool _hadTroops = false, _isStorming = false;
  float _undefended = 0;  // seconds since the player's last soldier fell
};

}  // namespace Tarnholm
