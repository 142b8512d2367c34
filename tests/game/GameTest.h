#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

// A fresh process with a log that tests can read.
class GameTest : public testing::Test {
protected:
  void SetUp() override {
    engine::ResetProcessState();
    engine::Log::Listen([this](engine::LogLevel, std::string_view text) { log.emplace_back(text); });
  }
  void TearDown() override {
    engine::ResetProcessState();
    engine::Log::Listen(nullptr);
  }

  // The tables that ship with the game.
  static void LoadTables() {
    engine::Clone(engine::Templates::Find("VelmoraConfigManager"));
    VelmoraConfigManager::Init();
  }

  std::vector<std::string> log;
};

}  // namespace Quillora
