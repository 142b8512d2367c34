/*
 * Plays the real game without drawing and checks its popups for rewards, upgrades and automatic
 * crafting. A test brings the game into a state through its systems, opens a popup, taps objects
 * by their path and then compares label texts, wallet and craft counts. Screens react over several
 * frames, so the Play between two steps belongs to the test: shorten it and the next tap may find
 * nothing.
 */
#include "engine/app/Driver.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/Tutorial/TutorialHand.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/RunningGameTest.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/GameDriver.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;

class ProgressScreensTest : public RunningGameTest {
protected:
  void Open(const char* popup) {
    UIManager::ShowPopup(popup);
    Play(0.6);
  }
  void Tap(std::string_view place) { EXPECT_TRUE(_driver.Tap(place)) << place; }
  // Time passes between Pause and Resume, so the game gets it as one absence rather than as frames
  // played. The 0.1 seconds afterwards let it react to the return.
  void StayAway(double seconds) {
    application.Pause();
    application.LetTimePass(seconds);
    application.Resume();
    Play(0.1);
  }
  // A path that leads to nothing gives "none", so the comparison fails with a readable value. An
  // object that is found must carry the Label itself, not on a child.
  static std::string TextOf(std::string_view path) {
    SceneObject* found = World::Find(path);
    return found ? found->GetComponent<Label>()->Text() : "none";
  }
  static int64_t Have(CurrencyType currency) { return Game().Wallet()->Get(currency); }

  Driver _driver{application};
};

// Ninety seconds away must bring exactly 1 essence and at least 90 gold. The wallet is read after
// the return, just before the tap, so nothing earned earlier counts.
TEST_F(ProgressScreensTest, TheChestPaysWhatItShowsAndCloses) {
  GoTo(1, 9);
  StayAway(90);
  Open("VelmoraIdleReward");
  EXPECT_EQ(TextOf("VelmoraIdleReward/Container/Panel/Essence/Amount"), "1");
  const int64_t essence = Have(CurrencyType::Essence), gold = Have(CurrencyType::Gold);
  Tap("VelmoraIdleReward/Container/Panel/BtnCollect");
  EXPECT_EQ(Have(CurrencyType::Essence), essence + 1);
  EXPECT_GE(Have(CurrencyType::Gold), gold + 90);
  Play(1);
  EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraIdleReward"));
}

// Together with the test above this fixes the boundary: the popup opens at stage 1-9 and refuses
// at 1-8, even when it is asked for directly.
TEST_F(ProgressScreensTest, TheChestStaysClosedBeforeItsStage) {
  GoTo(1, 8);
  Open("VelmoraIdleReward");
  EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraIdleReward"));
}

// Closed in the middle of the rows' effect, it shows the new level at once the next time.
TEST_F(ProgressScreensTest, AnUpgradeIsPaidSkippedAndApplied) {
  GoTo(1, 5);
  Game().Probability()->LoadState(2, false, 0, false, true);
  Game().Wallet()->Set(CurrencyType::Gold, 100000);
  Open("ProbabilityInfomation");
  const std::string panel = "ProbabilityInfomation/Container/Panel/";
  EXPECT_EQ(TextOf(panel + "List/Next"), "Lv.3");
  Tap(panel + "Ready/BtnUpgrade");
  EXPECT_LT(Have(CurrencyType::Gold), 100000);
  EXPECT_TRUE(Game().Probability()->IsUpgrading());
  StayAway(100000);
  Tap(panel + "Done/BtnLevelUp");
  EXPECT_EQ(Game().Probability()->CurrentLevel(), 3);
  // Don't put a Play before this: it would let the rows' effect run out, and the case of an
  // interrupted one would go untested.
  UIManager::GetVisiblePopup("ProbabilityInfomation")->Hide(false);
  Play(1);
  Open("ProbabilityInfomation");
  EXPECT_EQ(TextOf(panel + "List/Now"), "Lv.3");
  EXPECT_TRUE(World::Find(panel + "Ready/BtnUpgrade")->IsActiveInHierarchy());
}

