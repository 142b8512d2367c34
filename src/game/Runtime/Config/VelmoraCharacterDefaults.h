#pragma once

#include "engine/describe/Describe.h"

namespace Quillora {

// What the wizard is and fires when no spell changes it. Every value is in range.
struct VelmoraCharacterDefaultsSnapshot {
  double MaxHp = 100;
  double Attack = 5;
  float Speed = 60;
  float CritRate = 0;
  float CritDamage = 1;
  float WeaponAttackSpeed = 1;
  float WeaponAttackRange = 5;
  int WeaponMaxReloadCount = 0;
  float WeaponReloadTime = 0;

  static VelmoraCharacterDefaultsSnapshot CreateFallback() { return {}; }
  bool operator==(const VelmoraCharacterDefaultsSnapshot&) const = default;
};

// The same numbers as a scene file sets them.
class VelmoraCharacterDefaultsConfig {
  DESCRIBED(VelmoraCharacterDefaultsConfig)

  VelmoraCharacterDefaultsSnapshot ToSnapshot() const;

private:
  double _maxHp = 100;
  double _attack = 5;
  float _speed = 60;
  float _critRate = 0;
  float _critDamage = 1;
  float _weaponAttackSpeed = 1;
  float _weaponAttackRange = 5;
  int _weaponMaxReloadCount = 0;
  float _weaponReloadTime = 0;
};

// The values in use, for the whole process.
class VelmoraCharacterDefaultsRuntime {
public:
  // Without one, the fallback values count.
  static void SetActiveConfig(const VelmoraCharacterDefaultsConfig* config);
  static VelmoraCharacterDefaultsSnapshot Current() { return _activeSnapshot; }

private:
  static inline VelmoraCharacterDefaultsSnapshot _activeSnapshot;
};

}  // namespace Quillora
