/*
 * Turns script text into cells, the cells into stage and wave settings, and the waves into enemies
 * on the field. A table is parsed once and then read with a default and a lower bound, so a bad
 * cell changes a value but stops nothing. Wave rows are grouped by number; SpawnNext copies a
 * group into the pending list, and Tick counts its delays down, sends who is due and drops the
 * fallen until both lists are empty. Tick doesn't go on to the next wave: the caller must call
 * SpawnNext again.
 */
#include "game/CPI/CpiScript.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Dungeon/VelmoraSceneCombatSystem.h"

namespace Quillora::Cpi {

using Dungeon::Integration::DungeonEnemyIdResolver;
using engine::IsBlank;
using engine::SameIgnoringCase;
using engine::Trim;

void CpiStageConfig::Read(const CpiTable& table) {
  MapId = table.ReadInt(0, "MapId", 101, 0);
  MapStageSeed = table.ReadInt(0, "MapStageSeed", 1, 0);
  RoomCount = table.ReadInt(0, "RoomCount", 1, 1);
  // RoomCount must be read before this, since it caps the start: StartRoom 5 with RoomCount 3
  // gives 3.
  StartRoom = std::min(table.ReadInt(0, "StartRoom", 1, 1), RoomCount);
}

void CpiWaveConfig::Read(const CpiTable& table, int row) {
  // Without a readable number a row is a wave of its own: the first row becomes wave 1, the second
  // wave 2. Zero and negative numbers join wave 1.
  Wave = table.ReadInt(row, "Wave", row + 1, 1);
  EnemyUnitId = table.ReadString(row, "EnemyUnitId", "Slime");
  // The unit just read is the default here, so the order of these two lines matters.
  EnemyConfigId = table.ReadString(row, "EnemyConfigId", EnemyUnitId);
  EnemyHpScale = table.ReadFloat(row, "EnemyHpScale", 1, 0.01f);
  EnemyAtkScale = table.ReadFloat(row, "EnemyAtkScale", 1, 0.01f);
  DelayTime = table.ReadFloat(row, "DelayTime", 0, 0);
}

// The text's lines that say something, whatever ends them.
static std::vector<std::string_view> SplitLines(std::string_view text) {
  // The lines are views into the text, which must outlive them. CR LF yields an empty line between
  // the two characters, and that is dropped with the blank ones.
  std::vector<std::string_view> lines;
  while (!text.empty()) {
    // The last line may have no end; npos then becomes the text's size. The cut below is limited
    // as well, since removing more than is left is undefined.
    std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    if (std::string_view line = Trim(text.substr(0, end)); !line.empty()) lines.push_back(line);
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return lines;
}

bool CpiTable::TryParse(const Orvo::TextAsset* csvAsset, std::string_view title, CpiTable& table,
                        std::string& error) {
  // Emptied first, so a failed parse leaves no rows of an earlier one behind.
  table = {};
  auto fail = [&](std::string_view reason) {
    return engine::Refuse(error, fmt::format("{} csv {}", title, reason));
  };
  if (!csvAsset) return fail("is missing.");
  if (IsBlank(csvAsset->Text)) return fail("is empty.");
  std::vector<std::string_view> lines = SplitLines(csvAsset->Text);
  if (lines.empty()) return fail("has no valid lines.");
  // Spreadsheets begin with a line for themselves.
  if (SameIgnoringCase(lines.front().substr(0, 4), "sep=")) lines.erase(lines.begin());
  if (lines.empty()) return fail("has no header row.");

  const std::string_view header = lines.front();
  // A TAB in the header wins over commas, so names may contain commas in a TAB table. A header
  // with neither is a single column.
  const char delimiter = header.find('\t') == header.npos && header.find(',') != header.npos ? ',' : '\t';
  std::vector<std::string_view> names = engine::Split(header, delimiter);
  for (std::size_t i = 0; i < names.size(); ++i) {
    // A blank name gets no column but still counts in the index: in "Wave,,DelayTime" the last one
    // is cell 2.
    if (!IsBlank(names[i])) table._columns.emplace(Trim(names[i]), i);
  }
  if (table._columns.empty()) return fail("header is invalid.");
  for (std::size_t i = 1; i < lines.size(); ++i) {
    std::vector<std::string_view> cells = engine::Split(lines[i], delimiter);
    table._rows.emplace_back(cells.begin(), cells.end());
  }
  return true;
}

bool CpiTable::IsRowEmpty(int row) const {
  return row < 0 || row >= RowCount() ||
         std::ranges::all_of(_rows[static_cast<std::size_t>(row)], [](auto& cell) { return IsBlank(cell); });
}

// A blank cell gives empty text, whereas a short row or an unknown column gives none. The view
// points into the table and ends with it.
std::optional<std::string_view> CpiTable::TryGetString(int row, std::string_view column) const {
  auto found = _columns.find(Trim(column));
  if (row < 0 || row >= RowCount() || found == _columns.end()) return std::nullopt;
  const std::vector<std::string>& cells = _rows[static_cast<std::size_t>(row)];
  return found->second < cells.size() ? std::optional(Trim(cells[found->second])) : std::nullopt;
}

int CpiTable::ReadInt(int row, std::string_view column, int fallback, int min) const {
  return std::max(engine::ParseInt(TryGetString(row, column).value_or("")).value_or(fallback), min);
}

float CpiTable::ReadFloat(int row, std::string_view column, float fallback, float min) const {
  std::optional<float> number = engine::ParseFloat(TryGetString(row, column).value_or(""));
  // NaN must be sorted out before std::max, which would return it, as its comparison with min is
  // false.
  return std::max(number && std::isfinite(*number) ? *number : fallback, min);
}

bool CpiTable::ReadBool(int row, std::string_view column, bool fallback) const {
  std::string_view text = TryGetString(row, column).value_or("");
  auto isAny = [&](auto... words) { return (SameIgnoringCase(text, words) || ...); };
  // An unknown word gives the fallback; the words for no matter only where the fallback is true.
  return isAny("1", "true", "yes") || (fallback && !isAny("0", "false", "no"));
}

std::string CpiTable::ReadString(int row, std::string_view column, std::string_view fallback) const {
  std::string_view text = TryGetString(row, column).value_or("");
  return std::string(text.empty() ? fallback : text);
}

// Adds an enemy for each slot, so a slot listed twice brings two. A row without slots still
// creates its group, which Count includes.
void CpiWaves::AddRow(const CpiWaveConfig& row, const std::vector<int>& slots) {
  WaveSpawnGroup& group = _groups[row.Wave];
  for (int slot : slots) {
    group.push_back({DungeonEnemyIdResolver::ResolveUnitId(row.EnemyUnitId, "Slime"), row.EnemyConfigId,
                     row.EnemyHpScale, row.EnemyAtkScale, std::max(slot, 1), row.DelayTime});
  }
}

void CpiWaves::SetPace(int maxSpawnPerFrame, float spreadSeconds) {
  // At least one, or SpawnDue would send nobody and the wave couldn't end.
  _maxSpawnPerFrame = std::max(maxSpawnPerFrame, 1);
  _spreadSeconds = std::max(spreadSeconds, 0.0f);
}

void CpiWaves::Prewarm() const {
  TD::TDObjectManager* field = TD::TDObjectManager::Instance();
  for (const auto& [wave, group] : _groups) {
    std::map<std::string, int> counts;
    // Counted per wave, not over the whole script, because waves follow one another: with 3 and
    // then 5 of a unit, the pool is asked for 3 and then for 5.
    for (const PendingEnemySpawn& enemy : group) ++counts[enemy.EnemyUnitId];
    for (const auto& [unitId, count] : counts) {
      if (field) field->InitUnitPool(unitId, count);
    }
  }
}

int CpiWaves::Current() const {
  // In a wave _next has already moved on, so it is the number shown. Of three waves, 1 is shown
  // before and during the first, 2 after it, and 3 still after the last, where 4 is clamped. No
  // waves show 1.
  return _isActive ? _next : std::clamp(_next + 1, 1, std::max(Count(), 1));
}

void CpiWaves::Restart() {
  _next = 0;
  _isActive = false;
  _pending.clear();
  _enemies.clear();
}

bool CpiWaves::SpawnNext(VelmoraBattleManager& battle) {
  if (_next >= Count()) return false;
  _enemies.clear();
  // A copy, so the group keeps its delays for the next run. _next counts groups, not wave numbers,
  // so gaps in the numbering don't matter.
  _pending = std::next(_groups.begin(), _next)->second;
  for (std::size_t i = 0; i < _pending.size(); ++i) {
    // Added to the row's own delay: with a spread of 0.5, the third enemy with a delay of 2 comes
    // after 3 seconds.
    _pending[i].DelayRemaining += _spreadSeconds * static_cast<float>(i);
  }
  SpawnDue(battle);
  _isActive = !_pending.empty() || !_enemies.empty();
  // Stays where it is if nobody came, so the same wave would be next again.
  if (_isActive) ++_next;
  return _isActive;
}

void CpiWaves::Tick(VelmoraBattleManager& battle, float dt) {
  if (!_isActive) return;
  for (PendingEnemySpawn& enemy : _pending) enemy.DelayRemaining -= std::max(dt, 0.0f);
  SpawnDue(battle);
  std::erase_if(_enemies, [](const engine::Ref<TD::Unit>& enemy) {
    return !enemy || !enemy->Owner()->IsActiveInHierarchy() || !enemy->IsAlive();
  });
  // Those still pending keep the wave alive even while the field is empty.
  _isActive = !_pending.empty() || !_enemies.empty();
}

void CpiWaves::SpawnDue(VelmoraBattleManager& battle) {
  int left = _maxSpawnPerFrame;
  // Whoever exceeds the limit stays due: 5 due at a limit of 2 come as 2, 2 and 1. A failed spawn
  // uses up its turn too and isn't repeated. The battle must not change the pending list from
  // within the spawn call, as it is being erased from here.
  std::erase_if(_pending, [&](const PendingEnemySpawn& enemy) {
    if (enemy.DelayRemaining > 0 || left == 0) return false;
    --left;
    TD::Unit* unit = battle.SpawnExternalEncounterEnemy(
        enemy.EnemyUnitId, enemy.EnemyConfigId, enemy.EnemyHpScale, enemy.EnemyAtkScale, enemy.SpawnSlot);
    if (unit) _enemies.push_back(unit);
    return true;
  });
}

}  // namespace Quillora::Cpi