TEST_F(ProgressScreensTest, ABookOfTheLastLevelSaysSoAndOffersNothing) {
  GoTo(1, 5);
  Game().Probability()->LoadState(VelmoraConfigManager::ProbabilityLevel->GetMaxLevel(), false, 0, false, true);
  Open("ProbabilityInfomation");
  // Each child's own flag is compared with whether its name is Text_Max, so a part added to Ready
  // later must be hidden at the last level too.
  for (const SceneObject* part : World::Find("ProbabilityInfomation/Container/Panel/Ready")->Children())
    EXPECT_EQ(part->IsActive(), part->Name() == "Text_Max") << part->Name();
}

TEST_F(ProgressScreensTest, WhoPaysNotToWaitHearsThatGoldIsMissing) {
  GoTo(1, 5);
  Game().Wallet()->Set(CurrencyType::Gem, 130);
  // With 5000 gold the message has to go on about the missing gold and write the amount as 5K;
  // with 5000000 it ends after the gems. The $ in each pattern holds it to the end of the text.
  for (const auto& [gold, end] :
       {std::pair{5000, "you have 5K of .* gold.$"}, std::pair{5000000, "gems.$"}}) {
    Game().Probability()->LoadState(60, true, 36000, false, true);
    Game().Wallet()->Set(CurrencyType::Gold, gold);
    Open("ProbabilityInfomation");
    Tap("ProbabilityInfomation/Container/Panel/Upgrading/BtnSkip");
    EXPECT_THAT(TextOf("MessageBox/Container/Panel/Message"), testing::ContainsRegex(end));
    Play(0.5);
    Tap("BtnNo");
    Play(0.5);
  }
}

// However many spells he crafts meanwhile, whose power wants to be told too.
TEST_F(ProgressScreensTest, WhatOpensIsAnnouncedOnce) {
  // Compares whole label texts below the UI manager's object at each try. A false answer means
  // that the text didn't appear before the limit of 6, so a check for silence costs the full wait.
  auto hears = [this](std::string_view text) {
    return _driver.WaitUntil(
        [text] {
          const std::vector<Label*> labels = UIManager::Instance()->Owner()->GetComponentsInChildren<Label>();
          return std::any_of(labels.begin(), labels.end(),
                             [&](Label* label) { return label->Text() == text; });
        },
        6);
  };
  SimplePlayer::Begin(0.5f);
  GoTo(2, 10);
  EXPECT_TRUE(hears("Auto crafts for you!"));
  EXPECT_TRUE(hears("The dungeons are open!"));
  GoTo(2, 9);
  GoTo(2, 10);
  EXPECT_FALSE(hears("Auto crafts for you!"));
  GoTo(3, 1);
  EXPECT_FALSE(hears("A second pet can join you!")) << "he has none";
  for (const char* uid : {"first", "second", "third"}) {
    auto& pets = VelmoraPlayerDataManager::Instance()->Pet()->Model().PetsOwned;
    pets[uid] = std::make_shared<PetData>(PetData{.Uid = uid, .Type = PetType::FireSpirit});
  }
  GoTo(4, 1);
  EXPECT_TRUE(hears("A third pet can join you!"));
}

