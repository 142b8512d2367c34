/*
 * Lets a test drive the real game in steps of a sixtieth of a second and with a fixed random seed,
 * so that a run can be repeated. SetUp loads the scene, and the static helpers reach the game
 * through its instances, so they need SetUp to have run. Play moves the game on, and Restart
 * begins it anew within the same test.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "frameworks/core/Utils/Random.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

// The game's own scene, without pictures. It may log no error.
class RunningGameTest : public testing::Test {
protected:
  // The error count is taken first, so errors during loading count against the test. The random
  // numbers are fixed before the scene loads, so that whatever it draws then repeats too.
  void SetUp() override {
    errors = engine::Log::ErrorCount();
    Orvo::QDUtils::FixAllRandom(Seed());
    application.LoadScene("game");
    Begin();
  }
  virtual uint64_t Seed() const { return 1; }
  void TearDown() override { EXPECT_EQ(engine::Log::ErrorCount(), errors); }

  void Play(double seconds) { application.StepFor(seconds, 1.0 / 60); }
  // As a kill does it, and the next start.
  void Restart(double secondsAway = 0) {
    application.LetTimePass(secondsAway);
    application.Kill();
    Begin();
  }
  // Without waiting for the title to go.
  void Begin() {
    Play(0.05);
    engine::Destroy(engine::World::Find("Title"));
  }

  static VelmoraPrototypeGame& Game() { return *VelmoraPrototypeGame::Instance(); }
  static VelmoraBattleManager& Battle() { return *Game().BattleManager(); }
  static TD::Unit& Wizard() { return *Battle().MainUnit(); }
  static float WizardX() { return Wizard().Owner()->Position().x; }
  static void Kill(TD::Unit& unit) { unit.Die(nullptr, nullptr, nullptr, nullptr); }
  static const TD::UnitList& Enemies() { return TD::TDObjectManager::Instance()->GetUnitsByTeam("Red"); }
  static void KillEnemies() {
    // Walks over a copy, because a death may change the list that Enemies returns by reference.
    for (TD::Unit* enemy : TD::UnitList(Enemies())) {
      if (enemy->IsAlive()) Kill(*enemy);
    }
  }
  static void GoTo(int chapter, int stage) {
    std::string reason;
    ASSERT_TRUE(Game().TryCheatMoveToChapterStage(chapter, stage, reason)) << reason;
  }
  // Plays on, with enemies falling as they come, until the stage is over.
  void ClearStage() {
    BattleProgress now = Battle().GetProgress();
    // Stops after 600 rounds of 0.1 seconds, a minute of play, if the stage doesn't change.
    for (int i = 0; i < 600 && Battle().Stage() == now.Stage; ++i) {
      KillEnemies();
      Play(0.1);
    }
  }
  static std::shared_ptr<VelmoraItem> Equip(const char* spellId, int level) {
    VelmoraInventorySystem& book = *Game().Inventory();
    auto spell = book.CreateVelmoraForSetup(spellId, level);
    book.ResolveCraftConflictEquip(VelmoraInventorySystem::ResolveSlotIndexBySpellIdForSetup(spellId), spell);
    return spell;
  }

  engine::Application application{{.Headless = true, .Draws = false, .FirstUtc = 1.8e9}};
  int errors = 0;
};

}  // namespace Quillora
