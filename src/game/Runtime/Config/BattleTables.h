#pragma once

#include <compare>
#include <limits>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/Describe.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

// The tables of the campaign's battles: landscapes, waves, enemies, and the wizard without spells.

namespace Orvo {
struct TextAsset;
}

namespace Quillora {

// A room of a stage of a chapter, in the order of play.
struct WaveKey {
  int Chapter = 1;
  int Stage = 1;
  int Wave = 1;

  // All numbers count from 1; lower ones are read as 1.
  static constexpr int NormalizeIndex(int value) { return value < 2 ? 1 : value; }
  static constexpr WaveKey Normalized(int chapter, int stage, int wave) {
    return {NormalizeIndex(chapter), NormalizeIndex(stage), NormalizeIndex(wave)};
  }
  auto operator<=>(const WaveKey&) const = default;
};

// Which chapters, stages and rooms a table has. The highest of what it doesn't have is 0.
class WaveNumbers {
public:
  void Add(WaveKey key) { _keys.insert(key); }
  void Clear() { _keys.clear(); }

  int GetMaxChapter() const;
  int GetMaxStage(int chapter) const;
  int GetMaxWave(int chapter, int stage) const;

private:
  WaveKey LastUpTo(WaveKey key) const;

  std::set<WaveKey> _keys;
};

// The places where enemies appear, as tables name them: "1;5;9", also with other marks between the numbers.
// Each counts once, kept within 1 and the last one there is. Anything but numbers is left out.
std::vector<int> ParseSpawnSlots(std::string_view text, int lastSlot = std::numeric_limits<int>::max());

struct ConfigBattleStageMapRecord {
  int Chapter = 0;
  int MapId = 0;
  DESCRIBED(ConfigBattleStageMapRecord)
};

// The landscape of each chapter.
class ConfigBattleStageMap : public Orvo::ConfigDataTable<ConfigBattleStageMapRecord> {
public:
  const ConfigBattleStageMapRecord* Get(int chapter) const;

protected:
  void RebuildIndex() override;
};

// A group of enemies in a room. Rooms ("waves") may have several groups.
struct ConfigBattleStageWaveRecord {
  int Chapter = 0;
  int Stage = 0;
  int Wave = 0;
  std::string EnemyUnitId;
  std::string EnemySpawnSlots;  // "1;5;9"
  float EnemyHpScale = 0;
  float EnemyAtkScale = 0;
  int64_t RewardGold = 0;  // for each enemy killed in the room
  int64_t RewardGem = 0;   // for the cleared room
  int StageUniqueId = 0;   // the stage's place among all stages, whatever the file says
  DESCRIBED(ConfigBattleStageWaveRecord)
};

// The campaign: chapters of stages of rooms. Numbers below 1 count as 1; without a chapter the first is
// meant.
class ConfigBattleStageWave : public Orvo::ConfigDataTable<ConfigBattleStageWaveRecord> {
public:
  using Record = ConfigBattleStageWaveRecord;

  const Record* Get(int chapter, int stage, int wave) const;  // the room's first group
  const Record* Get(int stage, int wave) const { return Get(1, stage, wave); }
  // Puts the room's groups into the buffer, in table order, and gives their number.
  int CopyRecords(int chapter, int stage, int wave, std::vector<const Record*>& buffer) const;

  // 0 for what isn't there, but there is always a first chapter.
  int GetMaxChapter() const;
  int GetMaxStage(int chapter = 1) const { return _numbers.GetMaxStage(chapter); }
  int GetMaxWave(int chapter, int stage) const { return _numbers.GetMaxWave(chapter, stage); }
  int GetMaxWave(int stage) const { return GetMaxWave(1, stage); }
  int GetStageUniqueId(int chapter, int stage) const;
  // Finds a place that was saved when its chapter was longer: stages beyond the chapter's end count on into
  // the next ones, up to the last stage of all.
  WaveKey FindStage(int chapter, int stage) const;

