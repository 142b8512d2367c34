#include "GameTest.h"
#include "game/Runtime/Config/DungeonTables.h"
#include "game/Runtime/Dungeon/DungeonDemoBootstrap.h"
#include "game/Runtime/Dungeon/DungeonProgress.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"
#include "game/Runtime/Dungeon/VelmoraDungeonSurroundings.h"
#include "game/Runtime/Systems/CurrencyWallet.h"

namespace Quillora::Dungeon {

using namespace Integration;
using Config::DungeonConfigRepository;
using Core::DungeonEndReason;
using Core::DungeonRunResult;
using Rewards::RewardGrant;
using testing::ElementsAre;
using Tables = VelmoraConfigManager;

// Two dungeons with 2 + 1 stages of two waves. "|" parts cells.
struct Rows {
  std::vector<std::string> Modes = {"HammerThief|Thief|0|3|2|Thief|||0||5|1",
                                    "BossRush||0|3|2|Boss|||60||6|1"};
  // A Thief run costs 1 key and 3 Essence, a Boss run 2 keys and no Essence.
  std::vector<std::string> Costs = {"Thief|key|1|3", "Boss|key|2|0"};
  // Some cells are odd on purpose. Wave 0 counts as wave 1, so the row "bat" joins the first one.
  // The places "3;1,3 x 0" come down to 3 and 1: the second 3, the x and the 0 are dropped. The
  // Slime without a place gets place 6, and its 0 HP become 1.
  std::vector<std::string> Waves = {"HammerThief|1|1|1|Bat|3;1,3 x 0|2|3", "HammerThief|1|1|0|bat|5|1|1",
                                    "HammerThief|1|1|2|Slime||0|-1",       "HammerThief|1|2|1|Slime|6|1|1",
                                    "HammerThief|2|1|1|Slime|6|1|1",       "BossRush|1|1|1|Boss|6|1|1",
                                    "BossRush|1|2|1|Boss|6|1|1",           "BossRush|2|1|1|Boss|6|1|1"};
  // The last two cells are gold and Essence; an amount of 0 grants nothing.
  std::vector<std::string> Prizes = {"HammerThief|1|1|100|10", "HammerThief|1|2|150|0",
                                     "HammerThief|2|1|200|30"};
  // Each row leaves weight on one kind of egg, the second or the third, so the prizes don't depend
  // on chance.
  std::vector<std::string> Eggs = {"BossRush|1|1|1|0;1", "BossRush|2|2|1|0;0;1"};

  // Replaces tables that the whole process shares, and so must come after LoadTables, which would
  // put the game's own back.
  void Install() const {
    Tables::DungeonMode = TableOf<ConfigDungeonMode>(Modes);
    Tables::DungeonEntryCost = TableOf<ConfigDungeonEntryCost>(Costs);
    Tables::DungeonStageWave = TableOf<ConfigDungeonStageWave>(Waves);
    Tables::DungeonStageReward = TableOf<ConfigDungeonStageReward>(Prizes);
    Tables::DungeonBossEggProbability = TableOf<ConfigDungeonBossEggProbability>(Eggs);
  }
};

// Enemies fall on command, and the wizard stands where the test says.
class TestCombat : public DebugCombatSystem {
public:
  int Room = 1;
  bool DieAtOnce = false;
  std::vector<EncounterData> Spawned;

  int GetCurrentRoomIndex() const override { return Room; }
  // Notes every enemy first, also one that dies at once. In that case the kill is reported while
  // the wave is still being spawned.
  void StartEncounter(const EncounterData& data) override {
    Spawned.push_back(data);
    DieAtOnce ? SimulateEnemyKilled(data.EnemyId) : DebugCombatSystem::StartEncounter(data);
  }
  void KillAll() {
    while (ActiveEncounterCount() > 0) SimulateKillNextEncounter();
  }
};

// Writes down what the dungeons ask of the campaign's battle, in the order of the calls, and
// always claims not to be paused.
class TestController : public IMainBattleController, public IMainBattleHoldController {
public:
  explicit TestController(std::string& story) : _story(story) {}
  void Pause() override { _story += "pause "; }
  void Resume() override { _story += "resume "; }
  bool IsPaused() const override { return false; }
  void SetHoldState(bool isHeld) override { _story += isHeld ? "hold " : "release "; }

private:
  std::string& _story;
};

// Notes each reward as amount and item with a blank behind, such as "100xgold ".
class TestReceiver : public Rewards::IRewardReceiver {
public:
  explicit TestReceiver(std::string& story) : _story(story) {}
  void GrantReward(const RewardGrant& reward) override {
    _story += fmt::format("{}x{} ", reward.Amount, reward.ItemId);
  }

private:
  std::string& _story;
};

// Holds all that the dungeons are built from. The wallet and the story are declared before the
// system that refers to them, so they outlive it.
class DungeonRulesTest : public GameTest {
protected:
  // 20000 whole days after the start of 1970, and 12 hours; the next midnight is at 20001 * 86400.
  static constexpr double Noon = 20000 * 86400.0 + 43200;  // of 2024-10-04

