/*
 * Gives the game its commands directly, without the screens, and checks what they change at once
 * and what a later start still knows of it. Play lets frames pass, in which changes get saved, and
 * Restart begins again from the saved game. Many tests play just 0.02 seconds before it, so a
 * change must be saved almost immediately to survive. Wallet, inventory and pending craft are
 * shared by all commands, and an undecided craft blocks further ones until it is resolved.
 */
#include "RunningGameTest.h"
#include "engine/data/Store.h"
#include "frameworks/core/LocalPlayerData/CurrenciesAndStatistics.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/GameDriver.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/UI/Gameplay/VelmoraAutoCraftPump.h"

namespace Quillora {

using PendingCraftType = VelmoraPrototypeGame::PendingCraftType;

// Crafting, commands and what is saved of them.
class GameLoopTest : public RunningGameTest {
protected:
  // What the running game counts with. Saved reads the player data instead, which may lag behind
  // it for a moment.
  static int64_t Has(CurrencyType type) { return Game().Wallet()->Get(type); }
  static int64_t Saved(CurrencyType type) { return Saves().GetCurrency(type)->Value(); }
  static VelmoraPlayerDataManager& Saves() { return *VelmoraPlayerDataManager::Instance(); }
  static std::shared_ptr<VelmoraItem> Slot(int index) { return Game().Inventory()->GetSlot(index); }
  // Crafts until something wants the slot of a spell that is there.
  static VelmoraCraftResult CraftConflict() {
    VelmoraCraftResult craft;
    // Each craft is applied, so the free slots fill up until one craft meets a taken slot. The
    // conflict is returned undecided and stays pending in the game. There must be enough essence
    // for all of it, as a refused craft doesn't end the loop.
    while (!Game().HasPendingCraftConflict()) {
      EXPECT_TRUE(Game().CraftVelmora(craft));
      EXPECT_TRUE(Game().ApplyCraftResult(craft));
    }
    return Game().GetPendingCraftConflict();
  }
};

TEST_F(GameLoopTest, ABatchMakesWhatItCanPayFor) {
  Game().Wallet()->Set(CurrencyType::Essence, 12);
  std::vector<VelmoraCraftResult> crafts;
  // Twenty are asked for, but at one essence each 12 pay for 12.
  EXPECT_EQ(Game().CraftVelmoraBatch(20, crafts), 12);
  EXPECT_EQ(Has(CurrencyType::Essence), 0);
  int choices = 0;
  // Adds 1 for each craft that needs a decision. Eight of the twelve find a free slot, which
  // leaves 4.
  for (const VelmoraCraftResult& craft : crafts) choices += craft.RequiresChoice;
  EXPECT_EQ(choices, 4) << "the first eight fill the book, and the others see that";
  EXPECT_FALSE(Slot(0)) << "nothing is in the book yet";
  // A batch that can't be paid also empties the list, which still held the twelve from before.
  EXPECT_EQ(Game().CraftVelmoraBatch(1, crafts), 0);
  EXPECT_TRUE(crafts.empty());
}

TEST_F(GameLoopTest, ThePlayerTriesBothSpellsAndSellsOne) {
  VelmoraCraftResult conflict = CraftConflict(), craft;
  int slot = conflict.SlotIndex, soldGold = 0;
  EXPECT_FALSE(Game().CraftVelmora(craft)) << "one thing after the other";
  EXPECT_EQ(Slot(slot), conflict.ExistingItem);
  // Screens may hold copies.
  EXPECT_TRUE(Game().SetPendingCraftEquipped(std::make_shared<VelmoraItem>(*conflict.CraftedItem)));
  EXPECT_EQ(Slot(slot), conflict.CraftedItem);
  // An item that is neither of the two in the conflict is refused, and the slot keeps what it has.
  EXPECT_FALSE(Game().SetPendingCraftEquipped(std::make_shared<VelmoraItem>()));
  int64_t gold = Has(CurrencyType::Gold);
  EXPECT_TRUE(Game().ResolvePendingCraftSell(soldGold));
  // The crafted spell is in the slot by now, so the sale takes the one that was there before.
  EXPECT_EQ(soldGold, Game().Inventory()->GetSellGold(conflict.ExistingItem));
  EXPECT_EQ(Has(CurrencyType::Gold), gold + soldGold);
  EXPECT_FALSE(Game().HasPendingCraft());
  // With nothing pending the call fails, and it still resets the amount, so no caller counts the
  // earlier sale twice.
  EXPECT_FALSE(Game().ResolvePendingCraftSelection(true, soldGold));
  EXPECT_EQ(soldGold, 0);
}

TEST_F(GameLoopTest, AKillRightAfterTheReturnLeavesWhatTheTimeAwayBrought) {
  GoTo(2, 10);
  Game().Wallet()->Add(CurrencyType::Gold, 1000);
  ASSERT_TRUE(Game().StartProbabilityUpgrade());
  application.Pause();
  application.LetTimePass(86400);
  application.Resume();
  Play(0.1);
  // The day passed while the game was paused, so this shows that the return has credited it. The
  // restart then shows that the credit was also saved.
  ASSERT_TRUE(Game().Probability()->IsUpgradeCompleted());
  Restart();
  EXPECT_TRUE(Game().Probability()->IsUpgradeCompleted());
  EXPECT_TRUE(Game().IdleReward()->IsCollectionCapped());
}

TEST_F(GameLoopTest, AChoiceWaitsForTheNextStart) {
  VelmoraCraftResult conflict = CraftConflict();
  // Equipping only swaps the spells in the slot. The choice stays pending until one of them is
  // sold.
  Game().ResolvePendingCraftEquip();
  // The ids are kept because a restart loads new objects, which can't be compared by pointer.
  int crafted = conflict.CraftedItem->InstanceId, existing = conflict.ExistingItem->InstanceId;
  Play(0.02);
  Restart();
  VelmoraCraftResult again;
  std::shared_ptr<VelmoraItem> previewed;
  int slot = 0;
  ASSERT_TRUE(Game().TryGetPendingCraftPreview(again, previewed, slot));
  EXPECT_EQ(previewed->InstanceId, crafted);
  EXPECT_EQ(Slot(slot)->InstanceId, crafted) << "what he tried is still in the book";
  EXPECT_EQ(again.ExistingItem->InstanceId, existing);
}

// However auto-craft ended. What the player has to decide he is asked about.
TEST_F(GameLoopTest, WhatAutoCraftWouldSellWaitsForNobody) {
  Play(0.5);
  Equip("Fire_1a", 1);
  GoTo(2, 10);
  auto isAsked = [] { return Orvo::UI::UIManager::GetVisiblePopup("VelmoraCraftChoice") != nullptr; };
  // The guaranteed craft is the spell that is already equipped, so auto-craft is sure to meet a
  // taken slot. The filter decides what becomes of it: with 0 it is sold, with 1 the player is
  // asked.
  auto beginAuto = [this](int filter) {
    Game().SetAutoCraftRarityFilterMask(filter);
    Game().Inventory()->SetGuaranteedCraft("Fire_1a", 5);
    Game().SetAutoCraftEnabled(true);
    Play(0.1);
  };
  // Kills after 0, 6, 12 and so on up to 54 frames, to hit auto-craft at different moments of its
  // work.
  for (int frames = 0; frames < 60; frames += 6) {
    beginAuto(0);
    Play(frames / 60.0);
    Restart();
    EXPECT_FALSE(Game().HasPendingCraft()) << frames;
  }
  Play(3);
  beginAuto(0);
  // The button switches auto-craft off in the middle of its work. What it has begun must still be
  // settled without asking.
  engine::World::FindFirst<UI::VelmoraAutoCraftPump>()->OnBtnAutoCraftClick();
  Play(4);
  EXPECT_FALSE(Game().HasPendingCraft() || isAsked());

  beginAuto(1);
  Restart();
  Play(15);  // he may hear of a defeat first
  EXPECT_TRUE(Game().HasPendingCraft() && isAsked());
  Game().ResolvePendingCraftEquip();
  // The filter would now sell the spell, but the player has already equipped it, which makes the
  // decision his.
  Game().SetAutoCraftRarityFilterMask(0);
  Play(0.02);
  Restart();
  EXPECT_TRUE(Game().HasPendingCraft()) << "he has put it on";
  int soldGold = 0;
  Game().ResolvePendingCraftSell(soldGold);
  // The same conflict under the same filter, this time crafted by hand.
  Game().Inventory()->SetGuaranteedCraft("Fire_1a", 5);
  CraftConflict();
  Restart();
  EXPECT_TRUE(Game().HasPendingCraft()) << "this one was the player's own";
}

TEST_F(GameLoopTest, ASpellWaitsToBePutIntoItsSlotByHand) {
  VelmoraCraftResult craft;
  PendingCraftType type;
  ASSERT_TRUE(Game().CraftVelmora(craft));
  // Stores the craft as pending instead of applying it. ApplyCraftResult puts it into its slot
  // after the restart, and that is also what clears the pending state.
  EXPECT_TRUE(Game().SetPendingManualEquipCraft(craft));
  Play(0.02);
  Restart();
  ASSERT_TRUE(Game().TryGetPendingCraft(craft, type));
  EXPECT_EQ(type, PendingCraftType::ManualEquip);
  EXPECT_TRUE(Game().ApplyCraftResult(craft));
  EXPECT_FALSE(Game().HasPendingCraft());
  EXPECT_TRUE(Slot(craft.SlotIndex));
  EXPECT_FALSE(Game().SetPendingManualEquipCraft(craft)) << "the slot is taken";
}

TEST_F(GameLoopTest, ACraftIsSafeWhileItIsShown) {
  VelmoraCraftResult craft;
  // Eight crafts can fill the book, so the ninth at the latest must need a choice. The result is
  // never applied here: the restart alone has to put a craft without a conflict into its slot.
  for (int crafts = 0; !craft.RequiresChoice; ++crafts) {
    ASSERT_LT(crafts, 9);
    ASSERT_TRUE(Game().CraftVelmora(craft));
    Play(0.02);
    Restart();
    if (!craft.RequiresChoice) {
      ASSERT_TRUE(Slot(craft.SlotIndex));
      EXPECT_EQ(Slot(craft.SlotIndex)->InstanceId, craft.CraftedItem->InstanceId);
      EXPECT_FALSE(Game().HasPendingCraft());
    }
  }
  EXPECT_EQ(Game().GetPendingCraftConflict().CraftedItem->InstanceId, craft.CraftedItem->InstanceId);
  // For the craft that needed a choice, the slot still holds the old spell and the new one waits.
  EXPECT_EQ(Slot(craft.SlotIndex)->InstanceId, craft.ExistingItem->InstanceId);
}

// Crafts that were never shown are taken back: the promised spells come again, and levels rise only by those
// that were seen.
TEST_F(GameLoopTest, CraftsThatNobodyHasSeenHaveNeverBeen) {
  const char* promised[] = {"Fire_6a", "Ice_6a", "Wind_6a"};
  // Three ways for the four crafts that weren't shown to end. The crafts they used up are undone
  // each time, but the last way then makes a craft of its own, which takes the first promise that
  // was given back.
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"taken back", [] { Game().TakeBackUnseenCrafts(); }},
      {"a kill", [this] { Play(0.02), Restart(); }},
      {"a craft by hand", [] {
         VelmoraCraftResult craft;
         EXPECT_TRUE(Game().CraftVelmora(craft));
         EXPECT_EQ(craft.CraftedItem->SpellId, "Ice_6a") << "it has the next promise";
         Game().ApplyCraftResult(craft);
       }}};
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    Game().Inventory()->SetGuaranteedCraft("", 0);
    for (const char* spell : promised) Game().Inventory()->SetGuaranteedCraft(spell, 7);
    const int64_t essence = Has(CurrencyType::Essence);
    const int crafts = Game().Inventory()->TotalCraftCount();
    std::vector<VelmoraCraftResult> batch;
    ASSERT_EQ(Game().CraftVelmoraBatch(5, batch), 5);
    // Only the first of the five is shown and applied, which uses up the promise of Fire_6a for
    // good.
    ASSERT_TRUE(Game().ShowNextCraft());
    ASSERT_TRUE(Game().ApplyCraftResult(Game().GetShownCraft()));
    int gold;
    Game().ResolvePendingCraftSell(gold);
    // Added after the batch was made, so it must stay behind the promises that are given back:
    // Ice_6a, Wind_6a, Dark_6a.
    Game().Inventory()->SetGuaranteedCraft("Dark_6a", 7);  // the book's next level came meanwhile

    end();
    // Used as a number below: 1 if a further craft was made, otherwise 0.
    const int byHand = name == std::string("a craft by hand");
    int soldGold;
    // The craft by hand may have left a choice open, which would block the next one.
    Game().ResolvePendingCraftSell(soldGold);
    // Five were paid and four given back, so one essence is gone, or two with the craft by hand.
    EXPECT_EQ(Has(CurrencyType::Essence), essence - 1 - byHand);
    EXPECT_EQ(Game().Inventory()->TotalCraftCount(), crafts + 1 + byHand);
    std::vector<std::string> next;
    for (const VelmoraGuaranteedCraft& craft : Game().Inventory()->Memory().Promised)
      next.push_back(craft.SpellId);
    std::vector<std::string> kept = {"Ice_6a", "Wind_6a", "Dark_6a"};
    if (byHand) kept.erase(kept.begin());
    EXPECT_EQ(next, kept);
    const VelmoraElementCraftCaches& best = Game().Inventory()->Memory().Best;
    EXPECT_EQ(best.Get("Fire").Rarity, VelmoraRarity::Mythic);
    // The batch had made the promised Wind_6a, but the record of the best spells must not show it.
    EXPECT_LT(best.Get("Wind").Rarity, VelmoraRarity::Mythic) << "nobody has seen it";
  }
}

