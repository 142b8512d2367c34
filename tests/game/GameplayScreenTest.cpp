#include "RunningGameTest.h"
#include "engine/app/Driver.h"
#include "engine/graphics/Rig.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/Tutorial/TutorialHand.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/GameDriver.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayCraft.h"

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;
using testing::EndsWith;
using testing::StartsWith;

// Somebody taps what the running game shows.
class GameplayScreenTest : public RunningGameTest {
protected:
  void Tap(std::string_view place) { EXPECT_TRUE(_driver.Tap(place)) << place; }
  static SceneObject* Find(std::string_view path) {
    SceneObject* found = World::Find(path);
    EXPECT_TRUE(found) << path;
    return found;
  }
  static bool IsShown(std::string_view path) { return Find(path)->IsActiveInHierarchy(); }
  static std::string TextOf(std::string_view path) { return Find(path)->GetComponent<Label>()->Text(); }
  static std::string Result() { return TextOf("Panel/Result/Text"); }
  static std::string Alert() {
    auto* alert = Find("Alerts")->GetComponentInChildren<Orvo::UI::UIAlertItemWithEffect>();
    return alert ? alert->GetComponentInChildren<Label>()->Text() : "";
  }
  static VelmoraInventorySystem& Book() { return *Game().Inventory(); }
  static int64_t Gold() { return Game().Wallet()->Get(CurrencyType::Gold); }
  static bool IsOpen(const char* popup) { return UIManager::GetVisiblePopup(popup) != nullptr; }

  // With a spell in each slot, so that the next craft asks.
  void FillBook() {
    Play(0.5);
    for (const char* spell :
         {"Fire_1a", "Lightning_1a", "Ice_1a", "Wind_1a", "Earth_1a", "Arcane_1a", "Light_1a", "Dark_1a"}) {
      Equip(spell, 1);
    }
    Play(0.1);
  }
  // A craft of just this spell, seen through to its end.
  void Craft(const char* spell, int level = 5) {
    Book().SetGuaranteedCraft(spell, level);
    if (TutorialManager()->CurrentStep()) {
      Tap("Craft_TapButton/Target/Button");
    } else {
      Tap("BtnCraft");
    }
    Play(1.6);
  }
  void FreeLandBehindWindow() {
    FillBook();
    GoTo(1, 10);
    Craft("Fire_1a");
    for (int i = 0; i < 300 && Battle().GetComingProgress().Chapter == 1; ++i) {
      KillEnemies();
      Play(0.1);
    }
  }
  static Sorvani::Tutorial::TutorialManager* TutorialManager() {
    return Sorvani::Tutorial::TutorialManager::Instance();
  }

private:
  Driver _driver{application};
};

TEST_F(GameplayScreenTest, TheFirstSpellTakesOneTap) {
  const double start = Time::RealNow();
  Play(1.8);
  ASSERT_TRUE(TutorialManager()->CurrentStep());
  Tap("Craft_TapButton/Target/Button");
  Play(1.06);
  EXPECT_THAT(Result(), EndsWith("(auto-equip in 0.1s)"));
  Play(0.14);
  EXPECT_TRUE(Book().GetEquipped());
  EXPECT_THAT(Result(), testing::HasSubstr("[Novice]"));
  EXPECT_GT(Game().Power(), 0);
  EXPECT_LT(Time::RealNow() - start, 5);
  Play(1);
  EXPECT_FALSE(TutorialManager()->CurrentStep());
  Restart();
  Play(1);
  EXPECT_FALSE(TutorialManager()->CurrentStep()) << "once is enough";
}

TEST_F(GameplayScreenTest, ATapIsAnsweredInTheNextFrame) {
  Play(1.6);
  Craft("Fire_1a");
  RigPlayer& book = Find("Panel/Book")->GetComponent<RigGraphic>()->Player();
  EXPECT_EQ(book.Current()->Name, "idle");
  Tap("BtnCraft");
  EXPECT_EQ(book.Current()->Name, "forge");
  EXPECT_LT(book.TimeInClip(), 0.04f);
}

TEST_F(GameplayScreenTest, ATapUnderWaySellsNoSpell) {
  FillBook();
  Game().Inventory()->SetGuaranteedCraft("Fire_2a", 5);
  Tap("BtnCraft");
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

  const int power = Game().Power();
  const std::string promised = TextOf("VelmoraCraftChoice/Container/Panel/BtnEquip/Price/Text");
  Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
  EXPECT_EQ(Book().GetSlot(0)->SpellId, "Fire_2a") << "tried at once";
  EXPECT_THAT(promised, testing::StartsWith(fmt::format("Power {:+}, damage +", Game().Power() - power)));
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
  EXPECT_FALSE(IsShown(rays)) << "the commoner one lies there now";
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Play(0.5);
  Craft("Ice_2a");
  EXPECT_TRUE(IsShown(rays)) << "rarer than the one in its slot";
  EXPECT_FALSE(IsShown("VelmoraCraftChoice/Overlay/Confetti"));
}