  void SetUp() override {
    GameTest::SetUp();
    LoadTables();
    Rows().Install();
    // The clock reads the field at every call, so a test moves time by changing now.
    engine::Time::SetUtcSource([this] { return now; });
    wallet.Set(CurrencyType::Essence, 10);
    Begin();
  }
  // The system goes first, while clock, wallet and story still exist. Then the clock must let go
  // of this fixture.
  void TearDown() override {
    dungeons.reset();
    engine::Time::SetUtcSource(nullptr);
    GameTest::TearDown();
  }

  // Builds a new system in place of the old one. The pointers to the fight and the store are taken
  // before ownership moves into the system, and are good until the next Begin or TearDown.
  void Begin() {
    auto fight = std::make_unique<TestCombat>();
    combat = fight.get();
    auto progress = std::make_unique<Persistence::PlayerDataDungeonProgressStore>();
    store = progress.get();
    dungeons.emplace(
        DungeonSurroundings{
            std::make_unique<TestController>(story), std::move(fight), std::make_unique<TestReceiver>(story),
            std::make_unique<VelmoraEntryCostConsumer>(wallet, CurrencyType::Essence), std::move(progress)},
        2);
  }
  Core::DungeonManager& Manager() { return dungeons->Manager; }
  void Tick() { Manager().Tick(0.1f); }
  bool Start(const char* mode, int chapter = 1, int stage = 1) {
    return Manager().StartDungeon(mode, chapter, stage);
  }
  const std::string& Refusal() { return Manager().LastStartFailureReason(); }
  int Keys(const char* mode) { return dungeons->KeyInventory.GetAvailable(mode); }
  void Claim() {
    DungeonRunResult claimed;
    std::string reason;
    EXPECT_TRUE(Manager().TryClaimPendingRunRewards(claimed, reason)) << reason;
  }
  // Wins a stage: fells whoever is there, ticks, and moves the wizard one room on until the run is
  // over. The minute added at the end outlasts the cooldown of 60 seconds, but the keys stay
  // spent.
  void Win(const char* mode, int chapter, int stage) {
    ASSERT_TRUE(Start(mode, chapter, stage)) << Refusal();
    for (combat->Room = 1; Manager().IsRunActive(); ++combat->Room) {
      combat->KillAll();
      Tick();
    }
    Claim();
    now += 60;
  }

