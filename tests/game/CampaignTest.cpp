/*
 * Plays the campaign in a running game: rooms that open once their enemies are gone, pay, defeats
 * that lead a stage back, the end of the last chapter, and dungeons that borrow wizard and
 * battlefield for a while. The fixture turns progress, stage changes and analytics events into
 * short texts in one list, so that a test can compare a whole course of events at once. A test
 * therefore goes to its stage first, clears the list and only then lets things happen. The first
 * tests need no game and try the spawn grid and the rooms by themselves.
 */
#include <fmt/format.h>

#include "RunningGameTest.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Units/UnitController.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/Stage/BattleEnemies.h"
#include "game/Runtime/Battle/Stage/BattleRooms.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Dungeon/VelmoraSceneCombatSystem.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/QuilloraAnalyticsManager.h"
#include "game/Runtime/UI/Gameplay/BattleScreen.h"

namespace Quillora {

using testing::ElementsAre;

// How a wave's places are written --------------------------------------------------------------------------

struct SlotsCase {
  const char* Text;
  std::vector<int> Slots;
};
class SpawnSlotsTest : public testing::TestWithParam<SlotsCase> {};

TEST_P(SpawnSlotsTest, AreReadFromAnyText) {
  EXPECT_EQ(EnemySpawnGrid().ParseSpawnSlots(GetParam().Text), GetParam().Slots);
}
// Anything but digits and a minus parts the numbers, and words are passed over. Numbers are
// brought into 1 to 12 and repeated ones dropped, in the order of their first appearance:
// "0;-4;40" becomes 1, 1, 12 and so {1, 12}. A number too large for an int is left out instead of
// becoming 12.
INSTANTIATE_TEST_SUITE_P(All, SpawnSlotsTest,
                         testing::Values(SlotsCase{"1;2;3", {1, 2, 3}}, SlotsCase{"3, 3|12 7", {3, 12, 7}},
                                         SlotsCase{"0;-4;40", {1, 12}}, SlotsCase{"x;5", {5}},
                                         SlotsCase{" ;x", {}}, SlotsCase{"", {}},
                                         SlotsCase{"99999999999", {}}));

TEST(EnemySpawnGridTest, FillsRowsFromTheRightAndKeepsTheLaneInItsMiddle) {
  EnemySpawnGrid grid;
  // Slot 5 lies on the given point itself, and slot 4 lies 2.4 to the left of it and 0.8 higher.
  // Slot 0 falls back to the point, while 20 is beyond the grid and gets the place of 12.
  auto at = [&](int slot) { return grid.ResolveEnemySpawnPosition(slot, 10, 2); };
  EXPECT_EQ(at(0), engine::Vector2(10, 2));
  EXPECT_EQ(at(5), engine::Vector2(10, 2));
  EXPECT_FLOAT_EQ(at(4).x, 7.6f);
  EXPECT_FLOAT_EQ(at(4).y, 2.8f);
  EXPECT_EQ(at(20), at(12));
}

TEST(BattleRoomsTest, KnowWhereTheWizardIsAndHowFarHeHasCome) {
  BattleRooms rooms;
  // Three rooms of width 8 from -4 on: they begin at -4, 4 and 12. A border belongs to the room on
  // its right, so 4 is in room 2, and positions outside count for the nearest room. The checkpoint
  // at 4.3 lies 0.3 inside its room.
  rooms.Lay(3, -4, 8);
  EXPECT_EQ(rooms.GetRoomIndexByX(-100), 1);
  EXPECT_EQ(rooms.GetRoomIndexByX(4), 2);
  EXPECT_EQ(rooms.GetRoomIndexByX(1000), 3);
  EXPECT_FLOAT_EQ(rooms.GetRoomCheckpointX(2), 4.3f);
  EXPECT_EQ(rooms.ResolveProgressWaveFromClearedRooms(), 1);
  // With no room cleared the progress is wave 1, and each cleared room moves it on by one. Three
  // cleared rooms would give 4, so it is held at 3.
  for (int room : {1, 2, 3}) rooms.SetCleared(room);
  EXPECT_EQ(rooms.ResolveProgressWaveFromClearedRooms(), 3) << "it never counts beyond the last room";
  EXPECT_FALSE(rooms.AreAllCleared()) << "nobody ever came";
}

// The campaign ---------------------------------------------------------------------------------------------

class CampaignTest : public RunningGameTest {
protected:
  void SetUp() override {
    // The base class has to start the game first, as the events belong to its battle.
    RunningGameTest::SetUp();
    // A stage won leaves, for example, "completed", "on to 1-4", "1-4-1" in the list; a defeat
    // there leaves "failed", "dead, back to 1-3", "1-3-1".
    Battle().OnProgressChanged.Add(engine::Always,
                                   [this](BattleProgress progress) { story.push_back(progress.ToString()); });
    Battle().OnStageTransitionPreparing.Add(
        engine::Always, [this](int chapter, int stage, bool isDeathReturn) {
          story.push_back((isDeathReturn ? "dead, back to " : "on to ") +
                          QuilloraAnalyticsManager::GetStageCode(chapter, stage));
        });
    QuilloraAnalyticsManager::OnEvent.Add(engine::Always, [this](const AnalyticsEvent& event) {
      if (event.Type == AnalyticsEventType::LevelCompleted) story.push_back("completed");
      if (event.Type == AnalyticsEventType::LevelFailed) story.push_back("failed");
    });
  }
  std::vector<std::string> story;
};

TEST_F(CampaignTest, LeadsThroughItsRoomsToTheNextStage) {
  GoTo(1, 3);
  int rooms = Battle().GetMaxWaveInStage();
  story.clear();
  ClearStage();
  std::vector<std::string> expected;
  // Begins with wave 2, because the first was told on arrival, before the list was cleared. With
  // three rooms the list is "1-3-2", "1-3-3" and then the three events of the change.
  for (int wave = 2; wave <= rooms; ++wave) expected.push_back(fmt::format("1-3-{}", wave));
  for (const char* event : {"completed", "on to 1-4", "1-4-1"}) expected.push_back(event);
  EXPECT_EQ(story, expected);
}

TEST_F(CampaignTest, EveryEnemyPaysTheGoldOfItsRoomAndTheRoomItsGems) {
  GoTo(1, 3);
  int64_t promised = 0;
  // The gems are added up from the table, room by room. For the gold, the wallet is compared with
  // what the event reported for each enemy, so neither may pay without the other.
  for (int room = 1; room <= Battle().GetMaxWaveInStage(); ++room) {
    promised += VelmoraConfigManager::BattleStageWave->Get(1, 3, room)->RewardGem;
  }
  CurrencyWallet& wallet = *Game().Wallet();
  int64_t told = 0;
  Battle().OnMainModeEnemyKillGoldAwarded.Add(engine::Always,
                                              [&](engine::Vector3, int64_t gold) { told += gold; });
  int64_t gold = wallet.Get(CurrencyType::Gold), gems = wallet.Get(CurrencyType::Gem);
  ClearStage();
  EXPECT_EQ(wallet.Get(CurrencyType::Gold) - gold, told);
  // Without this the comparison above would also hold if no enemy paid anything.
  EXPECT_GT(told, 0);
  EXPECT_EQ(wallet.Get(CurrencyType::Gem) - gems, promised);
}

int LastStage(int chapter) {
  return VelmoraConfigManager::BattleStageWave->GetMaxStage(chapter);
}
int LastChapter() {
  return VelmoraConfigManager::BattleStageWave->GetMaxChapter();
}

TEST_F(CampaignTest, DeathLeadsOneStageBackWithAFreshWizard) {
  const std::string lastOfFirst = fmt::format("1-{}", LastStage(1));
  // The first stage of a chapter leads back to the last of the chapter before, a later one to its
  // neighbour, and 1-1 has nothing before it and is repeated.
  for (auto [chapter, stage, back] : {std::tuple(2, 1, lastOfFirst), {1, 4, "1-3"}, {1, 1, "1-1"}}) {
    GoTo(chapter, stage);
    story.clear();
    Kill(Wizard());
    Play(1.9);
    EXPECT_THAT(story, ElementsAre("failed")) << "he lies there for two seconds";
    Play(3.3);
    EXPECT_THAT(story, ElementsAre("failed", "dead, back to " + back, back + "-1"));
    EXPECT_TRUE(Battle().IsMainCharacterAlive());
    EXPECT_GT(Wizard().GetHpRatio(), 0.95);
  }
}

TEST_F(CampaignTest, WhoStoodOnAStageThatIsGoneGoesOnAsManyBattlesFurther) {
  const int last = LastChapter();
  const std::string end = fmt::format("{}-{}-1", last, LastStage(last));
  // What exceeds a chapter is counted on into the next ones. In the third case the surplus over
  // chapter 3 is all of chapter 4 and two more, which is 5-2. Whatever lies beyond the last
  // chapter ends at its last stage.
  const std::tuple<int, int, std::string> cases[] = {{3, LastStage(3), fmt::format("3-{}-1", LastStage(3))},
                                                     {3, LastStage(3) + 1, "4-1-1"},
                                                     {3, LastStage(3) + LastStage(4) + 2, "5-2-1"},
                                                     {last, LastStage(last) + 1, end},
                                                     {6, 100000, end},
                                                     {last + 1, 1, end}};
  for (const auto& [chapter, stage, place] : cases) {
    // The place is written into the saved profile and the game restarted, because it is on loading
    // that such a place has to be put right.
    VelmoraProfileModel& profile = VelmoraPlayerDataManager::Instance()->Profile()->Model();
    profile.LastChapter = chapter, profile.LastStage = stage;
    VelmoraPlayerDataManager::Instance()->Profile()->Save();
    Play(0.1);
    Restart();
    Play(1);
    EXPECT_EQ(Battle().GetProgress().ToString(), place) << chapter << "-" << stage;
  }
}

TEST_F(CampaignTest, TheLastLandBeginsAgain) {
  const int chapter = LastChapter(), last = LastStage(chapter);
  GoTo(chapter, 1);
  // Remembered from the first stage of the last chapter, to be compared with the enemy met there
  // after the victory.
  const float attack = Enemies().front()->GetAttack();
  GoTo(chapter, last);
  story.clear();
  int wins = 0;
  Battle().OnCampaignWon.Add(engine::Always, [&] { ++wins; });
  // At most 600 steps, a minute of play, so that a campaign that can't be won fails the test
  // instead of hanging it.
  for (int i = 0; i < 600 && wins == 0; ++i) {
    KillEnemies();
    Play(0.1);
  }
  Play(3);
  EXPECT_EQ(wins, 1);
  EXPECT_TRUE(Enemies().empty()) << "the greatest moment of all has time";
  Wizard().Invulnerable = true;
  // The next round begins only once the victory is claimed and the battle's screen is back; until
  // then no enemy comes.
  Game().ClaimVictory();
  Orvo::UI::UIManager::HideAllPopups(true);
  Orvo::UI::UIManager::ShowPopup("VelmoraGameplay");
  Play(5);
  EXPECT_EQ(story.back(), fmt::format("{}-1-1", chapter));
  EXPECT_FALSE(Wizard().Controller()->Pause);
  ASSERT_FALSE(Enemies().empty());
  EXPECT_LT(Enemies().front()->GetAttack(), attack) << "nobody loses the kingdom that he has saved";
  Battle().EnterExternalCombatMode();
  EXPECT_TRUE(Battle().SpawnExternalEncounterEnemy("Slime", "Slime", 1, 1, 6))
      << "and dungeons go on working";
}

TEST_F(CampaignTest, GoesOnHoweverTheWizardLostHisLife) {
  GoTo(1, 5);
  story.clear();
  // Life is set to zero without a blow, so no death is reported. The campaign has to notice by
  // itself and then follow the same course as after any defeat.
  Wizard().SetHPRatio(0);  // nobody is told
  Play(5.5);
  EXPECT_THAT(story, ElementsAre("failed", "dead, back to 1-4", "1-4-1"));
}

TEST_F(CampaignTest, AWoundedWizardSurvivesAWeakerSpell) {
  // One hundredth of a large life is more than the small life of the weaker spell would leave by
  // the same share. He has to keep about one point instead of falling to zero.
  Equip("Earth_9a", 100);
  Wizard().SetHPRatio(0.01f);
  Equip("Earth_1a", 1);
  EXPECT_TRUE(Battle().IsMainCharacterAlive());
  EXPECT_NEAR(Wizard().GetRemainHp(), 1, 0.1);
}

TEST_F(CampaignTest, HeWaitsInEachRoomUntilItsEnemiesAreGone) {
  GoTo(1, 3);
  Wizard().Invulnerable = true;
  // Without a weapon and with the enemies invisible there is nothing he would stop to fight, so it
  // is the uncleared room alone that holds him at its checkpoint.
  Wizard().RemoveAllWeapon();
  for (TD::Unit* enemy : Enemies()) enemy->Invisible = true;  // he sees nobody to stop for
  Play(5);
  float checkpoint = WizardX();
  Play(1);
  // Compared exactly: he must stand still and not merely be slow.
  EXPECT_EQ(WizardX(), checkpoint);
  EXPECT_EQ(Battle().GetMainUnitRoomIndex(), 1);
  KillEnemies();
  Play(1);
  EXPECT_GT(WizardX(), checkpoint + 2);
}

TEST_F(CampaignTest, MovesOnlyToStagesThatExist) {
  std::string reason;
  EXPECT_FALSE(Game().TryCheatMoveToChapterStage(99, 1, reason));
  EXPECT_EQ(reason, fmt::format("Chapter 99 is out of range. Max chapter is {}.", LastChapter()));
  const int last = LastStage(1);
  EXPECT_FALSE(Game().TryCheatMoveToChapterStage(1, last + 1, reason));
  EXPECT_EQ(reason, fmt::format("Stage 1-{} is out of range. Max stage in chapter 1 is {}.", last + 1, last));
  // Stage 1-1 exists, so this time the refusal can only come from the mode.
  Battle().EnterExternalCombatMode();
  EXPECT_FALSE(Game().TryCheatMoveToChapterStage(1, 1, reason));
  EXPECT_EQ(reason, "Cannot move main progress while external combat mode is active.");
}

// Borrowed by others ---------------------------------------------------------------------------------------

TEST_F(CampaignTest, ComesBackFromADungeonWhereItWasLeft) {
  GoTo(2, 3);
  // Fights on until he has entered the second room, so that coming back to the room can be told
  // from coming back to the start of the stage.
  while (Battle().GetMainUnitRoomIndex() < 2) {
    KillEnemies();
    Play(0.1);
  }
  Play(0.5);
  size_t horde = Enemies().size();
  ASSERT_GT(horde, 0u);
  // The room is left half fought, with one enemy dead and the wizard at half his life. The gold is
  // read after this kill, so what follows shows only whether the dungeon paid.
  Kill(*Enemies().front());
  Wizard().SetHPRatio(0.5f);
  float x = WizardX();
  int64_t gold = Game().Wallet()->Get(CurrencyType::Gold);

  Battle().ConfigureExternalCombatMap(5, 7, 3, 1);
  Battle().EnterExternalCombatMode();
  // Entering twice doesn't nest: a single exit below leads back to the campaign, to the place that
  // was kept by the first entry.
  Battle().ConfigureExternalCombatMap(6, 7, 2, 1);
  Battle().EnterExternalCombatMode();  // again: what counts is the first
  EXPECT_TRUE(Enemies().empty());
  ASSERT_TRUE(Battle().SpawnExternalEncounterEnemy("HammerThief", "HammerThief", 2, 2, 6));
  KillEnemies();
  Play(2);
  Battle().ExitExternalCombatMode();

  EXPECT_EQ(Battle().GetProgress(), (BattleProgress{2, 3, 2}));
  EXPECT_EQ(Enemies().size(), horde) << "a room that was half fought is full again";
  EXPECT_NEAR(WizardX(), x, 0.01);
  EXPECT_EQ(Wizard().GetHpRatio(), 1);
  EXPECT_EQ(Game().Wallet()->Get(CurrencyType::Gold), gold) << "dungeons pay otherwise";
  ClearStage();
  EXPECT_EQ(Battle().Stage(), 4);
}

TEST_F(CampaignTest, ADeadWizardWhoEnteredADungeonLeavesItAlive) {
  GoTo(1, 4);
  Kill(Wizard());
  // One second is less than the two that he lies there, so the way back to the earlier stage is
  // still to come when the dungeon takes over.
  Play(1);
  Battle().EnterExternalCombatMode();
  EXPECT_TRUE(Battle().IsMainCharacterAlive());
  Battle().ExitExternalCombatMode();
  EXPECT_EQ(Battle().GetMainUnitRoomIndex(), 1);
  EXPECT_LT(WizardX(), 10);
  ClearStage();
  // He was on stage 4, so arriving at 5 shows that the defeat didn't lead him back to 3 after all.
  EXPECT_EQ(Battle().Stage(), 5);
}

TEST_F(CampaignTest, ADungeonThatCouldNotBeOpenedTakesNoEnemyAway) {
  const size_t enemies = Enemies().size();
  ASSERT_GT(enemies, 0u);
  {
    // The system is made and destroyed without an encounter, and on its way out it may not clear
    // away enemies that belong to the campaign.
    Dungeon::Integration::VelmoraSceneCombatSystem dungeon(&Battle(), {});
  }
  EXPECT_EQ(Enemies().size(), enemies);
}

TEST_F(CampaignTest, TheCoverAfterADefeatGoesWhenTheBattleBegins) {
  Play(2);
  auto* cover = engine::World::FindFirst<UI::VelmoraGameplayLoadingOverlay>();
  float seconds[2] = {};
  // Two defeats in a row, each timed in steps of a tenth of a second for as long as the wizard is
  // down and the cover is shown. The hundred steps are only a limit against waiting for ever.
  for (float& covered : seconds) {
    Kill(Wizard());
    Play(0.1);
    for (int i = 0; i < 100 && !Battle().IsMainCharacterAlive(); ++i) {
      Play(0.1);
      if (cover->IsShown()) covered += 0.1f;
    }
    // The cover is still there when the wizard is alive again and goes within the next second. The
    // first time it has to stay more than a second longer than the second time.
    EXPECT_TRUE(cover->IsShown());
    Play(1);
    EXPECT_FALSE(cover->IsShown());
  }
  EXPECT_GT(seconds[0], seconds[1] + 1) << "he has read the tip by then";
}

TEST_F(CampaignTest, HeaderAndCoverNameTheSameBattle) {
  GoTo(1, 5);
  Kill(Wizard());
  // Just past the two seconds: the cover already tells of 1-4 while the battle itself still stands
  // at stage 5. A refresh in this gap must not bring the old number back to the header.
  Play(2.2);
  Game().OnStateChanged();  // such as by a craft
  Play(0.1);
  EXPECT_EQ(Battle().Stage(), 5);
  auto* header = engine::World::Find("VelmoraGameplay/Container/Safe/Battle");
  EXPECT_EQ(header->GetComponent<engine::Label>()->Text(), "Battle 1-4");
}

TEST_F(CampaignTest, WhoWasPausedWhenItWasRemovedIsNotPausedInItsNextLife) {
  Battle().EnterExternalCombatMode();
  auto spawn = [] { return Battle().SpawnExternalEncounterEnemy("Slime", "Slime", 1, 1, 0); };
  TD::Unit* slime = spawn();
  Battle().PauseByExternalSystem();
  // The slime is removed while paused, so the resume that follows no longer reaches it.
  Battle().ClearExternalEncounterEnemies();
  Battle().ResumeFromExternalSystem();
  // The same object has to come back from the pool, or the test would prove nothing about a second
  // life. Enemies walk to the left, so a smaller x means that it isn't paused.
  ASSERT_EQ(spawn(), slime);
  float x = slime->Owner()->Position().x;
  Play(0.5);
  EXPECT_LT(slime->Owner()->Position().x, x);
}

TEST_F(CampaignTest, WhomTheBattleCouldNotBringIsTakenAwayAfterADefeat) {
  GoTo(1, 1);
  const size_t before = Enemies().size();
  {
    Dungeon::Integration::VelmoraSceneCombatSystem dungeon(&Battle(), {});
    // The battle stays in its main mode, so the slime is added to the campaign's enemies. Ending
    // the encounter has to take away this one and leave the others, even though the wizard is
    // dead.
    dungeon.StartEncounter({.EnemyId = "Slime"});
    EXPECT_EQ(Enemies().size(), before + 1);
    Kill(Wizard());
    EXPECT_TRUE(dungeon.IsPlayerDefeated());
    dungeon.EndEncounter();
  }
  EXPECT_EQ(Enemies().size(), before);
}

TEST_F(CampaignTest, WhoIsTakenAwayLeavesNoStain) {
  Battle().EnterExternalCombatMode();
  Battle().SpawnExternalEncounterEnemy("Slime", "Slime", 1, 1, 8);
  // Being cleared away isn't a death, so not one visual effect may be found afterwards.
  Battle().ClearExternalEncounterEnemies();
  Play(0.1);
  EXPECT_FALSE(engine::World::FindFirst<TD::VisualEffectObject>());
}

TEST_F(CampaignTest, AnEntryThatNobodyHeardIsToldOnce) {
  int chapter = 0, stage = 0;
  EXPECT_FALSE(Battle().TryConsumePendingMainModeEntryPreparing(chapter, stage)) << "the screen has told it";
  // With the screens hidden nobody hears of the return to the campaign, so it is kept until
  // somebody asks. The first question takes it, and the second finds nothing.
  Orvo::UI::UIManager::HideAllPopups(true);
  Battle().EnterExternalCombatMode();
  Battle().ExitExternalCombatMode();
  EXPECT_TRUE(Battle().TryConsumePendingMainModeEntryPreparing(chapter, stage));
  EXPECT_EQ(stage, 1);
  EXPECT_FALSE(Battle().TryConsumePendingMainModeEntryPreparing(chapter, stage));
}

TEST_F(CampaignTest, EnemiesStandSideBySideAndStayWhenHeHasFallen) {
  for (auto [chapter, stage] : {std::pair(1, 9), {3, 5}, {4, 10}, {8, 8}, {34, 8}}) {
    GoTo(chapter, stage);
    Wizard().Invulnerable = true;
    // Unarmed and invulnerable, he neither thins out the enemies nor falls while they take their
    // places.
    Wizard().RemoveAllWeapon();
    Play(12);
    // The list is taken before he dies, so the same enemies are looked at afterwards.
    TD::UnitList enemies = Enemies();
    EXPECT_GT(enemies.size(), 2u);
    for (TD::Unit* enemy : enemies) {
      float x = enemy->Owner()->Position().x;
      EXPECT_THAT(x - WizardX(), testing::AllOf(testing::Gt(1), testing::Lt(5))) << "in the picture";
      for (TD::Unit* other : enemies) {
        if (other == enemy) continue;
        float apart = (other->Owner()->Position() - enemy->Owner()->Position()).Length();
        EXPECT_GT(apart, 0.85f) << chapter << "-" << stage << " " << enemy->ID().Text();
      }
    }
    float nearest = enemies.front()->Owner()->Position().x;
    Kill(Wizard());
    // He still lies there after 1.8 seconds, before the way back begins, and the first enemy may
    // not have moved at all.
    Play(1.8);
    EXPECT_EQ(enemies.front()->Owner()->Position().x, nearest);
  }
}

TEST_F(CampaignTest, AThrowerStandsAsFarAwayAsHisRowLetsHimThrow) {
  Battle().EnterExternalCombatMode();
  Wizard().Invulnerable = true;
  float last = 2;
  for (const char* row : {"Slime", "Wisp", "Snowman"}) {
    // It is always the same kind of unit, but each time with another row of the table. The
    // weapon's range has to follow the row and not the unit.
    TD::Unit* enemy = Battle().SpawnExternalEncounterEnemy("Snowman", row, 1, 1, 8);
    enemy->Invulnerable = true;
    const float range = VelmoraConfigManager::Enemy->Get(row)->AttackRange;
    EXPECT_EQ(enemy->GetWeapon(0)->GetAttackRange(), range) << row;
    Play(12);
    const float distance = enemy->Owner()->Position().x - WizardX();
    EXPECT_THAT(distance, testing::AllOf(testing::Gt(last), testing::Lt(range))) << row;
    // Each row has to keep its thrower at least 0.2 further away than the row before: if the first
    // stands at 3, the second must be beyond 3.2, yet within its own range. So the rows are listed
    // by growing range.
    last = distance + 0.2f;
    Battle().ClearExternalEncounterEnemies();
  }
}

TEST_F(CampaignTest, NobodyStandsWhereHeCantStrike) {
  Battle().EnterExternalCombatMode();
  Wizard().Invulnerable = true;
  TD::Unit* enemy = Battle().SpawnExternalEncounterEnemy("Slime", "Slime", 1, 1, 8);
  enemy->Invulnerable = true;
  enemy->GetWeapon(0)->Data().AttackRange = 0.7f;  // shorter than when he was given his place
  enemy->GetWeapon(0)->ApplyAttackRange();
  // He has time to walk up, and must end where his weapon reaches, although his place was chosen
  // for the longer range.
  Play(12);
  EXPECT_TRUE(enemy->GetWeapon(0)->CanAttack());
}

TEST_F(CampaignTest, APushBesideTheLaneEnds) {
  Battle().EnterExternalCombatMode();
  TD::Unit* enemy = Battle().SpawnExternalEncounterEnemy("Slime", "Slime", 1, 1, 8);
  const float lane = enemy->Owner()->Position().y;
  TD::DealDamageData push;
  // A push straight up, across the lane. It has to be over within half a second and leave him at
  // exactly the height at which he appeared.
  push.effects = TD::DealDamageDataFlags::Knockback;
  push.Knockback.IsStaticDirection = true;
  push.Knockback.StaticDirection = {0, 1};
  enemy->TakeDamage(push.GetDealDamageRuntime(&Wizard(), nullptr, nullptr, nullptr));
  EXPECT_TRUE(enemy->Knockback());
  Play(0.5);
  EXPECT_FALSE(enemy->Knockback());
  EXPECT_EQ(enemy->Owner()->Position().y, lane);
}

// Slow phones show five pictures a second.
TEST_F(CampaignTest, ShotsHitInSlowFramesToo) {
  Equip("Fire_1a", 5), Equip("Ice_3a", 5);
  Battle().ApplyPlayerLoadout(nullptr, true);
  // Fifteen seconds in steps of 0.2. The stage changes only when its rooms are cleared, so shots
  // that flew past their targets between two frames would keep him on the first.
  application.StepFor(15, 0.2);
  EXPECT_GT(Battle().Stage(), 1);
}

}  // namespace Quillora