  static int NormalizeIndex(int value) { return WaveKey::NormalizeIndex(value); }

protected:
  void RebuildIndex() override;

private:
  std::map<WaveKey, std::vector<const Record*>> _recordsByWaveKey;
  WaveNumbers _numbers;
};

enum class VelmoraEnemyClass { None, Melee, Ranged };

// What an enemy can do before a room scales it.
struct ConfigEnemyRecord {
  std::string Id;  // also the name of its unit template
  VelmoraEnemyClass Class = VelmoraEnemyClass::None;
  double HP = 0;
  float Speed = 0;
  double Attack = 0;
  float AttackSpeed = 0;
  float AttackRange = 0;
  int MaxReloadCount = 0;  // shots before a reload
  float ReloadTime = 0;
  DESCRIBED(ConfigEnemyRecord)
};

// The enemies.
class ConfigEnemy : public Orvo::ConfigDataTable<ConfigEnemyRecord> {
public:
  // Letter case counts.
  const ConfigEnemyRecord* Get(std::string_view id) const;

protected:
  void RebuildIndex() override;
};

// The enemy table that an override has replaced, for restoring it.
struct VelmoraEnemyConfigOverrideSnapshot {
  std::shared_ptr<ConfigEnemy> Enemy;
  bool IsValid() const { return Enemy != nullptr; }
};

// Puts another enemy table in place for a while. Overrides on top of each other are taken back in reverse.
struct VelmoraEnemyConfigOverride {
  static bool HasOverrideInput(const Orvo::TextAsset* enemyCsv) { return enemyCsv != nullptr; }
  // Also true if there is no text and so nothing to do.
  static bool TryApply(const Orvo::TextAsset* enemyCsv, VelmoraEnemyConfigOverrideSnapshot& snapshot,
                       std::string& error);
  static void Restore(const VelmoraEnemyConfigOverrideSnapshot& snapshot);
};

// What the wizard is and fires when no spell changes it. Every value is in range.
struct VelmoraCharacterDefaultsSnapshot {
  static constexpr double FALLBACK_MAX_HP = 100;
  static constexpr double FALLBACK_ATTACK = 5;
  static constexpr float FALLBACK_SPEED = 60;
  static constexpr float FALLBACK_CRIT_RATE = 0;
  static constexpr float FALLBACK_CRIT_DAMAGE = 1;
  static constexpr float FALLBACK_WEAPON_ATTACK_SPEED = 1;
  static constexpr float FALLBACK_WEAPON_ATTACK_RANGE = 5;
  static constexpr int FALLBACK_WEAPON_MAX_RELOAD_COUNT = 0;
  static constexpr float FALLBACK_WEAPON_RELOAD_TIME = 0;

  double MaxHp = FALLBACK_MAX_HP;
  double Attack = FALLBACK_ATTACK;
  float Speed = FALLBACK_SPEED;
  float CritRate = FALLBACK_CRIT_RATE;
  float CritDamage = FALLBACK_CRIT_DAMAGE;
  float WeaponAttackSpeed = FALLBACK_WEAPON_ATTACK_SPEED;
  float WeaponAttackRange = FALLBACK_WEAPON_ATTACK_RANGE;
  int WeaponMaxReloadCount = FALLBACK_WEAPON_MAX_RELOAD_COUNT;
  float WeaponReloadTime = FALLBACK_WEAPON_RELOAD_TIME;

  static VelmoraCharacterDefaultsSnapshot CreateFallback() { return {}; }
  bool operator==(const VelmoraCharacterDefaultsSnapshot&) const = default;
};

// The same numbers as a scene file sets them.
class VelmoraCharacterDefaultsConfig {
  DESCRIBED(VelmoraCharacterDefaultsConfig)

  VelmoraCharacterDefaultsSnapshot ToSnapshot() const;

private:
  using Snapshot = VelmoraCharacterDefaultsSnapshot;
  double _maxHp = Snapshot::FALLBACK_MAX_HP;
  double _attack = Snapshot::FALLBACK_ATTACK;
  float _speed = Snapshot::FALLBACK_SPEED;
  float _critRate = Snapshot::FALLBACK_CRIT_RATE;
  float _critDamage = Snapshot::FALLBACK_CRIT_DAMAGE;
  float _weaponAttackSpeed = Snapshot::FALLBACK_WEAPON_ATTACK_SPEED;
  float _weaponAttackRange = Snapshot::FALLBACK_WEAPON_ATTACK_RANGE;
  int _weaponMaxReloadCount = Snapshot::FALLBACK_WEAPON_MAX_RELOAD_COUNT;
  float _weaponReloadTime = Snapshot::FALLBACK_WEAPON_RELOAD_TIME;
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
