/*
 * Drives the pet screens with a player's taps and compares the data in VelmoraPlayerPet, the gems
 * in the wallet and what labels and notices show. A test puts pets or eggs straight into the
 * player's data, opens the pet screen or one of its popups, taps by path through the driver, and
 * plays on for a moment so that the UI can follow. The fixture starts at stage 2-15, where the
 * team has one open place, with no gems and the first craft done. Tests that need a bigger team go
 * on to chapter 4.
 */
#include "RunningGameTest.h"
#include "engine/app/Driver.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UINotice.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/UI/Pets/EggInfoAndRewardPet.h"
#include "game/Runtime/UI/Pets/PetInfoAndUpgrade.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;

// Somebody looks after his pets.
class PetScreensTest : public RunningGameTest {
protected:
  void SetUp() override {
    RunningGameTest::SetUp();
    GoTo(2, 15);
    VelmoraCraftResult craft;
    Game().CraftVelmora(craft);  // so that the first lesson doesn't begin
    Game().ApplyCraftResult(craft);
    Play(2);
    Game().Wallet()->Set(CurrencyType::Gem, 0);
  }

  // ASSERT_TRUE leaves only this helper: the calling test goes on even if the screen didn't open.
  void OpenPets() {
    Tap("Tabs/Pets");
    Play(0.5);
    ASSERT_TRUE(UIManager::GetVisiblePopup("PetPopup"));
  }
  void Tap(std::string_view place, double afterwards = 0.6) {
    EXPECT_TRUE(_driver.Tap(place)) << place;
    Play(afterwards);
  }
  void Hold(const std::string& place) { EXPECT_TRUE(_driver.Run("hold " + place + " 0.7; wait 0.6")); }
  // The second tap comes 0.05 seconds after the first and goes to the place, not to the button, so
  // it hits whatever the first tap has brought there.
  void TapTwice(const std::string& place) {
    Tap(place, 0.05);
    TapItsPlace(place);
  }
  // Whatever is there by now.
  void TapItsPlace(const std::string& button) {
    SceneObject* object = World::Find(button);
    if (object) _driver.TapAt(Orvo::UI::ScreenPointOf(object->GetComponent<Button>()), 0);
    Play(0.6);
  }
  static VelmoraPlayerPet& Pets() { return *VelmoraPlayerDataManager::Instance()->Pet(); }
  // The Uid is the type's name plus the given one, so two pets of a type need different names,
  // else the second replaces the first in the map. This writes straight into the model and so has
  // to raise DataChanged itself for open screens to follow.
  static Pet Give(PetType type, int exp = 0, const std::string& name = "") {
    auto pet = std::make_shared<PetData>(PetData{.Uid = EnumName(type) + name, .Type = type, .Exp = exp});
    Pets().Model().PetsOwned[pet->Uid] = pet;
    Pets().DataChanged();
    return pet;
  }
  static int64_t Gems() { return Game().Wallet()->Get(CurrencyType::Gem); }
  static bool IsShown(std::string_view path) {
    SceneObject* found = World::Find(path);
    return found && found->IsActiveInHierarchy();
  }
  static std::string TextOf(std::string_view path) {
    SceneObject* found = World::Find(path);
    // A missing label gives "none", which fails the comparison readably instead of crashing.
    return found ? found->GetComponent<Label>()->Text() : "none";
  }
  static bool IsTold(std::string_view text) {
    const std::vector<Label*> labels = UIManager::Instance()->Owner()->GetComponentsInChildren<Label>();
    return std::ranges::any_of(labels, [&](Label* label) { return label->Text() == text; });
  }
  static bool IsNoticed() { return IsShown("Tabs/Pets/Notices/Team") || IsShown("Tabs/Pets/Notices/Eggs"); }

  const std::string _egg = "EggInfo/Container/Panel/", _top = "PetPopup/Container/Safe/Top/";

private:
  Driver _driver{application};
};

// The legendary egg is added in the middle, so taking simply the first or the last would not pass.
TEST_F(PetScreensTest, TheRarestEggIsOfferedFirst) {
  Pets().AddEggs({{.Id = "egg_common"}, {.Id = "egg_legendary"}, {.Id = "egg_rare"}});
  OpenPets();
  Tap(_top + "Nest1");
  Tap(_egg + "BtnIncubate");
  EXPECT_EQ(Pets().GetIncubatingEggAt(0)->Id, "egg_legendary");
}

