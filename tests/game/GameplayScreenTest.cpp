/*
 * Plays through the screens as a player would: a test prepares a craft, a stage or a fight, lets
 * time pass and then reads texts, buttons and open windows. The lengths of the waits are part of
 * what is tested, because they decide whether a countdown, an animation or a speech is still going
 * on. Several tests cover the battle with a window or another tab and check that its news waits
 * until it can be seen.
 */
#include "GameplayScreenTest.h"

namespace Quillora {

TEST_F(GameplayScreenTest, TheFirstSpellTakesOneTap) {
  const double start = Time::RealNow();
  Play(1.8);
  ASSERT_TRUE(TutorialManager()->CurrentStep());
  Tap("Craft_TapButton/Target/Button");
  Play(1.06);
  EXPECT_THAT(Result(), EndsWith("(auto-equip in 0.1s)"));
  // The text promised 0.1 s more, and 0.14 s is just enough to pass that.
  Play(0.14);
  EXPECT_TRUE(Book().GetEquipped());
  EXPECT_THAT(Result(), testing::HasSubstr("[Novice]"));
  EXPECT_GT(Game().Power(), 0);
  // The waits so far add up to 1.8 + 1.06 + 0.14 = 3 s.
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
  // So short a time in the clip means that it began with the tap and not some frames later.
  EXPECT_LT(book.TimeInClip(), 0.04f);
}

TEST_F(GameplayScreenTest, WithoutEssenceTheButtonSaysSo) {
  FillBook();
  Craft("Fire_1a");
  // The question of the full slot is answered first, so that the next tap meets the lack of
  // essence and not a waiting craft.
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
  // At 1-5, for example, the auto button is there but shows the stage to wait for, and at 2-10 it
  // shows its off state instead. The dungeons open together with it.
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
  // The last case left the game at 2-10, five stages too early for pets, so the tap gives an alert
  // and the screen stays.
  Tap("Tabs/Pets");
  EXPECT_EQ(Alert(), "Unlock at Battle 2-15.");
  EXPECT_TRUE(IsOpen("VelmoraGameplay"));
}

TEST_F(GameplayScreenTest, KingsAndNewLandsAreAnnouncedByName) {
  Craft("Fire_1a");
  GoTo(1, 9);
  // Stage 9 is the last one before the king, so clearing it announces him, and clearing his own
  // stage frees the land.
  for (const char* news : {"The king of the Greenwood awaits you!", "You have freed the Greenwood!"}) {
    ClearStage();
    EXPECT_THAT(TextOf("VelmoraGameplay/Container/Safe/Loading/Scene/Tip/Text"), StartsWith(news));
    Play(1);
  }
  // Goes by the table, so a chapter added there without a name fails here.
  for (int chapter = 1; chapter <= VelmoraConfigManager::BattleStageWave->GetMaxChapter(); ++chapter)
    EXPECT_NE(Battle().GetLandName(chapter), "") << chapter;
}

TEST_F(GameplayScreenTest, AFreedLandIsCelebratedOnceItCanBeSeen) {
  FreeLandBehindWindow();
  Play(5);
  // Five seconds after the king's fall the chapter still stands at 1, because the question from
  // FreeLandBehindWindow covers the battle.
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
  // Gives up quietly after 300 rounds of 0.1 s, about 30 s of game time, so the caller has to
  // check what was reached.
  auto killUntil = [this](auto isReached) {
    for (int i = 0; i < 300 && !isReached(); ++i) {
      KillEnemies();
      Play(0.1);
    }
  };
  // The king waits in the last room of a stage.
  auto isKingThere = [] { return Battle().GetMainUnitRoomIndex() == Battle().GetMaxWaveInStage(); };
  // A defeat would throw the wizard back to an earlier stage and spoil the wait for the king.
  Wizard().Invulnerable = true;
  Tap("Tabs/Pets");
  killUntil(isKingThere);
  EXPECT_FALSE(isKingThere());
  Tap("Tabs/Battle");
  Play(5);
  EXPECT_THAT(TextOf("WizardSpeech(Clone)/Text"), StartsWith("The king of the Red Desert awaits you!"));
  killUntil(isKingThere);
  EXPECT_TRUE(isKingThere());

  // He doesn't fall unseen. Whoever leaves when he does hears of it on his return.
  auto healthOfAll = [] {
    float sum = 0;
    for (const TD::Unit* enemy : TD::TDObjectManager::Instance()->GetUnitsByTeam("Red"))
      sum += enemy->GetHpRatio();
    return sum;
  };
  auto fightOn = [this, healthOfAll] {
    const float before = healthOfAll();
    // Waits up to 30 s for the sum to change. Only a lower sum counts as fighting: one that rises,
    // as when enemies join, ends the wait but returns false.
    for (int i = 0; i < 60 && healthOfAll() == before; ++i) Play(0.5);
    return healthOfAll() < before;
  };
  EXPECT_TRUE(fightOn());
  Tap("Tabs/Pets");
  EXPECT_FALSE(fightOn());
  Tap("Tabs/Battle");
  EXPECT_TRUE(fightOn());
  Tap("Tabs/Pets");
  // Here he is killed directly while the player is away, so the news has to wait for the return to
  // the battle.
  killUntil([] { return Battle().Chapter() == 3; });
  Tap("Tabs/Battle");
  Play(1);
  EXPECT_THAT(TextOf("VelmoraGameplay/Container/Safe/Loading/Scene/Tip/Text"),
              StartsWith("You have freed the Red Desert!"));
}

TEST_F(GameplayScreenTest, NoQuestionOfAutoCraftCoversAKing) {
  FillBook();
  GoTo(2, 15);
  Wizard().Invulnerable = true;
  for (int i = 0; i < 300 && !Battle().IsFightingKing(); ++i) {
    KillEnemies();
    Play(0.1);
  }
  ASSERT_TRUE(Battle().IsFightingKing());
  // Keeps the king alive for the whole test, so that only the passing of time can let the question
  // through.
  for (TD::Unit* enemy : Enemies()) enemy->Invulnerable = true;
  Game().SetAutoCraftRarityFilterMask(VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK);
  Game().SetAutoCraftEnabled(true);
  Play(10);
  EXPECT_TRUE(Game().HasPendingCraft());
  EXPECT_FALSE(IsOpen("VelmoraCraftChoice"));
  Play(10);
  // After 10 s the question was still held back, and after 20 s it is asked although the king
  // still stands.
  EXPECT_TRUE(IsOpen("VelmoraCraftChoice")) << "some hold out for long";
}

TEST_F(GameplayScreenTest, AFreedLandIsSavedBeforeItCanBeSeen) {
  FreeLandBehindWindow();
  // Nothing has answered the window yet, so the new chapter can only come from what was saved when
  // the king fell.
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
  // Put up directly and not awaited from a hit, so that a text is surely there when the tab
  // changes.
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
  // The field is looked up by its name at run time and then written as a bool, so both its name
  // and its type must stay as they are here.
  const Field* option =
      TypeOf<UI::VelmoraGameplayCraft>().FindField("_useManualEquipPopupForNonConflictCraft");
  *static_cast<bool*>(option->In(craft)) = true;
  craft->OnBtnCraftClick();
  Play(1.6);
  EXPECT_THAT(Result(), EndsWith(" - tap Equip"));
  ASSERT_TRUE(IsOpen("VelmoraCraftPendingEquip"));
  // Slot 6 is the one for light. The craft must not enter it before the player agrees.
  EXPECT_FALSE(Book().GetSlot(6));
  UIManager::GetVisiblePopup("VelmoraCraftPendingEquip")->OnCloseClick();
  Play(0.5);
  // Closing the window keeps the spell, so this click makes no new one but brings the window back.
  craft->OnBtnCraftClick();
  EXPECT_EQ(Result(), "Pending spell waiting for Equip");
  Play(0.5);
  World::Find("VelmoraCraftPendingEquip/Container/Panel/BtnEquip")->GetComponent<Button>()->OnClick();
  EXPECT_EQ(Result(), "Equipped crafted spell");
  EXPECT_TRUE(Book().GetSlot(6));
  EXPECT_FALSE(Game().HasPendingCraft());
}

}  // namespace Quillora
