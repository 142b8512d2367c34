/*
 * Plays the pet screens at random and checks after each step that the gems fell by no more than
 * the dearest single purchase and not below zero, and that each pet in the team is owned and
 * stands there once. Step mixes the blind taps of MonkeyTest with gifts, jumps in time and pauses.
 * DearestThing has to be asked before Step, since a purchase changes what can be bought next.
 */
#include "MonkeyTest.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"
#include "game/Runtime/UI/Pets/PetDisplay.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora {

using Orvo::UI::UIManager;

// The same among the pets: eggs, nests and food.
class PetMonkeyTest : public MonkeyTest {
protected:
  void SetUp() override {
    MonkeyTest::SetUp();
    GoTo(4, 1);
    VelmoraCraftResult craft;
    Game().CraftVelmora(craft);  // so that the first lesson doesn't begin
    Game().ApplyCraftResult(craft);
    Play(1);
  }

  static VelmoraPlayerPet& Pets() { return *VelmoraPlayerDataManager::Instance()->Pet(); }
  static int64_t Gems() { return Game().Wallet()->Get(CurrencyType::Gem); }

  void Step() {
    switch (Roll(30)) {
      case 0:
        Pets().AddEggs({{.Id = Roll(2) ? "egg_common" : "egg_rare"}});
        return Game().Wallet()->Add(CurrencyType::Gem, Roll(60));
      case 1:
        return application.LetTimePass(Roll(2000));
      case 2:
        // OnTabChange is called directly, past any popup that would stop a finger, hence the look
        // at what is on top.
        if (UIManager::GetTopVisiblePopup() == UIManager::GetVisiblePopup("VelmoraGameplay")) {
          VelmoraUIGlobal::Instance()->MainMenu()->OnTabChange(TabBarState::Pet);
        }
        return Play(0.1);
      case 3:
        return Play(Roll(90) / 60.0);
      default:
        return TapAnywhere();
    }
  }

  // The price of the dearest thing that he could buy now: the next place, a book or an egg that gets ready at
  // once.
  static int64_t DearestThing() {
    int64_t price = VelmoraDefine::EggIncubateSlotPrice;
    if (Pets().GetUnlockedIncubatingSlotCount() == VelmoraDefine::MAX_INCUBATING_EGGS) {
      price = Game().Probability()->GetSpeedUpGemCost();
      for (int nest = 0; nest < VelmoraDefine::MAX_INCUBATING_EGGS; ++nest) {
        const std::optional<EggData> egg = Pets().GetIncubatingEggAt(nest);
        // In whole numbers: 719 seconds left cost 719 / 360 + 1 = 2 gems, 720 cost 3.
        if (egg) price = std::max(price, UI::PetDisplay::RemainingSeconds(*egg) / 360 + 1);
      }
    }
    return price;
  }
};

TEST_F(PetMonkeyTest, NothingIsPaidTwiceAndNobodyIsInTwoPlaces) {
  size_t most = 0;
  for (int tap = Taps(16000); tap > 0 && !HasFailure(); --tap) {
    SCOPED_TRACE(tap);
    const int64_t gems = Gems(), price = DearestThing();
    Step();
    EXPECT_LE(gems - Gems(), price);
    EXPECT_GE(Gems(), 0);
    std::vector<VelmoraPlayerPet::Pet> team;
    Pets().GetEquippedPets(team);
    for (const auto& pet : team) {
      EXPECT_EQ(Pets().FindOwned(pet->Uid), pet);
      EXPECT_EQ(std::count(team.begin(), team.end(), pet), 1);
    }
    // Pets are also eaten, so the highest count is kept, not the last one.
    most = std::max(most, Pets().Model().PetsOwned.size());
  }
  EXPECT_GT(most, 1u) << "it hardly hatched anything";
}

}  // namespace Quillora
