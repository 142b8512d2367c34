/*
 * Drives the running game with random steps and keeps its own books of gold and essence beside it,
 * so that money lost or paid twice shows as a difference from the wallet. After each step the
 * helpers catch up with what it changed, and at intervals the books are compared. The order
 * counts: what a step earned or spent must be booked before the next comparison. The second
 * fixture uses the same books while auto-craft runs and adds promised spells, restarts and a look
 * at the window that asks about a craft.
 */
#include <set>

#include "MonkeyTest.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

// Somebody taps the running game without any sense.
class GameplayMonkeyTest : public MonkeyTest {
protected:
  void SetUp() override {
    MonkeyTest::SetUp();
    // The books open with what the wallet holds now, so later only the changes have to be booked.
    essence = Balance(CurrencyType::Essence);
    gold = Balance(CurrencyType::Gold);
    Battle().OnMainModeEnemyKillGoldAwarded.Add(Always, [this](Vector3, int64_t paid) { gold += paid; });
  }

  void Step() {
    switch (Roll(100)) {
      case 0:
        return Play(Roll(90) / 60.0);
      case 1:
        // A second roll has to be 0 as well, which makes the gift rarer than the plain wait above.
        if (Roll(5)) return;
        essence += 30;
        return Game().Wallet()->Add(CurrencyType::Essence, 30);
      case 2:
        if (Roll(20)) return;
        application.Pause();
        return application.Resume();
      case 3:
        if (Roll(20)) return;
        UIManager::HideAllPopups(Roll(2));
        Play(0.3);
        // HideAllPopups takes the gameplay screen along, and ExpectNothingIsStuck asserts that it
        // is visible, so it is brought back here.
        return UIManager::ShowPopup("VelmoraGameplay");
      default:
        return TapAnywhere();
    }
  }

  void ListenToSales() {
    auto* popup =
        dynamic_cast<UI::VelmoraCraftChoicePopup*>(UIManager::Instance()->GetPopup("VelmoraCraftChoice"));
    // The exchange runs only when the popup was found, so a call that comes too early leaves the
    // flag false and the next one tries again. Once it is true no second handler is added; two
    // would book each sale twice.
    if (!popup || std::exchange(listens, true)) return;
    popup->OnChoiceResolved.Add(Always, [this](bool, int paid) { gold += paid; });
  }

  void FollowUpgrades() {
    const VelmoraProbabilitySystem& level = *Game().Probability();
    const bool isBought = level.IsUpgrading() || level.IsUpgradeCompleted();
    // Booked only on the change from not bought to bought. An upgrade that goes from running to
    // completed is still the same purchase and costs nothing more. This must run after each step,
    // or an upgrade that came and went between two calls would be missed.
    if (isBought && !hasUpgrade) gold -= level.CurrentConfig()->UpgradeGoldCost;
    hasUpgrade = isBought;
    Game().IdleReward()->LoadState(0, 120, 0);  // the chest stays empty
  }

  // Whatever is open can be closed, and then the player can craft or decide.
  void ExpectNothingIsStuck() {
    Play(3);
    // Closes one popup per round. Ten rounds are the limit, so a popup that keeps coming back
    // can't keep the loop running.
    for (int i = 0; i < 10; ++i) {
      Orvo::UI::UIPopup* top = UIManager::GetTopVisiblePopup();
      if (top && top->Name() != "VelmoraGameplay") top->Hide(false);
      Play(0.5);  // a choice waits for all others
    }
    // ASSERT leaves only this helper. The test itself ends because its loop asks HasFailure.
    ASSERT_TRUE(UIManager::GetVisiblePopup("VelmoraGameplay"));
    EXPECT_FALSE(Sorvani::Tutorial::TutorialManager::Instance()->CurrentStep());
    EXPECT_TRUE(driver.Tap(Game().HasPendingCraft() ? "Panel/PendingCraft" : "BtnCraft")) << "under a cover";
  }

  void ExpectBooksToBalance() {
    // Each craft costs one essence, which is taken off here and not step by step: 130 received and
    // 12 crafts must leave 118.
    EXPECT_EQ(Balance(CurrencyType::Essence), essence - Game().Inventory()->TotalCraftCount());
    EXPECT_EQ(Balance(CurrencyType::Gold), gold);
  }

