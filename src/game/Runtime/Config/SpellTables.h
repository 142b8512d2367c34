#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraDefine.h"

// The tables of spells: what they do, how strong they are, and how likely a craft gives them.

namespace Quillora {

// Spell ids are element, "_", rarity and a variant letter: Fire_1a, Dark_10a.

// Fire of Fire_1a; an id without an element is its own.
std::string_view ElementOfSpellId(std::string_view spellId);

// The element of that name, in any letter case; Spell() if there is none.
Spell ElementNamed(std::string_view name);

// Older saves name variants that are gone: Fire_3b and Fire_3c stand for Fire_3a. False for any other id.
bool TryBuildLegacyDefenseAliasId(std::string_view spellId, std::string& aliasSpellId);

// Records by spell id in any letter case. A variant "b" or "c" without a record of its own uses that of "a".
template <class Record>
class SpellIdMap {
public:
  void Clear() { _records.clear(); }
  void Set(std::string_view spellId, const Record* record) { _records[std::string(spellId)] = record; }

  const Record* Find(std::string_view spellId) const {
    auto found = _records.find(engine::Trim(spellId));
    if (found != _records.end()) return found->second;
    std::string alias;
    if (!TryBuildLegacyDefenseAliasId(spellId, alias)) return nullptr;
    found = _records.find(alias);
    return found == _records.end() ? nullptr : found->second;
  }

  // The id under which Find finds it; the trimmed id itself if it finds none.
  std::string Normalize(std::string_view spellId) const {
    std::string id(engine::Trim(spellId)), alias;
    bool isAlias =
        !_records.contains(id) && TryBuildLegacyDefenseAliasId(id, alias) && _records.contains(alias);
    return isAlias ? alias : id;
  }

private:
  engine::AnyCaseMap<const Record*> _records;
};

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

// A spell of level L has the base and L - 1 times what a level adds.
struct ConfigRarityStatRecord {
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int MaxLevel = 0;
  double BaseHp = 0;
  double BaseAttack = 0;
  double HpPerLevel = 0;
  double AttackPerLevel = 0;
  DESCRIBED(ConfigRarityStatRecord)
};

// What the rarity of a spell is worth.
class ConfigRarityStat : public Orvo::ConfigDataTable<ConfigRarityStatRecord> {
public:
  const ConfigRarityStatRecord* Get(VelmoraRarity rarity) const;
  // True if every rarity is stronger at level 1 than the one below it at its highest.
  bool ValidateStrictRarityOrder() const;

protected:
  void RebuildIndex() override;
};

struct ConfigSpellSubStatCountRecord {
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int MinCount = 0;
  int MaxCount = 0;
  DESCRIBED(ConfigSpellSubStatCountRecord)
};

// How many extra stats a spell of a rarity rolls. Of two rows for one rarity the last counts.
class ConfigSpellSubStatCount : public Orvo::ConfigDataTable<ConfigSpellSubStatCountRecord> {
public:
  const ConfigSpellSubStatCountRecord* Get(VelmoraRarity rarity) const;

protected:
  void RebuildIndex() override;
};

struct ConfigSpellSubStatValueRecord {
  SpellSubStatType Type = SpellSubStatType::MaxHPPercent;
  float MinValue = 0;
  float MaxValue = 0;
  DESCRIBED(ConfigSpellSubStatValueRecord)
};

// Between which values each extra stat of a spell is rolled, as fractions. Of two rows for one stat the last
// counts.
class ConfigSpellSubStatValue : public Orvo::ConfigDataTable<ConfigSpellSubStatValueRecord> {
public:
  const ConfigSpellSubStatValueRecord* Get(SpellSubStatType type) const;

protected:
  void RebuildIndex() override;
};

struct ConfigFirstCraftSpellRecord {
  int CraftIndex = 0;   // 1 for the first craft ever
  std::string Element;  // blank for any
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int MinLevel = 1;
  int MaxLevel = 1;
  DESCRIBED(ConfigFirstCraftSpellRecord)

  std::string_view GetPreferredElement() const;
  VelmoraRarity GetNormalizedRarity() const;
};

// What a new player's first crafts give.
class ConfigFirstCraftSpell : public Orvo::ConfigDataTable<ConfigFirstCraftSpellRecord> {
public:
  // None if that craft is left to chance.
  const ConfigFirstCraftSpellRecord* Get(int craftIndex) const;

protected:
  void RebuildIndex() override;
};

struct ConfigProbabilityLevelRecord {
  int Level = 0;
  int64_t UpgradeGoldCost = 0;  // to start the upgrade to the next level
  float UpgradeSeconds = 0;
  int SpeedUpGemCost = 0;     // to finish the whole upgrade at once; 0 is free
  std::string RarityWeights;  // "70;25;5": for rarity 1, 2, 3...
  int AutoCraftBatchCount = 1;
  std::string RewardSpellId;  // given once when the level is reached; may be blank
  int RewardLevel = 0;
  DESCRIBED(ConfigProbabilityLevelRecord)

  bool HasReward() const;
  std::string GetRewardSpellId() const;  // empty for none
  int GetRewardLevel() const;
  // The weight of rarity k + 1 at place k. What is no whole number weighs 0.
  const std::vector<int>& ParseWeights() const;
  float ChanceOf(VelmoraRarity rarity) const;  // in percent
  VelmoraRarity Rarest() const;

private:
  mutable std::vector<int> _cachedWeights;
  mutable std::string _cachedWeightsSource;
};

// The next spell book level that makes a difference to the player: it brings a new rarity, or clearly more
// spells of a rare one.
struct BookStep {
  const ConfigProbabilityLevelRecord* Level = nullptr;  // none: no level is left that brings any
  VelmoraRarity Rarity = VelmoraRarity::Common;
  int OneIn = 0;  // now one in so many crafts has this rarity; 0 for a new rarity
};

// The levels of the spell book: the higher, the better the crafts.
class ConfigProbabilityLevel : public Orvo::ConfigDataTable<ConfigProbabilityLevelRecord> {
public:
  const ConfigProbabilityLevelRecord* Get(int level) const;
  int GetMaxLevel() const;                // at least 1
  // The next one after `level` for a player to whom spells below `least` are useless.
  BookStep GetNextStep(int level, VelmoraRarity least = VelmoraRarity::Common) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
