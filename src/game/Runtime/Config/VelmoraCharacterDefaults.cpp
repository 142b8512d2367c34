/*
 * Turns the numbers a scene sets into a snapshot with bounded values, and keeps one snapshot for
 * the whole process. SetActiveConfig stores a copy, so a later change to the config counts only
 * after another call.
 */
#include "game/Runtime/Config/VelmoraCharacterDefaults.h"

#include <algorithm>

#include "engine/base/Math.h"

namespace Quillora {

DESCRIBE(VelmoraCharacterDefaultsConfig) {
  FIELDS(_maxHp, _attack, _speed, _critRate, _critDamage, _weaponAttackSpeed, _weaponAttackRange,
         _weaponMaxReloadCount, _weaponReloadTime);
}

VelmoraCharacterDefaultsSnapshot VelmoraCharacterDefaultsConfig::ToSnapshot() const {
  // The bound comes first on purpose to keep: std::max returns its first argument when the second
  // is NaN, so a NaN _maxHp gives 1 as -5 does.
  return {.MaxHp = std::max(1.0, _maxHp),
          .Attack = std::max(0.01, _attack),
          .Speed = std::max(0.01f, _speed),
          .CritRate = engine::Clamp01(_critRate),
          .CritDamage = std::max(0.0f, _critDamage),
          .WeaponAttackSpeed = std::max(0.01f, _weaponAttackSpeed),
          .WeaponAttackRange = std::max(0.01f, _weaponAttackRange),
          .WeaponMaxReloadCount = std::max(0, _weaponMaxReloadCount),
          .WeaponReloadTime = std::max(0.0f, _weaponReloadTime)};
}

void VelmoraCharacterDefaultsRuntime::SetActiveConfig(const VelmoraCharacterDefaultsConfig* config) {
  _activeSnapshot = config ? config->ToSnapshot() : VelmoraCharacterDefaultsSnapshot::CreateFallback();
}

}  // namespace Quillora