  static int64_t Balance(CurrencyType currency) { return Game().Wallet()->Get(currency); }
  // Unlike essence, gold also goes down, by the upgrade costs.
  int64_t essence = 0, gold = 0;  // all that ever came in
  bool listens = false, hasUpgrade = false;
};

TEST_F(GameplayMonkeyTest, NothingGetsStuckAndNothingIsLost) {
  const int taps = Taps(20000), tapsBetweenLooks = 500;
  for (int tap = 1; tap <= taps && !HasFailure(); ++tap) {
    SCOPED_TRACE(tap);
    Step();
    // Comes right after the step, so that the handler is there before a later tap can answer the
    // popup's first question.
    ListenToSales();
    FollowUpgrades();
    if (tap % tapsBetweenLooks) continue;
    ExpectNothingIsStuck();
    ExpectBooksToBalance();
    GoTo(1, 1);  // dungeons and pets have monkeys of their own
  }
  // A game that ignored all taps would keep its books balanced, so a minimum is asked for: more
  // than 50 crafts for 20000 taps.
  EXPECT_GT(Game().Inventory()->TotalCraftCount(), taps / 400) << "it hardly played";
}

// The same while auto-craft runs, with promised spells, looks away and kills.
class AutoCraftMonkeyTest : public GameplayMonkeyTest {
protected:
  void SetUp() override {
    // Skips the SetUp of GameplayMonkeyTest on purpose: Listen adds the handler for kill gold
    // itself, and a second one would book it twice.
    MonkeyTest::SetUp();
    Game().Wallet()->Add(CurrencyType::Essence, 100000);
    Game().MarkAutoCraftFeatureUnlocked();
    essence = Balance(CurrencyType::Essence);
    gold = Balance(CurrencyType::Gold);
    Listen();
  }

  void TearDown() override {
    Game().OnStateChanged.RemoveAll();  // the game ends later than what listens here
    MonkeyTest::TearDown();
  }

  void Listen() {
    listens = false;
    GoTo(1, 6);  // dungeons, pets and the chest are closed there
    Battle().OnMainModeEnemyKillGoldAwarded.Add(Always, [this](Vector3, int64_t paid) {
      gold += paid;
      // Saved with each payout, so that a restart can't lose gold that is already in the books.
      Game().SaveCurrencies();
    });
    Game().OnStateChanged.Add(Always, [this] { Follow(); });
    // The event tells only of later changes, so the present state is taken in by hand.
    Follow();
  }

  // Keeps account of each spell that the game makes, sells or keeps.
  void Follow() {
    for (const VelmoraCraftResult& craft : {Game().GetShownCraft(), Game().GetPendingCraftConflict()}) {
      if (craft.Success) promises.erase({craft.CraftedItem->SpellId, craft.CraftedItem->Level});
    }
    const VelmoraCraftResult now = Game().GetPendingCraftConflict();
    // The question asked last time is gone, so it has been answered. If the slot now holds the
    // crafted spell, the old one was sold, else the crafted one, and the price of the loser is
    // booked.
    if (asked.Success && now.CraftedItem != asked.CraftedItem) {
      const bool keepsCrafted = Game().Inventory()->GetSlot(asked.SlotIndex)->IsSameSpell(*asked.CraftedItem);
      gold += Game().Inventory()->GetSellGold(keepsCrafted ? asked.ExistingItem : asked.CraftedItem);
    }
    asked = now;
  }

  // What auto-craft was about to sell is sold at the start, but nothing that the player was asked about.
  void RestartAndFollow() {
    // Cleared first, or Follow would take a question that vanishes with the restart for an
    // answered one and book a sale.
    asked = VelmoraCraftResult::Failed;
    const VelmoraCraftResult shown = Game().GetShownCraft(),
                             open = shown.Success ? shown : Game().GetPendingCraftConflict();
    Restart();
    // Sold means that a craft was open, that nothing waits after the restart and that the slot
    // holds another spell. Anything else has cost the player nothing.
    const bool isSold =
        open.Success && !Game().HasPendingCraft() &&
        Game().Inventory()->GetSlot(open.SlotIndex)->InstanceId != open.CraftedItem->InstanceId;
    if (isSold) {
      EXPECT_NE(open.CraftedItem->InstanceId, idInWindow);
      gold += Game().Inventory()->GetSellGold(open.CraftedItem);
    }
    Listen();
  }