TEST_F(PetScreensTest, AnEggWithoutANestWaitsOrIsFood) {
  Pets().AddEggs(std::vector<EggData>(2, {.Id = "egg_epic"}));
  // A laid egg leaves OwnedEggs, so index 0 is the other epic egg in the second round. Both open
  // nests are full then.
  for (int nest = 0; nest < 2; ++nest) EXPECT_TRUE(Pets().TryIncubateEgg(nest, Pets().Model().OwnedEggs[0]));
  auto tellsOf = [this](const char* id) {
    Pets().AddEggs({{.Id = id}});
    UIManager::ShowPopup("EggInfo", UI::EggInfoPopupParam{Pets().Model().OwnedEggs.back()});
    Play(1);
    const std::string text = TextOf("EggInfo/Container/Panel/Card/NoNest");
    UIManager::HideAllPopups(true);
    return text;
  };
  EXPECT_THAT(tellsOf("egg_common"), testing::HasSubstr("waits for its turn"));
  // With six rare eggs waiting, a common one is called food, while an epic one would go before
  // them and still gets its turn.
  Pets().AddEggs(std::vector<EggData>(6, {.Id = "egg_rare"}));
  EXPECT_THAT(tellsOf("egg_common"), testing::HasSubstr("Pets eat them"));
  EXPECT_THAT(tellsOf("egg_epic"), testing::HasSubstr("waits for its turn"));
}

// Hasty fingers tap everything twice: nothing may be paid that wasn't meant.
TEST_F(PetScreensTest, AnEggIsLaidSkippedAndHatched) {
  Pets().AddEggs({{.Id = "egg_epic"}});
  Game().Wallet()->Add(CurrencyType::Gem, 35);
  OpenPets();
  EXPECT_TRUE(IsNoticed());
  Tap(_top + "Nest2");
  // The hasty second tap lands where the popup has just changed; 35 gems afterwards show that it
  // bought nothing.
  TapTwice(_egg + "BtnIncubate");
  EXPECT_TRUE(Pets().GetIncubatingEggAt(0)) << "the first free nest, not the tapped one";
  EXPECT_EQ(Gems(), 35);
  EXPECT_FALSE(IsNoticed());
  TapItsPlace(_egg + "BtnIncubate");
  EXPECT_FALSE(UIManager::GetVisiblePopup("EggInfo")) << "a tap on the same place only closes it";
  EXPECT_EQ(Gems(), 35);
  Tap(_top + "Nest1");
  // Skipping costs 15 here, so 35 becomes 20. A second payment would leave 5.
  TapTwice("EggInfo/Container/Panel/Card/Progress/BtnSkip");
  EXPECT_EQ(Gems(), 20);
  EXPECT_TRUE(IsNoticed());
  // The second tap must neither hatch another pet nor close the reward at once.
  TapTwice(_egg + "BtnHatch");
  Play(1);
  EXPECT_TRUE(UIManager::GetVisiblePopup("RewardPet"));
  EXPECT_FALSE(UIManager::GetVisiblePopup("EggInfo"));
  EXPECT_EQ(Pets().Model().PetsOwned.size(), 1u);
  Tap("50%,50%");  // the pet itself
  EXPECT_FALSE(UIManager::GetVisiblePopup("RewardPet"));
  EXPECT_TRUE(IsNoticed()) << "it could join the team";
  Tap(_top + "BtnQuickEquip");
  EXPECT_FALSE(IsNoticed());
}

// The pet screen isn't opened here: the notice on the tab has to follow the clock by itself.
// Playing 1.5 seconds gives it time to look again, before and after the 300 seconds pass.
TEST_F(PetScreensTest, AnEggGetsReadyWhileThePlayerFights) {
  Pets().AddEggs({{.Id = "egg_common"}});
  std::vector<EggData> eggs;
  Pets().GetEggsOwned(eggs);
  Pets().TryIncubateEgg(0, eggs.front());
  Play(1.5);
  EXPECT_FALSE(IsNoticed());
  application.LetTimePass(300);
  Play(1.5);
  EXPECT_TRUE(IsNoticed());
}

// What the battle has just brought counts, and what it brings in the same moment isn't lost.
TEST_F(PetScreensTest, ANestIsBoughtOnce) {
  OpenPets();
  Tap(_top + "Nest3");
  EXPECT_FALSE(Pets().IsIncubatingSlotUnlocked(2));
  // The nest costs 200, so 450 would pay for it twice: one purchase leaves 250, two would leave
  // 50.
  Game().Wallet()->Add(CurrencyType::Gem, 450);
  TapTwice(_top + "Nest3");
  EXPECT_TRUE(Pets().IsIncubatingSlotUnlocked(2));
  EXPECT_EQ(Gems(), 250);
}

