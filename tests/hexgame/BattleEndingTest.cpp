/*
 * Plays battles up to their end and checks who wins, when, and what the player is told about it.
 * Gates, castle and barracks are killed, grown or placed by hand, and Play lets the stage react.
 * While a battle runs, DefeatLessons works out what would have helped, and the window after a
 * defeat shows its victor and advice. DefeatMemory is tested alone, as it only needs lists of
 * advice from one defeat to the next.
 */
#include "RunningBattleTest.h"
#include "TDFramework/Damage/DealDamageRuntime.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/DefeatLessons.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/UIBattleEndPopup.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/TroopController.h"
#include "ui/ScreenCheck.h"

namespace Tarnholm {

using Orvo::UI::UIManager;

class BattleEndingTest : public RunningBattleTest {
protected:
  // Collects into a new list, so a test can kill these units while it goes through them, even if
  // that changes the list of buildings.
  static std::vector<TD::Unit*> Those(BuildingId id) {
    std::vector<TD::Unit*> units;
    for (BuildingController* building : Buildings().Buildings()) {
      if (building->Id() == id) units.push_back(building->Unit());
    }
    return units;
  }
  static std::string TextOf(const char* label) {
    return engine::World::Find(label)->GetComponent<engine::Label>()->Text();
  }
  // The shop has that in its first place.
  static void Offer(BuildingId id) {
    // Changes a copy of the present offers and hands it back, so the other places stay as they
    // were. The list must not be empty.
    ShopOffers offers = Stage().Shop()->Offers();
    offers.Items.front() = BuildingShopItem{.Id = id};
    Stage().Shop()->GoOnWith(offers);
  }
  static TD::Unit& Castle() { return *Buildings().GetCastle(BuildingTeam::Blue)->Unit(); }
  static void Build(BuildingId id, HexCoord place) {
    BuildingController* building = BuildingManager::CreateBuilding(id, 1);
    // A failed assertion leaves only this helper; the test that called it goes on.
    ASSERT_TRUE(Buildings().TryPlaceAtCoord(building, place, true)) << engine::EnumName(id);
    building->CompleteConstruction(true);
  }
};

TEST_F(BattleEndingTest, AfterTheLastGateTheHordeGivesUp) {
  PlayStage(12);
  Play(25);
  ASSERT_FALSE(Those(BuildingId::TowerEnemyArrow1).empty());
  for (TD::Unit* gate : Those(BuildingId::EnemySpawnGate1)) Kill(*gate);
  // The fall of the last gate does not decide the battle at once. The horde gets up to 15 seconds,
  // although a watchtower still stands.
  EXPECT_FALSE(Stage().IsEnded());
  for (int i = 0; i < 150 && !Stage().IsEnded(); ++i) {
    // A choice is asked for in every round, so that one would show up if it were still allowed.
    Stage().EnqueueLevelUpRogueliteChoice();
    Play(0.1);
    EXPECT_EQ(UIManager::GetVisiblePopup("RogueliteChoice"), nullptr)
        << "a perk that can do nothing any more";
  }
  EXPECT_TRUE(Stage().IsWon());
}

TEST_F(BattleEndingTest, ATownWithoutSoldiersIsStormed) {
  PlayStage(12);
  Build(BuildingId::SwordsmanBarracks, {5, -7});  // out of the watchtowers' reach
  const auto haveMet = [] {
    return !Combat().GetUnitsById("Soldier").empty() && !Combat().GetUnitsById("Wolf").empty();
  };
  for (int i = 0; i < 300 && !haveMet(); ++i) Play(0.1);
  ASSERT_TRUE(haveMet());
  // The barracks have to go as well, or new soldiers could arrive during the 15 seconds in which
  // the town is to fall.
  for (TD::Unit* barracks : Those(BuildingId::SwordsmanBarracks)) Kill(*barracks);
  while (!Combat().GetUnitsById("Soldier").empty()) Combat().GetUnitsById("Soldier").back()->Delete();
  Play(15);
  EXPECT_TRUE(Stage().IsEnded());
  EXPECT_FALSE(Stage().IsWon());
}

// Soldiers hold the line, and neither side gets any farther.
TEST_F(BattleEndingTest, WhoeverIsAnnouncedComesBeforeHisGateFalls) {
  PlayStage(40);
  ASSERT_EQ(Stage().Newcomer(), "JellyKing");
  for (TD::Unit* gate : Those(BuildingId::EnemySpawnGate1)) {
    // Each gate is left at 30 percent and then struck for 1, so it takes a real hit but does not
    // fall. However many gates are struck, the newcomer comes once.
    gate->SetHPRatio(0.3f);
    gate->TakeDamage({.ImpactDamage = TD::ImpactDamage{.Amount = 1}});
  }
  Play(1);
  EXPECT_EQ(Combat().GetUnitsById("JellyKing").size(), 1u);
  EXPECT_EQ(Stage().Newcomer(), "");
  float seconds = 0;
  EXPECT_TRUE(Stage().TryGetNextEnemyIncomingTime(seconds)) << "and the others after him";
}

TEST_F(BattleEndingTest, GatesCrumbleOnceTheCastleIsGrown) {
  PlayStage(12);
  // The same battle runs twice for up to 60 seconds. With a small castle nothing is decided; with
  // five stars the gates crumble and the stage is won.
  for (bool isGrown : {false, true}) {
    if (isGrown) Buildings().GetCastle(BuildingTeam::Blue)->ApplyStar(5);
    for (int i = 0; i < 60 && !Stage().IsEnded(); ++i) {
      // The castle must not fall, or the battle would end for another reason.
      Castle().Invulnerable = true;
      Play(1);
      const int left = StageManager::SecondsUntilCrumbled();
      // 0 means that no countdown is running. Only its last ten seconds are of interest, in which
      // experience must not open a choice of perks.
      if (left == 0 || left > 10) continue;
      Battle().BuffManager()->AddRogueliteExp(10);
      EXPECT_FALSE(UIManager::GetVisiblePopup("RogueliteChoice")) << "a perk would help nobody any more";
    }
    EXPECT_EQ(Stage().IsWon(), isGrown);
  }
  EXPECT_EQ(TextOf("BattleWin/Container/Sheet/Panel/Why"), "You held out until the gates crumbled!");
}

TEST_F(BattleEndingTest, WhatItTellsNeverLiesOverAWindow) {
  using Orvo::UI::ScreenCheck;
  PlayStage(12);
  Battle().SetPaused(PauseReason::Settings, true);
  // Told during a pause, the message is held back and not lost: it appears once the battle goes
  // on.
  Stage().Tell("Hold on!");
  Play(1);
  EXPECT_TRUE(ScreenCheck::Shown().empty());
  Battle().SetPaused(PauseReason::Settings, false);
  Play(1);
  EXPECT_EQ(ScreenCheck::Shown().size(), 1u);
  dynamic_cast<UIGamePlayPopup*>(UIManager::GetVisiblePopup("GamePlay"))
      ->ShowBuildingInfoBubble(Buildings().GetCastle(BuildingTeam::Blue));
  Play(0.5);
  EXPECT_EQ(ScreenCheck::FindCovered(), "") << "nor over what it tells of a building";
  // The fallen castle brings up the window of defeat, and the message has to make way for it.
  Kill(Castle());
  Play(1);
  EXPECT_TRUE(ScreenCheck::Shown().empty());
}

TEST_F(BattleEndingTest, ADefeatTellsWhatWouldHaveHelped) {
  using enum DefeatLesson;
  // Every call plays one more second, so the checks themselves move the battle on. Times below
  // have to be added up with that in mind.
  const auto lessons = [this] {
    Play(1);
    std::vector<DefeatLesson> found;
    for (const DefeatAdvice& advice : Stage().GetComponent<DefeatLessons>()->Find())
      found.push_back(advice.Lesson);
    return found;
  };
  PlayStage(20);
  Battle().SetGold(200);
  EXPECT_THAT(lessons(), testing::Not(testing::Contains(SpendGold))) << "he has only just begun";
  // Emptying the purse starts the wait anew. Gold counts as left lying only after it has been
  // there for a while, which the 30 seconds below provide.
  Battle().SetGold(0);
  Play(1);
  Battle().SetGold(200);
  EXPECT_THAT(lessons(), testing::Not(testing::Contains(SpendGold))) << "it has only just come";
  Play(30);
  EXPECT_THAT(lessons(), testing::IsSupersetOf({SpendGold, SoldiersEarly}));
  // About 35 seconds have been played by now, too few to judge the farms. The last check comes
  // after some 84.
  EXPECT_THAT(lessons(), testing::Not(testing::Contains(MoreFarms))) << "they count after a minute";
  EXPECT_THAT(lessons(), testing::Not(testing::Contains(ArrowTowers))) << "they have shot nobody yet";
  TD::Unit* soldier = Combat().CreateUnit("Soldier");
  // The soldier stands right under the enemy tower, so that it shoots at him. That makes arrow
  // towers worth advising, once the shop offers one.
  soldier->Owner()->SetPosition(Those(BuildingId::TowerEnemyArrow1).front()->GetPosition());
  soldier->GetComponent<TroopController>()->Setup(TroopId::Soldier, 1, {}, {});
  soldier->Play();
  Play(1);
  Offer(BuildingId::TowerArrow);
  EXPECT_THAT(lessons(), testing::IsSupersetOf({ArrowTowers, FaceTheGate}));
  // Each of the next steps removes the ground for one lesson: no gold is left to spend, an arrow
  // tower stands, and later a blacksmith does too.
  Battle().SetGold(0);
  Build(BuildingId::ArcheryBarracks, {3, -5});
  Build(BuildingId::TowerArrow, {5, -5});
  EXPECT_THAT(lessons(), testing::Not(testing::Contains(ArmShooters))) << "the shop has had no blacksmith";
  Offer(BuildingId::Blacksmith);
  EXPECT_THAT(lessons(), testing::Contains(ArmShooters));
  Build(BuildingId::Blacksmith, {4, -5});
  for (DefeatLesson learnt : {SpendGold, ArmShooters, ArrowTowers}) {
    EXPECT_THAT(lessons(), testing::Not(testing::Contains(learnt))) << engine::EnumName(learnt);
  }
  Castle().Invulnerable = true;
  Play(40);
  EXPECT_THAT(lessons(), testing::Contains(MoreFarms));
  PlayStage(66);
  EXPECT_THAT(lessons(), testing::Contains(TakeCrystals));
  PlayStage(16);
  EXPECT_THAT(lessons(), testing::Not(testing::Contains(TakeCrystals))) << "they lie behind the gate";
}

TEST_F(BattleEndingTest, ADefeatNamesWhoDidTheMostHarm) {
  PlayStage(50);
  // Belongs to the present stage and must not be used after the next PlayStage. The second half
  // therefore reads the victor from the window.
  const DefeatLessons& lessons = *Stage().GetComponent<DefeatLessons>();
  EXPECT_EQ(lessons.FindVictor(), "") << "nobody has come yet";
  EXPECT_EQ(lessons.Find().front().Lesson, DefeatLesson::TrainAll) << "level 1 is too low there";
  const engine::Vector2 castle = Castle().GetPosition();
  for (const char* foe : {"Normal1", "Elite1"}) {
    TD::Unit* unit = Combat().CreateUnit(foe);
    unit->Owner()->SetPosition(castle + engine::Vector2(0.5f, 0.5f));
    unit->GetComponent<EnemyController>()->ApplyStatScale(1000, 1);
    unit->Play();
  }
  Play(3);
  EXPECT_EQ(lessons.FindVictor(), "Elite1");

  const auto victor = [this] {
    Play(1.5);
    return UIManager::GetVisiblePopup("BattleLose")->ParameterAs<UILosePopup::Param>()->Victor;
  };
  Kill(Castle());
  EXPECT_EQ(victor(), "Elite1");
  PlayStage(50);
  Combat().CreateUnit("Elite1")->Owner()->SetPosition(Castle().GetPosition() + engine::Vector2(0.5f, 0.5f));
  Play(3);
  // The foe is at the castle again, but the stage is ended by hand while the castle stands. Then
  // nobody is named.
  Stage().EndStage(false);
  EXPECT_EQ(victor(), "") << "he gave up";
}

TEST_F(BattleEndingTest, AdvisesOnlyWhatTheShopHas) {
  const std::pair<BuildingId, const char*> cases[] = {
      {BuildingId::Armory, "Slow, but takes a beating."},
      {BuildingId::Blacksmith, "Slow, but takes a beating. Give your soldiers swords!"}};
  for (const auto& [offer, advice] : cases) {
    PlayStage(20);
    Offer(offer);
    Play(1);
    // The window is shown with made-up results, so no battle has to be lost. The advice about
    // swords is added only if the shop has a blacksmith; the sentence about the foe comes either
    // way.
    UILosePopup::Param defeat{.Stage = 20, .Victor = "Elite1"};
    defeat.Rewards = {{"Coin", ItemType::Coin, 1}};
    UIManager::ShowPopup("BattleLose", defeat);
    Play(1.5);
    EXPECT_EQ(TextOf("BattleLose/Container/Sheet/Panel/Items/Victor/Help"), advice);
  }
}

TEST_F(BattleEndingTest, ADefeatNamesWhoWasLeftUntrained) {
  PlayStage(20);
  PlayerDataManager& player = *PlayerDataManager::Instance();
  player.Profile()->CompleteStage(23);
  // Cavalry is far behind the soldiers, but that alone is no reproach: it is named only after it
  // has fought. A single level more is enough to silence the advice.
  player.Troops()->SetTroopLevel(TroopId::Cavalry, 1);
  player.Troops()->SetTroopLevel(TroopId::Soldier, 4);
  player.Coin()->Add(100, "");
  const DefeatLessons& lessons = *Stage().GetComponent<DefeatLessons>();
  Build(BuildingId::SwordsmanBarracks, {5, -5});
  Play(15);
  EXPECT_EQ(lessons.FindUntrained(), TroopId::None) << "only soldiers have fought";
  Build(BuildingId::KnightBarracks, {3, -5});
  Play(30);
  EXPECT_EQ(lessons.FindUntrained(), TroopId::Cavalry);
  player.Troops()->SetTroopLevel(TroopId::Cavalry, 2);
  EXPECT_EQ(lessons.FindUntrained(), TroopId::None);
}

TEST_F(BattleEndingTest, ADefeatBelowAWatchtowerSaysSo) {
  PlayStage(12);
  // Trained soldiers keep a lack of training from being the reason that is shown instead.
  PlayerDataManager::Instance()->Troops()->SetTroopLevel(TroopId::Soldier, 6);
  // Three barracks, one after the other on the same tile, each with 12 seconds within the
  // watchtower's reach.
  for (int i = 0; i < 3; ++i) {
    Build(BuildingId::SwordsmanBarracks, {2, -5});
    Play(12);
  }
  Kill(Castle());
  Play(1.5);
  EXPECT_EQ(TextOf("BattleLose/Container/Sheet/Panel/Why"),
            "Their watchtower shot at your barracks. Build three tiles away from it!");
}

TEST(DefeatMemoryTest, TellsWhatIsHeaviestAndTakesNothingBack) {
  using enum DefeatLesson;
  DefeatMemory memory;
  const auto tell = [&memory](std::vector<DefeatAdvice> lessons, float seconds) {
    for (DefeatAdvice& advice : lessons) advice.Seconds = seconds;
    // Has to be asked before Tell, which replaces the remembered advice with the new one.
    const bool hasFollowed = memory.HasFollowed(lessons);
    return std::pair(memory.Tell(lessons).Lesson, hasFollowed);
  };
  // The last number is the weight, and the heaviest lesson is told first: farms with 24 before
  // barracks with 20.
  const std::vector<DefeatAdvice> fewFarms = {{MoreFarms, 1, 24}, {MoreBarracks, 3, 20}, {GrowCastle, 1, 5}};
  EXPECT_EQ(tell(fewFarms, 100), std::pair(MoreFarms, false));
  EXPECT_EQ(tell(fewFarms, 100), std::pair(MoreFarms, false)) << "more barracks would leave him fewer farms";
  const std::vector<DefeatAdvice> smallArmy = {{GrowCastle, 1, 25}, {MoreBarracks, 3, 20}};
  // The farms are missing from this list, but 60 seconds are too few to take that as advice
  // followed.
  EXPECT_EQ(tell(smallArmy, 60), std::pair(GrowCastle, false)) << "it was over before farms could show";
  // The castle weighs more, 25 against 20, but was told last time, so the barracks get their turn.
  // The next call goes back to the castle for the same reason.
  EXPECT_EQ(tell(smallArmy, 120), std::pair(MoreBarracks, false)) << "he knows the other already";
  EXPECT_EQ(tell(smallArmy, 120), std::pair(GrowCastle, false));
  // The castle was the last advice and is no longer on the list after 150 seconds, so it counts as
  // followed.
  EXPECT_EQ(tell({{MoreFarms, 2, 18}}, 150), std::pair(MoreFarms, true)) << "he has done the last";
}

}  // namespace Tarnholm
