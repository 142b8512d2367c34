#pragma once

#include "TDFramework/Weapons/Weapon.h"

namespace Tarnholm {

// Gives a weapon the numbers of a table's row: of an item, an enemy or a tower.
template <class Row>
void ApplyWeaponRow(TD::Weapon& weapon, const Row& row) {
  weapon.Data().AttackSpeed = row.AttackSpeed;
  weapon.Data().AttackRange = row.AttackRange;
  weapon.Data().MaxReloadCount = row.MaxReloadCount;
  weapon.Data().ReloadTime = row.ReloadTime;
  weapon.ApplyAttackRange();
}

}  // namespace Tarnholm
