/*
 * Turns an enemy id of the dungeon tables into a unit id: old names go through a small map, a
 * blank id gives way to the fallback, and other ids are only trimmed.
 */
#include "game/Runtime/Dungeon/Integration/DungeonEnemyIdResolver.h"

#include "engine/base/Text.h"

namespace Quillora::Dungeon::Integration {

using engine::Trim;

std::string DungeonEnemyIdResolver::ResolveUnitId(std::string_view dungeonEnemyId,
                                                  std::string_view fallbackUnitId) {
  static const engine::AnyCaseMap<std::string> DUNGEON_ENEMY_TO_UNIT_ID = {{"thief", "Slime"},
                                                                           {"boss1", "Slime"}};
  dungeonEnemyId = Trim(dungeonEnemyId);
  if (dungeonEnemyId.empty()) {
    fallbackUnitId = Trim(fallbackUnitId);
    // The fallback skips the map: "thief" as a fallback stays "thief", while as an enemy id it
    // becomes "Slime".
    return std::string(fallbackUnitId.empty() ? DefaultFallbackUnitId : fallbackUnitId);
  }
  auto found = DUNGEON_ENEMY_TO_UNIT_ID.find(dungeonEnemyId);
  return found == DUNGEON_ENEMY_TO_UNIT_ID.end() ? std::string(dungeonEnemyId) : found->second;
}

}  // namespace Quillora::Dungeon::Integration