TEST_F(GameLoopTest, GoldIsSavedAMomentAfterItWasEarned) {
  int64_t before = Saved(CurrencyType::Gold);
  Game().Wallet()->Add(CurrencyType::Gold, 5);
  // The second gain falls within the delay of the first and doesn't prolong it: 0.3 seconds after
  // the first one, both are saved at once.
  Play(0.2);
  Game().Wallet()->Add(CurrencyType::Gold, 5);
  EXPECT_EQ(Saved(CurrencyType::Gold), before);
  Play(0.1);
  EXPECT_EQ(Saved(CurrencyType::Gold), before + 10);
  // What is bought from the saved balance is paid with the newest one, and leaves the wallet too.
  Game().Wallet()->Add(CurrencyType::Gold, 90);
  // Only before + 10 is saved at this moment, while the wallet already has before + 100. The
  // purchase succeeds because the wallet's newer amount is taken over first.
  EXPECT_TRUE(Saves().Gold()->Subtract(before + 100, "test"));
  EXPECT_EQ(Has(CurrencyType::Gold), 0);
  Game().Wallet()->Add(CurrencyType::Gold, 3);
  // A pause doesn't wait for the delay, since the game may not come back from it.
  application.Pause();
  EXPECT_EQ(Saved(CurrencyType::Gold), 3);
}

