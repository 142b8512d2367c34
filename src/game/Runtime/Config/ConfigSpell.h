#pragma once

#include <map>
#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/SpellIds.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

struct ConfigSpellRecord {
  std::string SpellId;  // Fire_1a: element, rarity and variant
  Quillora::SpellType SpellType = Quillora::SpellType::Attack;
  VelmoraRarity Rarity = VelmoraRarity::Common;
  double HpBonus = 0;      // on top of the rarity's, for defence spells
  double AttackBonus = 0;  // the same for attack spells
  std::string WeaponId;    // what an attack spell fires; left blank in the file, it is the SpellId
  int SellGold = 0;
  DESCRIBED(ConfigSpellRecord)

  std::string_view Element() const;
};

// The spells that can be crafted.
class ConfigSpell : public Orvo::ConfigDataTable<ConfigSpellRecord> {
public:
  // In any letter case; variants that are gone give the spell that took their place.
  const ConfigSpellRecord* Get(std::string_view spellId) const { return _recordsBySpellId.Find(spellId); }
  std::string NormalizeSpellIdAlias(std::string_view spellId) const {
    return _recordsBySpellId.Normalize(spellId);
  }
  Orvo::RecordList<const ConfigSpellRecord> GetByRarity(VelmoraRarity rarity) const;

protected:
  void RebuildIndex() override;

private:
  SpellIdMap<ConfigSpellRecord> _recordsBySpellId;
  std::map<VelmoraRarity, std::vector<void*>> _recordsByRarity;
};

}  // namespace Quillora
