#pragma once

#include "TDFramework/Looks/BattleSkeletonRenderer.h"

namespace Tarnholm {

// A fighter of the board, drawn by a rig. His feet stand still on the ground while he walks.
class BoardUnitRenderer : public TD::BattleSkeletonRenderer {
  COMPONENT(BoardUnitRenderer)
public:
  void UpdateDt(float dt) override;

private:
  float _pace = 0;  // units a second that the rig's "move" walks; 0: whatever he does
};

// One of the horde. They all have but one attack.
class EnemySkeletonRenderer : public BoardUnitRenderer {
  COMPONENT(EnemySkeletonRenderer)
public:
  void Attack(const std::string& animName) override { BoardUnitRenderer::Attack(""); }
};

}  // namespace Tarnholm
