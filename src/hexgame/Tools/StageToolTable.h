#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "hexgame/Tools/StageToolCells.h"

namespace Tarnholm {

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

}  // namespace Tarnholm
