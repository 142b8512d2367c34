#pragma once

#include "engine/scene/SceneObject.h"
#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

class BuildingShopSlotUI;
class BuildingShopUI;

// Whom a battle is balanced for.
enum class PlayerKind { Hasty, Casual, Average, Planner };

// Plays battles as people do: with pauses, with an eye for the danger and now and then for good neighbours.
// He begins as a beginner and learns with each stage. Scripts call him player.
class HumanPlayer : public engine::Component {
  COMPONENT(HumanPlayer)
public:
  // After defeats in the same stage he takes more care: each has told him what would have helped.
  void SetKind(PlayerKind kind, int defeats = 0);
  static void SpendCoins();  // after a battle: always on the cheapest thing

protected:
  void OnWake() override;
  void OnUpdate() override;

private:
  struct Habits {
    float Pause;       // seconds from one action to the next
    float Thought;     // how often he buys what helps most, not just anything
    float Neighbours;  // how often he looks for the best place
    float Care;        // how often he upgrades the castle, sells full banks, gives the shop another try
    float Lessons;     // stages until he has learnt that
  };
  struct Deal {
    BuildingShopSlotUI* Slot = nullptr;  // none: there is nothing to be had
    HexCoord Coord;
    float Gain = 0;
  };

  static Habits HabitsOf(PlayerKind kind, int stage);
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