TEST_F(PetScreensTest, PetsJoinLeaveAndMakeRoom) {
  Pet weak = Give(PetType::WindSpirit), strong = Give(PetType::FireSpirit_L);
  OpenPets();
  auto open = [this](const Pet& pet) {
    UIManager::ShowPopup("PetInfo", PetInfoPopupParam{pet});
    Play(0.6);
  };
  open(weak);
  TapTwice("PetInfo/Container/Panel/BtnEquip");
  EXPECT_EQ(Pets().GetEquippedPetAt(0), weak);
  open(strong);
  Tap("PetInfo/Container/Panel/BtnEquip");
  EXPECT_EQ(Pets().GetEquippedPetAt(0), strong) << "the other places aren't open yet";
  EXPECT_TRUE(IsShown(_top + "Pet2/Locked"));
  // The second place opens while the pet screen is up, so the lock has to go without the screen
  // being opened again.
  GoTo(3, 1);  // behind the screen
  Play(0.5);
  EXPECT_FALSE(IsShown(_top + "Pet2/Locked"));
  Tap(_top + "Pet1");
  Tap("PetInfo/Container/Panel/BtnRemove");
  EXPECT_FALSE(Pets().GetEquippedPetAt(0));
  EXPECT_FALSE(IsShown(_top + "Pet1/Pet"));
}

TEST_F(PetScreensTest, TheWeakestMakesRoomInAFullTeam) {
  GoTo(4, 1);
  const Pet best = Give(PetType::FireSpirit_E, 500), weakest = Give(PetType::WindSpirit),
            good = Give(PetType::WaterSpirit_R), next = Give(PetType::WindSpirit_E);
  int slot = 0;
  // Slots 0, 1 and 2 get best, weakest and good. Afterwards the newcomer stands in slot 0, best
  // has moved to 1 and good is still in 2, so he doesn't simply take the place that got free.
  for (const Pet& pet : {best, weakest, good}) Pets().Equip(*pet, slot++);
  UIManager::ShowPopup("PetInfo", PetInfoPopupParam{next});
  Play(0.6);
  const std::string panel = "PetInfo/Container/Panel/";
  EXPECT_THAT(TextOf(panel + "WhoLeaves"), testing::StartsWith("Puff Lv.1 makes room"));
  const std::string promised = TextOf(panel + "BtnEquip/Price/Text");
  // Taken before the tap, so that the real difference can be compared with the text that the
  // button promised, sign included.
  const int power = Game().Power();
  Tap(panel + "BtnEquip");
  EXPECT_EQ(promised, fmt::format("Power {:+}", Game().Power() - power));
  EXPECT_EQ(Pets().GetEquippedPetAt(0), next);
  EXPECT_EQ(Pets().GetEquippedPetAt(1), best);
  EXPECT_EQ(Pets().GetEquippedPetAt(2), good);
}

// Both are equal in type and experience. The second one given is in the team, so picking the first
// of equals would swap him for no gain.
TEST_F(PetScreensTest, NobodyLeavesTheTeamForHisLike) {
  Give(PetType::FireSpirit, 0, "A");
  Pet mate = Give(PetType::FireSpirit, 0, "B");
  Pets().Equip(*mate, 0);
  OpenPets();
  Tap(_top + "BtnQuickEquip");
  EXPECT_EQ(Pets().GetEquippedPetAt(0), mate);
}

TEST_F(PetScreensTest, QuickEquipIsAdvisedOnlyIfItHelps) {
  auto isAdvised = [this] {
    const auto* look = World::Find(_top + "BtnQuickEquip")->GetComponent<Orvo::UI::UIButtonLook>();
    return look->Kind == Orvo::UI::UIButtonKind::Primary;
  };
  Pet healer = Give(PetType::FireSpirit, 0, "A"), fighter = Give(PetType::FireSpirit, 0, "B");
  healer->PassiveData = {PetPassiveId::HealBonus, 0.1f};
  fighter->PassiveData = {PetPassiveId::PercentDMGBonus, 5};
  Pets().Equip(*healer, 0);
  OpenPets();
  EXPECT_TRUE(isAdvised());
  Tap(_top + "BtnQuickEquip");
  EXPECT_EQ(Pets().GetEquippedPetAt(0), fighter) << "the more useful of two equal ones";
  EXPECT_FALSE(isAdvised());

  // Rarity alone would choose him, but without a passive he would cost power: the text says so,
  // and a tap leaves the team as it is.
  Pet rarer = Give(PetType::WindSpirit_R);
  Play(0.5);
  EXPECT_FALSE(isAdvised()) << "he is rarer, and without a gift";
  EXPECT_THAT(TextOf(_top + "QuickGain"), testing::MatchesRegex("Power -[0-9]+: keep yours"));
  Tap(_top + "BtnQuickEquip");
  EXPECT_EQ(Pets().GetEquippedPetAt(0), fighter);

  Pets().Equip(*rarer, 0);
  Play(0.5);
  EXPECT_FALSE(World::Find(_top + "BtnQuickEquip")->GetComponent<Button>()->IsInteractable())
      << "they are in the team already";

  // Setting Exp tells nobody; the Give after it raises DataChanged for both changes. Now the pet
  // in the team is grown and the rarer newcomer isn't, hence the advice to feed first.
  rarer->Exp = 4000;
  Give(PetType::WindSpirit_E);
  Play(0.5);
  EXPECT_THAT(TextOf(_top + "QuickGain"), testing::MatchesRegex("Power -[0-9]+: feed first"));
}

