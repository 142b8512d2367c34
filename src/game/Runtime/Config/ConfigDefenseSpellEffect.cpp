/*
 * Finds what a defence spell does, first by its id and then by an element. RebuildIndex fills both
 * maps from the same rows, and both keep pointers to the records.
 */
#include "game/Runtime/Config/ConfigDefenseSpellEffect.h"

namespace Quillora {

DESCRIBE(ConfigDefenseSpellEffectRecord) {
  FIELDS(SpellId, CooldownSeconds, ActiveSeconds, ShieldValue, AttackAddPercent, HPRecoveryMaxHPPercent,
         DebuffTargetCount, TakeDamageAddPercent, UnitEffectId);
}

double ConfigDefenseSpellEffectRecord::ShieldPercent() const {
  // Above 1 the value is a percentage, up to 1 a fraction: 35 gives 0.35, but 1 gives 1, the
  // whole, so one percent has to be written as 0.01. Negative values give 0.
  return ShieldValue > 1 ? ShieldValue * 0.01 : std::max(ShieldValue, 0.0);
}

std::string_view ConfigDefenseSpellEffectRecord::Element() const {
  return ElementOfSpellId(engine::Trim(SpellId));
}

void ConfigDefenseSpellEffect::RebuildIndex() {
  RebuildIndexByField("SpellId");
  _recordsBySpellId.Clear();
  _recordsByElement.clear();
  for (const ConfigDefenseSpellEffectRecord& record : Records()) {
    if (record.SpellId.empty()) continue;
    _recordsBySpellId.Set(record.SpellId, &record);
    _recordsByElement[std::string(record.Element())] = &record;
  }
}

const ConfigDefenseSpellEffectRecord* ConfigDefenseSpellEffect::Get(std::string_view spellId,
                                                                    std::string_view fallbackElement) const {
  if (const ConfigDefenseSpellEffectRecord* record = _recordsBySpellId.Find(spellId)) return record;
  // The element is the one the caller names, not one read from spellId.
  auto found = _recordsByElement.find(engine::Trim(fallbackElement));
  return found == _recordsByElement.end() ? nullptr : found->second;
}

}  // namespace Quillora
