/*
 * Fills an enemy from its config row, found by the unit's ID text, then restores its HP and sends
 * it onto the board. An ID without a row keeps its present stats but still enters.
 */
#include "hexgame/Units/EnemyController.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "hexgame/Config/ConfigEnemy.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Units/WeaponRow.h"

namespace Tarnholm {

DESCRIBE(EnemyController) {
  BASE(BoardUnitController);
}

void EnemyController::ApplyStatScale(float hpScale, float atkScale) {
  auto id = engine::ParseEnum<Tarnholm::EnemyId>(_unit->ID().Text());
  if (const ConfigEnemyRecord* enemy = id ? ConfigManager::Enemy->GetById(*id) : nullptr) {
    _enemyId = enemy->Id;
    _enemyClass = enemy->Class;
    _rogueliteExp = std::max(0, enemy->RogueliteExp);
    _unit->Stat().Speed = enemy->Speed;
    // A scale of 0 or less counts as 1: 50 HP become 75 at 1.5 and stay 50 at 0.
    _unit->Stat().MaxHP = enemy->HP * (hpScale > 0 ? hpScale : 1);
    _unit->Stat().Attack = enemy->Attack * (atkScale > 0 ? atkScale : 1);
    for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
      if (weapon) ApplyWeaponRow(*weapon, *enemy);
    }
  }
  _unit->ResetHP();
  Enter();
}

}  // namespace Tarnholm
