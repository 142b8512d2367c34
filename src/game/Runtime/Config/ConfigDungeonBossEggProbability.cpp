/*
 * Picks the egg chances that fit a player's progress. ResolveForProgress compares the unlock
 * points of a mode's rows with the chapter and stage reached, and the row itself turns its weight
 * text into numbers on demand.
 */
#include "game/Runtime/Config/ConfigDungeonBossEggProbability.h"

#include <tuple>

#include "engine/base/Text.h"
#include "game/Runtime/Config/WaveNumbers.h"

namespace Quillora {

DESCRIBE(ConfigDungeonBossEggProbabilityRecord) {
  FIELDS(ModeId, Level, UnlockChapter, UnlockStage, RarityWeights);
}

const PetRarityWeights& ConfigDungeonBossEggProbabilityRecord::ParseRarityWeights() const {
  // The text is parsed again only if it differs from the one the cache was made from. A const call
  // can therefore still write to the record.
  if (_cachedWeightsSource != RarityWeights) {
    // A single colon anywhere makes the whole text count as named.
    bool isNamed = RarityWeights.find(':') != std::string::npos;
    _cachedWeights =
        isNamed ? PetRarityWeights::ParseNamed(RarityWeights) : PetRarityWeights::ParseInOrder(RarityWeights);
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

const ConfigDungeonBossEggProbabilityRecord* ConfigDungeonBossEggProbability::ResolveForProgress(
    std::string_view modeId, int chapter, int stage) const {
  // Later unlock points sort higher, then higher levels.
  auto unlock = [](const ConfigDungeonBossEggProbabilityRecord& record) {
    return std::tuple(WaveKey::NormalizeIndex(record.UnlockChapter),
                      WaveKey::NormalizeIndex(record.UnlockStage), record.Level);
  };
  std::pair reached(WaveKey::NormalizeIndex(chapter), WaveKey::NormalizeIndex(stage));
  const ConfigDungeonBossEggProbabilityRecord* earliest = nullptr;
  const ConfigDungeonBossEggProbabilityRecord* best = nullptr;
  for (const ConfigDungeonBossEggProbabilityRecord& record : GetByMode(modeId)) {
    auto [unlockChapter, unlockStage, level] = unlock(record);
    // Strict comparisons here and below keep the first of fully equal rows.
    if (!earliest || unlock(record) < unlock(*earliest)) earliest = &record;
    // Level has no say in whether a row is reached. With unlock points 1-1, 1-5 and 2-1 and
    // progress 1-7, the last is skipped and 1-5 wins.
    if (std::pair(unlockChapter, unlockStage) > reached) continue;
    if (!best || unlock(record) > unlock(*best)) best = &record;
  }
  // Null only if the mode has no rows.
  return best ? best : earliest;
}

}  // namespace Quillora