  void Step() {
    // Of the numbers below 120, 10 turn auto-craft on, 4 promise a spell, 2 pause, 1 restarts and
    // 103 let time pass. The rest are taps.
    const int kind = Roll(300);
    if (kind < 10) {
      Game().SetAutoCraftRarityFilterMask(Roll(3) ? 0 : Roll(1024));
      Game().SetAutoCraftEnabled(true);
    } else if (kind < 14) {
      const std::string spell = EnumName(static_cast<Spell>(Roll(8) + 1)) + "_6a";
      const int level = 1 + Roll(100);
      promises.insert({spell, level});
      Game().Inventory()->SetGuaranteedCraft(spell, level);
    } else if (kind < 16) {
      application.Pause();
      application.Resume();
    } else if (kind == 16) {
      Play(0.02);
      RestartAndFollow();
    } else if (kind < 120) {
      Play(Roll(60) / 60.0);
    } else {
      TapAnywhere();
    }
  }

  // The window must show the spell that a tap on Sell would sell.
  void ExpectTheWindowToShowWhatWouldBeSold() {
    Orvo::UI::UIPopup* window = UIManager::GetVisiblePopup("VelmoraCraftChoice");
    // While the window takes no taps nothing can be sold through it, so its texts don't matter
    // yet.
    if (!window || !window->TakesTaps()) return;
    ASSERT_TRUE(Game().HasPendingCraftConflict());
    std::string texts;
    for (const Label* label : window->Owner()->GetComponentsInChildren<Label>())
      texts += label->Text() + "\n";
    const VelmoraCraftResult craft = Game().GetPendingCraftConflict();
    idInWindow = craft.CraftedItem->InstanceId;
    for (const auto& spell : {craft.CraftedItem, craft.ExistingItem}) {
      EXPECT_THAT(texts, testing::HasSubstr(VelmoraSpellCompareItemView::NameOf(*spell)));
      // The line break ends the number. Without it "Lv.1" would also be found in "Lv.10".
      EXPECT_THAT(texts, testing::HasSubstr(fmt::format("Lv.{}\n", spell->Level)));
    }
  }

  void ExpectPromisesToBeKept() {
    // Must come first: a promise may already have become a craft that nobody has seen, and then it
    // is still expected among the promised ones.
    Game().TakeBackUnseenCrafts();
    std::set<std::pair<std::string, int>> kept;
    for (const VelmoraGuaranteedCraft& craft : Game().Inventory()->Memory().Promised)
      kept.insert({craft.SpellId, craft.Level});
    for (const auto& [spell, level] : promises)
      EXPECT_TRUE(kept.contains({spell, level})) << spell << " " << level;
  }

  // A set, so the same spell and level promised twice is one entry, gone at its first appearance.
  std::set<std::pair<std::string, int>> promises;  // not yet seen
  VelmoraCraftResult asked = VelmoraCraftResult::Failed;
  int idInWindow = 0;  // of the last crafted spell that the window has shown
};

TEST_F(AutoCraftMonkeyTest, SellsNothingUnseenAndLosesNothing) {
  Game().Probability()->LoadState(21, false, 0, false, true);  // eight at once
  const int taps = Taps(20000);
  for (int tap = 1; tap <= taps && !HasFailure(); ++tap) {
    SCOPED_TRACE(tap);
    Step();
    // ListenToSales is left out here, since Follow already books what is sold and both together
    // would count it twice.
    FollowUpgrades();
    ExpectTheWindowToShowWhatWouldBeSold();
    if (Battle().Stage() > 7) GoTo(1, 6);
    if (tap % 100) continue;
    ExpectPromisesToBeKept();
    ExpectBooksToBalance();
  }
  EXPECT_GT(Game().Inventory()->TotalCraftCount(), taps / 20) << "it hardly played";
}

}  // namespace Quillora