  double now = Noon;
  std::string story;
  CurrencyWallet wallet;
  std::optional<DungeonSystem> dungeons;
  // Owned by the system, as is the store below.
  TestCombat* combat = nullptr;
  Persistence::PlayerDataDungeonProgressStore* store = nullptr;
};

// HammerThief has two stages in chapter 1 and one in chapter 2, so 2-1 is number 3 and number 2 is
// 1-2. Stage 0 is read as 1, and neither case nor outer blanks of a name matter. A number past the
// end fails and leaves 1-1 in the results.
TEST_F(DungeonRulesTest, StagesAreCountedThroughAllChapters) {
  const DungeonConfigRepository& tables = dungeons->Repository;
  EXPECT_EQ(tables.GetMaxStage("hammerthief"), 3);
  int number = 0, chapter = 0, stage = 0;
  EXPECT_TRUE(tables.TryGetStageOrdinal(" HammerThief ", 2, 0, number));
  EXPECT_EQ(number, 3);
  EXPECT_TRUE(tables.TryGetChapterStageByOrdinal("HammerThief", 2, chapter, stage));
  EXPECT_EQ(std::pair(chapter, stage), std::pair(1, 2));
  EXPECT_FALSE(tables.TryGetChapterStageByOrdinal("HammerThief", 4, chapter, stage));
  EXPECT_EQ(std::pair(chapter, stage), std::pair(1, 1));
  EXPECT_FALSE(tables.TryGetStageOrdinal("", 1, 1, number));
}

TEST_F(DungeonRulesTest, FaultsInTheTablesAreNamed) {
  using List = std::vector<std::string> Rows::*;
  // Table says which list of Rows is replaced; the other lists keep their sound defaults, so just
  // one fault is met. The numbers are evened out before the comparison: chapter 0 becomes 1, which
  // makes "HAMMERTHIEF|0|1" a duplicate of 1-1.
  const struct {
    List Table;
    std::vector<std::string> Rows;
    const char* Message;
  } faults[] = {
      {&Rows::Modes,
       {},
       "Dungeon table data is empty. Ensure CSV assets exist and are loaded by VelmoraConfigManager."},
      {&Rows::Modes, {"BossRush||0|3|2| |||0||6|1"}, "[DungeonMode] field 'EntryCostId' is required."},
      {&Rows::Modes,
       {"BossRush||0|3|2|Boss|||0||6|1", "bossrush||0|3|2|Boss|||0||6|1"},
       "[DungeonMode] duplicate id 'bossrush'."},
      {&Rows::Costs,
       {"Thief|key|1|0"},
       "[DungeonMode] mode 'BossRush' references missing entryCostId 'Boss'."},
      {&Rows::Prizes,
       {"HammerThief|1|1|1|1", "HAMMERTHIEF|0|1|1|1"},
       "[DungeonStageReward] duplicate id 'HAMMERTHIEF|1|1'."},
      {&Rows::Prizes,
       {"Nowhere|1|1|1|1"},
       "[DungeonStageReward] modeId 'Nowhere' does not exist in DungeonMode."},
      {&Rows::Prizes,
       {"HammerThief|1|1|1|1", "HammerThief|2|1|1|1"},
       "[DungeonStageReward] missing HammerThief reward for chapter='1' stage='2'."},
      {&Rows::Waves,
       {"BossRush|1|1|1|Boss||1|1"},
       "[DungeonStageWave] modeId 'HammerThief' has no wave records."},
      {&Rows::Waves,
       {"HammerThief|1|1|1|Bat||1|1", "HammerThief|3|1|1|Bat||1|1", "BossRush|1|1|1|Boss||1|1"},
       "[DungeonStageWave] modeId 'HammerThief' chapter '2' has no stage records."},
      {&Rows::Waves,
       {"HammerThief|1|2000000000|1|Bat||1|1"},
       "[DungeonStageWave] modeId 'HammerThief' chapter '1' stage '1' has no wave records."},
      {&Rows::Waves,
       {"HammerThief|1|1|2|Bat||1|1"},
       "[DungeonStageWave] modeId 'HammerThief' missing chapter='1' stage='1' wave='1'."},
  };
  for (const auto& fault : faults) {
    Rows rows;
    rows.*fault.Table = fault.Rows;
    rows.Install();
    // Loading stops with the first fault, so the text has to match as a whole. Reaching the line
    // after LoadAll means that nothing was thrown.
    try {
      DungeonConfigRepository().LoadAll();
      ADD_FAILURE() << fault.Message;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), fault.Message);
    }
  }
}

