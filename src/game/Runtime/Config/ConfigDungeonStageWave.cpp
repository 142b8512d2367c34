/*
 * Answers two kinds of questions about dungeon waves. Get goes through a mode's rows for a
 * matching chapter, stage and wave, while the maximum lookups read the numbers that RebuildIndex
 * collects for each mode.
 */
#include "game/Runtime/Config/ConfigDungeonStageWave.h"

namespace Quillora {

DESCRIBE(ConfigDungeonStageWaveRecord) {
  FIELDS(ModeId, Chapter, Stage, Wave, EnemyId, EnemySpawnSlots, EnemyHpScale, EnemyAtkScale);
}

void ConfigDungeonStageWave::RebuildIndex() {
  for (const char* field : {"ModeId", "Chapter", "Stage", "Wave"}) RebuildIndexByField(field, true);
  _numbersByMode.clear();
  for (const ConfigDungeonStageWaveRecord& record : Records()) {
    if (record.ModeId.empty()) continue;
    _numbersByMode[record.ModeId].Add(WaveKey::Normalized(record.Chapter, record.Stage, record.Wave));
  }
}

const ConfigDungeonStageWaveRecord* ConfigDungeonStageWave::Get(std::string_view modeId, int chapter,
                                                                int stage, int wave) const {
  modeId = engine::Trim(modeId);
  if (modeId.empty()) return nullptr;
  WaveKey wanted = WaveKey::Normalized(chapter, stage, wave);
  for (const ConfigDungeonStageWaveRecord& record : GetRecordsByIndex("ModeId", modeId)) {
    // Both sides are normalized, so a row with wave 0 answers for wave 1. A plain index lookup by
    // the wanted number would miss it.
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
  // This adds up the highest stage numbers, so gaps count too: chapters that end at stages 3 and 5
  // give 8, even if stage 2 is absent. A chapter without rows adds 0.
  for (int chapter = GetMaxChapter(modeId); chapter > 0; --chapter) stages += GetMaxStage(modeId, chapter);
  return stages;
}

int ConfigDungeonStageWave::GetMaxWave(std::string_view modeId, int chapter, int stage) const {
  return NumbersOf(modeId).GetMaxWave(chapter, stage);
}

const WaveNumbers& ConfigDungeonStageWave::NumbersOf(std::string_view modeId) const {
  // Unknown modes share this empty set, which has to be static because a reference to it is
  // returned.
  static const WaveNumbers none;
  auto found = _numbersByMode.find(engine::Trim(modeId));
  return found == _numbersByMode.end() ? none : found->second;
}

}  // namespace Quillora
