#include "game/Runtime/Data/VelmoraItem.h"

#include <algorithm>

#include "engine/base/Math.h"
#include "engine/base/Text.h"
#include "game/Runtime/Config/ConfigRarityStat.h"
#include "game/Runtime/Config/ConfigSpell.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora {

DESCRIBE(VelmoraSpellSubStat) {
  FIELDS(Type, Value);
}
DESCRIBE(VelmoraItem) {
  FIELDS(InstanceId, SpellId, Level, SubStatsInitialized, SubStats);
}
DESCRIBE(VelmoraElementCraftCache) {
  FIELDS(Element, Rarity, Level);
}

namespace {

// "Fire_3a" is of rarity 3.
VelmoraRarity RarityOfId(std::string_view spellId) {
  std::size_t mark = spellId.rfind('_');
  if (mark == spellId.npos) return VelmoraRarity::Common;
  std::string_view digits = spellId.substr(mark + 1);
  digits = digits.substr(0, digits.find_first_not_of("0123456789"));
  return static_cast<VelmoraRarity>(std::clamp(engine::ParseInt(digits).value_or(1), 1, 10));
}

const ConfigRarityStatRecord* FindRarityStat(VelmoraRarity rarity) {
  return VelmoraConfigManager::RarityStat ? VelmoraConfigManager::RarityStat->Get(rarity) : nullptr;
}

double StatAtLevel(double base, double perLevel, int level, int maxLevel, double extra) {
  return engine::RoundAway(base + perLevel * (std::clamp(level, 1, std::max(1, maxLevel)) - 1) + extra, 2);
}

}  // namespace

const ConfigSpellRecord* VelmoraItem::GetSpellConfig() const {
  return VelmoraConfigManager::Spell ? VelmoraConfigManager::Spell->Get(SpellId) : nullptr;
}

SpellType VelmoraItem::GetSpellType() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  return config ? config->SpellType : SpellType::Attack;
}

bool VelmoraItem::GetIsAttackSpell() const {
  return GetSpellType() == SpellType::Attack;
}

VelmoraRarity VelmoraItem::GetRarity() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  return config ? config->Rarity : RarityOfId(SpellId);
}

std::string_view VelmoraItem::GetElement() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  if (config && !engine::IsBlank(config->Element())) return config->Element();
  return engine::IsBlank(SpellId) ? std::string_view() : ElementOfSpellId(SpellId);
}

double VelmoraItem::GetHpBonus() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  if (!config || config->SpellType != SpellType::Defense) return 0;
  if (const ConfigRarityStatRecord* stat = FindRarityStat(config->Rarity)) {
    return StatAtLevel(stat->BaseHp, stat->HpPerLevel, Level, stat->MaxLevel, config->HpBonus);
  }
  return StatAtLevel(10, 2, Level, VelmoraDefine::SpellLevelMax, config->HpBonus);
}

double VelmoraItem::GetAttackBonus() const {
  const ConfigSpellRecord* config = GetSpellConfig();
  if (config && config->SpellType != SpellType::Attack) return 0;
  double extra = config ? config->AttackBonus : 0;
  if (const ConfigRarityStatRecord* stat = FindRarityStat(config ? config->Rarity : RarityOfId(SpellId))) {
    return StatAtLevel(stat->BaseAttack, stat->AttackPerLevel, Level, stat->MaxLevel, extra);
  }
  return StatAtLevel(3, 0.5, Level, VelmoraDefine::SpellLevelMax, extra);
}

double VelmoraItem::GetScore() const {
  return GetHpBonus() + 10 * GetAttackBonus();
}

bool VelmoraItem::IsSameSpell(const VelmoraItem& other) const {
  if (this == &other) return true;
  if (InstanceId > 0 && other.InstanceId > 0) return InstanceId == other.InstanceId;
  return engine::SameIgnoringCase(SpellId, other.SpellId) && GetRarity() == other.GetRarity() &&
         Level == other.Level;
}

void VelmoraElementCraftCache::Normalize() {
  Element = std::string(engine::Trim(Element));
  Rarity = std::clamp(Rarity, VelmoraRarity::Common, VelmoraRarity::Divine);
  Level = std::clamp(Level, VelmoraDefine::SpellLevelMin, VelmoraDefine::SpellLevelMax);
}

const VelmoraCraftResult VelmoraCraftResult::Failed = {.SlotIndex = -1};

}  // namespace Quillora
