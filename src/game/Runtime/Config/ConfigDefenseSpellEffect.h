#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/SpellIds.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

// Percentages are fractions: 0.2 is 20 %.
struct ConfigDefenseSpellEffectRecord {
  std::string SpellId;
  float CooldownSeconds = 0;
  float ActiveSeconds = 0;
  double ShieldValue = 0;
  float AttackAddPercent = 0;
  float HPRecoveryMaxHPPercent = 0;
  int DebuffTargetCount = 0;
  float TakeDamageAddPercent = 0;  // what the cursed enemies suffer more
  std::string UnitEffectId;        // may hold "{SpellId}"
  DESCRIBED(ConfigDefenseSpellEffectRecord)

  std::string_view Element() const;
  double ShieldPercent() const;  // 20 and 0.2 in the table both mean a fifth
};

// What defence spells do.
class ConfigDefenseSpellEffect : public Orvo::ConfigDataTable<ConfigDefenseSpellEffectRecord> {
public:
  // In any letter case; variants that are gone give the spell that took their place. Without a row the
  // element's last row serves.
  const ConfigDefenseSpellEffectRecord* Get(std::string_view spellId,
                                            std::string_view fallbackElement = {}) const;

protected:
  void RebuildIndex() override;

private:
  SpellIdMap<ConfigDefenseSpellEffectRecord> _recordsBySpellId;
  engine::AnyCaseMap<const ConfigDefenseSpellEffectRecord*> _recordsByElement;
};

}  // namespace Quillora
