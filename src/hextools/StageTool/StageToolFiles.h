#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "engine/describe/Describe.h"
#include "engine/describe/Type.h"
#include "hexgame/Config/StageTables.h"

// How the stage editor reads and writes tables, cell by cell. Numbers, flags and modes may be written in more
// ways than the game allows; they are always written as it wants them.

namespace Tarnholm {

// What a cell says. False if that makes no sense, and the field is as before; an empty cell leaves it too.
bool ReadCell(std::string_view cell, const engine::Field& field, void* record);
std::string WriteCell(const engine::Field& field, const void* record);

// The cells of a whole row.
std::vector<std::string> WriteCells(const engine::Type& type, const void* record);
// The text to write for a field that was read from `cell`: the cell as it was, if the game understands it too
// or if nobody does.
std::string KeepCell(std::string_view cell, bool isRead, const engine::Field& field, const void* record);

// Without the TABs and line breaks that no cell can hold: each is a blank then.
std::string WithoutBreaks(std::string_view text);

// A table's file as the stage editor keeps it: records to work with, and beside each the cells that it is
// written with. So whatever nobody changed is written as it was, also what stands in columns that the game
// doesn't know, and a line that can't be read stays at its place.
template <class Record>
class StageToolTable {
public:
  struct Row {
    int Number = 0;  // names it as long as the table is loaded
    Record Value;
    std::vector<std::string> Cells;
    bool IsRead = true;  // if not, its only cell is the whole line
  };

  std::vector<std::string> MoreColumns;  // behind the record's own
  std::string LineBreak = "\n";

  const std::vector<Row>& Rows() const { return _rows; }
  int Count() const {  // of records
    return static_cast<int>(std::count_if(_rows.begin(), _rows.end(), [](const Row& r) { return r.IsRead; }));
  }
  Row* Find(int number) {
    return FindIf([&](const Row& row) { return row.Number == number; });
  }
  template <class Test>
  Row* FindIf(Test test) {
    auto found = std::find_if(_rows.begin(), _rows.end(), [&](const Row& r) { return r.IsRead && test(r); });
    return found == _rows.end() ? nullptr : &*found;
  }

  Row& Add(const Record& value, std::vector<std::string> cells) {
    return _rows.emplace_back(++_lastNumber, value, std::move(cells));
  }
  Row& Add(const Record& value) { return Add(value, WriteCells(engine::TypeOf<Record>(), &value)); }
  void AddUnread(std::string_view line) { Add({}, {std::string(line)}).IsRead = false; }
  void Change(Row& row, const Record& value) {
    const std::vector<engine::Field>& fields = engine::TypeOf<Record>().Fields;
    for (std::size_t i = 0; i < fields.size(); ++i) {
      std::string cell = WriteCell(fields[i], &value);
      if (cell != WriteCell(fields[i], &row.Value)) row.Cells[i] = std::move(cell);
    }
    row.Value = value;
  }
  template <class Test>
  void RemoveIf(Test test) {
    std::erase_if(_rows, [&](const Row& row) { return row.IsRead && test(row); });
  }

  // Sorted by `key`; rows of the same key stay as they are, and an unread line stays below the one it
  // follows.
  template <class Key>
  std::string Text(Key key) const {
    std::vector<std::pair<decltype(key(_rows[0].Value)), std::size_t>> order;
    for (std::size_t i = 0; i < _rows.size(); ++i) {
      bool follows = !_rows[i].IsRead && i > 0;
      order.emplace_back(follows ? order.back().first : key(_rows[i].Value), i);
    }
    std::sort(order.begin(), order.end());

    std::vector<std::string> header;
    for (const engine::Field& field : engine::TypeOf<Record>().Fields) header.emplace_back(field.Name);
    header.insert(header.end(), MoreColumns.begin(), MoreColumns.end());
    std::string text = Line(header);
    for (const auto& [ignored, row] : order) text += Line(_rows[row].Cells);
    return text;
  }

private:
  std::string Line(const std::vector<std::string>& cells) const {
    std::string line;
    for (const std::string& cell : cells) (line += cell) += '\t';
    if (!line.empty()) line.pop_back();
    return line + LineBreak;
  }

  std::vector<Row> _rows;
  int _lastNumber = 0;
};

// The stage editor's files: the very tables that the game reads.
class StageToolFiles {
public:
  using Stages = StageToolTable<ConfigStageRecord>;
  using StageBuildings = StageToolTable<ConfigStageBuildingRecord>;
  using Teams = std::map<std::string, BuildingTeam, engine::AnyCaseLess>;

  // Reads both tables anew. What makes no sense in them stays as it is, and is told.
  void LoadAllConfigs();
  // Replaces both files or none. False if they can't be written, or if somebody else has changed one since it
  // was loaded: the next try replaces that too.
  bool SaveAllConfigs();
  bool SaveStageFile();
  bool SaveStageBuildingFile();
  std::string Text() const { return StageText() + StageBuildingText(); }  // that a save would write
  bool IsSaved(std::string_view text) const { return text == _stages.Saved + _buildings.Saved; }
  const std::string& Message() const { return _message; }  // of the last call, a line; empty if all is well

  Stages& StageRecords() { return _stageRecords; }
  StageBuildings& StageBuildingRecords() { return _stageBuildingRecords; }
  // By id; empty if ConfigBuilding can't be read.
  const Teams& BuildingTeams() const { return _buildingTeams; }

  std::string GetConfigPath(std::string_view fileName) const;

  DESCRIBED(StageToolFiles)

private:
  struct File {
    const char* Table;
    std::string Found;  // what it held when last loaded or saved
    std::string Saved;  // the text that a save would have written then
  };
  bool Save(const std::vector<std::pair<File*, std::string>>& files);
  std::string PathOf(std::string_view table) const;
  void Read(File& file);  // empty, and told, if there is none
  void LoadStageFile();
  void LoadStageBuildingFile();
  void RefreshBuildingTeamCache();
  std::string StageText() const;
  std::string StageBuildingText() const;
  void NoteProblem(std::string_view table, std::size_t line, std::string_view problem);  // or none

  std::string _configFolderRelative = "Assets/hexgame/tables";

  Stages _stageRecords;
  StageBuildings _stageBuildingRecords;
  Teams _buildingTeams;
  File _stages{"ConfigStage", {}, {}}, _buildings{"ConfigStageBuilding", {}, {}};
  std::string _message;
  int _problems = 0;
};

}  // namespace Tarnholm
