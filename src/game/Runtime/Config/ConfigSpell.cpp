/*
 * Describes the spell records and builds, besides the indexes of the base table, two lookups of
 * its own that hold pointers to the records. RebuildIndex must therefore run again whenever the
 * records are replaced.
 */
#include "game/Runtime/Config/ConfigSpell.h"

namespace Quillora {

DESCRIBE(ConfigSpellRecord) {
  FIELDS(SpellId, SpellType, Rarity, HpBonus, AttackBonus, WeaponId, SellGold);
}

std::string_view ConfigSpellRecord::Element() const {
  return ElementOfSpellId(SpellId);
}

void ConfigSpell::RebuildIndex() {
  RebuildIndexByField("SpellId");
  RebuildIndexByField("Rarity", true);
  _recordsBySpellId.Clear();
  _recordsByRarity.clear();
  for (ConfigSpellRecord& record : OwnRecords()) {
    if (record.SpellId.empty()) continue;
    // Filled in within the record itself, so readers of WeaponId need no fallback.
    if (record.WeaponId.empty()) record.WeaponId = record.SpellId;
    _recordsBySpellId.Set(record.SpellId, &record);
    _recordsByRarity[record.Rarity].push_back(&record);
  }
}

Orvo::RecordList<const ConfigSpellRecord> ConfigSpell::GetByRarity(VelmoraRarity rarity) const {
  auto found = _recordsByRarity.find(rarity);
  // A rarity without an entry in the map is looked up in the base table's index.
  if (found == _recordsByRarity.end()) return GetRecordsByIndex("Rarity", rarity);
  return Orvo::RecordList<const ConfigSpellRecord>(found->second);
}

}  // namespace Quillora
