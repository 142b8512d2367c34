/*
 * Times how long the game takes to open a popup with a thousand pets behind it and to scroll
 * through it. The pets are put straight into the player's pet model, then each round shows the
 * popup, draws 30 frames, scrolls for 200 more and hides it again. The slowest opening frame is
 * the time of the round, while scrolling is told in a counter.
 */
#include "../GameFrame.h"
#include "engine/app/Driver.h"
#include "engine/ui/ScrollView.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/UI/Pets/PetInfoAndUpgrade.h"

namespace Quillora {
namespace {

using Orvo::UI::UIManager;

// Opens a list of a thousand pets and scrolls through it. The counters are the longest frames of both, in
// milliseconds of one core.
//
// The targets: 50 to open it, 8 while it scrolls.
void ThousandPets(benchmark::State& state, const char* popup) {
  engine::Application application({.WindowSize = ScreenSize, .Headless = true});
  application.LoadScene("game");
  engine::Driver(application).Run("seed 1; stage 2-16; wait 1");
  VelmoraPlayerPet& pets = *VelmoraPlayerDataManager::Instance()->Pet();
  UI::Pet pet;
  for (int i = 0; i < 1000; ++i) {
    // Types go from 1 to 18 and begin again: pet 17 gets 18, pet 18 gets 1. After the loop pet
    // still holds the last one, which the popup is given below.
    pet = std::make_shared<PetData>(PetData{std::to_string(i), static_cast<PetType>(i % 18 + 1), i});
    pets.Model().PetsOwned[pet->Uid] = pet;
  }
  engine::DrawList list(engine::Screen::GetAtlas());
  auto longestOf = [&list](int frames, auto before) {
    double longest = 0;
    for (int i = 0; i < frames; ++i) {
      // Runs before the clock starts, so setting the offset isn't counted, but the frame drawn
      // after it is.
      before();
      const double start = ThreadSeconds();
      Frame(list);
      longest = std::max(longest, ThreadSeconds() - start);
    }
    return longest;
  };
  double scrolling = 0, first = 0;
  for (auto _ : state) {
    UIManager::ShowPopup(popup, UI::PetUpgradePopupParam{pet});
    const double opening = longestOf(30, [] {});
    // Zero stands for not measured yet, so this keeps the opening of the first round apart from
    // the later ones.
    if (first == 0) first = opening;
    state.SetIterationTime(opening);
    auto* view = UIManager::GetVisiblePopup(popup)->GetComponentInChildren<engine::ScrollView>();
    scrolling = std::max(
        scrolling, longestOf(200, [view] { view->SetOffset(view->Offset() + engine::Vector2(0, 90)); }));
    UIManager::HideAllPopups(true);
    longestOf(5, [] {});
  }
  state.counters["first"] = first * 1000;
  state.counters["scrolling"] = scrolling * 1000;
}
BENCHMARK_CAPTURE(ThousandPets, List, "PetPopup")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(8);
BENCHMARK_CAPTURE(ThousandPets, Food, "PetUpgrade")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(8);

}  // namespace
}  // namespace Quillora
