/*
 * Loads the dungeon tables into rows that are trimmed and kept within range, checks that they fit
 * together, and answers questions about them. LoadAll has to run first: it fills the modes, the
 * entry costs and, by mode, the waves and rewards, then validates the whole. Any fault in the
 * tables throws, so a finished load means that each mode has its entry cost and stages without
 * gaps. Look-ups return pointers into the repository's own rows, which the next LoadAll
 * invalidates.
 */
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"

#include <algorithm>
#include <stdexcept>

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/DungeonTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora::Dungeon::Config {

using engine::SameIgnoringCase;
using engine::Trim;

namespace {

// Never returns, so the checks below need no else branch after it.
template <class... Values>
[[noreturn]] void Fail(std::string_view format, const Values&... values) {
  throw std::runtime_error(Orvo::Format(format, values...));
}

// Text of nothing but blanks counts as missing.
std::string Required(std::string_view table, std::string_view column, std::string_view value) {
  value = Trim(value);
  if (value.empty()) Fail("[{0}] field '{1}' is required.", table, column);
  return std::string(value);
}

// A scale left at 0 would give enemies without health or attack, so 0 and below mean "unchanged".
float PositiveOr1(float value) {
  return value > 0 ? value : 1;
}

// The first row whose text of this field is the key.
template <class Row>
const Row* Find(const std::vector<Row>& rows, std::string Row::* field, std::string_view key) {
  auto found = std::find_if(rows.begin(), rows.end(),
                            [&](const Row& row) { return SameIgnoringCase(row.*field, key); });
  // An empty key finds nothing, even if a row's field is empty as well.
  return key.empty() || found == rows.end() ? nullptr : &*found;
}

template <class Row>
void AddOnce(std::vector<Row>& rows, std::string Row::* id, Row row, std::string_view table) {
  // Ids are compared ignoring case, so "hammerthief" after "HammerThief" is a duplicate. Find
  // would only ever return the first of them.
  if (Find(rows, id, row.*id)) Fail("[{0}] duplicate id '{1}'.", table, row.*id);
  rows.push_back(std::move(row));
}

}  // namespace

// Loading --------------------------------------------------------------------------------------------------

void DungeonConfigRepository::LoadAll() {
  *this = {};
  using Tables = VelmoraConfigManager;
  // Whatever an earlier load held is gone by now, and if a check below throws, the repository
  // stays empty or partly filled.
  Tables::Init();
  if (!Tables::DungeonMode || !Tables::DungeonEntryCost || !Tables::DungeonStageWave ||
      !Tables::DungeonStageReward) {
    Fail(
        "Dungeon tables are not loaded. Check VelmoraConfigManager assets for "
        "QL_DungeonMode/QL_DungeonEntryCost/QL_DungeonStageWave/QL_DungeonStageReward.");
  }
  // A table can be loaded and still have no rows, which gets its own message.
  if (!Tables::DungeonMode->HasData() || !Tables::DungeonEntryCost->HasData() ||
      !Tables::DungeonStageWave->HasData() || !Tables::DungeonStageReward->HasData()) {
    Fail("Dungeon table data is empty. Ensure CSV assets exist and are loaded by VelmoraConfigManager.");
  }

  LoadModes();
  LoadEntryCosts();
  LoadStageWaves();
  LoadStageRewards();
  // Has to come last, as it compares the tables with one another.
  Validate();
}

void DungeonConfigRepository::LoadModes() {
  for (const ConfigDungeonModeRecord& record : VelmoraConfigManager::DungeonMode->Records()) {
    DungeonModeRow row;
    row.ModeType = Required("DungeonMode", "ModeType", record.ModeType);
    row.Name = Trim(record.Name);
    row.DurationSec = std::max(record.DurationSec, 0.0f);
    row.MaxStages = std::max(record.MaxStages, 0);
    row.WavesPerStage = std::max(record.WavesPerStage, 1);
    // Required of a free mode as well; what makes it free is an entry cost without a key item.
    row.EntryCostId = Required("DungeonMode", "EntryCostId", record.EntryCostId);
    row.CooldownSec = std::max(record.CooldownSec, 0.0f);
    row.UiBackgroundId = Trim(record.UiBackgroundId);
    row.GameplayMapId = std::max(record.GameplayMapId, 0);
    row.GameplayMapChapterSeed = std::max(record.GameplayMapChapterSeed, 0);
    AddOnce(_modes, &DungeonModeRow::ModeType, std::move(row), "DungeonMode");
  }
}

void DungeonConfigRepository::LoadEntryCosts() {
  for (const ConfigDungeonEntryCostRecord& record : VelmoraConfigManager::DungeonEntryCost->Records()) {
    EntryCostRow row;
    row.Id = Required("DungeonEntryCost", "Id", record.Id);
    // May be blank: Keys() is then 0, whatever the amount says.
    row.KeyItemId = Trim(record.KeyItemId);
    row.KeyAmount = std::max(record.KeyAmount, 0);
    row.EnergyAmount = std::max(record.EnergyAmount, 0);
    AddOnce(_entryCosts, &EntryCostRow::Id, std::move(row), "DungeonEntryCost");
  }
}

void DungeonConfigRepository::LoadStageWaves() {
  for (const ConfigDungeonStageWaveRecord& record : VelmoraConfigManager::DungeonStageWave->Records()) {
    StageWaveRow row;
    row.ModeId = Required("DungeonStageWave", "ModeId", record.ModeId);
    // The row takes its numbers back from the key, so both agree. Look-ups normalize in the same
    // way and therefore find it.
    WaveKey key = WaveKey::Normalized(record.Chapter, record.Stage, record.Wave);
    row.Chapter = key.Chapter;
    row.Stage = key.Stage;
    row.Wave = key.Wave;
    row.EnemyId = Required("DungeonStageWave", "EnemyId", record.EnemyId);
    row.EnemySpawnSlots = Trim(record.EnemySpawnSlots);
    row.EnemyHpScale = PositiveOr1(record.EnemyHpScale);
    row.EnemyAtkScale = PositiveOr1(record.EnemyAtkScale);
    ModeStages& stages = _stagesByMode[row.ModeId];
    stages.Numbers.Add(key);
    // A wave has one row for each kind of enemy, in table order. The row's mode id was needed
    // above, before the row is moved away.
    stages.Waves[key].push_back(std::move(row));
  }

  // Numbers the stages of a mode across its chapters. The waves come sorted by chapter, stage and
  // wave, so those of one stage are neighbours and comparing with the last entry is enough: 1-1-1,
  // 1-1-2 and 1-2-1 leave 1-1 and 1-2.
  for (auto& [mode, stages] : _stagesByMode) {
    for (const auto& [key, rows] : stages.Waves) {
      ChapterStage place(key.Chapter, key.Stage);
      if (stages.Ordinals.empty() || stages.Ordinals.back() != place) stages.Ordinals.push_back(place);
    }
  }
}

void DungeonConfigRepository::LoadStageRewards() {
  for (const ConfigDungeonStageRewardRecord& record : VelmoraConfigManager::DungeonStageReward->Records()) {
    StageRewardRow row;
    row.ModeId = Required("DungeonStageReward", "ModeId", record.ModeId);
    row.Chapter = WaveKey::NormalizeIndex(record.Chapter);
    row.Stage = WaveKey::NormalizeIndex(record.Stage);
    row.Gold = std::max(record.Gold, 0);
    row.Essence = std::max(record.Essence, 0);
    // Checked after normalizing, so two rows that differ only in numbers brought to the same value
    // also clash.
    if (TryGetStageReward(row.ModeId, row.Chapter, row.Stage)) {
      Fail("[DungeonStageReward] duplicate id '{0}|{1}|{2}'.", row.ModeId, row.Chapter, row.Stage);
    }
    // Doesn't touch Ordinals: a reward for a stage without waves adds no stage.
    _stagesByMode[row.ModeId].Rewards[{row.Chapter, row.Stage}] = row;
  }
}

// Validation -----------------------------------------------------------------------------------------------

void DungeonConfigRepository::Validate() const {
  for (const DungeonModeRow& mode : _modes) {
    if (GetEntryCost(mode.EntryCostId)) continue;
    Fail("[DungeonMode] mode '{0}' references missing entryCostId '{1}'.", mode.ModeType, mode.EntryCostId);
  }
  // Reports rewards and waves whose mode isn't in the mode table; otherwise they would sit in the
  // map unnoticed, for instance after a misspelt id.
  auto needMode = [this](std::string_view table, std::string_view modeId) {
    if (!GetMode(modeId)) Fail("[{0}] modeId '{1}' does not exist in DungeonMode.", table, Trim(modeId));
  };
  for (const auto& record : VelmoraConfigManager::DungeonStageReward->Records()) {
    needMode("DungeonStageReward", record.ModeId);
  }
  for (const auto& record : VelmoraConfigManager::DungeonStageWave->Records()) {
    needMode("DungeonStageWave", record.ModeId);
  }
  for (const DungeonModeRow& mode : _modes) ValidateStages(mode.ModeType);

  const std::string thief = DungeonModeTypeExtensions::ToConfigValue(DungeonModeType::HammerThief);
  if (!GetMode(thief)) return;
  // Only this mode must have a reward for every stage. Others may go without, and
  // TryGetStageReward then returns null for them.
  for (auto [chapter, stage] : StagesOf(thief).Ordinals) {
    if (TryGetStageReward(thief, chapter, stage)) continue;
    Fail("[DungeonStageReward] missing HammerThief reward for chapter='{0}' stage='{1}'.", chapter, stage);
  }
}

// Chapters, stages and waves must count from 1 without a gap.
void DungeonConfigRepository::ValidateStages(const std::string& modeId) const {
  const int chapters = GetMaxChapter(modeId);
  if (chapters == 0) Fail("[DungeonStageWave] modeId '{0}' has no wave records.", modeId);
  for (int chapter = 1; chapter <= chapters; ++chapter) {
    const int stages = GetMaxStage(modeId, chapter);
    // The highest chapter alone doesn't show a gap: with waves for chapters 1 and 3 the loop runs
    // to 3 and stops here at 2.
    if (stages == 0) {
      Fail("[DungeonStageWave] modeId '{0}' chapter '{1}' has no stage records.", modeId, chapter);
    }
    for (int stage = 1; stage <= stages; ++stage) {
      const int waves = GetMaxWave(modeId, chapter, stage);
      if (waves == 0) {
        Fail("[DungeonStageWave] modeId '{0}' chapter '{1}' stage '{2}' has no wave records.", modeId,
             chapter, stage);
      }
      for (int wave = 1; wave <= waves; ++wave) {
        // Finds gaps within a stage: waves 1 and 3 make the highest 3, and wave 2 is reported.
        if (GetStageWave(modeId, chapter, stage, wave)) continue;
        Fail("[DungeonStageWave] modeId '{0}' missing chapter='{1}' stage='{2}' wave='{3}'.", modeId, chapter,
             stage, wave);
      }
    }
  }
}

// Look-ups -------------------------------------------------------------------------------------------------

const DungeonConfigRepository::ModeStages& DungeonConfigRepository::StagesOf(std::string_view modeId) const {
  // An unknown mode shares this empty entry, so the look-ups below need no check of their own and
  // simply find nothing.
  static const ModeStages none;
  auto found = _stagesByMode.find(Trim(modeId));
  return found == _stagesByMode.end() ? none : found->second;
}

const DungeonModeRow* DungeonConfigRepository::GetMode(std::string_view modeKey) const {
  return Find(_modes, &DungeonModeRow::ModeType, Trim(modeKey));
}

// Unlike GetMode it doesn't trim the id it is given; the ids in the rows are trimmed already.
const EntryCostRow* DungeonConfigRepository::GetEntryCost(std::string_view entryCostId) const {
  return Find(_entryCosts, &EntryCostRow::Id, entryCostId);
}

int DungeonConfigRepository::GetMaxChapter(std::string_view modeId) const {
  return StagesOf(modeId).Numbers.GetMaxChapter();
}

int DungeonConfigRepository::GetMaxStage(std::string_view modeId, int chapter) const {
  return StagesOf(modeId).Numbers.GetMaxStage(chapter);
}

// Counts the stages of all chapters together: 5 in the first and 3 in the second give 8. It is
// also the highest ordinal that TryGetChapterStageByOrdinal accepts.
int DungeonConfigRepository::GetMaxStage(std::string_view modeId) const {
  return static_cast<int>(StagesOf(modeId).Ordinals.size());
}

int DungeonConfigRepository::GetMaxWave(std::string_view modeId, int chapter, int stage) const {
  return StagesOf(modeId).Numbers.GetMaxWave(chapter, stage);
}

int DungeonConfigRepository::CopyStageWaves(std::string_view modeId, int chapter, int stage, int wave,
                                            std::vector<const StageWaveRow*>& buffer) const {
  // Cleared first, so a buffer can be used again and is empty when the wave doesn't exist.
  buffer.clear();
  const auto& waves = StagesOf(modeId).Waves;
  auto found = waves.find(WaveKey::Normalized(chapter, stage, wave));
  if (found == waves.end()) return 0;
  for (const StageWaveRow& row : found->second) buffer.push_back(&row);
  return static_cast<int>(buffer.size());
}

const StageWaveRow* DungeonConfigRepository::GetStageWave(std::string_view modeId, int chapter, int stage,
                                                          int wave) const {
  const auto& waves = StagesOf(modeId).Waves;
  auto found = waves.find(WaveKey::Normalized(chapter, stage, wave));
  // The first enemy stands for the whole wave. There always is one, since a key enters the map
  // only together with a row.
  return found == waves.end() ? nullptr : &found->second.front();
}

const StageRewardRow* DungeonConfigRepository::TryGetStageReward(std::string_view modeId, int chapter,
                                                                 int stage) const {
  const auto& rewards = StagesOf(modeId).Rewards;
  auto found = rewards.find({WaveKey::NormalizeIndex(chapter), WaveKey::NormalizeIndex(stage)});
  return found == rewards.end() ? nullptr : &found->second;
}

// The ordinal counts from 1 across chapters: with the stages 1-1, 1-2 and 2-1, stage 2-1 is number
// 3. An unknown stage gives false and sets the ordinal to 1.
bool DungeonConfigRepository::TryGetStageOrdinal(std::string_view modeId, int chapter, int stage,
                                                 int& ordinalStage) const {
  const auto& ordinals = StagesOf(modeId).Ordinals;
  ChapterStage place(WaveKey::NormalizeIndex(chapter), WaveKey::NormalizeIndex(stage));
  // The binary search needs Ordinals sorted, which loading sees to. It returns the first place not
  // before the wanted one, so equality is still to be checked.
  auto found = std::lower_bound(ordinals.begin(), ordinals.end(), place);
  const bool exists = found != ordinals.end() && *found == place;
  ordinalStage = exists ? static_cast<int>(found - ordinals.begin()) + 1 : 1;
  return exists;
}

// The way back: with the same three stages, 3 gives 2-1, while 4 gives false and 1-1, so the
// outputs are set in either case.
bool DungeonConfigRepository::TryGetChapterStageByOrdinal(std::string_view modeId, int ordinalStage,
                                                          int& chapter, int& stage) const {
  const auto& ordinals = StagesOf(modeId).Ordinals;
  const auto index = static_cast<size_t>(WaveKey::NormalizeIndex(ordinalStage) - 1);
  const bool exists = index < ordinals.size();
  std::tie(chapter, stage) = exists ? ordinals[index] : ChapterStage(1, 1);
  return exists;
}

}  // namespace Quillora::Dungeon::Config
