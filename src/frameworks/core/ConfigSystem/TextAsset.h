#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Orvo {

class IQDConfigDataTable;

// A text that ships with the game, such as the rows of a table. Scene files name the ones a component needs.
struct TextAsset {
  std::string Name;  // that of its file, without folder and extension
  std::string Text;

  // None if there is no text of that name. What was found once stays.
  static const TextAsset* FindAsset(std::string_view name);
  // Its file has changed: whoever has the text sees the new one.
  static void Refresh(std::string_view name);

  // Where texts come from: gives the one of that name or none. Without a source,
  // assets/<game>/tables/<name>.tsv.
  using Source = std::function<std::optional<std::string>(std::string_view name)>;
  // Also forgets the texts found so far.
  static void SetSource(Source source);
};

// Loads the text into the table. False with a sentence for the log if there is none or the table refuses it;
// rows that don't fit are only logged.
bool TryLoadTable(IQDConfigDataTable& table, const TextAsset* csvAsset, std::string_view tableName,
                  std::string& error);

}  // namespace Orvo
