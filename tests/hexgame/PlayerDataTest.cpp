/*
 * Checks what the game keeps about a player: currencies, stages won, the winning streak, troop
 * levels, skills and the notices that follow from them. Most tests change the player through
 * PayStage or the player's sections and read the result back at once. The tests with Kill need a
 * RunFrame before it wherever progress is meant to survive.
 */
#include "TarnholmTest.h"
#include "frameworks/ui/UINotice.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/FeatureLockingManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/StageRewards.h"

namespace Tarnholm {

class HexPlayerDataTest : public TarnholmTest {
protected:
  // A key without a notice counts as not noticed, and so does a notice with a status other than
  // Red.
  static bool IsNoticed(const std::string& key) {
    auto* notice = Sorvani::UI::UINoticeManager<std::string>::Instance().GetNotice(key);
    return notice && notice->Status == Sorvani::UI::NoticeStatus::Red;
  }
};

TEST_F(HexPlayerDataTest, ANewPlayerHasASoldier) {
  EXPECT_EQ(player->Profile()->GetCurrentStage(), 1);
  EXPECT_EQ(player->Coin()->Value() + player->Gem()->Value(), 0);
  ASSERT_EQ(player->Troops()->GetAllTroopData().size(), 1u);
  EXPECT_EQ(player->Troops()->GetTroopLevel(TroopId::Soldier), 1);
  // The archer is not among the player's troops yet, but asking for the level still gives 1.
  EXPECT_EQ(player->Troops()->GetTroopLevel(TroopId::Archer), 1);
  EXPECT_TRUE(FeatureLockingManager::UnlockFeature(TholmFeature::Battle));
  EXPECT_FALSE(FeatureLockingManager::UnlockFeature(TholmFeature::Troops));
}

TEST_F(HexPlayerDataTest, CurrenciesNeverGoBelowZero) {
  TholmCurrency& coin = *player->Coin();
  int changes = 0;
  coin.OnChangeValue.Add(engine::Always, [&](double, double) { ++changes; });
  coin.Add(0, "");
  coin.Add(-5, "");
  EXPECT_FALSE(coin.Subtract(1, ""));
  EXPECT_EQ(changes, 0);
  coin.Add(10, "");
  // Subtracting nothing is refused here, whereas TrySpendGold(0) in a battle succeeds.
  EXPECT_FALSE(coin.Subtract(0, ""));
  EXPECT_FALSE(coin.Subtract(10.5, ""));
  EXPECT_TRUE(coin.Subtract(10, ""));
  EXPECT_EQ(coin.Value(), 0);
  // Only the two calls that moved the value, adding 10 and subtracting 10, reached the listener.
  EXPECT_EQ(changes, 2);
}

TEST_F(HexPlayerDataTest, AStagePaysForItsFirstWinOnlyOnce) {
  double gems = 5;  // stage 15
  PayStage(15, 1, true);
  EXPECT_EQ(player->Gem()->Value(), gems);
  EXPECT_EQ(player->Profile()->GetCompletedStage(), 15);
  EXPECT_TRUE(FeatureLockingManager::UnlockFeature(TholmFeature::SkillTree));
  PayStage(15, 1, true);
  EXPECT_EQ(player->Gem()->Value(), gems);
  // Completing an earlier stage must not take back progress: 15 stays.
  player->Profile()->CompleteStage(3);
  EXPECT_EQ(player->Profile()->GetCompletedStage(), 15);
}

// New stages won in a row pay 30, 35, 40, 45 and 60 coins more than usual, and then the same again.
TEST_F(HexPlayerDataTest, EachStepOfAWinningStreakPays) {
  // Measures one result by the difference in the purse, so coins from earlier stages don't matter.
  auto coinsFor = [&](int stage, bool isWin = true) {
    double before = player->Coin()->Value();
    PayStage(stage, 0, isWin);
    return player->Coin()->Value() - before;
  };
  int stage = 20;
  for (double step : {30, 35, 40, 45, 60, 30, 35}) {
    // The stages come out as 21, 22, 23, 24, 26, 27 and 28: multiples of five are stepped over.
    if (++stage % 5 == 0) ++stage;  // there coins wait for a first win
    // The repeat pays the usual coins without a step of the streak, so the difference is the step
    // alone. The repeat doesn't move the streak on either, or the next step would be wrong.
    double first = coinsFor(stage), again = coinsFor(stage);
    EXPECT_EQ(first - again, step);
    EXPECT_EQ(coinsFor(1, false), 0) << "nor does an old stage end it";
  }
  // Stage 29 is new, so losing it ends the streak. The next win starts again at 30, where an
  // unbroken streak would have gone on to 40.
  EXPECT_EQ(coinsFor(++stage, false), 0);
  EXPECT_EQ(coinsFor(stage) - coinsFor(stage), 30);
}

TEST_F(HexPlayerDataTest, WhatRestHasFilledWaitsForTheNextWin) {
  player->Profile()->Rest(4);
  // Two losses on a new stage would end a streak that was won, but the four steps that rest has
  // given stay.
  for (int stage : {21, 21}) PayStage(stage, 0, false);
  // Lets the state be kept before the kill, so the checks below show that the protection outlives
  // a restart.
  RunFrame();
  Kill();
  EXPECT_FALSE(EndsStreak(21));
  EXPECT_EQ(player->Profile()->WinStreak(), 4);
  PayStage(21, 0, true);
  EXPECT_EQ(player->Profile()->WinStreak(), 5);
  PayStage(22, 0, false);
  EXPECT_EQ(player->Profile()->WinStreak(), 0) << "what he has won himself he can lose";
}

TEST_F(HexPlayerDataTest, AKillAfterAWinPaysAllOrNothing) {
  PayStage(15, 2, true);
  // No frame has run since the win, so stage, streak, gems and coins must all be gone together.
  // Keeping just some of them would let a player be paid twice or not at all.
  Kill();
  EXPECT_EQ(player->Profile()->GetCompletedStage(), 0);
  EXPECT_EQ(player->Profile()->WinStreak(), 0);
  EXPECT_EQ(player->Gem()->Value() + player->Coin()->Value(), 0);
  PayStage(15, 2, true);
  double coins = player->Coin()->Value();
  // One frame is enough to keep the whole result.
  RunFrame();
  Kill();
  EXPECT_EQ(player->Profile()->GetCompletedStage(), 15);
  EXPECT_EQ(player->Profile()->WinStreak(), 1);
  EXPECT_EQ(player->Gem()->Value(), 5);
  EXPECT_EQ(player->Coin()->Value(), coins);
}

TEST_F(HexPlayerDataTest, UpgradesAreNoticedOnceTheyCanBePaid) {
  EXPECT_FALSE(player->Troops()->CanUpgradeTroop(TroopId::Soldier));
  player->Profile()->CompleteStage(2);
  // Exactly the price of the soldier's next level: one coin less, further down, takes the notice
  // away again.
  player->Coin()->Add(27, "");
  EXPECT_TRUE(IsNoticed("UpgradeTroops"));
  EXPECT_FALSE(IsNoticed("UpgradeSkillTree")) << "that opens with stage 4";
  player->Profile()->CompleteStage(3);
  player->Coin()->Subtract(1, "");
  EXPECT_FALSE(IsNoticed("UpgradeTroops"));
  EXPECT_TRUE(IsNoticed("UpgradeSkillTree"));
  player->Troops()->SetTroopLevel(TroopId::Soldier, 30);
  player->Coin()->Add(1e9, "");
  EXPECT_FALSE(player->Troops()->CanUpgradeTroop(TroopId::Soldier)) << "the highest level";
  EXPECT_FALSE(IsNoticed("UpgradeTroops"));
  player->Profile()->CompleteStage(5);
  // The soldier is at the top level, so only a newly met troop can bring the notice back.
  player->Troops()->MeetOpened();
  EXPECT_TRUE(IsNoticed("UpgradeTroops")) << "archers have come";
}

TEST_F(HexPlayerDataTest, SkillsGrowNodeByNode) {
  ConfigManager::SkillTreeUnlock = std::make_unique<ConfigSkillTreeUnlock>();
  ConfigManager::SkillTreeUnlock->LoadFromString(
      "header\n1\t1\tTroopHP\t5\t5\t1\n2\t1\tLuck\t1\t1\t1\n3\t1\tTroopHP\t10\t5\t1\n4\t9\tTroopHP\t20\t5\t1"
      "\n");
  PlayerSkillTree& skills = *player->SkillTree();
  // The stat is the number of the last TroopHP node bought, not a sum: three nodes give 10, not 5
  // + 10. The second node belongs to Luck and leaves TroopHP at 5. After three, the next node has
  // 9 in its second column and can't be bought yet; after four, none is left.
  for (auto [bought, stat, buyable] :
       {std::tuple{0, 0.0f, true}, {2, 5.0f, true}, {3, 10.0f, false}, {4, 20.0f, false}}) {
    skills.SetUnlockedSkillNumber(bought);
    EXPECT_EQ(skills.GetSkillStat(SkillId::TroopHP), stat) << bought;
    EXPECT_EQ(skills.IsBuyable(), buyable) << bought;
  }
  EXPECT_FALSE(IsNoticed("UpgradeSkillTree"));
}

}  // namespace Tarnholm