// The first wave has three bats. Two kills, spelled in other cases, leave one, and the third ends
// the wave. Kills of an enemy not yet there or already gone don't count, so the result is 3 + 1 =
// 4. The second wave needs both the room and a tick.
TEST_F(DungeonRulesTest, EachWaveWaitsInItsRoomAndFallsToTheLastEnemy) {
  ASSERT_TRUE(Start("HammerThief"));
  std::vector<int> slots;
  for (const EncounterData& enemy : combat->Spawned) slots.push_back(enemy.SpawnSlot);
  EXPECT_THAT(slots, ElementsAre(3, 1, 5)) << "each place once";
  EXPECT_EQ(combat->Spawned[0].Stats.Atk, 3);

  combat->SimulateEnemyKilled("Slime");  // isn't here yet
  combat->SimulateEnemyKilled("BAT");
  combat->SimulateEnemyKilled("bat");
  Tick();
  EXPECT_EQ(combat->Spawned.size(), 3u);
  combat->SimulateEnemyKilled("Bat");
  combat->SimulateEnemyKilled("Bat");  // one too many
  Tick();
  EXPECT_EQ(combat->Spawned.size(), 3u) << "he hasn't entered the second room";
  combat->Room = 2;
  Tick();
  ASSERT_EQ(combat->Spawned.size(), 4u);
  EXPECT_EQ(combat->Spawned[3].SpawnSlot, 6);
  EXPECT_EQ(combat->Spawned[3].Stats.Hp, 1);
  combat->SimulateEnemyKilled("Slime");
  EXPECT_TRUE(Manager().IsRunActive()) << "only a tick ends it";
  Tick();
  const DungeonRunResult* result = Manager().PendingRunResult();
  ASSERT_TRUE(result);
  EXPECT_EQ(result->EndReason, DungeonEndReason::Completed);
  EXPECT_EQ(result->KillCount, 4);
  EXPECT_EQ(result->WaveReached, 2);
}

// The only boss falls while Start is still spawning it. The kill counts, and the next tick ends
// the run instead of waiting for an enemy that never stood there.
TEST_F(DungeonRulesTest, AWaveThatCantBeSpawnedIsOver) {
  combat->DieAtOnce = true;
  ASSERT_TRUE(Start("BossRush"));
  Tick();
  ASSERT_TRUE(Manager().HasPendingRunResult());
  EXPECT_EQ(Manager().PendingRunResult()->KillCount, 1);
}

// Essence is paid at the start, 10 - 3 = 7, but the key at the claim: there are still 2 when the
// run has ended, and 1 afterwards. Until then the pending result bars a new run. A second claim
// finds nothing left.
TEST_F(DungeonRulesTest, KeysAreTakenWithTheRewards) {
  ASSERT_TRUE(Start("HammerThief"));
  EXPECT_EQ(wallet.Get(CurrencyType::Essence), 7);
  Manager().EndDungeon(DungeonEndReason::Completed);
  EXPECT_EQ(Keys("HammerThief"), 2);
  EXPECT_FALSE(Start("HammerThief"));
  EXPECT_EQ(Refusal(), "Claim pending dungeon rewards before starting a new run.");
  story.clear();
  Claim();
  EXPECT_EQ(story, "100xgold 10xessence ");
  EXPECT_EQ(Keys("HammerThief"), 1);
  DungeonRunResult claimed;
  std::string reason;
  EXPECT_FALSE(Manager().TryClaimPendingRunRewards(claimed, reason));
  EXPECT_EQ(reason, "No pending dungeon reward to claim.");
}

// A run can be lost through the fight, which a tick notices, or be ended from outside, where None
// is turned into ManualExit. Both leave a result that must be claimed before the next start,
// though it grants nothing.
TEST_F(DungeonRulesTest, ADefeatCostsNoKeyAndPaysNothing) {
  for (DungeonEndReason reason : {DungeonEndReason::PlayerDefeated, DungeonEndReason::None}) {
    ASSERT_TRUE(Start("HammerThief"));
    if (reason == DungeonEndReason::None) {
      Manager().EndDungeon(reason);
      EXPECT_EQ(Manager().PendingRunResult()->EndReason, DungeonEndReason::ManualExit);
    } else {
      combat->SimulatePlayerDefeated();
      Tick();
    }
    story.clear();
    Claim();
    EXPECT_EQ(story, "");
  }
  EXPECT_EQ(Keys("HammerThief"), 2);
  EXPECT_EQ(Manager().GetLastCompletedStage("HammerThief"), 0);
}

