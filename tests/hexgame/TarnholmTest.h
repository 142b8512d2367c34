#pragma once

#include "core/CoreTest.h"
#include "engine/data/Assets.h"
#include "engine/scene/Scenes.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"

namespace Tarnholm {

// A player and the game's tables, without a scene.
class TarnholmTest : public Orvo::CoreTest {
protected:
  void SetUp() override {
    CoreTest::SetUp();
    Begin();
  }
  void Begin() {
    engine::Assets::SetGame("hexgame");
    engine::Clone(engine::Templates::Find("ConfigManager"));
    ConfigManager::Init();
    saidWhileLoading = log;
    player = engine::Clone(engine::Templates::Find("PlayerDataManager"))->GetComponent<PlayerDataManager>();
    player->Setup();
  }
  // Everything that no frame has written is gone.
  void Kill() {
    engine::Store::Abandon();
    Restart();
    Begin();
  }

  PlayerDataManager* player = nullptr;
  std::vector<std::string> saidWhileLoading;
};

}  // namespace Tarnholm
