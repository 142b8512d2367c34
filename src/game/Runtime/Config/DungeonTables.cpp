/*
 * Describes the records of the dungeon tables and looks them up by mode or id, trimming the key
 * first. The wave table also gathers the chapter, stage and wave numbers of each mode while it
 * rebuilds its index, and its GetMax methods answer from these without going through the rows. The
 * egg table picks a row by the player's progress, and a row parses its weights when asked.
 */
#include "game/Runtime/Config/DungeonTables.h"

#include <tuple>

namespace Quillora {

DESCRIBE(ConfigDungeonModeRecord) {
  FIELDS(ModeType, Name, DurationSec, MaxStages, WavesPerStage, EntryCostId, SpawnRuleId, RewardTableId,
         CooldownSec, UiBackgroundId, GameplayMapId, GameplayMapChapterSeed);
}
DESCRIBE(ConfigDungeonEntryCostRecord) {
  FIELDS(Id, KeyItemId, KeyAmount, EnergyAmount);
}
DESCRIBE(ConfigDungeonStageWaveRecord) {
  FIELDS(ModeId, Chapter, Stage, Wave, EnemyId, EnemySpawnSlots, EnemyHpScale, EnemyAtkScale);
}
DESCRIBE(ConfigDungeonStageRewardRecord) {
  FIELDS(ModeId, Chapter, Stage, Gold, Essence);
}
DESCRIBE(ConfigDungeonBossEggProbabilityRecord) {
  FIELDS(ModeId, Level, UnlockChapter, UnlockStage, RarityWeights);
}

void ConfigDungeonMode::RebuildIndex() {
  RebuildIndexByField("ModeType", true);
}

const ConfigDungeonModeRecord* ConfigDungeonMode::Get(std::string_view modeType) const {
  modeType = engine::Trim(modeType);
  return modeType.empty() ? nullptr : GetRecordByIndex("ModeType", modeType);
}

void ConfigDungeonEntryCost::RebuildIndex() {
  RebuildIndexByField("Id");
}

const ConfigDungeonEntryCostRecord* ConfigDungeonEntryCost::Get(std::string_view id) const {
  id = engine::Trim(id);
  return id.empty() ? nullptr : GetRecordByIndex("Id", id);
}

void ConfigDungeonStageWave::RebuildIndex() {
  for (const char* field : {"ModeId", "Chapter", "Stage", "Wave"}) RebuildIndexByField(field, true);
  // Cleared first, or the numbers of rows from an earlier load would still count.
  _numbersByMode.clear();
  for (const ConfigDungeonStageWaveRecord& record : Records()) {
    if (record.ModeId.empty()) continue;
    // Normalized just as in Get, so that the limits and the lookup agree on how a row is numbered.
    _numbersByMode[record.ModeId].Add(WaveKey::Normalized(record.Chapter, record.Stage, record.Wave));
  }
}

const ConfigDungeonStageWaveRecord* ConfigDungeonStageWave::Get(std::string_view modeId, int chapter,
                                                                int stage, int wave) const {
  modeId = engine::Trim(modeId);
  if (modeId.empty()) return nullptr;
  // Both sides are normalized before they are compared, so a raw number in the table and one from
  // the caller match if they normalize to the same key. Several rows can fit; the first is
  // returned.
  WaveKey wanted = WaveKey::Normalized(chapter, stage, wave);
  for (const ConfigDungeonStageWaveRecord& record : GetRecordsByIndex("ModeId", modeId)) {
    if (WaveKey::Normalized(record.Chapter, record.Stage, record.Wave) == wanted) return &record;
  }
  return nullptr;
}

int ConfigDungeonStageWave::GetMaxChapter(std::string_view modeId) const {
  return NumbersOf(modeId).GetMaxChapter();
}

int ConfigDungeonStageWave::GetMaxStage(std::string_view modeId, int chapter) const {
  return NumbersOf(modeId).GetMaxStage(chapter);
}

int ConfigDungeonStageWave::GetMaxStage(std::string_view modeId) const {
  int stages = 0;
  // Counts down from the last chapter and adds up their stages: 5 in chapter 1 and 3 in chapter 2
  // make 8. An unknown mode has no chapters, which leaves 0.
  for (int chapter = GetMaxChapter(modeId); chapter > 0; --chapter) stages += GetMaxStage(modeId, chapter);
  return stages;
}

int ConfigDungeonStageWave::GetMaxWave(std::string_view modeId, int chapter, int stage) const {
  return NumbersOf(modeId).GetMaxWave(chapter, stage);
}

const WaveNumbers& ConfigDungeonStageWave::NumbersOf(std::string_view modeId) const {
  // Shared by all unknown modes, so callers can ask for a maximum without checking for null; it is
  // static because a reference to it is returned.
  static const WaveNumbers none;
  auto found = _numbersByMode.find(engine::Trim(modeId));
  return found == _numbersByMode.end() ? none : found->second;
}

void ConfigDungeonStageReward::RebuildIndex() {
  RebuildIndexByField("ModeId", true);
}

Orvo::RecordList<const ConfigDungeonStageRewardRecord> ConfigDungeonStageReward::GetByMode(
    std::string_view modeId) const {
  modeId = engine::Trim(modeId);
  if (modeId.empty()) return {};
  return GetRecordsByIndex("ModeId", modeId);
}

const PetRarityWeights& ConfigDungeonBossEggProbabilityRecord::ParseRarityWeights() const {
  if (_cachedWeightsSource != RarityWeights) {
    // A single colon anywhere makes the whole text count as named; without one, the place of a
    // weight tells its rarity.
    bool isNamed = RarityWeights.find(':') != std::string::npos;
    _cachedWeights =
        isNamed ? PetRarityWeights::ParseNamed(RarityWeights) : PetRarityWeights::ParseInOrder(RarityWeights);
    // Done before the text is marked as parsed, so cached weights have already been raised when a
    // later call returns them.
    _cachedWeights.RaiseToZero();
    _cachedWeightsSource = RarityWeights;
  }
  return _cachedWeights;
}

void ConfigDungeonBossEggProbability::RebuildIndex() {
  RebuildIndexByField("ModeId", true);
}

Orvo::RecordList<const ConfigDungeonBossEggProbabilityRecord> ConfigDungeonBossEggProbability::GetByMode(
    std::string_view modeId) const {
  modeId = engine::Trim(modeId);
  if (modeId.empty()) return {};
  return GetRecordsByIndex("ModeId", modeId);
}

// Goes through the rows of the mode once and keeps two candidates: the latest one already
// unlocked, and the earliest of all in case none is. Null only if the mode has no rows.
const ConfigDungeonBossEggProbabilityRecord* ConfigDungeonBossEggProbability::ResolveForProgress(
    std::string_view modeId, int chapter, int stage) const {
  // Later unlock points sort higher, then higher levels.
  auto unlock = [](const ConfigDungeonBossEggProbabilityRecord& record) {
    return std::tuple(WaveKey::NormalizeIndex(record.UnlockChapter),
                      WaveKey::NormalizeIndex(record.UnlockStage), record.Level);
  };
  // Pairs compare the chapter first and the stage only if the chapters are equal, so chapter 2
  // stage 1 is further than chapter 1 stage 9.
  std::pair reached(WaveKey::NormalizeIndex(chapter), WaveKey::NormalizeIndex(stage));

  const ConfigDungeonBossEggProbabilityRecord* earliest = nullptr;
  const ConfigDungeonBossEggProbabilityRecord* best = nullptr;
  for (const ConfigDungeonBossEggProbabilityRecord& record : GetByMode(modeId)) {
    auto [unlockChapter, unlockStage, level] = unlock(record);
    // Must come before the check for progress, as the fallback may be a row that isn't unlocked
    // yet.
    if (!earliest || unlock(record) < unlock(*earliest)) earliest = &record;
    if (std::pair(unlockChapter, unlockStage) > reached) continue;
    // With unlock points 1-1, 1-5 and 2-1 and progress 1-7, the last is skipped and 1-5 wins. Rows
    // with the same point are told apart by the higher Level; if that is equal too, the earlier
    // row stays.
    if (!best || unlock(record) > unlock(*best)) best = &record;
  }
  return best ? best : earliest;
}

}  // namespace Quillora
