/*
 * Reads the stage tables into records and writes them back, changing as little of the files' text
 * as it can. A load splits the file's text into lines and TAB-separated cells, fills a record from
 * each row and stores beside it the cells to write later, in the order of the record's fields.
 * Loading ends by rendering both tables once, and that text is the mark against which later edits
 * are measured. A save renders the tables again, but first compares each file on disk with the
 * text last seen there, and refuses once if they differ. So a load has to come before edits and
 * saves.
 */
#include "hextools/StageTool/StageToolFiles.h"

#include <fmt/format.h>

#include <cstddef>
#include <filesystem>
#include <numeric>
#include <span>
#include <tuple>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "frameworks/core/Utils/Format.h"

namespace Tarnholm {

using engine::Kind;

DESCRIBE(StageToolFiles) {
  FIELDS(_configFolderRelative);
}

namespace {

// Tries the cell as an enumerator's name first and as its number second. A number that no
// enumerator has is refused, and the field keeps its value.
bool ReadEnum(std::string_view cell, const engine::Type& type, void* value) {
  if (const engine::Enumerator* found = type.FindEnumerator(cell, true)) {
    type.SetEnum(value, found->Value);
    return true;
  }
  std::optional<int> number = engine::ParseInt(cell);
  if (!number || type.EnumName(*number).empty()) return false;
  type.SetEnum(value, *number);
  return true;
}

}  // namespace

bool ReadCell(std::string_view cell, const engine::Field& field, void* record) {
  const engine::Type& type = field.GetType();
  void* value = field.In(record);
  // Text comes before the trimming and the test for emptiness: its outer blanks survive, and an
  // empty cell empties the field. The other kinds keep what the loader set beforehand, such as
  // Star = 1.
  if (type.What == Kind::Text) return static_cast<std::string*>(value)->assign(cell), true;
  cell = engine::Trim(cell);
  if (cell.empty()) return true;
  switch (type.What) {
    // Whatever isn't 1 or true is false and counts as read, so a flag is never reported as
    // strange.
    case Kind::Bool:
      *static_cast<bool*>(value) = cell == "1" || engine::SameIgnoringCase(cell, "true");
      return true;
    case Kind::Enum:
      return ReadEnum(cell, type, value);
    default:
      return Orvo::ConvertData(cell, type, value);
  }
}

std::string WriteCell(const engine::Field& field, const void* record) {
  const engine::Type& type = field.GetType();
  const void* value = field.In(record);
  switch (type.What) {
    case Kind::Text:
      return WithoutBreaks(*static_cast<const std::string*>(value));
    case Kind::Int32:
      return std::to_string(*static_cast<const int*>(value));
    case Kind::Float:
      // At most three decimals: 0.12345 becomes 0.123. StageToolTable::Change compares these
      // texts, so a change too small to show here leaves the cell as it was.
      return Orvo::Format("{0:0.###}", *static_cast<const float*>(value));
    case Kind::Bool:
      return *static_cast<const bool*>(value) ? "TRUE" : "FALSE";
    case Kind::Enum:
      return std::string(type.EnumName(type.GetEnum(value)));
    default:
      return {};
  }
}

// Cell i belongs to field i. StageToolTable::Change relies on that order when it replaces single
// cells.
std::vector<std::string> WriteCells(const engine::Type& type, const void* record) {
  std::vector<std::string> cells;
  for (const engine::Field& field : type.Fields) cells.push_back(WriteCell(field, record));
  return cells;
}

// Reads the cell a second time with the game's own converter and compares the results as written
// text. If "1.50" gives 1.5 there too, it stays "1.50"; if the converter refuses it or gets
// another value, the normal form "1.5" replaces it.
std::string KeepCell(std::string_view cell, bool isRead, const engine::Field& field, const void* record) {
  const engine::Type& type = field.GetType();
  std::string written = WriteCell(field, record);
  if (!isRead || type.What == Kind::Text || cell == written) return std::string(cell);
  // Text has already returned above, so no string is ever built in this buffer, and nothing in it
  // needs destroying.
  alignas(std::max_align_t) std::byte value[16];  // large enough for a number
  type.Construct(value);
  // The same field at offset 0, so that WriteCell finds the lone value at the start of the buffer
  // instead of inside a record.
  engine::Field asTheGame{field.Name, field.GetType, 0};
  bool isSame = Orvo::ConvertData(cell, type, value) && WriteCell(asTheGame, value) == written;
  return isSame ? std::string(cell) : written;
}

std::string WithoutBreaks(std::string_view text) {
  std::string line(text);
  std::replace_if(line.begin(), line.end(), [](char c) { return c == '\t' || c == '\n' || c == '\r'; }, ' ');
  return line;
}

namespace {

using Cells = std::vector<std::string_view>;
using engine::Field;
using engine::SameIgnoringCase;

// Where the fields of a stage's record stand in files whose header doesn't say so: before today's order, and
// in the first stages' files.
constexpr int NoColumn = -1;
// The index is the field's place in the record, the value its column in the file: field 9 stands
// in column 10, and field 11 in column 9.
constexpr int EarlierPlaces[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 9, 13, 14, 12, 15, 16};
// Field 1 has no column here, so field 2 already stands in column 1.
constexpr int FirstPlaces[] = {0,        NoColumn, 1,        2,        3,        4,
                               5,        6,        7,        NoColumn, NoColumn, NoColumn,
                               NoColumn, NoColumn, NoColumn, NoColumn, NoColumn};

int FindCell(const Cells& cells, std::string_view name) {
  for (std::size_t i = 0; i < cells.size(); ++i) {
    if (SameIgnoringCase(engine::Trim(cells[i]), name)) return static_cast<int>(i);
  }
  return NoColumn;
}

// A short row or a missing column gives an empty cell, so callers needn't check the row's length.
std::string_view CellAt(const Cells& cells, int column) {
  return column >= 0 && column < static_cast<int>(cells.size()) ? cells[static_cast<std::size_t>(column)]
                                                                : std::string_view();
}

// A file's lines, without a spreadsheet's mark before them.
struct Lines {
  // Views into the text given to the constructor, which must outlive this object and the cells
  // split from it.
  std::vector<std::string_view> All;
  std::size_t Header = 0;  // its index; past the end if there is none
  std::string LineBreak = "\n";

