/*
 * Compares the advice given to the player with what the game then really allows. Each test brings
 * a running game into a certain state, by moving to a stage, filling the chest or writing spells,
 * eggs and pets straight into the models, and reads the text or the estimate that follows from it.
 * Where it can, it then does what was advised, or removes the reason for it, and asks again.
 * Estimates about crafting are held against a measured share of several hundred crafts.
 */
#include <set>

#include "RunningGameTest.h"
#include "TDFramework/Units/UnitController.h"
#include "engine/app/Driver.h"
#include "engine/base/Random.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Dungeon/DungeonProgress.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/Advice.h"

namespace Quillora {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

// Whatever the game tells the player to do can be done, and helps.
class AdviceTest : public RunningGameTest {
protected:
  static std::vector<std::string> AfterDefeat() {
    std::vector<std::string> texts;
    for (const Advice& advice : Advice::AfterDefeat(Game())) texts.push_back(advice.Text);
    return texts;
  }
  void UseUpKeys() {
    // The keys are taken through an inventory made here and not through the game's own, so the
    // game is restarted to begin with what is left. Each loop ends when TryConsume refuses.
    Dungeon::Persistence::PlayerDataDungeonKeyInventory keys(3);
    std::string reason;
    for (const char* dungeon : {"HammerThief", "BossRush"}) {
      while (keys.TryConsume(dungeon, 1, reason)) continue;
    }
    Play(0.5);
    Restart();
  }
  // So that the first lesson doesn't begin.
  static void CraftOnce() {
    VelmoraCraftResult craft;
    Game().CraftVelmora(craft);
    Game().ApplyCraftResult(craft);
  }
  // So many spells of the rarer one, the others of the one below, as somebody who has just found them.
  static void Wear(int many, VelmoraRarity rarer, int level) {
    VelmoraSpellModel book;
    book.TotalCraftCount = 1000;
    // With many = 7 and Epic, slots 0 to 6 get an Epic spell and any slot after them one a rarity
    // lower; with many = 0 all are a rarity lower. The cache of each element is filled to match,
    // so the book agrees with what is worn.
    for (int slot = 0; slot < VelmoraInventorySystem::SLOT_COUNT; ++slot) {
      const std::string element = engine::EnumName(static_cast<Spell>(slot + 1));
      const int rarity = static_cast<int>(rarer) - (slot < many ? 0 : 1);
      auto spell = std::make_shared<VelmoraItem>(VelmoraItem{
          .InstanceId = slot + 1, .SpellId = fmt::format("{}_{}a", element, rarity), .Level = level});
      book.Slots[static_cast<size_t>(slot)] = spell;
      book.ElementCraftCaches.push_back({element, spell->GetRarity(), level});
    }
    Game().Inventory()->LoadState(book, true);
  }
  // Crafted, and forgotten.
  static double ShareOfGains(VelmoraRarity rarity) {
    // Measures what Chances only estimates. The scripted order forces a spell of the asked rarity,
    // for the slots 0 to 7 in turn, so that 400 crafts try each of them 50 times.
    constexpr int Crafts = 400;
    VelmoraInventorySystem& book = *Game().Inventory();
    const VelmoraCraftMemory memory = book.Memory();
    int gains = 0;
    for (int i = 0; i < Crafts; ++i) {
      book.ConfigureScriptedCraftOrder({book.Imagine(i % 8, rarity)->SpellId}, true, true);
      const VelmoraCraftResult craft = book.TryCraftPreview(*Game().Probability());
      // A craft counts as a gain only if it adds more power than the trifle for its rarity, not by
      // any increase at all.
      gains += Game().PowerWith(craft.SlotIndex, craft.CraftedItem) >
               Game().Power() + Chances(Game()).Trifle(rarity);
      // Without going back to the remembered state, every craft would change the conditions for
      // the next, and the share would no longer belong to the book that was asked about.
      book.Remember(memory);
    }
    return gains / double{Crafts};
  }
  static void FillChest(float hours) { Game().IdleReward()->LoadState(hours * 3600, 0, 0); }
  // The pet goes into the model without an egg; a slot below zero leaves it off the team. The uid
  // is the key, so using one twice replaces the earlier pet.
  static std::shared_ptr<PetData> AddPet(const char* uid, int slot = -1, PetType type = PetType::FireSpirit) {
    VelmoraPlayerPet& pets = *VelmoraPlayerDataManager::Instance()->Pet();
    auto pet = std::make_shared<PetData>(PetData{.Uid = uid, .Type = type});
    pets.Model().PetsOwned[uid] = pet;
    if (slot >= 0) pets.Equip(*pet, slot);
    return pet;
  }
};

TEST_F(AdviceTest, EssenceIsWhereItSaysOrNowhere) {
  GoTo(2, 15);
  // The sources are taken away one after the other: first a dungeon with keys is named, then the
  // chest, and when both are used up the player is told to come back later.
  Game().Wallet()->Set(CurrencyType::Essence, 0);
  FillChest(2);
  EXPECT_THAT(Advice::WhereEssenceIs(Game()), HasSubstr("Hammer Thief"));
  EXPECT_THAT(AfterDefeat(), Contains(HasSubstr("Hammer Thief")));
  UseUpKeys();
  FillChest(2);
  EXPECT_EQ(Advice::WhereEssenceIs(Game()), "Open your chest for essence!");
  EXPECT_THAT(AfterDefeat(), Contains("Open your chest for essence!"));
  Game().ClaimIdleReward();
  // The chest was opened for its essence, so the wallet is emptied again to keep the need for
  // more.
  Game().Wallet()->Set(CurrencyType::Essence, 0);
  EXPECT_THAT(Advice::WhereEssenceIs(Game()), HasSubstr("Come back later"));
  EXPECT_THAT(AfterDefeat(), Not(Contains(testing::AnyOf(HasSubstr("chest"), HasSubstr("Thief")))));
}

TEST_F(AdviceTest, EachDefeatNamesAnotherHelpThatIsThere) {
  CraftOnce();
  // Dies once and reads the tip from the cover. Every call goes to 2-15 first, since a defeat
  // leads back a stage. The fallen wizard lies for two seconds, so after 2.3 the cover is up.
  auto advice = [this] {
    GoTo(2, 15);
    Play(0.1);
    Kill(Wizard());
    Play(2.3);
    const auto* tip = engine::World::Find("VelmoraGameplay/Container/Safe/Loading/Scene/Tip/Text");
    return tip->GetComponent<engine::Label>()->Text();
  };
  VelmoraPlayerPet& pets = *VelmoraPlayerDataManager::Instance()->Pet();
  EXPECT_THAT(advice(), StartsWith("Level up your book"));
  // Each step takes away the reason for the advice just read: the upgrade is started, then the
  // waiting egg is put into a nest. Between the later calls nothing is changed, and still each has
  // to name something else.
  Game().StartProbabilityUpgrade();
  pets.AddEggs({{.Id = "egg_rare"}});
  EXPECT_THAT(advice(), StartsWith("An egg is waiting in Pets"));
  pets.TryIncubateEgg(0, pets.Model().OwnedEggs.front());
  EXPECT_THAT(advice(), StartsWith("Your book's next level is free"));
  EXPECT_THAT(advice(), StartsWith("Win eggs in Boss Rush"));
  EXPECT_THAT(advice(), StartsWith("Auto"));
  Game().Wallet()->Set(CurrencyType::Essence, 0);
  EXPECT_THAT(advice(), HasSubstr("essence"));
}

TEST_F(AdviceTest, WhoComesBackHearsOfWhatIsOpenToHim) {
  FillChest(4);
  GoTo(1, 8);
  EXPECT_EQ(Advice::WhatIsReady(Game()), "") << "the chest opens later";
  // Stage 1-9 is the first at which the full chest is spoken of; the same chest a stage earlier
  // gave an empty text.
  GoTo(1, 9);
  EXPECT_EQ(Advice::WhatIsReady(Game()), "A full chest is waiting for you.");
  GoTo(2, 15);
  VelmoraPlayerDataManager::Instance()->Pet()->AddEggs({{.Id = "egg_rare"}});
  EXPECT_EQ(Advice::WhatIsReady(Game()), "An egg, 6 keys and a full chest are waiting for you.");
}

TEST_F(AdviceTest, TheLastKingFallsOnceAndThenAwaitsNobody) {
  engine::Driver driver(application);
  const int last = VelmoraConfigManager::BattleStageWave->GetMaxChapter(),
            king = VelmoraConfigManager::BattleStageWave->GetMaxStage(last);
  CraftOnce();
  GoTo(last, king);
  EXPECT_THAT(Advice::WhatAwaits(Game(), last, king), HasSubstr("awaits you"));
  // The win is announced directly instead of being fought for. The restart comes before the window
  // is seen, so the window has to be remembered and shown by the next start.
  Battle().OnCampaignWon();
  Play(0.1);
  Restart();  // before he could see it
  const int64_t gems = Game().Wallet()->Get(CurrencyType::Gem);
  EXPECT_TRUE(driver.Run("wait Victory; wait 10"));
  EXPECT_TRUE(Wizard().Controller()->Pause) << "the battle goes on behind the window";
  EXPECT_TRUE(driver.Run("tap Victory/Container/Panel/BtnTake; wait 1"));
  EXPECT_FALSE(Wizard().Controller()->Pause);
  EXPECT_THAT(Advice::WhatAwaits(Game(), last, king), StartsWith("Your next goal: "));
  Restart();
  // The campaign is won a second time, but no window may follow. As the gems were counted before
  // the first reward was taken, the last comparison allows exactly one reward for both wins.
  Battle().OnCampaignWon();
  Play(4);
  EXPECT_FALSE(Orvo::UI::UIManager::GetVisiblePopup("Victory"));
  EXPECT_EQ(Game().Wallet()->Get(CurrencyType::Gem), gems + VelmoraDefine::VictoryGems);
}

TEST_F(AdviceTest, WhoWasThrownBackHearsOfTheKingWhoStillStands) {
  // Having been in chapter 5 is what counts: set back to 4-10, he must hear of the king at 5-10
  // and not of the battle he stands before.
  GoTo(5, 1);
  GoTo(4, 10);
  EXPECT_THAT(Advice::WhatAwaits(Game(), 4, 10), HasSubstr("waits at Battle 5-10"));
}

TEST_F(AdviceTest, EachVisitHearsOfAnotherGoalUntilAKingIsNear) {
  CraftOnce();
  GoTo(5, 2);
  std::set<std::string> goals;
  // Twelve hours pass between visits. A set drops repeated texts, so a size of three means that no
  // goal was named twice.
  for (int visit = 0; visit < 3; ++visit) {
    goals.insert(Advice::WhatIsNear(Game(), 5, 2));
    application.LetTimePass(12 * 3600);
  }
  EXPECT_EQ(goals.size(), 3u);
  EXPECT_THAT(Advice::WhatIsNear(Game(), 5, VelmoraConfigManager::BattleStageWave->GetMaxStage(5) - 1),
              StartsWith("The king of"));
}

TEST_F(AdviceTest, ARarityIsWorthAskingAboutWhileItCanStillHelp) {
  using enum VelmoraRarity;
  struct Case {
    int Many;
    VelmoraRarity Rarer;
    int Level;
    VelmoraRarity Asked;
    int BookLevel;
    bool IsWorthIt;
  };
  // The second to last case wears only Divine spells of level 20 and still finds Divine worth
  // asking about; the last asks the same book about Relic, which can't help any more.
  for (const Case& now : {Case{0, Epic, 1, Uncommon, 10, false}, Case{0, Epic, 1, Epic, 10, true},
                          Case{0, Epic, 5, Rare, 8, true}, Case{7, Epic, 10, Epic, 10, true},
                          Case{7, Epic, 10, Rare, 15, false}, Case{8, Divine, 20, Divine, 68, true},
                          Case{8, Divine, 20, Relic, 68, false}}) {
    SCOPED_TRACE(fmt::format("{} of {} at level {}, asked about {}", now.Many, engine::EnumName(now.Rarer),
                             now.Level, engine::EnumName(now.Asked)));
    Wear(now.Many, now.Rarer, now.Level);
    Game().Probability()->LoadState(now.BookLevel, false, 0, false, false);
    // The estimate may not draw from the shared generator, or merely looking at the chances would
    // change the next craft.
    const uint64_t luck = engine::Random::Shared().State;
    EXPECT_EQ(Chances(Game()).IsWorthAsking(now.Asked), now.IsWorthIt);
    const double told = Chances(Game()).ShareOfGains(now.Asked);
    EXPECT_EQ(engine::Random::Shared().State, luck) << "a look changes nobody's luck";
    // The measured share comes from a sample of 400, so it is compared with a wide margin.
    EXPECT_NEAR(told, ShareOfGains(now.Asked), 0.15);
  }
}

TEST_F(AdviceTest, EggsThatNobodyWillHatchAreFood) {
  GoTo(4, 1);
  AddPet("worn", 0);
  VelmoraPlayerPet& pets = *VelmoraPlayerDataManager::Instance()->Pet();
  pets.AddEggs({{.Id = "egg_epic"}, {.Id = "egg_epic"}});
  pets.AddEggs(std::vector<EggData>(4, {.Id = "egg_rare"}));
  EXPECT_FALSE(Chances(Game()).PetToFeed()) << "each will have a nest";
  // Two epic and four rare eggs were all to be hatched. With nine legendary ones there are
  // fifteen; nine become food and six are kept again, chosen by rarity, so the rare ones are now
  // among the food.
  pets.AddEggs(std::vector<EggData>(9, {.Id = "egg_legendary"}));
  const std::vector<EggData> food = Chances(Game()).EggsToEat();
  EXPECT_EQ(food.size(), 9u);
  EXPECT_EQ(food.back().Id, "egg_rare") << "the rarest are to be hatched";
  EXPECT_TRUE(Chances(Game()).PetToFeed());
  EXPECT_THAT(AfterDefeat(), Contains(HasSubstr("Feed spare eggs")));
}

TEST_F(AdviceTest, SparePetsAreFoodOnlyIfThatMakesTheTeamStronger) {
  GoTo(4, 1);
  for (int slot = 0; slot < 3; ++slot) AddPet(fmt::format("worn{}", slot).c_str(), slot);
  Play(0.1);
  EXPECT_FALSE(Chances(Game()).PetToFeed()) << "there is nobody to spare";
  for (int i = 0; i < 20; ++i) AddPet(fmt::format("spare{}", i).c_str());
  EXPECT_TRUE(Chances(Game()).PetToFeed());
  EXPECT_THAT(AfterDefeat(), Contains(HasSubstr("Feed your spare pets")));
  // The experience is written past the game's own methods, so the runtime is set up again and the
  // change announced before the question is repeated.
  for (int slot = 0; slot < 3; ++slot)
    VelmoraPlayerDataManager::Instance()->Pet()->GetEquippedPetAt(slot)->Exp = 100'000'000;
  Play(0.1);
  Game().InitializeRuntime();
  VelmoraPlayerDataManager::Instance()->Pet()->DataChanged();
  EXPECT_FALSE(Chances(Game()).PetToFeed()) << "they are full-grown";
}

TEST_F(AdviceTest, ARarerPetInheritsTheLevelsOfAnOlderOne) {
  const auto elder = AddPet("elder", 0, PetType::WaterSpirit_L);
  // This pet differs from the elder only in type, not in rarity, so it can't inherit although the
  // elder has experience to give.
  AddPet("like", -1, PetType::WindSpirit_L);
  elder->Exp = 2000;
  EXPECT_FALSE(Chances(Game()).BestHeir()) << "nobody is rarer";
  const auto heir = AddPet("heir", -1, PetType::FireSpirit_U);
  const auto found = Chances(Game()).BestHeir();
  ASSERT_TRUE(found);
  EXPECT_EQ(found->Pet, heir);
  EXPECT_EQ(found->Elder, elder);
  EXPECT_THAT(AfterDefeat(),
              Contains(fmt::format("Take Marina off the team and feed it to Volcan: Lv.{}!", found->Level)));
  // Does what the advice says: the heir must reach exactly the level that was promised. The elder
  // is eaten by that, so there is nobody left to inherit from.
  EXPECT_TRUE(VelmoraPlayerDataManager::Instance()->Pet()->LevelUp(*heir, {elder}, {}));
  EXPECT_EQ(VelmoraPlayerPet::GetLevel(*heir), found->Level);
  EXPECT_FALSE(Chances(Game()).BestHeir());
}

}  // namespace Quillora