TEST_F(ProgressScreensTest, WhoWasAwayForLongIsGreetedInTheBattle) {
  auto heard = []() -> std::string {
    const SceneObject* speech = World::Find("WizardSpeech(Clone)");
    return speech && speech->IsActive() ? speech->GetComponentInChildren<Label>()->Text() : "";
  };
  auto greetingAfter = [&](double hours) {
    // Hours become seconds: 0.2 gives 720, too short for a greeting, and 9 gives 32400, which
    // earns one.
    StayAway(hours * 3600);
    Play(3);
    return heard();
  };
  SimplePlayer::Begin(0.5f);
  Play(5);
  SimplePlayer::End();
  GoTo(2, 15);
  Play(5);
  Wizard().Invulnerable = true;
  EXPECT_EQ(greetingAfter(0.2), "");
  EXPECT_EQ(greetingAfter(9), "Welcome back!\n6 keys and a full chest are waiting for you.");
  Play(5);
  EXPECT_THAT(heard(), testing::StartsWith("The king of the Red Desert"));
  Play(5);
  UIManager::ShowPopup("ProbabilityInfomation");
  Play(0.5);
  EXPECT_EQ(greetingAfter(9), "") << "nothing lies over a window";
  UIManager::GetVisiblePopup("ProbabilityInfomation")->Hide(true);
  Play(40);

  // Crafting a guaranteed Fire_2a while Fire_1a is equipped leaves a choice to the player. The
  // popup for that choice must not keep the greeting back, unlike the window above.
  Equip("Fire_1a", 1);
  Game().Inventory()->SetGuaranteedCraft("Fire_2a", 5);
  VelmoraCraftResult craft;
  Game().CraftVelmora(craft);
  Game().ApplyCraftResult(craft);
  UIManager::ShowPopup("VelmoraCraftChoice");
  Play(0.5);
  EXPECT_THAT(greetingAfter(9), testing::StartsWith("Welcome back!"))
      << "beside the question that has waited";
}

// Gives each test a player at stage 2-10 who has one craft behind him and level 1 spells of eight
// elements, so that a new craft meets a spell already worn and has to be sold or asked about. In
// the filter mask a set bit means that its rarity is asked about: 0 sells everything, while 1023,
// the ten lowest bits, makes it ask.
class AutoCraftTest : public ProgressScreensTest {
protected:
  void SetUp() override {
    ProgressScreensTest::SetUp();
    GoTo(2, 10);
    VelmoraCraftResult first;  // so that the first lesson doesn't begin
    Game().CraftVelmora(first);
    Game().ApplyCraftResult(first);
    Play(0.5);
    for (const char* spell :
         {"Fire_1a", "Lightning_1a", "Ice_1a", "Wind_1a", "Earth_1a", "Arcane_1a", "Light_1a", "Dark_1a"}) {
      Equip(spell, 1);
    }
    Play(1);
  }
  static std::string Result() { return TextOf("VelmoraGameplay/Container/Safe/Panel/Result/Text"); }
  // Until it says so on its own.
  void PlayUntilItStops() {
    // Gives up after 600 steps of 0.1 seconds, a minute, so an auto craft that doesn't stop fails
    // the checks instead of hanging the run.
    for (int i = 0; i < 600 && Game().IsAutoCraftEnabled(); ++i) Play(0.1);
  }
};

// One essence pays for one craft here, so 3 essence must give 3 crafts, all sold for gold, before
// it stops on its own.
TEST_F(AutoCraftTest, SellsWhatItNeedNotAskAboutUntilTheEssenceIsSpent) {
  Game().Wallet()->Set(CurrencyType::Essence, 3);
  const int64_t gold = Have(CurrencyType::Gold);
  const int crafts = Game().Inventory()->TotalCraftCount();
  Game().SetAutoCraftRarityFilterMask(0);
  Game().SetAutoCraftEnabled(true);
  PlayUntilItStops();
  EXPECT_EQ(Result(), "Auto craft stopped (Need Essence)");
  EXPECT_EQ(Game().Inventory()->TotalCraftCount(), crafts + 3);
  EXPECT_EQ(Have(CurrencyType::Essence), 0);
  EXPECT_GT(Have(CurrencyType::Gold), gold);
  EXPECT_FALSE(Game().HasPendingCraft());
}

