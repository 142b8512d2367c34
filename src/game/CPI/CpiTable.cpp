/*
 * Parses script text into rows of cells and hands them out as numbers, flags or text. TryParse
 * fills a table anew, with the header deciding both the delimiter and the index of each named
 * column. The typed readers go through TryGetString, which trims the cell or returns none, and
 * they put the caller's default in place of what can't be used. Rows count from 0, without the
 * header.
 */
#include "game/CPI/CpiTable.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "frameworks/core/ConfigSystem/TextAsset.h"

namespace Quillora::Cpi {

using engine::IsBlank;
using engine::SameIgnoringCase;
using engine::Trim;

// The text's lines that say something, whatever ends them.
static std::vector<std::string_view> SplitLines(std::string_view text) {
  std::vector<std::string_view> lines;
  while (!text.empty()) {
    std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
    if (std::string_view line = Trim(text.substr(0, end)); !line.empty()) lines.push_back(line);
    // Steps over the line and the character that ends it; at the end of the text there is no such
    // character, hence the limit.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return lines;
}

bool CpiTable::TryParse(const Orvo::TextAsset* csvAsset, std::string_view title, CpiTable& table,
                        std::string& error) {
  // From here on the old content is gone, whether parsing succeeds or not.
  table = {};
  auto fail = [&](std::string_view reason) {
    error = fmt::format("{} csv {}", title, reason);
    return false;
  };
  if (!csvAsset) return fail("is missing.");
  if (IsBlank(csvAsset->Text)) return fail("is empty.");
  std::vector<std::string_view> lines = SplitLines(csvAsset->Text);
  if (lines.empty()) return fail("has no valid lines.");
  // Spreadsheets begin with a line for themselves.
  if (SameIgnoringCase(lines.front().substr(0, 4), "sep=")) lines.erase(lines.begin());
  // Reached when the "sep=" line was the only one. That line's delimiter isn't used; the header's
  // is.
  if (lines.empty()) return fail("has no header row.");

  const std::string_view header = lines.front();
  const char delimiter = header.find('\t') == header.npos && header.find(',') != header.npos ? ',' : '\t';
  std::vector<std::string_view> names = engine::Split(header, delimiter);
  for (std::size_t i = 0; i < names.size(); ++i) {
    if (!IsBlank(names[i])) table._columns.emplace(Trim(names[i]), i);
  }
  if (table._columns.empty()) return fail("header is invalid.");
  for (std::size_t i = 1; i < lines.size(); ++i) {
    std::vector<std::string_view> cells = engine::Split(lines[i], delimiter);
    // Copied into strings, since the views point into the asset's text. Rows may be shorter or
    // longer than the header.
    table._rows.emplace_back(cells.begin(), cells.end());
  }
  return true;
}

// A row outside the table counts as empty, so callers may ask without checking the range.
bool CpiTable::IsRowEmpty(int row) const {
  return row < 0 || row >= RowCount() ||
         std::ranges::all_of(_rows[static_cast<std::size_t>(row)], [](auto& cell) { return IsBlank(cell); });
}

std::optional<std::string_view> CpiTable::TryGetString(int row, std::string_view column) const {
  auto found = _columns.find(Trim(column));
  if (row < 0 || row >= RowCount() || found == _columns.end()) return std::nullopt;
  const std::vector<std::string>& cells = _rows[static_cast<std::size_t>(row)];
  // A row that ends early has no cell here, which the readers treat like a missing column.
  return found->second < cells.size() ? std::optional(Trim(cells[found->second])) : std::nullopt;
}

int CpiTable::ReadInt(int row, std::string_view column, int fallback, int min) const {
  return std::max(engine::ParseInt(TryGetString(row, column).value_or("")).value_or(fallback), min);
}

float CpiTable::ReadFloat(int row, std::string_view column, float fallback, float min) const {
  std::optional<float> number = engine::ParseFloat(TryGetString(row, column).value_or(""));
  // Text such as "inf" or "nan" may parse as a number but counts as unreadable here.
  return std::max(number && std::isfinite(*number) ? *number : fallback, min);
}

bool CpiTable::ReadBool(int row, std::string_view column, bool fallback) const {
  std::string_view text = TryGetString(row, column).value_or("");
  auto isAny = [&](auto... words) { return (SameIgnoringCase(text, words) || ...); };
  return isAny("1", "true", "yes") || (fallback && !isAny("0", "false", "no"));
}

std::string CpiTable::ReadString(int row, std::string_view column, std::string_view fallback) const {
  std::string_view text = TryGetString(row, column).value_or("");
  // An empty cell counts as missing, so a script can't set a text to empty where the default
  // isn't.
  return std::string(text.empty() ? fallback : text);
}

}  // namespace Quillora::Cpi