TEST_F(GameplayScreenTest, TheLastSlotToReachARarityIsCelebrated) {
  FillBook();
  for (const char* element : {"Fire", "Lightning", "Ice", "Wind", "Earth", "Arcane", "Light", "Dark"}) {
    Craft((element + std::string("_8a")).c_str());
    Tap("VelmoraCraftChoice/Container/Panel/BtnEquip");
    Play(0.5);
    const bool isLast = element == std::string_view("Dark");
    EXPECT_EQ(TextOf("VelmoraCraftChoice/Container/Panel/Hint/Text").starts_with("All your spells are"),
              isLast)
        << element;
    Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
    Play(1.5);
  }
}

TEST_F(GameplayScreenTest, AdviceAboutTwoSpellsIsNeverThatOfTheLastTwo) {
  FillBook();
  const std::string panel = "VelmoraCraftChoice/Container/Panel/";
  std::string first;
  for (const char* spell : {"Ice_2a", "Fire_2a"}) {
    Craft(spell);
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
  UIManager::ShowPopup("VelmoraAutoCraftSetting");
  Play(2);
  EXPECT_FALSE(IsOpen("VelmoraCraftChoice"));
  UIManager::GetVisiblePopup("VelmoraAutoCraftSetting")->Hide(false);
  Play(0.5);
  ASSERT_TRUE(IsOpen("VelmoraCraftChoice"));

  Tap("VelmoraCraftChoice/Container/Panel/BtnClose");
  Play(0.5);
  Game().SetAutoCraftEnabled(true);
  Play(0.5);
  EXPECT_TRUE(IsOpen("VelmoraCraftChoice")) << "nothing would be crafted, and nobody knew why";
}

TEST_F(GameplayScreenTest, AChoiceNeverLiesOverAWindowThatHasJustBeenOpened) {
  FillBook();
  GoTo(1, 5);
  Wizard().Invulnerable = true;  // questions wait while he hears why he was beaten
  for (double moment = 0.5; moment < 1.5; moment += 0.05) {
    SCOPED_TRACE(moment);
    Book().SetGuaranteedCraft("Fire_1a", 1);
    Tap("BtnCraft");
    Play(moment);
    auto* level = Find("Panel/BtnLevel")->GetComponent<Button>();
    if (!UIManager::GetComingPopup() && !IsOpen("VelmoraCraftChoice")) level->OnClick();
    Play(1.5);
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
  EXPECT_TRUE(IsShown("VelmoraCraftChoice/Container/Panel/Equipped/Tags/New")) << "it was being tried";
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  EXPECT_EQ(Book().GetSlot(3)->SpellId, "Wind_3a");
}

TEST_F(GameplayScreenTest, ASpellIsNotLostWhenThePlayerLooksAway) {
  Play(1);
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
  Play(2);
  EXPECT_EQ(Book().TotalCraftCount(), 2);
  EXPECT_FALSE(Game().HasPendingCraft()) << "applied once";
}

TEST_F(GameplayScreenTest, WithoutEssenceTheButtonSaysSo) {
  FillBook();
  Craft("Fire_1a");
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Play(0.5);
  Game().Wallet()->Set(CurrencyType::Essence, 0);
  Tap("BtnCraft");
  EXPECT_EQ(Result(), "Craft failed (Need Essence)");
}

TEST_F(GameplayScreenTest, WhatIsNotOpenYetSaysWhen) {
  Play(1);
  Craft("Fire_1a");
  struct Case {
    int Chapter, Stage;
    bool HasLevel, HasIdle, HasAuto;
  } cases[] = {{1, 4, false, false, false},
               {1, 5, true, false, false},
               {1, 9, true, true, false},
               {2, 10, true, true, true}};
  for (const Case& c : cases) {
    SCOPED_TRACE(fmt::format("{}-{}", c.Chapter, c.Stage));
    GoTo(c.Chapter, c.Stage);
    Play(0.1);
    EXPECT_EQ(IsShown("Panel/BtnLevel"), c.HasLevel);
    EXPECT_EQ(IsShown("Panel/BtnAuto"), c.HasLevel);
    EXPECT_EQ(IsShown("BtnIdle"), c.HasIdle);
    EXPECT_EQ(IsShown("BtnAuto/AutoStateOff"), c.HasAuto);
    EXPECT_EQ(IsShown("BtnAuto/WaitUnlockStage"), c.HasLevel && !c.HasAuto);
    EXPECT_EQ(IsShown("Tabs/Dungeons/Locked"), !c.HasAuto);
  }
  Play(3);
  Tap("Tabs/Pets");
  EXPECT_EQ(Alert(), "Unlock at Battle 2-15.");
  EXPECT_TRUE(IsOpen("VelmoraGameplay"));
}

TEST_F(GameplayScreenTest, KingsAndNewLandsAreAnnouncedByName) {
  Craft("Fire_1a");
  GoTo(1, 9);
  for (const char* news : {"The king of the Greenwood awaits you!", "You have freed the Greenwood!"}) {
    ClearStage();
    EXPECT_THAT(TextOf("VelmoraGameplay/Container/Safe/Loading/Scene/Tip/Text"), StartsWith(news));
    Play(1);
  }
  for (int chapter = 1; chapter <= VelmoraConfigManager::BattleStageWave->GetMaxChapter(); ++chapter)
    EXPECT_NE(Battle().GetLandName(chapter), "") << chapter;
}

TEST_F(GameplayScreenTest, AFreedLandIsCelebratedOnceItCanBeSeen) {
  FreeLandBehindWindow();
  Play(5);
  EXPECT_EQ(Battle().Chapter(), 1);
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Play(1);
  EXPECT_THAT(TextOf("VelmoraGameplay/Container/Safe/Loading/Scene/Tip/Text"), StartsWith("You have freed"));
  EXPECT_TRUE(IsShown("VelmoraGameplay/Container/Safe/Loading/Scene/NewLand"));
  Play(6);
  EXPECT_EQ(Battle().Chapter(), 2);
}

TEST_F(GameplayScreenTest, NoKingIsMetWhileThePlayerLooksElsewhere) {
  Craft("Fire_1a");
  GoTo(2, 15);
  auto killUntil = [this](auto isReached) {
    for (int i = 0; i < 300 && !isReached(); ++i) {
      KillEnemies();
      Play(0.1);
    }
  };
  auto isKingThere = [] { return Battle().GetMainUnitRoomIndex() == Battle().GetMaxWaveInStage(); };
  Wizard().Invulnerable = true;
  Tap("Tabs/Pets");
  killUntil(isKingThere);
  EXPECT_FALSE(isKingThere());
  Tap("Tabs/Battle");
  Play(5);
  EXPECT_THAT(TextOf("WizardSpeech(Clone)/Text"), StartsWith("The king of the Red Desert awaits you!"));
  killUntil(isKingThere);
  EXPECT_TRUE(isKingThere());

  // Whoever leaves now hears of it on his return.
  Tap("Tabs/Pets");
  killUntil([] { return Battle().Chapter() == 3; });
  Tap("Tabs/Battle");
  Play(1);
  EXPECT_THAT(TextOf("VelmoraGameplay/Container/Safe/Loading/Scene/Tip/Text"),
              StartsWith("You have freed the Red Desert!"));
}

TEST_F(GameplayScreenTest, AFreedLandIsSavedBeforeItCanBeSeen) {
  FreeLandBehindWindow();
  Restart();
  EXPECT_EQ(Battle().Chapter(), 2);
}

TEST_F(GameplayScreenTest, ADefeatBehindAWindowIsToldAsWell) {
  FillBook();
  Craft("Fire_1a");
  GoTo(2, 5);
  Play(0.1);
  Kill(Wizard());
  Play(4);
  ASSERT_TRUE(IsOpen("VelmoraCraftChoice"));
  EXPECT_THAT(TextOf("WizardSpeech(Clone)/Text"), StartsWith("You were beaten. Back to Battle 2-4!"));
  GoTo(2, 8);
  Play(0.5);
  EXPECT_FALSE(IsShown("WizardSpeech(Clone)")) << "that is over";
}

TEST_F(GameplayScreenTest, TextsOverTheBattleDoNotOutliveAVisitElsewhere) {
  Craft("Fire_1a");
  GoTo(3, 1);
  Play(3);
  Wizard().Invulnerable = true;
  World::FindFirst<UIFloatingTextManager>()->ShowWorld(Wizard().GetPosition(), "+79", 0, {});
  Play(0.1);
  EXPECT_TRUE(World::FindFirst<UIFloatingText>());
  Tap("Tabs/Pets");
  Play(0.5);
  EXPECT_FALSE(IsOpen("VelmoraGameplay"));
  Tap("Tabs/Battle");
  Play(0.5);
  EXPECT_TRUE(IsOpen("VelmoraGameplay"));
  EXPECT_FALSE(World::FindFirst<UIFloatingText>());
}

TEST_F(GameplayScreenTest, SpellsCanBeEquippedByHand) {
  Play(0.5);
  Game().Inventory()->SetGuaranteedCraft("Light_1a", 3);
  auto* craft = World::FindFirst<UI::VelmoraGameplayCraft>();
  const Field* option =
      TypeOf<UI::VelmoraGameplayCraft>().FindField("_useManualEquipPopupForNonConflictCraft");
  *static_cast<bool*>(option->In(craft)) = true;
  craft->OnBtnCraftClick();
  Play(1.6);
  EXPECT_THAT(Result(), EndsWith(" - tap Equip"));
  ASSERT_TRUE(IsOpen("VelmoraCraftPendingEquip"));
  EXPECT_FALSE(Book().GetSlot(6));
  UIManager::GetVisiblePopup("VelmoraCraftPendingEquip")->OnCloseClick();
  Play(0.5);
  craft->OnBtnCraftClick();
  EXPECT_EQ(Result(), "Pending spell waiting for Equip");
  Play(0.5);
  World::Find("VelmoraCraftPendingEquip/Container/Panel/BtnEquip")->GetComponent<Button>()->OnClick();
  EXPECT_EQ(Result(), "Equipped crafted spell");
  EXPECT_TRUE(Book().GetSlot(6));
  EXPECT_FALSE(Game().HasPendingCraft());
}

}  // namespace Quillora