TEST_F(AutoCraftTest, GoesOnAfterAPauseBetweenTheCraftAndItsSale) {
  Game().SetAutoCraftRarityFilterMask(0);
  Game().SetAutoCraftEnabled(true);
  // Small steps of 0.05 seconds, for at most 5 seconds, catch the moment when the craft is shown
  // and its sale is still to come.
  for (int i = 0; i < 100 && Result().find("auto sell") == std::string::npos; ++i) Play(0.05);
  ASSERT_THAT(Result(), testing::HasSubstr("auto sell"));
  StayAway(1);
  const int crafts = Game().Inventory()->TotalCraftCount();
  Play(5);
  EXPECT_GT(Game().Inventory()->TotalCraftCount(), crafts);
}

TEST_F(AutoCraftTest, AsksAgainAfterALookAway) {
  Game().SetAutoCraftRarityFilterMask(1023);
  for (double moment : {0.3, 0.8, 1.3, 3.0}) {
    SCOPED_TRACE(moment);
    Game().SetAutoCraftEnabled(true);
    Play(moment);
    StayAway(1);
    // It waits for the end of a battle that is just won or lost.
    for (int i = 0; i < 100 && !UIManager::GetVisiblePopup("VelmoraCraftChoice"); ++i) Play(0.1);
    ASSERT_TRUE(UIManager::GetVisiblePopup("VelmoraCraftChoice"));
    Play(1);
    Tap("VelmoraCraftChoice/Container/Panel/BtnClose");
    Play(4);
    EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraCraftChoice")) << "he has closed it";
    // Closing leaves the spell undecided. Another look away has to bring the question back, and
    // the tap on BtnSell fails if it didn't.
    StayAway(1);
    Play(4);
    Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
    Game().SetAutoCraftEnabled(false);
    Play(2);
  }
}

TEST_F(AutoCraftTest, LeavesTimeToStopItBetweenTwoQuestions) {
  Game().SetAutoCraftRarityFilterMask(1023);
  Game().SetAutoCraftEnabled(true);
  Play(4);
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  // Two seconds after the sale the next spell is crafted but not yet shown; in this gap BtnAuto
  // can be reached.
  Play(2);
  EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraCraftChoice"));
  ASSERT_TRUE(Game().HasPendingCraft()) << "the next one waits already";
  Tap("BtnAuto");
  Play(4);
  EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraCraftChoice")) << "he has stopped it";
  Tap("Panel/PendingCraft");
  Play(0.5);
  EXPECT_TRUE(UIManager::GetVisiblePopup("VelmoraCraftChoice"));
}

// Whatever he lets it sell from then on.
TEST_F(AutoCraftTest, TheSpellThatItHasAskedAboutStaysThePlayersToDecide) {
  auto isAsked = [] { return UIManager::GetVisiblePopup("VelmoraCraftChoice") != nullptr; };
  const std::string settings = "VelmoraAutoCraftSetting/Container/Panel/";
  // The second round kills the game after the craft is shown and before the question is answered,
  // so the rule has to hold for a spell restored at the start as well.
  for (bool isKilledBefore : {false, true}) {
    SCOPED_TRACE(isKilledBefore);
    Game().SetAutoCraftRarityFilterMask(1023);
    Game().Inventory()->SetGuaranteedCraft("Fire_1a", 5);
    Game().SetAutoCraftEnabled(true);
    if (isKilledBefore) {
      for (int i = 0; i < 60 && !Game().GetShownCraft().Success; ++i) Play(0.02);
      Restart();
    }
    for (int i = 0; i < 200 && !isAsked(); ++i) Play(0.1);  // he may hear of a defeat first
    Play(1);
    Tap("VelmoraCraftChoice/Container/Panel/BtnClose");
    Play(0.5);
    // Auto craft may still be on here. It is stopped first, so that the next tap opens the
    // settings instead of just switching it off.
    if (Game().IsAutoCraftEnabled()) Tap("BtnAuto");
    Tap("BtnAuto");
    Play(1);
    Tap(settings + "List/Rows/Row(Clone)");
    Tap(settings + "BtnStart");
    for (int i = 0; i < 200 && !isAsked(); ++i) Play(0.1);
    // The filter would now sell this spell, yet the player is asked, because he was asked about it
    // before the change.
    ASSERT_TRUE(isAsked() && Game().WouldAutoSell());
    Restart();
    int soldGold;
    EXPECT_TRUE(Game().ResolvePendingCraftSell(soldGold)) << "it was sold without a word";
    Play(1);
  }
}

