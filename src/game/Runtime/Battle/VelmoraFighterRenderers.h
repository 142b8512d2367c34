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

// Enemies always move a little. Melee fighters in a back row jump at their victim to strike, and back again.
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

  float _strikeDistance = 0;                                // how close to the victim it jumps; 0: it stays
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