TEST_F(GameLoopTest, AKillCantPartARewardFromItsClaim) {
  // An hour away brings 60 essence. Claimed and then killed a moment later, it must be in the
  // wallet exactly once.
  Restart(3600);
  int64_t essence = Has(CurrencyType::Essence);
  ASSERT_TRUE(Game().ClaimIdleReward());
  Play(0.02);
  Restart();
  EXPECT_EQ(Has(CurrencyType::Essence), essence + 60);
}

TEST_F(GameLoopTest, TimeAwayCountsWhetherOrNotTheProcessLives) {
  Game().Wallet()->Set(CurrencyType::Gold, 1000000);
  // Upgrades that complete without waiting are applied until one really takes time. The gold set
  // above pays for them.
  while (!Game().Probability()->IsUpgrading()) {
    if (Game().Probability()->IsUpgradeCompleted()) Game().ApplyProbabilityUpgrade();
    Game().StartProbabilityUpgrade();
  }
  float remain = Game().Probability()->UpgradeRemainSeconds(),
        idle = Game().IdleReward()->PendingCollectionSeconds();
  application.Pause();
  application.LetTimePass(5);
  application.Resume();
  EXPECT_NEAR(Game().Probability()->UpgradeRemainSeconds(), remain - 5, 0.2);
  EXPECT_NEAR(Game().IdleReward()->PendingCollectionSeconds(), idle + 5, 0.2);
  Play(1);
  Restart(3600);
  EXPECT_TRUE(Game().Probability()->IsUpgradeCompleted());
  // Five seconds paused, one played and 3600 between the two processes make 3606.
  EXPECT_NEAR(Game().IdleReward()->PendingCollectionSeconds(), idle + 3606, 2);
}