// A tap where the craft button was, just before the sale.
TEST_F(AutoCraftTest, NothingIsAskedAboutASpellThatItSells) {
  Game().SetAutoCraftRarityFilterMask(0);
  Game().SetAutoCraftEnabled(true);
  // Steps of 0.02 seconds, for at most 2 seconds, stop just after the conflict arises, before the
  // sale can follow.
  for (int i = 0; i < 100 && !Game().HasPendingCraftConflict(); ++i) Play(0.02);
  ASSERT_TRUE(Game().HasPendingCraftConflict());
  Play(0.05);
  EXPECT_FALSE(World::Find("Panel/PendingCraft")->IsActiveInHierarchy());
  UIManager::ShowPopup("VelmoraCraftChoice");
  Play(1.5);
  EXPECT_FALSE(UIManager::GetVisiblePopup("VelmoraCraftChoice")) << "it is sold";
}

TEST_F(AutoCraftTest, HoweverItEndsWhatHeHasNotSeenIsPaidBack) {
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"its button", [this] { Tap("BtnAuto"); }},
      {"another tab", [this] { Tap("Tabs/Dungeons"); }},
      {"the end of the game", [this] { application.Pause(), Restart(); }},
      {"a kill", [this] { Restart(); }}};
  for (const auto& [name, end] : ends) {
    SCOPED_TRACE(name);
    Game().Probability()->LoadState(6, false, 0, false, false);  // three at once
    Game().SetAutoCraftRarityFilterMask(1023);
    const int64_t essence = Have(CurrencyType::Essence);
    Game().SetAutoCraftEnabled(true);
    for (int i = 0; i < 60 && !Game().HasPendingCraft(); ++i) Play(0.1);
    // Three crafted at once cost 3, and two of them are not shown before the end. Starting from
    // 10, the essence goes to 7 and back to 9: only the seen one stays paid.
    EXPECT_EQ(Have(CurrencyType::Essence), essence - 3);
    Play(0.5);
    if (auto* choice = UIManager::GetVisiblePopup("VelmoraCraftChoice")) choice->Hide(true);
    end();
    Play(0.5);
    EXPECT_EQ(Have(CurrencyType::Essence), essence - 1);
    EXPECT_FALSE(Game().IsAutoCraftEnabled());
    int soldGold;
    // Selling the one that is left also clears the way for the next round, which waits for a new
    // pending craft.
    EXPECT_TRUE(Game().ResolvePendingCraftSell(soldGold)) << "this one he has seen";
    if (UIManager::GetVisiblePopup("VelmoraDungeonList")) Tap("Tabs/Battle");
    Play(1);
  }
}

TEST_F(AutoCraftTest, GoesOnByOneTapWhenThePlayerComesBack) {
  auto lookAway = [this] {
    Play(0.2);
    Tap("Tabs/Dungeons");
    Play(0.5);
    EXPECT_FALSE(Game().IsAutoCraftEnabled());
    Tap("Tabs/Battle");
    Play(1);
  };
  auto asks = [] { return UIManager::GetVisiblePopup("VelmoraAutoCraftSetting") != nullptr; };
  Wizard().Invulnerable = true;
  Game().SetAutoCraftRarityFilterMask(0);
  Game().SetAutoCraftEnabled(true);
  lookAway();
  lookAway();  // nothing opened in his way
  Play(5);     // the battle may be covered at first
  EXPECT_FALSE(asks());
  // About 6 seconds after the last return one tap is enough; in the second half it is 31, and the
  // settings are shown again.
  Tap("BtnAuto");
  Play(0.5);
  EXPECT_TRUE(Game().IsAutoCraftEnabled());
  EXPECT_FALSE(asks());

  lookAway();
  Play(30);
  Tap("BtnAuto");
  Play(0.5);
  EXPECT_TRUE(asks()) << "he has let it be, and begins anew";
}