TEST_F(DungeonRulesTest, WhatSpeaksAgainstAStartIsTold) {
  auto refuses = [this](const char* mode, int chapter, int stage, const char* reason) {
    EXPECT_FALSE(Start(mode, chapter, stage));
    EXPECT_EQ(Refusal(), reason);
  };
  refuses("Nowhere", 1, 1, "Unknown dungeon mode 'Nowhere'.");
  refuses("HammerThief", 3, 1, "Invalid chapter '3'.");
  refuses("HammerThief", 2, 2, "Invalid stage '2'.");
  // Stage 2-1 is the third in all, and without a win only the first is open.
  refuses("HammerThief", 2, 1, "Stage 3 is locked. Highest available stage is 1.");
  wallet.Set(CurrencyType::Essence, 2);
  refuses("HammerThief", 1, 1, "Not enough Essence.");

  // Possible with 2 Essence, as this mode costs none. Its claim takes both keys.
  ASSERT_TRUE(Start("BossRush"));
  refuses("HammerThief", 1, 1, "Another dungeon run is already active.");
  Manager().EndDungeon(DungeonEndReason::Completed);
  Claim();
  // Of 60 seconds 39.5 are left. The cooldown is told before the missing keys, which come to light
  // after it, at 60.5 seconds. In "0/2" the second number is the price in keys.
  now += 20.5;
  refuses("BossRush", 1, 1, "Mode is on cooldown. Remaining 39.5s.");
  now += 40;
  refuses("BossRush", 1, 1, "Not enough dungeon keys for 'BossRush'. Remaining 0/2.");
}

// The rows of Maze are complete enough to load, but no rules belong to its name. The start must
// find that out before it takes the 3 Essence.
TEST_F(DungeonRulesTest, AModeWithoutRulesTakesNoEssence) {
  Rows rows;
  rows.Modes.push_back("Maze||0|1|1|Thief|||0||5|1");
  rows.Waves.push_back("Maze|1|1|1|Bat||1|1");
  rows.Install();
  Begin();
  EXPECT_FALSE(Start("Maze"));
  EXPECT_EQ(Refusal(), "Dungeon mode type 'Maze' is not implemented.");
  EXPECT_EQ(wallet.Get(CurrencyType::Essence), 10);
}

// Each win takes both keys, so a day has to pass before the next. The furthest stage won decides,
// the one just won included: 2-1 brings epic eggs at once, and 1-1 does so afterwards. Without the
// table the eggs are common.
TEST_F(DungeonRulesTest, BossesLeaveBetterEggsTheFurtherOneHasCome) {
  Win("BossRush", 1, 1);
  now += 86400;
  Win("BossRush", 1, 2);
  now += 86400;
  EXPECT_THAT(story, testing::EndsWith("2xegg_rare "));
  Win("BossRush", 2, 1);
  now += 86400;
  EXPECT_THAT(story, testing::EndsWith("2xegg_epic "));
  Win("BossRush", 1, 1);
  EXPECT_THAT(story, testing::EndsWith("2xegg_epic ")) << "an easy stage pays as much as the best one";

  Tables::DungeonBossEggProbability = nullptr;
  now += 86400;
  Win("BossRush", 1, 1);
  EXPECT_THAT(story, testing::EndsWith("2xegg_common "));
}

TEST_F(DungeonRulesTest, SweepingPaysTheLastStageAtOnce) {
  DungeonRunResult result;
  std::string reason;
  EXPECT_FALSE(Manager().TrySweepLast("HammerThief", result, reason));
  EXPECT_EQ(reason, "Complete at least one stage before using Sweep Last.");
  Win("HammerThief", 1, 1);
  // Brings the keys back to 2: the second win takes one, and the other is left for the sweep.
  now += 86400;
  Win("HammerThief", 1, 2);
  story.clear();
  EXPECT_TRUE(Manager().TrySweepLast(" hammerthief ", result, reason)) << reason;
  // The prize of 1-2, granted without a claim.
  EXPECT_EQ(story, "150xgold ");
  EXPECT_TRUE(result.IsSuccess);
  EXPECT_EQ(result.WaveReached, 1);
  EXPECT_EQ(Keys("HammerThief"), 0);
  EXPECT_FALSE(Manager().TrySweepLast("HammerThief", result, reason));
  EXPECT_EQ(reason, "Not enough dungeon keys for 'HammerThief'. Remaining 0/1.");
}