// Both games are saved together, and gems are one purse.
TEST_F(GameLoopTest, ANewGameAddsItsGemsToThoseOfTarnholm) {
  int64_t atFirst = Has(CurrencyType::Gem);
  EXPECT_GT(atFirst, 0);
  // Without these entries the game starts as new, while the currencies of the other game remain.
  for (const char* key : {"QL_Profile", "QL_Spell", "QL_Pet", "QL_Dungeon"}) engine::Store::Remove(key);
  engine::Store::Write("Currency", R"({"Version": 9, "Currencies": {"Gem": 30, "Coin": 7}})");
  engine::Store::Flush();
  // The second start shows that the gems are added once: a repeated gift would change the sum of
  // the first start.
  for (int start = 0; start < 2; ++start) {
    Restart();
    EXPECT_EQ(Has(CurrencyType::Gem), atFirst + 30);
    EXPECT_EQ(Saved(CurrencyType::Gem), atFirst + 30);
    EXPECT_EQ(Orvo::LocalPlayerData::Currencies->GetCurrency("Coin"), 7);
  }
}

TEST_F(GameLoopTest, ANewPlayerIsPaidOnceHoweverOftenTheSceneBegins) {
  const int64_t gems = Has(CurrencyType::Gem);
  Game().Wallet()->Set(CurrencyType::Essence, 3);
  Play(1);
  for (int scene = 0; scene < 2; ++scene) {
    // The scene is loaded again within the same process, without a kill. The 3 essence show that
    // the starting amount isn't filled up again.
    application.LoadScene("game");
    Begin();
    EXPECT_EQ(Has(CurrencyType::Gem), gems);
    EXPECT_EQ(Has(CurrencyType::Essence), 3);
  }
}

