#pragma once

#include <string>
#include <string_view>

namespace Quillora::Dungeon::Integration {

// Which unit fights as an enemy of the dungeon tables: the one of the same id, but for a few old names.
struct DungeonEnemyIdResolver {
  static constexpr const char* DefaultFallbackUnitId = "Slime";

  // The fallback stands in for a blank id.
  static std::string ResolveUnitId(std::string_view dungeonEnemyId, std::string_view fallbackUnitId);
};

}  // namespace Quillora::Dungeon::Integration
