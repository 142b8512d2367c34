#pragma once

#include <string>
#include <vector>

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Renderers/WeaponRenderer.h"

// How the wizard, his enemies and their weapons look.

namespace Quillora {

class VelmoraCharacterSkeletonRenderer : public TD::BattleSkeletonRenderer {
  COMPONENT(VelmoraCharacterSkeletonRenderer)
public:
  void PlayVictory();

protected:
  void OnDisable() override;

private:
  std::string _winName = "win";
};

// Enemies never stand quite still. Those who strike from where others stand before them jump at their victim,
// and back.
class VelmoraEnemySkeletonRenderer : public TD::BattleSkeletonRenderer {
  COMPONENT(VelmoraEnemySkeletonRenderer)
public:
  VelmoraEnemySkeletonRenderer() { _idleName = _walkName; }

  void Attack(const std::string& animName) override;
  void Cheer();  // every frame: it hops where it stands

protected:
  void OnDisable() override;

private:
  const TD::Unit* Victim() const;
  void Return();

  float _strikeDistance = 0;                                // to which it jumps; 0: it stays where it is
  float _jumpSeconds = 0.2f, _returnSeconds = 0.25f;        // it strikes in between
  std::vector<engine::Ref<engine::SceneObject>> _jumpsToo;  // such as its shadow
};

// The rig of one of this game's weapons.
class VelmoraWeaponRenderer : public TD::WeaponSkeletonRenderer {
  COMPONENT(VelmoraWeaponRenderer)
protected:
  void OnWake() override;
};

}  // namespace Quillora
