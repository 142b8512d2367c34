#pragma once

#include <vector>

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Renderers/WeaponRenderer.h"
#include "hexgame/Config/TroopTables.h"

// How the fighters of the board look.

namespace Tarnholm {

struct EquipmentInfo;

// A fighter of the board, drawn by a rig. His feet stand still on the ground while he walks.
class BoardUnitRenderer : public TD::BattleSkeletonRenderer {
  COMPONENT(BoardUnitRenderer)
public:
  void UpdateDt(float dt) override;

private:
  float _pace = 0;  // units a second that the rig's "move" walks; 0: whatever he does
};

// One of the horde. Their rigs have only one attack.
class EnemySkeletonRenderer : public BoardUnitRenderer {
  COMPONENT(EnemySkeletonRenderer)
public:
  void Attack(const std::string& animName) override { BoardUnitRenderer::Attack(""); }
};

// A weapon with a drawing of its own, hung on a soldier's hand: so a bow points at whom he shoots, wherever
// that one stands. Other weapons are part of his own drawing.
class TroopWeaponRenderer : public TD::WeaponSkeletonRenderer {
  COMPONENT(TroopWeaponRenderer)
public:
  void UpdateDt(float dt) override;
};

// A soldier with all that he wears.
class TroopSkeletonRenderer : public BoardUnitRenderer {
  COMPONENT(TroopSkeletonRenderer)
public:
  // The items' skins lie over his own. What has no skin isn't seen. With a weapon hung on his hand he himself
  // shows none.
  void UpdateSkin(TroopId troopId, const std::vector<EquipmentInfo>& lstEquipment, int evolveLevel,
                  bool hasHungWeapon);
  engine::Vector2 HandPosition() const;  // in this object's space
  void PlayVictory();

private:
  std::string _winName = "win";
};

}  // namespace Tarnholm
