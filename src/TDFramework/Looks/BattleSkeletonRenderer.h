#pragma once

#include <string>

#include "TDFramework/Renderers/UnitRenderer.h"
#include "engine/graphics/RigRenderer.h"

namespace engine {
class SortingGroup;
}  // namespace engine

namespace TD {

// A fighter drawn by a rig. An attack plays to its end, unless another one starts it again; a stun freezes
// whatever shows.
class BattleSkeletonRenderer : public UnitRenderer {
  COMPONENT(BattleSkeletonRenderer)
public:
  enum class State { None, Idle, Walk, Attack, Victory, Freeze };

  void SetSortingOrder(int order) override;
  void Idle() override { Loop(State::Idle, _idleName); }
  void Walk() override { Loop(State::Walk, _walkName); }
  void Attack(const std::string& animName) override;  // empty: the usual one
  void UpdateDt(float dt) override;
  void Stun(const std::string& animName) override;
  void StopStun() override;

protected:
  void OnDisable() override;
  void Loop(State state, const std::string& clip);

  engine::Ref<engine::SortingGroup> _sortingGroup;
  engine::Ref<engine::RigRenderer> _skeletonAnim;
  std::string _idleName = "idle", _walkName = "move", _attackName = "atk";
  float _lockedTimer = 0;  // seconds in which the attack may not be replaced
  State _state = State::None;
};

}  // namespace TD
