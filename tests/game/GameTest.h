#pragma once

#include "core/CoreTest.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"

namespace Quillora {

// A table of these rows; "|" parts cells.
template <class Table>
std::shared_ptr<Table> TableOf(const std::vector<std::string>& rows) {
  std::string text = "header\n";
  for (std::string row : rows) {
    std::replace(row.begin(), row.end(), '|', '\t');
    text += row + "\n";
  }
  auto table = std::make_shared<Table>();
  table->LoadFromString(text);
  return table;
}

class GameTest : public Orvo::CoreTest {
protected:
  // The tables that ship with the game.
  static void LoadTables() {
    engine::Clone(engine::Templates::Find("VelmoraConfigManager"));
    VelmoraConfigManager::Init();
  }
  // What the player has saved.
  static VelmoraPlayerDataManager& LoadPlayer() {
    VelmoraPlayerDataManager* manager = VelmoraPlayerDataManager::InstanceOrNew();
    manager->SetupSync();
    return *manager;
  }
  // Everything that no frame has written is gone.
  void Kill() {
    engine::Store::Abandon();
    Restart();
  }
};

}  // namespace Quillora