TEST_F(GameLoopTest, WhoHasLostHisSpellsCanCraftAgain) {
  int64_t atFirst = Has(CurrencyType::Essence);
  Game().Wallet()->Set(CurrencyType::Essence, 0);
  Play(1);
  // Cut off in the middle, so it can't be parsed and the spells count as lost. Without essence the
  // player couldn't craft new ones, which is why he gets the starting amount again.
  engine::Store::Write("QL_Spell", "{\"Slots\": [");
  engine::Store::Flush();
  Restart();
  EXPECT_EQ(Has(CurrencyType::Essence), atFirst);
  // The unreadable entry is logged as one error, and the expected number goes up with it.
  EXPECT_EQ(engine::Log::ErrorCount(), ++errors);
}

TEST_F(GameLoopTest, TheHighestStageNeverGoesBack) {
  GoTo(2, 5);
  GoTo(1, 7);
  Play(0.02);
  Restart();
  const VelmoraProfileModel& profile = Saves().Profile()->Model();
  EXPECT_EQ(Battle().GetProgress().ToString(), "1-7-1");
  // Pairs compare the chapter first, so 2-5 is further than 1-7 although its stage is lower.
  EXPECT_EQ(std::pair(profile.HighestChapter, profile.HighestStage), std::pair(2, 5));
}

