/*
 * Answers questions about battle tables by chapter, stage and wave. RebuildIndex of the wave table
 * sorts the records under normalized keys, and the lookups read only what it built, so it must run
 * again whenever the records change. WaveNumbers finds the last chapter, stage or wave with one
 * search in the sorted keys. The enemy table can be exchanged for another and put back later, and
 * the character's defaults are brought into their ranges before they become active.
 */
#include "game/Runtime/Config/BattleTables.h"

#include <algorithm>
#include <utility>

#include "engine/base/Math.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

DESCRIBE(ConfigBattleStageMapRecord) {
  FIELDS(Chapter, MapId);
}
DESCRIBE(ConfigBattleStageWaveRecord) {
  FIELDS(Chapter, Stage, Wave, EnemyUnitId, EnemySpawnSlots, EnemyHpScale, EnemyAtkScale, RewardGold,
         RewardGem, StageUniqueId);
}
DESCRIBE(ConfigEnemyRecord) {
  FIELDS(Id, Class, HP, Speed, Attack, AttackSpeed, AttackRange, MaxReloadCount, ReloadTime);
}
DESCRIBE(VelmoraCharacterDefaultsConfig) {
  FIELDS(_maxHp, _attack, _speed, _critRate, _critDamage, _weaponAttackSpeed, _weaponAttackRange,
         _weaponMaxReloadCount, _weaponReloadTime);
}

namespace {

// Put in place of a stage or wave, it sorts after all real ones, so a search up to it ends at the
// last one there is.
constexpr int Any = std::numeric_limits<int>::max();

}  // namespace

int WaveNumbers::GetMaxChapter() const {
  return LastUpTo({Any, Any, Any}).Chapter;
}

int WaveNumbers::GetMaxStage(int chapter) const {
  chapter = WaveKey::NormalizeIndex(chapter);
  WaveKey last = LastUpTo({chapter, Any, Any});
  // The search may end in an earlier chapter: with chapters 1 and 3 only, asking for 2 finds the
  // end of 1. The comparison turns that into 0.
  return last.Chapter == chapter ? last.Stage : 0;
}

int WaveNumbers::GetMaxWave(int chapter, int stage) const {
  WaveKey wanted = WaveKey::Normalized(chapter, stage, Any);
  WaveKey last = LastUpTo(wanted);
  return last.Chapter == wanted.Chapter && last.Stage == wanted.Stage ? last.Wave : 0;
}

// The greatest key that is not above the given one, or zeros if there is none; hence an empty set
// has 0 as its last chapter.
WaveKey WaveNumbers::LastUpTo(WaveKey key) const {
  auto next = _keys.upper_bound(key);
  return next == _keys.begin() ? WaveKey{0, 0, 0} : *std::prev(next);
}

// Keeps the order of the text and skips what is no number. With 5 as the last slot, "2;9|x,7"
// gives 2 and 5: 9 and 7 are both clamped to 5, and duplicates are sought after clamping. lastSlot
// must be at least 1.
std::vector<int> ParseSpawnSlots(std::string_view text, int lastSlot) {
  constexpr std::string_view SPAWN_SLOT_SEPARATORS = ";,| ";
  std::vector<int> slots;
  while (!text.empty()) {
    size_t end = std::min(text.find_first_of(SPAWN_SLOT_SEPARATORS), text.size());
    std::optional<int> slot = engine::ParseInt(text.substr(0, end));
    // The last piece has no separator behind it, and a prefix longer than the text must not be
    // removed.
    text.remove_prefix(std::min(end + 1, text.size()));
    if (!slot) continue;
    slot = std::clamp(*slot, 1, lastSlot);
    if (std::find(slots.begin(), slots.end(), *slot) == slots.end()) slots.push_back(*slot);
  }
  return slots;
}

void ConfigBattleStageMap::RebuildIndex() {
  RebuildIndexByField("Chapter");
}

const ConfigBattleStageMapRecord* ConfigBattleStageMap::Get(int chapter) const {
  const ConfigBattleStageMapRecord* record = GetRecordByIndex("Chapter", chapter);
  // Chapter 1 may also be listed as chapter 0; any other chapter needs its own record.
  return record || chapter != 1 ? record : GetRecordByIndex("Chapter", 0);
}

void ConfigBattleStageWave::RebuildIndex() {
  for (const char* field : {"Chapter", "Stage", "Wave"}) RebuildIndexByField(field, true);
  _recordsByWaveKey.clear();
  _numbers.Clear();
  std::map<std::pair<int, int>, int> idByStage;
  for (Record& record : OwnRecords()) {
    WaveKey key = WaveKey::Normalized(record.Chapter, record.Stage, record.Wave);
    // Points into the table's own records, in their order there.
    _recordsByWaveKey[key].push_back(&record);
    _numbers.Add(key);
    idByStage[{key.Chapter, key.Stage}] = 0;
  }
  // Ids can be given only when all stages are known. The map is sorted, so stages 1-1, 1-2 and 2-1
  // get 1, 2 and 3 wherever their rows stand, and all waves of a stage share one.
  int rank = 0;
  for (auto& [stage, id] : idByStage) id = ++rank;
  for (Record& record : OwnRecords()) {
    record.StageUniqueId = idByStage[{NormalizeIndex(record.Chapter), NormalizeIndex(record.Stage)}];
  }
}