  explicit Lines(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    // Only one final break goes, or the split would add an empty last line. Further blank lines
    // remain and are kept as unread rows.
    if (text.ends_with('\n')) text.remove_suffix(1);
    if (text.empty()) return;
    All = engine::Split(text, '\n');
    // The first line decides for the whole file. If it has no carriage return, one at the end of a
    // later line stays part of that line's last cell.
    if (All[0].ends_with('\r')) LineBreak = "\r\n";
    for (std::string_view& line : All) {
      if (LineBreak.size() == 2 && line.ends_with('\r')) line.remove_suffix(1);
    }
    if (SameIgnoringCase(All[0].substr(0, 4), "sep=")) Header = 1;
  }
  Cells HeaderCells() const { return Header < All.size() ? engine::Split(All[Header], '\t') : Cells(); }
};

// Header and rows go through this with the same columns left out, so each extra cell ends up below
// its extra heading. NoColumn in the list matches no index.
void AddCells(std::vector<std::string>& to, const Cells& cells, const std::vector<int>& without) {
  for (std::size_t i = 0; i < cells.size(); ++i) {
    if (std::find(without.begin(), without.end(), static_cast<int>(i)) == without.end()) {
      to.emplace_back(cells[i]);
    }
  }
}

// Empty if the line is a building's.
std::string WhyNoBuilding(const Cells& cells) {
  // Must come first, because the checks below take cells by index.
  std::size_t count = engine::TypeOf<ConfigStageBuildingRecord>().Fields.size();
  if (cells.size() < count) return fmt::format("it has {} cells of {}", cells.size(), count);
  if (!engine::ParseInt(cells[0])) return "there is no stage's number";
  int number = engine::ParseInt(cells[1]).value_or(-1);
  bool isKnown =
      engine::ParseEnum<BuildingId>(cells[1]) || !engine::TypeOf<BuildingId>().EnumName(number).empty();
  return isKnown ? "" : fmt::format("no building is called \"{}\"", cells[1]);
}

// Fills the record from the cells in these columns, and answers the cells that it is written with. `strange`
// names a field whose cell makes no sense.
template <class Record>
std::vector<std::string> ReadRow(const Cells& cells, const std::vector<int>& columns, Record& record,
                                 std::string& strange) {
  // Filled in the order of the fields, whatever the order in the file, with the extra cells
  // behind. This is how a row from an older layout gets today's order when it is saved.
  std::vector<std::string> written;
  const std::vector<Field>& fields = engine::TypeOf<Record>().Fields;
  for (std::size_t i = 0; i < fields.size(); ++i) {
    std::string_view cell = CellAt(cells, columns[i]);
    bool isRead = ReadCell(cell, fields[i], &record);
    if (!isRead) strange = fmt::format("{} can't be \"{}\"", fields[i].Name, cell);
    // Has to follow ReadCell, since it compares the cell with the value now in the record.
    written.push_back(KeepCell(cell, isRead, fields[i], &record));
  }
  AddCells(written, cells, columns);
  return written;
}

}  // namespace

// Accepts either kind of slash, also at both ends: "\Assets\hexgame\tables\" becomes
// "hexgame/tables" below the assets' root. A blank folder means the root itself.
std::string StageToolFiles::GetConfigPath(std::string_view fileName) const {
  std::string folder = _configFolderRelative;
  if (engine::IsBlank(folder)) return fmt::format("{}/{}", engine::Assets::Root(), fileName);
  std::replace(folder.begin(), folder.end(), '\\', '/');
  std::size_t first = std::min(folder.find_first_not_of('/'), folder.size());
  folder = folder.substr(first, folder.find_last_not_of('/') + 1 - first);
  if (folder.starts_with("Assets/")) folder.erase(0, 7);
  return fmt::format("{}/{}/{}", engine::Assets::Root(), folder, fileName);
}

// A designer's own folder may hold them under the name that spreadsheets know.
std::string StageToolFiles::PathOf(std::string_view table) const {
  // Looked up anew at each call. If a .csv appears after loading, Save compares that file with
  // what was loaded and notices the difference.
  const std::string sheet = GetConfigPath(fmt::format("{}.csv", table));
  if (std::filesystem::exists(sheet)) return sheet;
  return GetConfigPath(fmt::format("{}.tsv", table));
}

// Reading --------------------------------------------------------------------------------------------------

void StageToolFiles::NoteProblem(std::string_view table, std::size_t line, std::string_view problem) {
  // An empty problem isn't counted. Only the first one is told in full; LoadAllConfigs adds the
  // number of the others, so four problems end in "So do 3 more lines."
  if (problem.empty() || ++_problems > 1) return;
  _message = fmt::format("{}, line {}: {}. It stays as it is.", table, line, problem);
}

void StageToolFiles::LoadAllConfigs() {
  _message.clear();
  _problems = 0;
  LoadStageFile();
  LoadStageBuildingFile();
  RefreshBuildingTeamCache();
  if (_problems == 2) _message += " So does another line.";
  if (_problems > 2) _message += fmt::format(" So do {} more lines.", _problems - 1);
  // Rendered from the loaded rows rather than copied from the file, so a file in another order or
  // an older layout doesn't count as edited just because it was loaded.
  _stages.Saved = StageText();
  _buildings.Saved = StageBuildingText();
}

void StageToolFiles::Read(File& file) {
  std::string path = PathOf(file.Table);
  std::optional<std::string> text = engine::ReadFile(path);
  if (!text) {
    _message = fmt::format("StageTool: {} not found at {}", file.Table, path);
    engine::Log::Warning(_message);
  }
  // A missing file counts as empty, as it does in Save, so a table without a file can still be
  // saved for the first time.
  file.Found = text.value_or("");
}

void StageToolFiles::LoadStageFile() {
  _stageRecords = {};
  // Comes before the split, because the lines are views into Found.
  Read(_stages);
  const Lines lines(_stages.Found);
  _stageRecords.LineBreak = lines.LineBreak;
  Cells header = lines.HeaderCells();
  // Without a "Stage" heading the first line is taken as data, and the columns come from the fixed
  // places alone.
  if (FindCell(header, "Stage") == NoColumn) header.clear();
  // FindCell gives -1 for a missing name, so the maximum is above that as soon as one of the three
  // is there.
  bool isEarlier = std::max({FindCell(header, "Chapter"), FindCell(header, "FirstReward"),
                             FindCell(header, "Mode")}) != NoColumn;
  // A heading with the field's name wins, wherever it stands. The fixed places only fill gaps, and
  // a field beyond their end has no column.
  auto findColumns = [&](std::span<const int> places) {
    std::vector<int> columns;
    for (const Field& field : engine::TypeOf<ConfigStageRecord>().Fields) {
      int named = FindCell(header, field.Name);
      std::size_t i = columns.size();
      columns.push_back(named != NoColumn ? named : i < places.size() ? places[i] : NoColumn);
    }
    return columns;
  };
  std::vector<int> earlier = findColumns(EarlierPlaces), first = findColumns(FirstPlaces);
  if (!header.empty()) AddCells(_stageRecords.MoreColumns, header, isEarlier ? earlier : first);

  for (std::size_t i = lines.Header + (header.empty() ? 0 : 1); i < lines.All.size(); ++i) {
    Cells cells = engine::Split(lines.All[i], '\t');
    // With a header, one layout holds for the whole file. Without one, each line decides by its
    // length: 12 cells or more take the earlier places, 9 cells the first ones.
    const std::vector<int>& columns = (header.empty() ? cells.size() >= 12 : isEarlier) ? earlier : first;
    ConfigStageRecord record{.Chapter = 1};
    std::string strange;
    if (engine::ParseInt(CellAt(cells, columns[0]))) {
      std::vector<std::string> written = ReadRow(cells, columns, record, strange);
      _stageRecords.Add(record, std::move(written));
    } else {
      _stageRecords.AddUnread(lines.All[i]);
      // A blank line is kept like other unread ones, but isn't worth a report.
      if (!engine::IsBlank(lines.All[i])) strange = "there is no stage's number";
    }
    NoteProblem(_stages.Table, i + 1, strange);
  }
}

void StageToolFiles::LoadStageBuildingFile() {
  _stageBuildingRecords = {};
  Read(_buildings);
  const Lines lines(_buildings.Found);
  _stageBuildingRecords.LineBreak = lines.LineBreak;
  std::vector<int> columns(engine::TypeOf<ConfigStageBuildingRecord>().Fields.size());
  std::iota(columns.begin(), columns.end(), 0);
  Cells header = lines.HeaderCells();
  // The first line is the header unless it reads as a building. Its names don't move columns here:
  // a field's place in the record is its column.
  bool hasHeader = !WhyNoBuilding(header).empty();
  if (hasHeader) AddCells(_stageBuildingRecords.MoreColumns, header, columns);

  for (std::size_t i = lines.Header + (hasHeader ? 1 : 0); i < lines.All.size(); ++i) {
    Cells cells = engine::Split(lines.All[i], '\t');
    // These values remain where the cell is empty.
    ConfigStageBuildingRecord record{.Star = 1, .GateIndex = -1};
    std::string strange = WhyNoBuilding(cells);
    if (strange.empty()) {
      std::vector<std::string> written = ReadRow(cells, columns, record, strange);
      _stageBuildingRecords.Add(record, std::move(written));
    } else {
      _stageBuildingRecords.AddUnread(lines.All[i]);
      if (engine::IsBlank(lines.All[i])) strange.clear();
    }
    NoteProblem(_buildings.Table, i + 1, strange);
  }
}

// Finds its two columns by their headings, and without both the map stays empty. Rows lacking an
// id or a known team are left out, and the first row of an id wins.
void StageToolFiles::RefreshBuildingTeamCache() {
  _buildingTeams.clear();
  std::string text = engine::ReadFile(PathOf("ConfigBuilding")).value_or("");
  const Lines lines(text);
  Cells header = lines.HeaderCells();
  int idColumn = FindCell(header, "Id"), teamColumn = FindCell(header, "Team");
  if (idColumn == NoColumn || teamColumn == NoColumn) return;
  for (std::size_t i = lines.Header + 1; i < lines.All.size(); ++i) {
    Cells cells = engine::Split(lines.All[i], '\t');
    std::string_view id = engine::Trim(CellAt(cells, idColumn));
    auto team = engine::ParseEnum<BuildingTeam>(engine::Trim(CellAt(cells, teamColumn)), true);
    if (!id.empty() && team) _buildingTeams.emplace(id, *team);
  }
}

// Writing --------------------------------------------------------------------------------------------------

std::string StageToolFiles::StageText() const {
  return _stageRecords.Text([](const ConfigStageRecord& row) { return row.Stage; });
}

std::string StageToolFiles::StageBuildingText() const {
  return _stageBuildingRecords.Text([](const ConfigStageBuildingRecord& row) {
    // Buildings of a stage are sorted by their id's name, not its number, and then by position.
    return std::tuple(row.Stage, engine::EnumName(row.Id), row.Q, row.R);
  });
}

bool StageToolFiles::SaveAllConfigs() {
  return Save({{&_stages, StageText()}, {&_buildings, StageBuildingText()}});
}
// Updates the saved text of this table only, so IsSaved stays false while buildings have unsaved
// edits.
bool StageToolFiles::SaveStageFile() {
  return Save({{&_stages, StageText()}});
}
bool StageToolFiles::SaveStageBuildingFile() {
  return Save({{&_buildings, StageBuildingText()}});
}

bool StageToolFiles::Save(const std::vector<std::pair<File*, std::string>>& files) {
  std::vector<engine::FileText> texts;
  std::string names;
  for (const auto& [file, text] : files) {
    texts.push_back({PathOf(file->Table), text});
    names += (names.empty() ? "" : " or ") + std::string(file->Table);
    std::string now = engine::ReadFile(PathOf(file->Table)).value_or("");
    if (now == file->Found) continue;
    // Remembering the new content is what lets the next call pass this check, unless the file has
    // changed yet again.
    file->Found = std::move(now);
    _message = fmt::format("{} was changed elsewhere. Load CSV reads it, Save CSV once more replaces it.",
                           file->Table);
    return false;
  }

  if (!engine::WriteFiles(texts)) {
    _message = fmt::format("Nothing is saved: {} can't be written.", names);
    return false;
  }
  // Only after a successful write: after a failure the old marks stay, and the edits still count
  // as unsaved.
  for (const auto& [file, text] : files) file->Found = file->Saved = text;
  _message.clear();
  return true;
}

}  // namespace Tarnholm
