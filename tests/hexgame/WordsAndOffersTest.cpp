/*
 * Checks two things the player sees in battle: that short signs in floating texts are turned into
 * words, and that the shop's offers follow a castle upgrade as soon as it is paid.
 */
#include "RunningBattleTest.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

class WordsAndOffersTest : public RunningBattleTest {};

TEST_F(WordsAndOffersTest, WhatFloatsOverBuildingsIsInWords) {
  const std::pair<const char*, const char*> cases[] = {{"+Token", "+Gold"},
                                                       {"-PS", "-Training Speed"},
                                                       {"+HP +PS +HP", "+Health\n+Training Speed"},
                                                       {"+10% EFF", "+10% Help"},
                                                       {"+3", "+3"}};
  for (const auto& [signs, words] : cases) {
    Battle().FloatingTextManager()->ShowWorld({}, signs);
    // The path finds a single text, so the second of play below lets it vanish before the next
    // case shows its own.
    const engine::SceneObject* text = engine::World::Find("Texts/BoardText(Clone)/Text");
    ASSERT_TRUE(text);
    EXPECT_EQ(text->GetComponent<engine::Label>()->Text(), words);
    Play(1);
  }
}

TEST_F(WordsAndOffersTest, OffersHaveTheStarThatTheCastleIsBeingGiven) {
  PlayStage(12);
  Battle().SetGold(500);
  BuildingController* castle = Buildings().GetCastle(BuildingTeam::Blue);
  // Starts the building work and takes the gold. Until the work is done, offers have star 2
  // already, while the button is locked against paying twice.
  ASSERT_TRUE(Buildings().TryUpgradeFromPopup(castle));
  ASSERT_TRUE(castle->IsUnderConstruction());
  const auto* upgrade = engine::World::Find("Bar/BtnCastle")->GetComponent<engine::Button>();
  for (int reroll = 0; reroll < 5; ++reroll) {
    Stage().Shop()->OnRerollClick();
    EXPECT_EQ(Stage().Shop()->GetSlot(0)->Item()->Star, 2);
    EXPECT_FALSE(upgrade->Interactable()) << "it has been paid already";
  }
  // Time for the work to end; after that the next upgrade can be bought.
  Play(8);
  ASSERT_FALSE(castle->IsUnderConstruction());
  EXPECT_TRUE(upgrade->Interactable());
}

}  // namespace Tarnholm
