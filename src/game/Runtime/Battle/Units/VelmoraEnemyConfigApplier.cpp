/*
 * Looks an enemy up in the table and copies its row into the unit's stats and then into each of
 * its weapons. The row is found before the first write, so a failed lookup can't leave a
 * half-changed unit.
 */
#include "game/Runtime/Battle/Units/VelmoraEnemyConfigApplier.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Text.h"
#include "game/Runtime/Config/ConfigEnemy.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

bool VelmoraEnemyConfigApplier::Apply(TD::Unit& unit, std::string_view enemyConfigId, float hpScale,
                                      float atkScale) {
  const auto& table = VelmoraConfigManager::Enemy;
  if (!table) return false;
  const ConfigEnemyRecord* row = table->Get(engine::Trim(enemyConfigId));
  if (!row) row = table->Get(engine::Trim(unit.ID().Text()));
  if (!row) return false;

  TD::UnitStat& stat = unit.Stat();
  // HP 200 with scale 1.5 gives 300, with scale 0 it stays 200. The floor of 1 keeps a row with HP
  // 0 from making a unit without hit points.
  stat.MaxHP = std::max(row->HP * (hpScale > 0 ? hpScale : 1), 1.0);
  stat.Attack = std::max(row->Attack * (atkScale > 0 ? atkScale : 1), 0.0);
  stat.Speed = std::max(row->Speed, 0.0f);
  for (const engine::Ref<TD::Weapon>& weapon : unit.Weapons()) {
    if (!weapon) continue;
    TD::WeaponData& data = weapon->Data();
    data.AttackSpeed = row->AttackSpeed;
    data.AttackRange = row->AttackRange;
    data.MaxReloadCount = row->MaxReloadCount;
    data.ReloadTime = row->ReloadTime;
    weapon->ApplyAttackRange();
  }
  return true;
}

}  // namespace Quillora
