/*
 * Covers the arithmetic of the currency wallet, the gold and essence earned while away, and the
 * numbers under which stages are reported. Wallet and idle rewards are plain objects, fed with
 * chosen amounts and times, and listeners record what they announce. A claim joins the two, since
 * it pays into the wallet it is given.
 */
#include "GameTest.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/QuilloraAnalyticsManager.h"

namespace Quillora {

using enum CurrencyType;

TEST(WalletTest, NeverFallsBelowNothing) {
  CurrencyWallet wallet;
  std::vector<int64_t> told;
  wallet.OnChanged.Add(engine::Always, [&](CurrencyType, int64_t value) { told.push_back(value); });
  wallet.Set(Gold, -5);
  wallet.Add(Gold, -3);
  wallet.Add(Gold, 9);
  EXPECT_TRUE(wallet.TrySpend(Gold, 0));
  EXPECT_TRUE(wallet.TrySpend(Gem, -1));
  EXPECT_FALSE(wallet.TrySpend(Gold, 10));
  EXPECT_TRUE(wallet.TrySpend(Gold, 9));
  // The two negative calls leave one message of 0 between them. Spending nothing, spending a
  // negative amount and failing to pay are silent.
  EXPECT_THAT(told, testing::ElementsAre(0, 9, 0));
  wallet.Add(Gem, std::numeric_limits<int64_t>::max());
  // The sum stops at the largest value instead of wrapping round to a negative one.
  wallet.Add(Gem, 5);
  EXPECT_EQ(wallet.Get(Gem), std::numeric_limits<int64_t>::max());
}

TEST(IdleRewardTest, PaysForTimeAway) {
  struct Case {
    float collected, cooldown;
    int64_t offline, gold, essence;
    bool canClaim;
  };
  // One gold a second and one essence a minute, up to 14400 seconds: 14000 + 3600 is capped there
  // and gives 240 essence. Time away also shortens the cooldown, but 99 of 100 seconds is not
  // enough. The last case would overflow if it were added carelessly.
  const Case cases[] = {
      {119.5f, 0, 0, 119, 1, true}, {0.5f, 0, 0, 0, 0, false}, {14000, 100, 3600, 14400, 240, true},
      {50, 100, 99, 149, 2, false}, {-5, -5, -5, 0, 0, false}, {1, 0, int64_t{1} << 60, 14400, 240, true}};
  for (const Case& c : cases) {
    IdleRewardSystem idle;
    CurrencyWallet wallet;
    idle.LoadState(c.collected, c.cooldown, c.offline);
    EXPECT_EQ(idle.PendingGold(), c.gold);
    EXPECT_EQ(idle.PendingEssence(), c.essence);
    EXPECT_EQ(idle.Claim(wallet), c.canClaim);
    EXPECT_EQ(wallet.Get(Gold), c.canClaim ? c.gold : 0);
  }
}

TEST(IdleRewardTest, TellsOnlyWhatShows) {
  IdleRewardSystem idle;
  CurrencyWallet wallet;
  int told = 0;
  idle.OnChanged.Add(engine::Always, [&] { ++told; });
  for (int frame = 0; frame < 600; ++frame) idle.Tick(1 / 60.0f);
  // Ten seconds earn ten gold, so there is one message for each new coin and not for each of the
  // 600 frames. Rounding may shift one over the edge.
  EXPECT_NEAR(told, 10, 1);
  idle.LoadState(14400, 0, 0);
  told = 0;
  idle.Tick(1);
  EXPECT_EQ(told, 0) << "no more to collect";
  EXPECT_TRUE(idle.Claim(wallet));
  // There is gold to collect again, but a claim is followed by 120 seconds of waiting.
  idle.Tick(119);
  EXPECT_FALSE(idle.Claim(wallet));
  idle.Tick(1);
  EXPECT_TRUE(idle.Claim(wallet));
}

using AnalyticsTest = GameTest;

TEST_F(AnalyticsTest, StagesHaveOneNumber) {
  EXPECT_EQ(QuilloraAnalyticsManager::GetStageUniqueId(2, 3), 2 * 65536 + 3);
  // The stage is held at 65535 so that it cannot spill over into the chapter's part of the number.
  EXPECT_EQ(QuilloraAnalyticsManager::GetStageUniqueId(1, 70000), 65536 + 65535);
  LoadTables();
  std::vector<int> levels;
  QuilloraAnalyticsManager::OnEvent.Add(
      engine::Always, [&](const AnalyticsEvent& event) { levels.push_back(event.LevelId); });
  QuilloraAnalyticsManager::LevelStarted(0, 0);
  QuilloraAnalyticsManager::LevelStarted(1, 4);
  QuilloraAnalyticsManager::LevelFailed(1, 4);
  // Stage 0-0 is reported as level 1. The event of a failure carries 0 here, while its log line
  // names level 4.
  EXPECT_THAT(levels, testing::ElementsAre(1, 4, 0));
  EXPECT_EQ(log.back(), "[QuilloraAnalytics] LevelFailed levelId=4 stage=1-4 reason=LevelFailed");
}

}  // namespace Quillora
