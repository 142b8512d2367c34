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
// - When the castle can't grow any more, or a battle has lasted for long, the gates crumble: the player wins
// if he holds out that long. He is told why, and for how long.
class BattleEnding : public engine::Component {
  COMPONENT(BattleEnding)
public:
  void Begin();
  int SecondsLeft() const { return _secondsLeft; }  // until the last gate has crumbled; 0: none does
  bool HaveGatesCrumbled() const;                   // far enough to have decided the battle

protected:
  void OnUpdate() override;

private:
  void GiveUp(float dt);
  void Storm(float dt);
  float Patience() const;                                             // seconds until it storms
  static void Burn(const std::vector<TD::Unit*>& horde, float heat);  // damages whatever it reaches
  void Crumble(float dt);
  void CountDown(const std::vector<BuildingController*>& gates, bool isGrown);

  float _seconds = 0;    // of the battle
  float _crumbling = 0;  // seconds since the gates began to crumble
  int _secondsLeft = 0;  // until the last gate has crumbled
  int _told = 0;         // the last of these seconds that the player was told; 0: none yet
  float _givingUp = 0;   // how many more of the horde should have given up by now
  bool _hadTroops = false, _isStorming = false;
  float _undefended = 0;  // seconds since the player's last soldier fell
};

}  // namespace Tarnholm