const ConfigBattleStageWaveRecord* ConfigBattleStageWave::Get(int chapter, int stage, int wave) const {
  auto room = _recordsByWaveKey.find(WaveKey::Normalized(chapter, stage, wave));
  // A key exists only with at least one record, so there is always a first.
  return room == _recordsByWaveKey.end() ? nullptr : room->second.front();
}

int ConfigBattleStageWave::CopyRecords(int chapter, int stage, int wave,
                                       std::vector<const Record*>& buffer) const {
  buffer.clear();
  auto room = _recordsByWaveKey.find(WaveKey::Normalized(chapter, stage, wave));
  if (room != _recordsByWaveKey.end()) buffer = room->second;
  return static_cast<int>(buffer.size());
}

int ConfigBattleStageWave::GetMaxChapter() const {
  return std::max(1, _numbers.GetMaxChapter());
}

WaveKey ConfigBattleStageWave::FindStage(int chapter, int stage) const {
  // A stage beyond its chapter's end runs on into the next: if chapter 1 has 10 stages, 1-12
  // becomes 2-2. Chapters without stages are passed over, and whatever lies beyond the table ends
  // at its last stage.
  const int last = GetMaxChapter();
  while (chapter < last && stage > GetMaxStage(chapter)) stage -= GetMaxStage(chapter++);
  return std::min(WaveKey{chapter, stage}, WaveKey{last, std::max(GetMaxStage(last), 1)});
}

int ConfigBattleStageWave::GetStageUniqueId(int chapter, int stage) const {
  // Finds the stage's first wave even if that isn't wave 1. For a missing stage this is another
  // stage's wave or the end, so it is read only after the check.
  auto room = _recordsByWaveKey.lower_bound(WaveKey::Normalized(chapter, stage, 1));
  bool isThere = GetMaxWave(chapter, stage) > 0;
  return isThere ? room->second.front()->StageUniqueId : 0;
}

void ConfigEnemy::RebuildIndex() {
  RebuildIndexByField("Id");
}

const ConfigEnemyRecord* ConfigEnemy::Get(std::string_view id) const {
  id = engine::Trim(id);
  return id.empty() ? nullptr : GetRecordByIndex("Id", id);
}

bool VelmoraEnemyConfigOverride::TryApply(const Orvo::TextAsset* enemyCsv,
                                          VelmoraEnemyConfigOverrideSnapshot& snapshot, std::string& error) {
  snapshot = {};
  error.clear();
  // Having no table to apply is a success; the snapshot stays empty.
  if (!enemyCsv) return true;
  VelmoraConfigManager::Init();
  if (!VelmoraConfigManager::Enemy) {
    return engine::Refuse(error, "Base enemy config table is not initialized.");
  }
  auto table = std::make_shared<ConfigEnemy>();
  if (!Orvo::TryLoadTable(*table, enemyCsv, "ConfigEnemy", error)) return false;
  // Exchanged only after the new table has loaded completely, so a failure leaves the old one in
  // use. The snapshot keeps the old one for Restore.
  snapshot.Enemy = std::exchange(VelmoraConfigManager::Enemy, table);
  return true;
}

void VelmoraEnemyConfigOverride::Restore(const VelmoraEnemyConfigOverrideSnapshot& snapshot) {
  if (snapshot.IsValid()) VelmoraConfigManager::Enemy = snapshot.Enemy;
}

// Attack, speeds and range stay above zero even if the config says 0, while reload count, reload
// time and critical damage may be 0.
VelmoraCharacterDefaultsSnapshot VelmoraCharacterDefaultsConfig::ToSnapshot() const {
  return {.MaxHp = std::max(1.0, _maxHp),
          .Attack = std::max(0.01, _attack),
          .Speed = std::max(0.01f, _speed),
          .CritRate = engine::Clamp01(_critRate),
          .CritDamage = std::max(0.0f, _critDamage),
          .WeaponAttackSpeed = std::max(0.01f, _weaponAttackSpeed),
          .WeaponAttackRange = std::max(0.01f, _weaponAttackRange),
          .WeaponMaxReloadCount = std::max(0, _weaponMaxReloadCount),
          .WeaponReloadTime = std::max(0.0f, _weaponReloadTime)};
}

void VelmoraCharacterDefaultsRuntime::SetActiveConfig(const VelmoraCharacterDefaultsConfig* config) {
  // The values are taken now; later changes to the config count only after another call.
  _activeSnapshot = config ? config->ToSnapshot() : VelmoraCharacterDefaultsSnapshot::CreateFallback();
}

}  // namespace Quillora