// Added keys may exceed the daily 2: 2 + 3 = 5. A refused payment takes nothing, so Boss keeps 1.
// At midnight both are set to 2, which fills up the one and cuts the other. The saved day is
// written as year, month and day in one number.
TEST_F(DungeonRulesTest, KeysComeBackAtMidnight) {
  Persistence::PlayerDataDungeonKeyInventory& keys = dungeons->KeyInventory;
  std::string reason;
  keys.Add("Thief", 3);
  EXPECT_EQ(keys.GetAvailable(" THIEF "), 5);
  EXPECT_TRUE(keys.TryConsume("Boss", 1, reason));
  EXPECT_FALSE(keys.TryConsume("Boss", 2, reason));
  EXPECT_EQ(reason, "Not enough dungeon keys for 'Boss'. Remaining 1/2.");
  EXPECT_EQ(Orvo::DateUtils::DateToUtcSecond(keys.GetNextRefreshUtc()), 20001 * 86400);

  now = 20001 * 86400 - 1;
  EXPECT_EQ(keys.GetAvailable("Boss"), 1);
  now += 1;
  EXPECT_EQ(keys.GetAvailable("Boss"), 2);
  EXPECT_EQ(keys.GetAvailable("Thief"), 2) << "what was left is gone";
  EXPECT_EQ(LoadPlayer().Dungeon()->Model().LastRefreshDateKey, 20241005);
}

// While saves are held, the new progress is known in memory but stays out of the document, even
// when the keys save it. After the claim, progress and the spent key, 2 - 1 = 1, are found there
// together.
TEST_F(DungeonRulesTest, ProgressIsSavedWithWhatItPaysFor) {
  ASSERT_TRUE(Start("HammerThief"));
  store->HoldSaves();
  Manager().EndDungeon(DungeonEndReason::Completed);
  EXPECT_EQ(Manager().GetLastCompletedStage("HammerThief"), 1);
  Keys("BossRush");  // saves the same document
  EXPECT_TRUE(LoadPlayer().Dungeon()->Model().ProgressEntries.empty());
  Claim();
  store->ReleaseSaves();
  const VelmoraDungeonModel& saved = LoadPlayer().Dungeon()->Model();
  ASSERT_EQ(saved.ProgressEntries.size(), 1u);
  EXPECT_EQ(saved.ProgressEntries[0].LastCompletedStage, 1);
  EXPECT_EQ(saved.KeyEntries[1].Keys, 1);
}

TEST_F(DungeonRulesTest, TheCampaignMakesRoomAndGetsItsBattleBack) {
  Core::DungeonStateMachine& states = dungeons->StateMachine;
  states.OnDungeonEntered.Add(engine::Always, [this](std::string_view) { story += "entered "; });
  // Writes "late" if the state had already left the dungeon when the end of the run is told.
  states.OnRunEnded.Add(engine::Always,
                        [&](const DungeonRunResult&) { story += states.IsInDungeon() ? "ended " : "late "; });
  states.OnDungeonExited.Add(engine::Always,
                             [this](std::string_view mode) { story += "exited " + std::string(mode); });
  std::string reason;

  EXPECT_FALSE(states.EnterDungeon("HammerThief", 0, 2));
  EXPECT_EQ(states.LastEnterFailReason(), "Stage 2 is locked. Highest available stage is 1.");
  // A refused entry has already paused the campaign and must resume it. Taking the story out
  // empties it for the next comparison.
  EXPECT_EQ(std::exchange(story, ""), "release pause resume ");
  EXPECT_FALSE(states.TryResumeMainGameplayAfterRun(reason));

  EXPECT_TRUE(states.EnterDungeon("HammerThief", 0, 0));
  // A second entry is refused without touching the battle, as the story below shows.
  EXPECT_FALSE(states.EnterDungeon("BossRush", 0, 0));
  EXPECT_FALSE(states.TryResumeMainGameplayAfterRun(reason));
  EXPECT_EQ(reason, "Dungeon run is still active.");
  EXPECT_TRUE(states.ExitDungeon(DungeonEndReason::ManualExit));
  // After the run the campaign is held, still paused, until it is resumed on request. Then it
  // resumes before the hold is released, and the exit is told last.
  EXPECT_EQ(std::exchange(story, ""), "release pause entered ended hold ");
  EXPECT_TRUE(states.TryResumeMainGameplayAfterRun(reason));
  EXPECT_EQ(story, "resume release exited HammerThief");
  // With nothing left to resume the answer is no, but without a reason.
  EXPECT_FALSE(states.TryResumeMainGameplayAfterRun(reason));
  EXPECT_EQ(reason, "");
}

}  // namespace Quillora::Dungeon
