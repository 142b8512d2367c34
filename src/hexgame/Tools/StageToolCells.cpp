/*
 * Turns table cells into fields of a described record and back, choosing the way by the kind of
 * the field's type. ReadCell accepts several spellings, while WriteCell has a single one for a
 * value. KeepCell compares the two, so that a cell's own spelling survives where that does no
 * harm.
 */
#include "hexgame/Tools/StageToolCells.h"

#include <algorithm>
#include <cstddef>

#include "engine/base/Text.h"
#include "frameworks/core/ConfigSystem/ConfigTable.h"
#include "frameworks/core/Utils/Format.h"

namespace Tarnholm {

using engine::Kind;

namespace {

// Names go before numbers, and a number counts only if some enumerator has it. The value stays
// untouched on failure.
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
  // Text is taken before the trimming, so its outer blanks survive and an empty cell empties it,
  // while other kinds keep their value then.
  if (type.What == Kind::Text) return static_cast<std::string*>(value)->assign(cell), true;
  cell = engine::Trim(cell);
  if (cell.empty()) return true;
  switch (type.What) {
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
      return Orvo::Format("{0:0.###}", *static_cast<const float*>(value));
    case Kind::Bool:
      return *static_cast<const bool*>(value) ? "TRUE" : "FALSE";
    case Kind::Enum:
      return std::string(type.EnumName(type.GetEnum(value)));
    default:
      return {};
  }
}

std::vector<std::string> WriteCells(const engine::Type& type, const void* record) {
  std::vector<std::string> cells;
  for (const engine::Field& field : type.Fields) cells.push_back(WriteCell(field, record));
  return cells;
}

std::string KeepCell(std::string_view cell, bool isRead, const engine::Field& field, const void* record) {
  const engine::Type& type = field.GetType();
  std::string written = WriteCell(field, record);
  // An unread cell must stay, since the record holds nothing of it.
  if (!isRead || type.What == Kind::Text || cell == written) return std::string(cell);
  alignas(std::max_align_t) std::byte value[16];  // large enough for a number
  type.Construct(value);
  // With offset 0, WriteCell takes the bare buffer for a record whose field lies at its start.
  engine::Field asTheGame{field.Name, field.GetType, 0};
  // For a float, "1.50" differs from the written "1.5". If ConvertData takes it as 1.5, both are
  // written alike and "1.50" stays; if it refuses, "1.5" replaces it.
  bool isSame = Orvo::ConvertData(cell, type, value) && WriteCell(asTheGame, value) == written;
  return isSame ? std::string(cell) : written;
}

std::string WithoutBreaks(std::string_view text) {
  std::string line(text);
  // Blanks replace characters one by one, so "\r\n" becomes two.
  std::replace_if(
      line.begin(), line.end(), [](char c) { return c == '\t' || c == '\n' || c == '\r'; }, ' ');
  return line;
}

}  // namespace Tarnholm