TEST_F(PetScreensTest, ATeamIsToldInOneSum) {
  GoTo(4, 1);
  Give(PetType::WaterSpirit), Give(PetType::WindSpirit), Give(PetType::FireSpirit_L);
  OpenPets();
  Play(3);  // what came before has been told
  const int power = Game().Power();
  // Three pets join by one tap, yet one message with the total is expected. The wait is only 0.2
  // seconds, so that it is still on the screen when IsTold looks.
  Tap(_top + "BtnQuickEquip", 0.2);
  const std::string sum = fmt::format("Power {:+}", Game().Power() - power);
  EXPECT_TRUE(IsTold(sum)) << sum;
}

// The food is worth 10 for its kind plus the 25 it had itself, 35 in all. That lifts the eater
// from level 1 to 4, with 3 of 11 towards the next, and the preview has to say so before anything
// is eaten.
TEST_F(PetScreensTest, FoodShowsWhatItWouldDoAndIsEatenOnce) {
  Pet eater = Give(PetType::WaterSpirit), mate = Give(PetType::FireSpirit),
      food = Give(PetType::WindSpirit, 25);
  Pets().AddEggs({{.Id = "egg_mythic"}});
  Pets().Equip(*mate, 0);
  OpenPets();
  UIManager::ShowPopup("PetInfo", PetInfoPopupParam{eater});
  Play(0.6);
  Tap("PetInfo/Container/Panel/BtnUpgrade");
  const std::string panel = "PetUpgrade/Container/Panel/", row = panel + "List/Rows/Row(Clone)/";
  Tap(row + "2/Pet");
  EXPECT_EQ(TextOf(panel + "Selected"), "0 Selected") << "it is in the team";
  Tap(row + "1/Pet");
  EXPECT_EQ(TextOf(panel + "Selected"), "1 Selected");
  EXPECT_EQ(TextOf(panel + "Card/Level/Bonus"), "<color=#46D75B>(+3)</color>");
  EXPECT_EQ(TextOf(panel + "Card/Progress/Text"), "3/11 xp");
  // The first tap picks the egg and warns, the second lets it go and brings the plain hint back.
  for (const char* warning :
       {"<color=#C8342C>Uses up Mythic eggs!</color>", "Tap its food, or hold one to pick all alike."}) {
    Tap(row + "3/Egg");
    EXPECT_EQ(TextOf(panel + "Price"), warning);
  }
  TapTwice(panel + "BtnUpgrade");
  EXPECT_EQ(eater->Exp, 35);
  EXPECT_EQ(Pets().Model().PetsOwned.size(), 2u);
  EXPECT_EQ(TextOf(panel + "Card/Level/Text"), "Lv.4");
  EXPECT_FALSE(IsShown(panel + "Card/Level/Bonus"));
}

TEST_F(PetScreensTest, ARarerPetIsEatenOnlyIfThePlayerIsSure) {
  Pet eater = Give(PetType::FireSpirit_L), treasure = Give(PetType::WindSpirit_U, 500);
  Pets().Equip(*eater, 0);
  OpenPets();
  UIManager::ShowPopup("PetUpgrade", PetUpgradePopupParam{eater});
  Play(1);
  const std::string panel = "PetUpgrade/Container/Panel/";
  Tap(panel + "List/Rows/Row(Clone)/1/Pet");
  // Each round starts with the treasure still owned: BtnNo ate nothing, and the food stays picked
  // for BtnYes.
  for (const char* answer : {"BtnNo", "BtnYes"}) {
    EXPECT_TRUE(Pets().FindOwned(treasure->Uid)) << answer;
    Tap(panel + "BtnUpgrade");
    EXPECT_TRUE(UIManager::GetVisiblePopup("MessageBox"));
    Tap(answer);
  }
  EXPECT_FALSE(Pets().FindOwned(treasure->Uid));
  EXPECT_GT(eater->Exp, 500);
  EXPECT_THAT(TextOf(panel + "Price"), testing::StartsWith("Your d")) << "what the player has of it";
}

