#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"

namespace Orvo {
struct TextAsset;
}

namespace Quillora::Cpi {

// A script as the makers of films write it, in a spreadsheet or by hand: cells between TABs or commas,
// columns found by the names in the first line, in any order and letter case. What is missing or unreadable
// takes its default.
class CpiTable {
public:
  // False with a sentence that begins with the title, such as "CpiMode4 Wave".
  static bool TryParse(const Orvo::TextAsset* csvAsset, std::string_view title, CpiTable& table,
                       std::string& error);

  int RowCount() const { return static_cast<int>(_rows.size()); }
  bool IsRowEmpty(int row) const;
  // None if there is no such cell.
  std::optional<std::string_view> TryGetString(int row, std::string_view column) const;

  // At least `min`, whether read or the default.
  int ReadInt(int row, std::string_view column, int fallback, int min) const;
  float ReadFloat(int row, std::string_view column, float fallback, float min) const;
  bool ReadBool(int row, std::string_view column, bool fallback) const;
  std::string ReadString(int row, std::string_view column, std::string_view fallback) const;

private:
  engine::AnyCaseMap<std::size_t> _columns;
  std::vector<std::vector<std::string>> _rows;
};

}  // namespace Quillora::Cpi