TEST_F(GameLoopTest, KeepsWhatThePlayerSetAndWasTold) {
  int told = 0;
  Game().OnStateChanged.Add(engine::Always, [&] { ++told; });
  // 2047 has bits 0 to 10 set, one for each rarity. That is already the setting, so nobody is
  // told.
  Game().SetAutoCraftRarityFilterMask(2047);
  EXPECT_EQ(told, 0) << "nothing but all rarities";
  // 5 is 1 + 4, bits 0 and 2, which come back below as Common and Rare.
  Game().SetAutoCraftRarityFilterMask(5);
  Game().SetAutoCraftEnabled(true);
  Game().MarkGameplayFeatureUnlockNotified(GameplayFeatureType::Pet);
  Game().MarkGameplayFeatureUnlockNotified(static_cast<GameplayFeatureType>(31));
  EXPECT_EQ(told, 2);
  Play(0.02);
  Restart();
  std::vector<VelmoraRarity> rarities;
  Game().FillAutoCraftRarityFilters(rarities);
  EXPECT_THAT(rarities, testing::ElementsAre(VelmoraRarity::Common, VelmoraRarity::Rare));
  // Bit 11 lies beyond the eleven that the mask uses.
  EXPECT_FALSE(Game().HasAutoCraftRarityFilter(static_cast<VelmoraRarity>(11)));
  EXPECT_FALSE(Game().IsAutoCraftEnabled()) << "it never starts by itself";
  EXPECT_TRUE(Game().IsAutoCraftFeatureUnlocked());
  EXPECT_TRUE(Game().IsGameplayFeatureUnlockNotified(GameplayFeatureType::Pet));
  EXPECT_FALSE(Game().IsGameplayFeatureUnlockNotified(GameplayFeatureType::Dungeons));
}

TEST_F(GameLoopTest, ARefusedCommandLetsTheScreensDrawAnew) {
  int told = 0;
  Game().Wallet()->Set(CurrencyType::Gold, 0);
  while (Game().StartProbabilityUpgrade()) Game().ApplyProbabilityUpgrade();
  // Listens only after the upgrades that cost nothing are through, so just the two refusals are
  // counted.
  Game().OnStateChanged.Add(engine::Always, [&] { ++told; });
  EXPECT_FALSE(Game().StartProbabilityUpgrade());
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(Game().ClaimIdleReward());
  EXPECT_EQ(told, 2);
}

// The short form of tools/long_run.cpp.
TEST_F(GameLoopTest, ASimplePlayerGetsThroughTheFirstStages) {
  SimplePlayer::Begin();
  // Long enough for a stage each time: a restart begins it anew.
  for (int visit = 0; visit < 3; ++visit) {
    // 7200 steps of 1/30 second, four minutes for each visit.
    for (int i = 0; i < 30 * 240; ++i) application.Step(1.0 / 30);
    // A copy, because the restart loads the player data anew and the values from before are needed
    // for comparison.
    const VelmoraProfileModel profile = Saves().Profile()->Model();
    int crafts = Game().Inventory()->TotalCraftCount();
    Restart();
    SimplePlayer::Begin();
    EXPECT_EQ(Saves().Profile()->Model().HighestStage, profile.HighestStage);
    EXPECT_EQ(Game().Inventory()->TotalCraftCount(), crafts);
  }
  const VelmoraProfileModel& profile = Saves().Profile()->Model();
  // Compared as a pair, so a player who has reached 2-1 passes as well.
  EXPECT_GE(std::pair(profile.HighestChapter, profile.HighestStage), std::pair(1, 4));
}

}  // namespace Quillora
