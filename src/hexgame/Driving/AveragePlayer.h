#pragma once

#include "engine/scene/SceneObject.h"
#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

class BuildingShopSlotUI;
class BuildingShopUI;

// Plays battles as most people do, for balance: with pauses, with an eye for the danger and mostly for good
// neighbours. He begins as a beginner and has learnt it all after twenty stages. Scripts call him player.
class AveragePlayer : public engine::Component {
  COMPONENT(AveragePlayer)
public:
  static void SpendCoins();  // after a battle: always on the cheapest thing

protected:
  void OnEnable() override;
  void OnUpdate() override;

private:
  struct Habits {
    float Pause;       // seconds from one action to the next
    float Thought;     // how often he buys what helps most, not just anything
    float Neighbours;  // how often he looks for the best place
    float Care;        // how often he upgrades the castle, sells full banks, gives the shop another try
  };
  struct Deal {
    BuildingShopSlotUI* Slot = nullptr;  // none: there is nothing to be had
    HexCoord Coord;
    float Gain = 0;
  };

  static Habits HabitsAt(int stage);
  void ChoosePerk() const;
  void Act() const;
  bool SellFullBank() const;
  bool TendCastle(float danger) const;  // true if he has upgraded it, or saves up for that
  Deal ChooseDeal(const BuildingShopUI& shop, float danger) const;
  Deal FindPlace(const BuildingShopUI& shop, int slot) const;

  Habits _habits{};
  float _seconds = 0;  // since the battle began
  float _wait = 0;     // until he does something again
};

}  // namespace Tarnholm
