#pragma once

#include "engine/base/Text.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Quillora {

// A number at or below 0 leaves the template's own; for reloading, only one below 0 does.
struct ConfigAttackSpellWeaponRecord {
  std::string SpellId;
  float AttackSpeed = -1;
  float AttackRange = -1;
  int ProjectileNumber = -1;
  int Penetration = -1;     // targets that one hit goes through
  int MaxReloadCount = -1;  // shots before a reload; 0 is a value here, as in the next
  float ReloadTime = -1;
  DESCRIBED(ConfigAttackSpellWeaponRecord)
};

// How the weapons of attack spells differ from their templates.
class ConfigAttackSpellWeapon : public Orvo::ConfigDataTable<ConfigAttackSpellWeaponRecord> {
public:
  // In any letter case, but for exactly this variant.
  const ConfigAttackSpellWeaponRecord* Get(std::string_view spellId) const;

protected:
  void RebuildIndex() override;

private:
  engine::AnyCaseMap<const ConfigAttackSpellWeaponRecord*> _recordsBySpellId;
};

}  // namespace Quillora
