/*
 * Finds the weapon row of an attack spell through a map of pointers into the table's records, so
 * RebuildIndex has to run again whenever those records change.
 */
#include "game/Runtime/Config/ConfigAttackSpellWeapon.h"

namespace Quillora {

DESCRIBE(ConfigAttackSpellWeaponRecord) {
  FIELDS(SpellId, AttackSpeed, AttackRange, ProjectileNumber, Penetration, MaxReloadCount, ReloadTime);
}

void ConfigAttackSpellWeapon::RebuildIndex() {
  RebuildIndexByField("SpellId");
  _recordsBySpellId.clear();
  for (const ConfigAttackSpellWeaponRecord& record : Records()) {
    // Of several rows with the same id the last one wins.
    if (!record.SpellId.empty()) _recordsBySpellId[record.SpellId] = &record;
  }
}

const ConfigAttackSpellWeaponRecord* ConfigAttackSpellWeapon::Get(std::string_view spellId) const {
  auto found = _recordsBySpellId.find(spellId);
  return found == _recordsBySpellId.end() ? nullptr : found->second;
}

}  // namespace Quillora
