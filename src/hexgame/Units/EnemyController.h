#pragma once

#include "hexgame/Config/EnemyId.h"
#include "hexgame/Config/TroopIds.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

// One of the horde. Its stats are those of its row in ConfigEnemy, times those of its wave.
class EnemyController : public BoardUnitController {
  COMPONENT(EnemyController)
public:
  Tarnholm::EnemyId EnemyId() const { return _enemyId; }
  UnitClass EnemyClass() const { return _enemyClass; }
  int RogueliteExp() const { return _rogueliteExp; }  // for whoever kills it

  // Call it for each enemy that comes, before it is started.
  void ApplyStatScale(float hpScale, float atkScale);

protected:
  // It chases whom it could strike.
  void OnFight(TD::Unit& foe) override { SetTarget(&foe); }

private:
  Tarnholm::EnemyId _enemyId = Tarnholm::EnemyId::None;
  UnitClass _enemyClass = UnitClass::None;
  int _rogueliteExp = 0;
};

}  // namespace Tarnholm
