/*
 * Prepares the engine for a test, moves its time on by hand and clears up afterwards. SetUp names
 * the temporary folder before it opens the store, and TearDown deletes it last. Restart keeps the
 * folder, so saved values can be read again.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/data/Store.h"
#include "engine/scene/World.h"
#include "engine/sound/AudioSource.h"
#include "engine/time/Coroutine.h"
#include "engine/time/Time.h"

namespace Orvo {

// A fresh process with an empty save file, whose frames a test runs itself.
class CoreTest : public testing::Test {
protected:
  void SetUp() override {
    // mkdtemp writes the real name over the X's, so this has to be a writable array.
    char name[] = "/tmp/quillora-test-XXXXXX";
    folder = mkdtemp(name);
    engine::Assets::SetDataFolder(folder);
    engine::Store::Open("quillora");
    engine::Log::Listen([this](engine::LogLevel, std::string_view text) { log.emplace_back(text); });
  }
  void TearDown() override {
    engine::Store::Abandon();
    engine::ResetProcessState();
    engine::Log::Listen(nullptr);
    engine::Assets::SetDataFolder("");
    std::filesystem::remove_all(folder);
  }

  // What starting the game again does.
  void Restart() {
    engine::ResetProcessState();
    engine::Store::Close();
    engine::Store::Open("quillora");
  }

  static void RunFrame(double seconds = 1.0 / 60) {
    engine::Application::Advance(seconds);
    engine::Audio::Update();
    engine::CoroutineRun::RunFrameEnds();
    engine::World::RunDestruction();
    // Flushes last, so that it includes what the steps above have saved.
    engine::Store::Flush();
  }
  static void RunFor(double seconds, double frame = 1.0 / 60) {
    // The last frame may run past the end by up to its own length.
    for (double end = engine::Time::RealNow() + seconds; engine::Time::RealNow() < end;) RunFrame(frame);
  }

  std::string folder;
  std::vector<std::string> log;
};

}  // namespace Orvo
