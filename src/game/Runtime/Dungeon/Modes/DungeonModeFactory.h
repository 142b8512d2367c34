#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/Text.h"
#include "game/Runtime/Data/VelmoraEnums.h"
#include "game/Runtime/Dungeon/Core/IDungeonMode.h"

namespace Quillora::Dungeon::Modes {

// Makes the rules of a run by the type that the table gives its mode, in any letter case.
class DungeonModeFactory {
public:
  using Creator = std::function<std::unique_ptr<Core::IDungeonMode>()>;

  DungeonModeFactory();  // knows the game's two
  void Register(DungeonModeType modeType, Creator creator);
  void Register(std::string_view modeType, Creator creator);                    // in place of an earlier one
  std::unique_ptr<Core::IDungeonMode> Create(std::string_view modeType) const;  // none for an unknown type

private:
  engine::AnyCaseMap<Creator> _creators;
};

}  // namespace Quillora::Dungeon::Modes