TEST_F(AutoCraftTest, TellsHowToBeAskedLess) {
  for (const char* element : {"Fire", "Lightning", "Ice", "Wind", "Earth", "Arcane", "Light", "Dark"})
    Equip((std::string(element) + "_3a").c_str(), 5);
  Game().Wallet()->Set(CurrencyType::Essence, 50);
  std::vector<VelmoraCraftResult> crafts;
  Game().CraftVelmoraBatch(30, crafts);
  Open("VelmoraAutoCraftSetting");
  const std::string panel = "VelmoraAutoCraftSetting/Container/Panel/";
  EXPECT_EQ(TextOf(panel + "List/Hint"), "Yours beat most Apprentice spells: untick it!");
  Tap(panel + "BtnStart");
  Play(4);
  EXPECT_EQ(TextOf("VelmoraCraftChoice/Container/Panel/Hint/Text"),
            "Tired of selling? Untick Novice in Auto!");
  Tap("VelmoraCraftChoice/Container/Panel/Hint/BtnAuto");
  Play(1);
  // What the screens call Novice is VelmoraRarity::Common in the code. The tap clears its bit, but
  // the spell in question must still be sold by hand.
  EXPECT_FALSE(Game().HasAutoCraftRarityFilter(VelmoraRarity::Common));
  EXPECT_EQ(TextOf("VelmoraCraftChoice/Container/Panel/Hint/Text"),
            "Sell this one. From now on Auto does it for you!");
  EXPECT_FALSE(World::Find("VelmoraCraftChoice/Container/Panel/Hint/BtnAuto")->IsActiveInHierarchy());
  Game().SetAutoCraftRarityFilterMask(0);  // he crafts by hand now
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Game().SetAutoCraftEnabled(false);
  Play(2);
  Tap("BtnCraft");
  Play(2);
  EXPECT_THAT(TextOf("VelmoraCraftChoice/Container/Panel/Hint/Text"),
              testing::Not(testing::HasSubstr("Untick")));
}

TEST_F(AutoCraftTest, TellsWhatIsSoldInVain) {
  for (const char* element : {"Fire", "Lightning", "Ice", "Wind", "Earth", "Arcane", "Light", "Dark"})
    Equip((std::string(element) + "_1a").c_str(), 1);
  Game().SetAutoCraftRarityFilterMask(0);
  Open("VelmoraAutoCraftSetting");
  EXPECT_EQ(TextOf("VelmoraAutoCraftSetting/Container/Panel/List/Hint"),
            "Apprentice spells can beat yours: tick them!");
}

TEST_F(AutoCraftTest, WaitsForTheChoiceAndThenGoesOn) {
  Game().SetAutoCraftRarityFilterMask(1023);
  Game().SetAutoCraftEnabled(true);
  Play(3);
  EXPECT_THAT(Result(), testing::StartsWith("Auto paused (Novice)"));
  EXPECT_TRUE(UIManager::GetVisiblePopup("VelmoraCraftChoice"));
  const int crafts = Game().Inventory()->TotalCraftCount();
  Play(3);
  EXPECT_EQ(Game().Inventory()->TotalCraftCount(), crafts);
  Tap("VelmoraCraftChoice/Container/Panel/BtnSell");
  Play(3);
  EXPECT_GT(Game().Inventory()->TotalCraftCount(), crafts);
  // Checked without a Play in between: hiding the popups must itself switch auto craft off.
  UIManager::HideAllPopups(true);
  EXPECT_FALSE(Game().IsAutoCraftEnabled()) << "never behind the player's back";
}

}  // namespace Quillora::UI
