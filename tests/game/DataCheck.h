#pragma once

#include <fmt/format.h>

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/describe/Describe.h"

namespace Orvo {
class ConfigTable;
}

namespace Quillora {

// All but None.
template <class E>
std::vector<E> MembersOf() {
  std::vector<E> members;
  for (const engine::Enumerator& member : engine::TypeOf<E>().Enumerators) {
    if (member.Name != "None") members.push_back(static_cast<E>(member.Value));
  }
  return members;
}

// Finds what is wrong with the loaded tables before a player does: rows that would be left out, enemies that
// would block a stage, names that lead nowhere. Each finding names table, line and column.
class DataCheck {
public:
  static std::vector<std::string> Run();

private:
  void CheckCells(std::string_view tableName, const Orvo::ConfigTable& table);
  void CheckCampaign();
  void CheckEnemies();
  void CheckSpells();
  void CheckSpellEffects();
  void CheckSpellBook();
  void CheckDungeons();
  void CheckPets();
  void CheckNames();

  template <class... Args>
  void Fail(const void* record, std::string_view column, fmt::format_string<Args...> text, Args&&... args) {
    _findings.push_back(
        fmt::format("{}, {}: {}", _places[record], column, fmt::format(text, std::forward<Args>(args)...)));
  }
  // For what is missing altogether.
  template <class... Args>
  void Miss(std::string_view tableName, fmt::format_string<Args...> text, Args&&... args) {
    _findings.push_back(fmt::format("{}: {}", tableName, fmt::format(text, std::forward<Args>(args)...)));
  }
  void CheckEnemyGroup(const void* record, std::string_view enemyColumn, const std::string& enemy,
                       const std::string& slots, float hpScale, float attackScale);
  void CheckName(std::string_view id, bool hasPlaceholder = false);

  std::vector<std::string> _findings;
  std::unordered_map<const void*, std::string> _places;  // of each record: "QL_ConfigEnemy line 3"
};

}  // namespace Quillora
