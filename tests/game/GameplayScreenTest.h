/*
 * Gives screen tests hands and eyes: taps go through the driver to a place named by its path, and
 * what is shown is read back from the scene's objects. On top of these stand longer scenes, such
 * as a full book, a finished craft or a land freed behind a window, which build on each other.
 */
#pragma once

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
  // A missing object fails the test in Find; only an object that exists can count as hidden.
  static bool IsShown(std::string_view path) { return Find(path)->IsActiveInHierarchy(); }
  static std::string TextOf(std::string_view path) { return Find(path)->GetComponent<Label>()->Text(); }
  static std::string Result() { return TextOf("Panel/Result/Text"); }
  static std::string Alert() {
    auto* alert = Find("Alerts")->GetComponentInChildren<Orvo::UI::UIAlertItemWithEffect>();
    // Without an alert the text is empty, so a comparison fails plainly.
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
    // The promise must be made before the tap that uses it up.
    Book().SetGuaranteedCraft(spell, level);
    // While the tutorial shows its first step, its own button stands in for the craft button.
    if (TutorialManager()->CurrentStep()) {
      Tap("Craft_TapButton/Target/Button");
    } else {
      Tap("BtnCraft");
    }
    // Longer than the 1.2 s after which TheFirstSpellTakesOneTap finds its spell equipped. If the
    // slot is full, the question is left open.
    Play(1.6);
  }
  void FreeLandBehindWindow() {
    FillBook();
    GoTo(1, 10);
    Craft("Fire_1a");
    // Asks for the coming progress, since the chapter itself doesn't change while the window is
    // open.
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

}  // namespace Quillora
