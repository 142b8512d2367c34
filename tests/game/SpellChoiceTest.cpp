/*
 * Plays the choice between a newly crafted spell and the one in its slot, through taps on the real
 * screen. A craft for a taken slot stays pending and opens VelmoraCraftChoice. There BtnEquip
 * swaps the two spells at once and leaves the window open, so it can be tapped again to swap back,
 * while BtnSell sells the one not worn and ends the conflict. Play lets time pass between the
 * steps, because windows and crafts need a moment to come and go.
 */
#include "GameplayScreenTest.h"

namespace Quillora {

TEST_F(GameplayScreenTest, ATapUnderWaySellsNoSpell) {
  FillBook();
  Game().Inventory()->SetGuaranteedCraft("Fire_2a", 5);
  Tap("BtnCraft");
  // Small steps stop the wait as soon as the window is there, so that the next tap comes while it
  // is still new. Such a tap, perhaps meant for something else, must sell nothing.
  for (int i = 0; i < 60 && !IsOpen("VelmoraCraftChoice"); ++i) Play(0.05);
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Play(0.5);
  ASSERT_TRUE(IsOpen("VelmoraCraftChoice"));
  Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
  EXPECT_EQ(Book().GetSlot(0)->SpellId, "Fire_2a");
}

TEST_F(GameplayScreenTest, TheNinthSpellAsks) {
  FillBook();
  Craft("Fire_2a");
  ASSERT_TRUE(IsOpen("VelmoraCraftChoice"));
  EXPECT_FALSE(IsShown("Panel/Craft"));
  EXPECT_TRUE(IsShown("Panel/PendingCraft"));
  EXPECT_EQ(Book().GetSlot(0)->SpellId, "Fire_1a");

  // Both are read before the tap, since the swap changes the power and the text on the button.
  const int power = Game().Power();
  const std::string promised = TextOf("VelmoraCraftChoice/Container/Panel/BtnEquip/Price/Text");
  Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
  EXPECT_EQ(Book().GetSlot(0)->SpellId, "Fire_2a") << "tried at once";
  EXPECT_THAT(promised, testing::StartsWith(fmt::format("Power {:+}, damage +", Game().Power() - power)));
  // The old spell's price is found from an equal one made for the purpose. The gold is only
  // checked for a minimum, which leaves room for other income.
  int64_t gold = Gold(), price = Book().GetSellGold(Book().CreateVelmoraForSetup("Fire_1a", 1));
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  EXPECT_GE(Gold(), gold + price);
  EXPECT_EQ(Result(), fmt::format("Equipped crafted spell, sold previous spell (+{} Gold)", price));
  Play(0.5);
  EXPECT_FALSE(IsOpen("VelmoraCraftChoice"));
  EXPECT_TRUE(IsShown("Panel/Craft"));
}

TEST_F(GameplayScreenTest, TheFirstSpellOfARarityIsCelebrated) {
  const char* rays = "VelmoraCraftChoice/Container/Panel/Crafted/Glow/Rays";
  FillBook();
  Craft("Fire_2a");
  EXPECT_TRUE(IsShown(rays));
  EXPECT_TRUE(IsShown("VelmoraCraftChoice/Overlay/Confetti"));
  Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
  // The swap puts the old Fire_1a on the card for the crafted spell, so the rays go out although
  // nothing has been sold yet.
  EXPECT_FALSE(IsShown(rays)) << "the commoner one lies there now";
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Play(0.5);
  Craft("Ice_2a");
  EXPECT_TRUE(IsShown(rays)) << "rarer than the one in its slot";
  // Rays compare with the slot, confetti with all that came before: Ice_2a beats Ice_1a, but
  // Fire_2a has already been the first spell of rarity 2.
  EXPECT_FALSE(IsShown("VelmoraCraftChoice/Overlay/Confetti"));
}

TEST_F(GameplayScreenTest, TheLastSlotToReachARarityIsCelebrated) {
  auto saysSo = [] {
    return TextOf("VelmoraCraftChoice/Container/Panel/Hint/Text").starts_with("All your spells are");
  };
  FillBook();
  // One slot after the other rises to rarity 8. Only with Dark, the eighth, have all of them
  // reached it.
  for (const char* element : {"Fire", "Lightning", "Ice", "Wind", "Earth", "Arcane", "Light", "Dark"}) {
    Craft((element + std::string("_8a")).c_str());
    Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
    Play(0.5);
    // The string_view makes this compare letters. Two plain char pointers would be compared by
    // address.
    const bool isLast = element == std::string_view("Dark");
    EXPECT_EQ(saysSo(), isLast) << element;
    if (isLast) {
      // The first swap puts the old spell back, the second completes the set again. Two swaps also
      // leave Dark_8a worn, so that the sale below gets rid of the old one.
      for (int swap = 0; swap < 2; ++swap) {
        Play(1);
        Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
        EXPECT_FALSE(saysSo()) << "once is enough";
      }
    }
    Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
    Play(1.5);
  }
  // Trying the worse spell breaks the full set, and taking it off restores it. That return is no
  // achievement and must not be announced.
  Craft("Dark_7a");
  for (int swap = 0; swap < 2; ++swap) {
    Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
    EXPECT_FALSE(saysSo()) << "he only takes a worse one off again";
    Play(1);
  }
}

TEST_F(GameplayScreenTest, AHintSpeaksForTheSpellToBeKept) {
  FillBook();
  // This is the very item in the slot, not a copy, so the changes below count in the comparison.
  // Level 90 and the critical chance make it the one worth keeping.
  const std::shared_ptr<VelmoraItem> worn = Book().GetSlot(0);
  worn->Level = 90;
  worn->SubStats = {{SpellSubStatType::CritChance, 0.5f}};
  std::set<std::string> hints;
  for (int i = 0; i < 40; ++i) {
    Book().SetGuaranteedCraft("Fire_1a", 1);
    VelmoraCraftResult craft;
    // Crafts and applies directly, without the button and its animation, to get through 40 rounds
    // quickly.
    Game().CraftVelmora(craft);
    Game().ApplyCraftResult(craft);
    UIManager::ShowPopup("VelmoraCraftChoice");
    Play(0.1);
    // Only the last 19 rounds are collected, and earlier hints are left unchecked. The set sorts
    // the texts and drops repeats, which is why the expected hints stand in alphabetical order.
    if (i > 20) hints.insert(TextOf("VelmoraCraftChoice/Container/Panel/Hint/Text"));
    int gold;
    Game().ResolvePendingCraftSelection(false, gold);
    Play(0.5);
  }
  EXPECT_THAT(hints, ElementsAre(StartsWith("Crit Rate"), StartsWith("Every equipped spell adds its damage"),
                                 StartsWith("Power counts")));

  // Now the crafted spell wins on plain damage, but the old one keeps its critical chance and is
  // still stronger on the whole.
  worn->Level = 1;
  Craft("Fire_1a", 3);
  const std::string panel = "VelmoraCraftChoice/Container/Panel/";
  EXPECT_EQ(TextOf(panel + "Hint/Text"), "More Damage, but your old one's extra stats make you stronger!");
}

TEST_F(GameplayScreenTest, AdviceAboutTwoSpellsIsNeverThatOfTheLastTwo) {
  FillBook();
  const std::string panel = "VelmoraCraftChoice/Container/Panel/";
  std::string first;
  for (const char* spell : {"Ice_2a", "Fire_2a"}) {
    Craft(spell);
    // Taken in the first round only. The second craft must start with the same advice, not with
    // the "sell the old one" that closed the first round.
    if (first.empty()) first = TextOf(panel + "Hint/Text");
    EXPECT_EQ(TextOf(panel + "Hint/Text"), first);
    Tap(panel + "BtnEquip");
    Play(0.5);
    EXPECT_THAT(TextOf(panel + "Hint/Text"), EndsWith("Now sell the old one!"));
    Tap(panel + "BtnSell");
    Play(1.5);
  }
}

TEST_F(GameplayScreenTest, ARarerSpellIsSoldOnlyIfThePlayerIsSure) {
  FillBook();
  Craft("Ice_4a");
  auto* choice = UIManager::GetVisiblePopup("VelmoraCraftChoice");
  ASSERT_TRUE(choice);
  // The untried Ice_4a is rarer than the spell worn, so selling it asks first. "No" leaves the
  // conflict open and the next tap asks again; only "Yes" settles it, and Ice_1a stays in its
  // slot.
  for (const char* answer : {"BtnNo", "BtnYes"}) {
    Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
    Play(0.5);
    ASSERT_TRUE(IsOpen("MessageBox"));
    EXPECT_TRUE(Game().HasPendingCraftConflict());
    Tap(answer);
    Play(0.5);
  }
  EXPECT_FALSE(Game().HasPendingCraftConflict());
  EXPECT_EQ(Book().GetSlot(2)->SpellId, "Ice_1a");
  EXPECT_THAT(Result(), StartsWith("Kept previous spell"));
}

TEST_F(GameplayScreenTest, AChoiceWaitsForOtherWindowsAndAutoCraftForTheChoice) {
  FillBook();
  Craft("Fire_1a");
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Play(1.5);
  Book().SetGuaranteedCraft("Fire_2a", 5);
  Tap("BtnCraft");
  // This window opens while the craft is still under way. The choice has to wait until it is gone.
  UIManager::ShowPopup("VelmoraAutoCraftSetting");
  Play(2);
  EXPECT_FALSE(IsOpen("VelmoraCraftChoice"));
  UIManager::GetVisiblePopup("VelmoraAutoCraftSetting")->Hide(false);
  Play(0.5);
  ASSERT_TRUE(IsOpen("VelmoraCraftChoice"));

  Tap("VelmoraCraftChoice/Container/Panel/BtnClose");
  Play(0.5);
  // Closing the choice did not answer it. Auto craft cannot go on past an open conflict, so
  // switching it on brings the question back.
  Game().SetAutoCraftEnabled(true);
  Play(0.5);
  EXPECT_TRUE(IsOpen("VelmoraCraftChoice")) << "nothing would be crafted, and nobody knew why";
}

TEST_F(GameplayScreenTest, AChoiceNeverLiesOverAWindowThatHasJustBeenOpened) {
  FillBook();
  GoTo(1, 5);
  Wizard().Invulnerable = true;  // questions wait while he hears why he was beaten
  // Tries about twenty moments from 0.5 to 1.5 seconds after the tap, to catch the instant at
  // which the choice is about to open.
  for (double moment = 0.5; moment < 1.5; moment += 0.05) {
    SCOPED_TRACE(moment);
    Book().SetGuaranteedCraft("Fire_1a", 1);
    Tap("BtnCraft");
    Play(moment);
    auto* level = Find("Panel/BtnLevel")->GetComponent<Button>();
    // OnClick skips the check whether the button can be reached, so this makes sure that no window
    // is open or on its way.
    if (!UIManager::GetComingPopup() && !IsOpen("VelmoraCraftChoice")) level->OnClick();
    Play(1.5);
    // Two booleans that differ mean that exactly one of the windows is open.
    EXPECT_NE(IsOpen("VelmoraCraftChoice"), IsOpen("ProbabilityInfomation"));
    if (IsOpen("ProbabilityInfomation")) UIManager::GetVisiblePopup("ProbabilityInfomation")->Hide(true);
    Play(0.6);
    Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
    Play(1.2);
  }
}

TEST_F(GameplayScreenTest, WhoStopsAutoCraftDecidesAboutItsLastSpell) {
  FillBook();
  Game().SetAutoCraftRarityFilterMask(0);
  Book().SetGuaranteedCraft("Fire_1a", 5);
  Game().SetAutoCraftEnabled(true);
  // Long enough to start a craft, too short to finish it. Its result comes after auto craft has
  // been stopped and is left to the player.
  Play(0.1);
  Game().SetAutoCraftEnabled(false);
  Play(2);
  EXPECT_TRUE(IsOpen("VelmoraCraftChoice"));
  EXPECT_TRUE(Game().HasPendingCraftConflict());
}

TEST_F(GameplayScreenTest, ASimplePlayerAnswersWhatAutoCraftAsks) {
  FillBook();
  Game().Wallet()->Set(CurrencyType::Essence, 1000);
  SimplePlayer::Begin(0.5f);
  Game().SetAutoCraftEnabled(true);
  const int before = Book().TotalCraftCount();
  Play(40);
  // An unanswered choice would hold up auto craft, so going beyond two more batches shows that the
  // questions were answered.
  EXPECT_GT(Book().TotalCraftCount(), before + 2 * Game().GetAutoCraftBatchSize());
  EXPECT_TRUE(Game().IsAutoCraftEnabled());
}

TEST_F(GameplayScreenTest, AChoiceSurvivesTheEndOfTheGame) {
  FillBook();
  Craft("Wind_3a");
  Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
  Play(0.1);
  Restart();
  Play(0.5);
  EXPECT_FALSE(IsOpen("VelmoraCraftChoice"));
  Tap("Panel/PendingCraft");
  Play(0.5);
  ASSERT_TRUE(IsOpen("VelmoraCraftChoice"));
  // The swap made before the restart was saved with the conflict: the new spell is on the equipped
  // side, and selling gets rid of the old one.
  EXPECT_TRUE(IsShown("VelmoraCraftChoice/Container/Panel/Equipped/Tags/New")) << "it was being tried";
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  EXPECT_EQ(Book().GetSlot(3)->SpellId, "Wind_3a");
}

TEST_F(GameplayScreenTest, ASpellIsNotLostWhenThePlayerLooksAway) {
  Play(1);
  // Starts a craft and stops after 0.4 seconds, before the spell is in the book. Hiding the
  // windows, or pausing the game, must then put it there at once.
  auto craftHalf = [this](const char* spell) {
    Book().SetGuaranteedCraft(spell, 1);
    World::FindFirst<UI::VelmoraGameplayCraft>()->OnBtnCraftClick();
    Play(0.4);
  };
  craftHalf("Ice_1a");
  EXPECT_FALSE(Book().GetSlot(2));
  UIManager::HideAllPopups(true);
  EXPECT_TRUE(Book().GetSlot(2));
  UIManager::ShowPopup("VelmoraGameplay");
  Play(0.2);

  craftHalf("Dark_1a");
  application.Pause();
  application.Resume();
  EXPECT_TRUE(Book().GetSlot(7));
  // Gives a leftover animation time to apply its spell a second time. Two crafts must still count
  // as two.
  Play(2);
  EXPECT_EQ(Book().TotalCraftCount(), 2);
  EXPECT_FALSE(Game().HasPendingCraft()) << "applied once";
}

}  // namespace Quillora
