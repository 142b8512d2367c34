/*
 * Keeps a creator for each mode type and makes a new rules object at each Create; the constructor
 * registers the built-in types, and later calls can add or replace some.
 */
#include "game/Runtime/Dungeon/Modes/DungeonModeFactory.h"

#include <stdexcept>

#include "game/Runtime/Dungeon/Modes/BossRushMode.h"
#include "game/Runtime/Dungeon/Modes/HammerThiefMode.h"

namespace Quillora::Dungeon::Modes {

DungeonModeFactory::DungeonModeFactory() {
  Register(DungeonModeType::HammerThief, [] { return std::make_unique<HammerThiefMode>(); });
  Register(DungeonModeType::BossRush, [] { return std::make_unique<BossRushMode>(); });
}

void DungeonModeFactory::Register(DungeonModeType modeType, Creator creator) {
  // Goes through the type's config text, so both overloads share one table and can replace each
  // other's entries.
  Register(DungeonModeTypeExtensions::ToConfigValue(modeType), std::move(creator));
}

void DungeonModeFactory::Register(std::string_view modeType, Creator creator) {
  // Thrown before the table is touched, so earlier entries remain.
  if (engine::IsBlank(modeType)) throw std::invalid_argument("modeType is required.");
  _creators.insert_or_assign(std::string(modeType), std::move(creator));
}

std::unique_ptr<Core::IDungeonMode> DungeonModeFactory::Create(std::string_view modeType) const {
  auto found = _creators.find(modeType);
  // The caller has to check for null before using the mode.
  return found == _creators.end() ? nullptr : found->second();
}

}  // namespace Quillora::Dungeon::Modes
