/*
 * Groups the campaign's rows by room and answers lookups from that grouping. RebuildIndex fills
 * the map of rooms and the set of known numbers from the same normalized keys, so the two agree on
 * which rooms exist. The pointers that lookups give lead into the table's own records.
 */
#include "game/Runtime/Config/ConfigBattleStageWave.h"

#include <algorithm>

namespace Quillora {

DESCRIBE(ConfigBattleStageWaveRecord) {
  FIELDS(Chapter, Stage, Wave, EnemyUnitId, EnemySpawnSlots, EnemyHpScale, EnemyAtkScale, RewardGold,
         RewardGem, StageUniqueId);
}

void ConfigBattleStageWave::RebuildIndex() {
  for (const char* field : {"Chapter", "Stage", "Wave"}) RebuildIndexByField(field, true);
  _recordsByWaveKey.clear();
  _numbers.Clear();
  std::map<std::pair<int, int>, int> idByStage;
  for (Record& record : OwnRecords()) {
    WaveKey key = WaveKey::Normalized(record.Chapter, record.Stage, record.Wave);
    _recordsByWaveKey[key].push_back(&record);
    _numbers.Add(key);
    idByStage[{key.Chapter, key.Stage}] = 0;
  }
  // Ids count only the stages that exist, in order and without gaps: 1-1, 1-3 and 2-1 get 1, 2 and
  // 3. The rank is known only after all rows are read, hence the second pass.
  int rank = 0;
  for (auto& [stage, id] : idByStage) id = ++rank;
  for (Record& record : OwnRecords()) {
    record.StageUniqueId = idByStage[{NormalizeIndex(record.Chapter), NormalizeIndex(record.Stage)}];
  }
}

const ConfigBattleStageWaveRecord* ConfigBattleStageWave::Get(int chapter, int stage, int wave) const {
  auto room = _recordsByWaveKey.find(WaveKey::Normalized(chapter, stage, wave));
  // A room enters the map together with its first row, so its list has a front.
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

int ConfigBattleStageWave::GetStageUniqueId(int chapter, int stage) const {
  // The stage may lack room 1, so this takes the first room from there on. Without the check
  // below, that could be a later stage's room or the map's end.
  auto room = _recordsByWaveKey.lower_bound(WaveKey::Normalized(chapter, stage, 1));
  bool isThere = GetMaxWave(chapter, stage) > 0;
  return isThere ? room->second.front()->StageUniqueId : 0;
}

}  // namespace Quillora
