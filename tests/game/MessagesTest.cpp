/*
 * Sends several kinds of messages at once over one screen after another of the running game, and
 * checks that nothing is reported as covered and that the messages take turns. For each row of the
 * table the test opens a screen, waits until the UI is quiet and calls TellAll, which plays 14
 * seconds in steps of 0.1 and returns the first letters seen. All rows share one game and depend
 * on their order: feeding taps a button in the popup that the row before it opened.
 */
#include "RunningGameTest.h"
#include "engine/app/Driver.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/GameDriver.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"
#include "ui/ScreenCheck.h"

namespace Quillora {

using Orvo::UI::ScreenCheck;
using Orvo::UI::UIManager;

class MessagesTest : public RunningGameTest {
protected:
  // Everything that the game can tell, at once, and a tap's answer amidst. Answers the first letters in the
  // order in which they were seen.
  std::string TellAll() {
    VelmoraUIGlobal::Instance()->Say("King of the Red Desert, there he stands!\nFire helps against him.");
    UIManager::Tell({.Text = "Dungeons are open!", .Icon = engine::Sprite::FindAsset("icon_dungeon")});
    // The level goes up with each call, 61 on the first screen and 72 on the twelfth, so no two
    // screens equip the same thing.
    driver.Run("equip Fire_5a " + std::to_string(++_level));
    std::string told;
    for (int i = 0; i < 140; ++i) {
      Play(0.1);
      if (i == 10) UIManager::ShowAlert("Not enough Gem to unlock slot.", Orvo::UI::AlertType::Error);
      EXPECT_EQ(ScreenCheck::FindCovered(), "");
      for (const engine::SceneObject* message : ScreenCheck::Shown()) {
        const char first = ScreenCheck::TextOf(message).front();
        if (told.empty() || told.back() != first) told += first;
      }
    }
    return told;
  }

  engine::Driver driver{application};

private:
  int _level = 60;
};

TEST_F(MessagesTest, CoverNothingAndWaitForTheirTurn) {
  driver.Run(
      "stage 4-4; eggs egg_legendary 1; pet FireSpirit_E CritRate; pet WaterSpirit_U; pet WindSpirit_M; wait "
      "8");
  const char* close = "tap BtnClose; wait 0.5";
  const std::tuple<const char*, const char*, const char*> screens[] = {
      {"battle", "wait 3", ""},
      {"odds", "tap BtnLevel", close},
      {"auto", "tap BtnAuto", close},
      {"chest", "tap BtnIdle", close},
      {"choice", "promise Fire_7a 66; tap BtnCraft; wait VelmoraCraftChoice", close},
      {"pets", "tap Tabs/Pets", ""},
      {"pet", "tap PetPopup/Container/Safe/Top/Pet1/Pet", ""},
      {"feeding", "tap BtnUpgrade", "tap PetUpgrade/Container/Panel/BtnClose; wait 0.5"},
      {"egg", "tap PetPopup/Container/Safe/Top/Nest1", "tap EggInfo/Container/Panel/BtnClose; wait 0.5"},
      {"dungeons", "tap Tabs/Dungeons", ""},
      {"dungeon", "tap Dungeon_Clone_01/Open/BtnOpen", ""},
      {"run", "tap BtnEnter; wait 3", ""},
  };
  for (const auto& [name, open, leave] : screens) {
    SCOPED_TRACE(name);
    EXPECT_TRUE(driver.Run(open));
    EXPECT_TRUE(driver.WaitUntil(UIManager::IsQuiet, 10));
    Play(1);
    EXPECT_EQ(ScreenCheck::FindSmallTexts(), "");
    // The alert of step 10 breaks into the king's speech, which comes back after it, and only then
    // do the dungeons get their turn. What follows is left open.
    EXPECT_THAT(TellAll(), testing::StartsWith("KNKD"));
    EXPECT_TRUE(driver.Run(leave));
  }
}

}  // namespace Quillora