TEST_F(PetScreensTest, NothingIsWastedOnAFullGrownPet) {
  const Pet eater = Give(PetType::FireSpirit_L, 1'000'000), food = Give(PetType::WindSpirit);
  Pets().Equip(*eater, 0);
  OpenPets();
  UIManager::ShowPopup("PetUpgrade", PetUpgradePopupParam{eater});
  Play(1);
  Tap("PetUpgrade/Container/Panel/List/Rows/Row(Clone)/1/Pet");
  Tap("PetUpgrade/Container/Panel/BtnUpgrade");
  EXPECT_TRUE(Pets().FindOwned(food->Uid));
}

TEST_F(PetScreensTest, ATeamThatIsAsRareMissesNoneOfItsFood) {
  GoTo(4, 1);
  const std::string price = "PetUpgrade/Container/Panel/Price";
  const Pet eater = Give(PetType::FireSpirit_M), mate = Give(PetType::WaterSpirit_M, 0, "mate"),
            last = Give(PetType::FireSpirit_U, 0, "last");
  for (int i = 0; i < 4; ++i) Give(PetType::WindSpirit_M, 0, fmt::format("food{}", i).c_str());
  Pets().Equip(*eater, 0), Pets().Equip(*mate, 1), Pets().Equip(*last, 2);
  // In the first round the pet called last is still in the team, and eating a Mythic one brings
  // the warning. At the end of the round food0 takes his slot; its Uid is type name plus given
  // name. With three _M pets in the team the warning has to be gone.
  for (const bool isMissed : {true, false}) {
    OpenPets();
    UIManager::ShowPopup("PetUpgrade", PetUpgradePopupParam{eater});
    Play(1);
    Tap("PetUpgrade/Container/Panel/List/Rows/Row(Clone)/3/Pet");
    EXPECT_THAT(TextOf(price), testing::StartsWith("Your d")) << "what the player has of it";
    EXPECT_EQ(TextOf(price).find("Uses up Mythic pets!") != std::string::npos, isMissed);
    UIManager::GetVisiblePopup("PetUpgrade")->Hide(true);
    Pets().Equip(*Pets().FindOwned("WindSpirit_Mfood0"), 2);
  }
}

TEST_F(PetScreensTest, AllFoodIsShown) {
  const Pet eater = Give(PetType::WaterSpirit_E);
  for (const char* name : {"1", "2", "3", "4", "5", "6"}) Give(PetType::FireSpirit, 0, name);
  OpenPets();
  UIManager::ShowPopup("PetUpgrade", PetUpgradePopupParam{eater});
  Play(1);
  SceneObject* rows = World::Find("PetUpgrade/Container/Panel/List/Rows");
  ASSERT_TRUE(rows);
  const std::vector<UIPetInventoryItem*> cells = rows->GetComponentsInChildren<UIPetInventoryItem>();
  // Hidden cells don't count. Seven pets are owned, and the eater isn't offered to himself, so six
  // remain.
  EXPECT_EQ(std::ranges::count_if(cells, [](auto* cell) { return cell->Owner()->IsActiveInHierarchy(); }), 6);
}

TEST_F(PetScreensTest, AHeldPetIsPickedWithAllOfItsKind) {
  const Pet eater = Give(PetType::WaterSpirit_E);
  for (const char* name : {"1", "2", "3"}) Give(PetType::FireSpirit, 0, name);
  Give(PetType::FireSpirit_R);
  Give(PetType::WindSpirit, 1000);
  OpenPets();
  UIManager::ShowPopup("PetUpgrade", PetUpgradePopupParam{eater});
  Play(1);
  const std::string panel = "PetUpgrade/Container/Panel/";
  auto hold = [&](const std::string& cell) {
    Hold(panel + "List/Rows/Row(Clone)/" + cell + "/Pet");
    return TextOf(panel + "Selected");
  };
  // Cells 3 and 4 hold pets of the same kind: holding one picks all three of them, holding another
  // one lets all three go again. The pet in cell 1 has no like, so it is picked alone.
  EXPECT_EQ(hold("3"), "3 Selected") << "neither the rarer one nor the grown one";
  EXPECT_EQ(hold("4"), "0 Selected");
  EXPECT_EQ(hold("1"), "1 Selected");
}

}  // namespace Quillora::UI
