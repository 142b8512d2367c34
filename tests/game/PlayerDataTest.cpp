/*
 * Checks what a player's saved documents become when they are loaded: impossible values are
 * mended, progress from older layouts moves to its new place, and a killed game keeps payment and
 * goods together. Many tests write a JSON document with LoadPlayerWith, which restarts the game,
 * and compare the loaded model; PetsTest calls the rules for pets on a loaded player. Each Restart
 * or Kill is followed by LoadTables before the player is loaded again. The clock reads the field
 * now, so a test moves time by changing it.
 */
#include "GameTest.h"
#include "engine/base/Random.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UINotice.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora {

using engine::Store;
using testing::ElementsAre;
using testing::IsNull;
using testing::SizeIs;

class PlayerDataTest : public GameTest {
protected:
  void SetUp() override {
    GameTest::SetUp();
    LoadTables();
    engine::Time::SetUtcSource([this] { return now; });
  }
  void TearDown() override {
    // The source captured this fixture and has to go before it does, else the next reading of the
    // clock would use a dead object.
    engine::Time::SetUtcSource({});
    GameTest::TearDown();
  }

  // Starts with that document saved.
  VelmoraPlayerDataManager& LoadPlayerWith(std::string_view key, std::string text) {
    Store::Write(key, std::move(text));
    Restart();
    LoadTables();
    return LoadPlayer();
  }
  double now = 1700000000;
};

TEST_F(PlayerDataTest, IsLoadedOnce) {
  EXPECT_THAT(VelmoraPlayerDataManager::InstanceOrNew()->Profile(), IsNull());
  VelmoraPlayerDataManager& manager = LoadPlayer();
  EXPECT_EQ(VelmoraPlayerDataManager::InstanceOrNew(), &manager);
  manager.Profile()->Model().LastStage = 5;
  // A second call leaves the loaded data alone, so the unsaved 5 stays. With true it reads the
  // store again, and the 5 is gone.
  manager.SetupSync();
  EXPECT_EQ(manager.Profile()->Model().LastStage, 5);
  manager.SetupSync(true);
  EXPECT_EQ(manager.Profile()->Model().LastStage, 1) << "it was never saved";
  EXPECT_EQ(manager.GetCurrency(CurrencyType::Gem), manager.Gem());
  EXPECT_THAT(manager.GetCurrency(static_cast<CurrencyType>(4)), IsNull());
  EXPECT_EQ(log.back(), "Unknown currency type: 4");
}

TEST_F(PlayerDataTest, CurrenciesAreWholeAndSaved) {
  VelmoraPlayerDataManager& manager =
      LoadPlayerWith("Currency", R"({"Currencies": {"Gold": 12.7, "Gem": -5}})");
  // 12.7 loses its fraction and -5 becomes 0. Exists tells whether the document had the currency,
  // not whether there is any of it: Gem exists with 0, Essence isn't in the text.
  EXPECT_EQ(manager.Gold()->Value(), 12);
  EXPECT_EQ(manager.Gem()->Value(), 0);
  EXPECT_TRUE(manager.Gem()->Exists());
  EXPECT_FALSE(manager.Essence()->Exists());

  std::vector<std::pair<int64_t, int64_t>> changes;
  manager.Gold()->OnChangeValue.Add(engine::Always,
                                    [&](int64_t from, int64_t to) { changes.emplace_back(from, to); });
  // Four of these seven calls are reported: 12 to 0, 0 to 0 for the Set to -3, 0 to the maximum,
  // and the maximum to itself, where the sum stops instead of overflowing. A negative Add and a
  // refused Subtract report nothing.
  manager.Gold()->Add(-1, "");
  EXPECT_FALSE(manager.Gold()->Subtract(0, ""));
  EXPECT_FALSE(manager.Gold()->Subtract(13, ""));
  EXPECT_TRUE(manager.Gold()->Subtract(12, ""));
  manager.Gold()->Set(-3);
  manager.Gold()->Add(std::numeric_limits<int64_t>::max(), "");
  manager.Gold()->Add(std::numeric_limits<int64_t>::max(), "");
  EXPECT_EQ(manager.Gold()->Value(), std::numeric_limits<int64_t>::max());
  EXPECT_THAT(changes, SizeIs(4));
  EXPECT_EQ(changes[1], std::pair(int64_t{0}, int64_t{0}));
}

TEST_F(PlayerDataTest, ProfilesAreMadeToFit) {
  struct Case {
    const char* saved;
    const char* loaded;
  };
  // Each row is the inside of a JSON object and a piece of what comes out. The piece is matched as
  // text, so its fields have to stand in the order in which the model writes them. The mask 2047
  // loses its eleventh bit and becomes 1023; a mask of 0 stays only if it was initialized, else it
  // becomes 1023 too.
  const Case cases[] = {
      {R"("LastChapter": 0, "LastStage": -2)",
       R"("LastChapter":1,"LastStage":1,"HighestChapter":1,"HighestStage":1)"},
      {R"("LastChapter": 2147483647, "LastStage": 2147483647, "ChapterCount": 34)",
       R"("LastChapter":1000000,"LastStage":1000000)"},
      {R"("LastChapter": 3, "LastStage": 4)", R"("HighestChapter":3,"HighestStage":4)"},
      {R"("LastChapter": 3, "LastStage": 4, "HighestChapter": 5)", R"("HighestChapter":5,"HighestStage":1)"},
      {R"("ProbabilityIsUpgrading": true, "ProbabilityUpgradeCompleted": true)",
       R"("ProbabilityIsUpgrading":true,"ProbabilityUpgradeCompleted":false)"},
      {R"("ProbabilityUpgradeRemainSeconds": 30)", R"("ProbabilityUpgradeRemainSeconds":0)"},
      {R"("AutoCraftRarityFilterMask": 2047, "AutoCraftRarityFilterInitialized": true)",
       R"("AutoCraftRarityFilterMask":1023)"},
      {R"("AutoCraftRarityFilterMask": 0, "AutoCraftRarityFilterInitialized": true)",
       R"("AutoCraftRarityFilterMask":0)"},
      {R"("AutoCraftRarityFilterMask": 0)",
       R"("AutoCraftRarityFilterMask":1023,"AutoCraftRarityFilterInitialized":true,"AutoCraftFeatureUnlocked":false)"},
      {R"("GameplayFeatureUnlockNotifiedMask": 2)", R"("AutoCraftFeatureUnlocked":true)"},
      {R"("HighestChapter": 2, "HighestStage": 10)", R"("AutoCraftFeatureUnlocked":true)"},
      {R"("HighestChapter": 2, "HighestStage": 9)", R"("AutoCraftFeatureUnlocked":false)"},
      {R"("IdleCollectionElapsedSeconds": "NaN")", R"("IdleCollectionElapsedSeconds":0)"}};
  for (const Case& c : cases) {
    VelmoraPlayerDataManager& manager = LoadPlayerWith("QL_Profile", fmt::format("{{{}}}", c.saved));
    EXPECT_THAT(engine::ToJson(manager.Profile()->Model()), testing::HasSubstr(c.loaded)) << c.saved;
  }
}

TEST_F(PlayerDataTest, WhoPlayedWhenThereWere8ChaptersGoesOnAtTheSameBattle) {
  struct Case {
    std::pair<int, int> Last, Highest, LastNow, HighestNow;
  };
  // Old 5-10 and 6-1 stay where they are, while old 6-75 is now 14-5 and old 7-1 is 14-6: what
  // followed each other still does.
  for (const Case& c : {Case{{5, 10}, {6, 1}, {5, 10}, {6, 1}}, Case{{6, 75}, {7, 1}, {14, 5}, {14, 6}},
                        Case{{7, 85}, {8, 1}, {25, 4}, {25, 5}}, Case{{8, 69}, {8, 70}, {34, 7}, {34, 8}}}) {
    LoadPlayerWith(
        "QL_Profile",
        fmt::format(R"({{"LastChapter": {}, "LastStage": {}, "HighestChapter": {}, "HighestStage": {}}})",
                    c.Last.first, c.Last.second, c.Highest.first, c.Highest.second));
    for (const char* start : {"first", "second"}) {  // once is enough
      const VelmoraProfileModel& profile = LoadPlayer().Profile()->Model();
      EXPECT_EQ(std::pair(profile.LastChapter, profile.LastStage), c.LastNow) << start;
      EXPECT_EQ(std::pair(profile.HighestChapter, profile.HighestStage), c.HighestNow) << start;
      Restart();
      LoadTables();
    }
  }

  // Walks all 280 old battles in order, each in a fresh profile. The new places may only go
  // forward, by one stage or to stage 1 of a later chapter. Starting from stage 0 lets 1-1 pass as
  // the next one, and the walk has to end in the last chapter of the wave table.
  WaveKey before{1, 0};
  int chapter = 0;
  for (int length : {10, 15, 5, 10, 10, 75, 85, 70}) {
    ++chapter;
    for (int stage = 1; stage <= length; ++stage) {
      VelmoraProfileModel profile;
      profile.LastChapter = chapter;
      profile.LastStage = stage;
      profile.Normalize();
      const WaveKey now{profile.LastChapter, profile.LastStage};
      EXPECT_GT(now, before) << chapter << "-" << stage;
      EXPECT_TRUE(now.Stage == before.Stage + 1 || now.Stage == 1) << "none is left out in a land";
      EXPECT_EQ(std::pair(profile.HighestChapter, profile.HighestStage), std::pair(now.Chapter, now.Stage));
      before = now;
    }
  }
  EXPECT_EQ(before.Chapter, VelmoraConfigManager::BattleStageWave->GetMaxChapter());
}

TEST_F(PlayerDataTest, WhoseBookHad50LevelsGoesOnWhereTheOddsAreTheSame) {
  struct Case {
    int Before, Now, WhileUpgrading;  // that leads to where the next one of the 50 is
  };
  // Level 20 stays 20 at rest. While it is being upgraded it becomes 23, because the step from
  // there leads to 24, where the old 21 is now. The old top, 50, and what lies beyond it become 82
  // either way.
  for (const Case& c : {Case{19, 19, 19},
                        {20, 20, 23},
                        {21, 24, 25},
                        {42, 66, 67},
                        {49, 80, 81},
                        {50, 82, 82},
                        {2147483647, 82, 82}}) {
    // "None" only fills the place of a field name in the text, so that this row loads a book at
    // rest.
    for (const char* upgrade : {"None", "ProbabilityIsUpgrading", "ProbabilityUpgradeCompleted"}) {
      LoadPlayerWith(
          "QL_Profile",
          fmt::format(R"({{"ProbabilityLevel": {}, "{}": true, "ProbabilityUpgradeRemainSeconds": 79200}})",
                      c.Before, upgrade));
      const int now = upgrade == std::string("None") ? c.Now : c.WhileUpgrading;
      for (const char* start : {"first", "second"}) {
        const VelmoraProfileModel& profile = LoadPlayer().Profile()->Model();
        EXPECT_EQ(profile.ProbabilityLevel, now) << c.Before << ", " << upgrade << ", " << start;
        EXPECT_LE(profile.ProbabilityUpgradeRemainSeconds,
                  VelmoraConfigManager::ProbabilityLevel->Get(now)->UpgradeSeconds)
            << "never longer than it takes today";
        Restart();
        LoadTables();
      }
    }
  }
}

// Slots are filled up to eight, which makes 8 an impossible index, so it turns to -1. Three
// spellings of fire become one entry: Heroic with its own level 7, not the 10 of another entry;
// null and blank ones go. No PendingCraftItem is in the text, so the rest of that pending craft is
// dropped.
TEST_F(PlayerDataTest, SpellBooksAreMadeToFit) {
  VelmoraSpellModel model = LoadPlayerWith("QL_Spell", R"({
    "Slots": [null, {"InstanceId": 3, "SpellId": "fire_1b", "Level": 5}],
    "ElementCraftCaches": [{"Element": "fire", "Rarity": 3, "Level": 10}, {"Element": "Fire", "Rarity": 5, "Level": 2},
                           {"Element": " FIRE ", "Rarity": "Heroic", "Level": 7}, null, {"Element": " "}],
    "EquippedSlotIndex": 8, "PendingCraftSlotIndex": 3, "PendingCraftExistingItem": {"SpellId": "Ice_1a"},
    "NextId": 0, "TotalCraftCount": -4})")
                                .Spell()
                                ->Model();
  EXPECT_THAT(model.Slots, SizeIs(8));
  EXPECT_EQ(model.Slots[1]->SpellId, "fire_1a");
  EXPECT_TRUE(model.Slots[1]->SubStatsInitialized);
  ASSERT_THAT(model.ElementCraftCaches, SizeIs(1));
  EXPECT_EQ(model.ElementCraftCaches[0].Element, "Fire");
  EXPECT_EQ(model.ElementCraftCaches[0].Rarity, VelmoraRarity::Heroic);
  EXPECT_EQ(model.ElementCraftCaches[0].Level, 7);
  EXPECT_EQ(model.EquippedSlotIndex, -1);
  EXPECT_EQ(model.PendingCraftSlotIndex, -1);
  EXPECT_THAT(model.PendingCraftExistingItem, IsNull());
  EXPECT_EQ(model.NextId, 1);
  EXPECT_EQ(model.TotalCraftCount, 0);
  EXPECT_EQ(model.Version, 1);

  Restart();
  LoadTables();
  // Mending raised Version to 1 and was saved; still 1 after the next start means that the mended
  // book passes unchanged.
  EXPECT_EQ(LoadPlayer().Spell()->Model().Version, 1) << "nothing was left to mend";
}

// Ids are compared without case and outer spaces, and equal ones merge into the best of each
// value: 5 keys out of 2, 5 and -1, the time 100 from one entry and stage 7 from the other. A
// negative count becomes 0, and a blank id goes.
TEST_F(PlayerDataTest, DungeonEntriesAreMerged) {
  VelmoraDungeonModel model = LoadPlayerWith("QL_Dungeon", R"({
    "LastRefreshDateKey": -1,
    "KeyEntries": [{"BucketId": "boss", "Keys": 2}, {"BucketId": " Boss ", "Keys": 5}, {"BucketId": "BOSS", "Keys": -1},
                   {"BucketId": " ", "Keys": 9}, {"BucketId": "thief", "Keys": -1}],
    "ProgressEntries": [{"ModeId": "a", "LastCompletedUtcTicks": 100, "LastCompletedStage": 3},
                        {"ModeId": "A", "LastCompletedUtcTicks": 50, "LastCompletedStage": 7}]})")
                                  .Dungeon()
                                  ->Model();
  EXPECT_EQ(model.LastRefreshDateKey, 0);
  EXPECT_EQ(engine::ToJson(model.KeyEntries),
            R"([{"BucketId":"boss","Keys":5},{"BucketId":"thief","Keys":0}])");
  EXPECT_EQ(engine::ToJson(model.ProgressEntries),
            R"([{"ModeId":"a","LastCompletedUtcTicks":100,"LastCompletedStage":7}])");
}

TEST_F(PlayerDataTest, UnreadableSpellBooksAreKept) {
  std::string damaged = R"({"Slots": [{"SpellId": "Fire_9a")";
  // Save writes a readable book over the damaged text, so the old text has to lie under another
  // key by then.
  LoadPlayerWith("QL_Spell", damaged).Spell()->Save();
  EXPECT_EQ(Store::Read("QL_Spell.damaged-1"), damaged);
}

// What a craft may lose ------------------------------------------------------------------------------------

// Crafts as the game does: pays, rolls, keeps the result until the player has decided.
TEST_F(PlayerDataTest, KilledGamesLoseNoCraft) {
  // The order counts: the comparisons with >= below carry each craft up to the moment at which it
  // is killed.
  enum class Moment { BeforePaying, AfterPaying, AfterCraft, AfterSave, NextFrame, AfterDecision };
  constexpr Moment Moments[] = {Moment::BeforePaying, Moment::AfterPaying, Moment::AfterCraft,
                                Moment::AfterSave,    Moment::NextFrame,   Moment::AfterDecision};
  LoadPlayer().Essence()->Set(100);
  // Without this frame the 100 Essence wouldn't outlive the first Kill.
  RunFrame();

  // Sixty rounds pass the six moments ten times. Only kills from NextFrame on keep the craft, two
  // in six, so 20 crafts count and 80 Essence are left in the end. Before that, payment and craft
  // have to be lost together.
  for (int crafted = 0, step = 0; step < 60; ++step) {
    Moment killedAt = Moments[step % std::size(Moments)];
    VelmoraPlayerDataManager& player = LoadPlayer();
    VelmoraProbabilitySystem probability;
    VelmoraInventorySystem inventory;
    VelmoraSpellModel& model = player.Spell()->Model();
    inventory.LoadState(model, false);
    auto save = [&](const VelmoraCraftResult& pending) {
      inventory.SaveState(model);
      model.SetPendingCraft(pending);
      model.SetPendingManualEquip(pending);
      player.Spell()->Save();
    };
    VelmoraCraftResult result;
    if (killedAt >= Moment::AfterPaying) player.Essence()->Subtract(1, "");
    if (killedAt >= Moment::AfterCraft) result = inventory.TryCraftPreview(probability);
    if (killedAt >= Moment::AfterSave) save(result);
    if (killedAt >= Moment::NextFrame) RunFrame();
    if (killedAt >= Moment::AfterDecision) {
      inventory.ResolveCraftConflictEquip(result.SlotIndex, result.CraftedItem);
      // The failed result takes the place of the pending one, since the item lies in its slot now.
      save(VelmoraCraftResult::Failed);
      RunFrame();
    }
    Kill();
    LoadTables();

    VelmoraPlayerDataManager& restored = LoadPlayer();
    const VelmoraSpellModel& after = restored.Spell()->Model();
    if (killedAt >= Moment::NextFrame) ++crafted;
    EXPECT_EQ(restored.Essence()->Value(), 100 - crafted) << "step " << step;
    EXPECT_EQ(after.TotalCraftCount, crafted) << "step " << step;
    if (killedAt < Moment::NextFrame) continue;
    // Where the item has to be: in its slot once decided, else in one of the two pending fields,
    // by whether the player had a choice to make. The test's own result outlives the Kill, so both
    // can be compared with all their fields.
    const auto& kept = killedAt == Moment::AfterDecision
                           ? after.Slots.at(static_cast<std::size_t>(result.SlotIndex))
                       : result.RequiresChoice ? after.PendingCraftItem
                                               : after.PendingManualEquipItem;
    ASSERT_TRUE(kept) << "step " << step;
    EXPECT_EQ(engine::ToJson(*kept), engine::ToJson(*result.CraftedItem));
  }
}

// Pets -----------------------------------------------------------------------------------------------------

class PetsTest : public PlayerDataTest {
protected:
  // The seed makes hatching repeatable. The counters see only raised events, so a refused call has
  // to leave them alone.
  void SetUp() override {
    PlayerDataTest::SetUp();
    engine::Random::Seed(3);
    player = &LoadPlayer();
    pets = player->Pet();
    pets->DataChanged.Add(engine::Always, [this] { ++changes; });
    pets->EquippedPetsChanged.Add(engine::Always, [this] { ++equipmentChanges; });
  }

  // Goes straight into the model and raises no event, so the counters stay at 0 for the calls
  // under test.
  VelmoraPlayerPet::Pet AddPet(const char* uid, PetType type = PetType::FireSpirit, int exp = 0) {
    auto pet = std::make_shared<PetData>(PetData{.Uid = uid, .Type = type, .Exp = exp});
    return pets->Model().PetsOwned[uid] = pet;
  }

  VelmoraPlayerDataManager* player = nullptr;
  VelmoraPlayerPet* pets = nullptr;
  int changes = 0, equipmentChanges = 0;
};

// Pets are found by Uid without case and outer spaces. Moving the cat from 0 to 2 empties 0, and
// the dog then pushes her out of 2: three changes. The refused calls that follow (slot 3, a pet
// not owned, an empty slot, a pet not in the team) add none.
TEST_F(PetsTest, FightInOneSlotAtATime) {
  auto cat = AddPet("cat"), dog = AddPet("dog");
  EXPECT_TRUE(pets->Equip({.Uid = " CAT "}, 0));
  EXPECT_TRUE(pets->Equip(*cat, 2));
  EXPECT_EQ(pets->GetEquippedPetAt(2), cat);
  EXPECT_THAT(pets->GetEquippedPetAt(0), IsNull());
  EXPECT_TRUE(pets->Equip(*dog, 2));
  EXPECT_EQ(pets->FindEquippedSlotByUid("cat"), -1);
  EXPECT_EQ(equipmentChanges, 3);

  EXPECT_FALSE(pets->Equip(*dog, 3));
  EXPECT_FALSE(pets->Equip({.Uid = "fox"}, 0));
  EXPECT_FALSE(pets->Unequip(0));
  EXPECT_FALSE(pets->Unequip("cat"));
  EXPECT_EQ(changes, 3);
  EXPECT_TRUE(pets->Unequip(2));
}

TEST_F(PetsTest, GrowByWhatTheyAreFed) {
  int common = VelmoraConfigManager::PetLevelUp->Get(2)->ExpCommon;
  int epic = VelmoraConfigManager::PetLevelUp->Get(2)->ExpEpic;
  auto cat = AddPet("cat"), dog = AddPet("dog", PetType::FireSpirit, 7),
       stranger = std::make_shared<PetData>();
  pets->AddEggs({{.Uid = "egg", .Id = "egg_epic"}});
  pets->Equip(*dog, 0);
  PetStats before = cat->GetPetStats();

  // The eater himself, a pet that isn't owned, null and an unknown egg are no food, so nothing is
  // left to eat.
  EXPECT_FALSE(pets->LevelUp(*cat, {cat, stranger, nullptr}, {{.Uid = "no egg"}}));
  // Food named twice counts once. What remains is the dog's own worth, the 7 it had and the epic
  // egg.
  int gain = pets->CalculateLevelUpExpGain(*cat, {dog, cat, dog}, {{.Uid = "EGG"}, {.Uid = "egg"}});
  EXPECT_EQ(gain, common + 7 + epic);
  EXPECT_TRUE(pets->LevelUp({.Uid = "cat"}, {dog, cat, dog}, {{.Uid = "EGG"}, {.Uid = "egg"}}));
  EXPECT_EQ(cat->Exp, gain);
  EXPECT_GT(cat->GetPetStats().Damage, before.Damage);
  EXPECT_THAT(pets->Model().PetsOwned, SizeIs(1));
  EXPECT_THAT(pets->Model().OwnedEggs, testing::IsEmpty());
  EXPECT_THAT(pets->GetEquippedPetAt(0), IsNull());
  EXPECT_EQ(equipmentChanges, 2);

  // The sum would run past the largest int, so the experience stops there.
  AddPet("old", PetType::FireSpirit, std::numeric_limits<int>::max());
  EXPECT_TRUE(pets->LevelUp(*cat, {pets->Model().PetsOwned["old"]}, {}));
  EXPECT_EQ(cat->Exp, std::numeric_limits<int>::max());
}

TEST_F(PetsTest, HatchFromEggs) {
  std::map<NoticeKey, bool> isNoticed;
  pets->NoticeChanged.Add(engine::Always, [&](NoticeKey key, bool isOn) { isNoticed[key] = isOn; });
  // An egg without an Id isn't taken. Of the next four, "A" has the same Uid as "a" but for its
  // case, so three stay; the odd one is kept although its kind is unknown, and is refused only
  // when laid.
  EXPECT_FALSE(pets->AddEggs({{.Uid = "x"}}));
  EXPECT_TRUE(
      pets->AddEggs({{"a", "egg_common", 5}, {"A", "egg_rare"}, {"", "egg_rare"}, {"odd", "egg_of_a_fly"}}));
  EXPECT_THAT(pets->Model().OwnedEggs, SizeIs(3));
  EXPECT_TRUE(isNoticed[NoticeKey::IncubateEggNotice]);

  EXPECT_FALSE(pets->TryIncubateEgg(2, {.Uid = "a"})) << "locked";
  EXPECT_FALSE(pets->TryIncubateEgg(0, {.Uid = "odd"})) << "no such kind";
  EXPECT_TRUE(pets->TryIncubateEgg(0, {.Uid = "a"}));
  EXPECT_FALSE(pets->TryIncubateEgg(0, pets->Model().OwnedEggs[0])) << "taken";
  EXPECT_FALSE(pets->AddEggs({{.Uid = "a", .Id = "egg_common"}}));
  EXPECT_EQ(pets->FindIncubatingSlotByEgg("A"), 0);

  VelmoraPlayerPet::Pet pet;
  // One second short of the hatch time nothing comes out; at exactly that time it does. An empty
  // egg argument stands for whatever lies in the nest, a named one has to be the one in it.
  now += VelmoraConfigManager::PetEgg->Get("egg_common")->HatchTime - 1;
  EXPECT_FALSE(pets->TryHatchEgg(0, {}, pet));
  now += 1;
  EXPECT_FALSE(pets->TryHatchEgg(0, {.Uid = "odd"}, pet)) << "another egg";
  EXPECT_TRUE(pets->TryHatchEgg(0, {.Uid = "a"}, pet));
  EXPECT_EQ(pets->Model().PetsOwned.at(pet->Uid), pet);
  EXPECT_NE(pet->PassiveData.Type, PetPassiveId::None);
  EXPECT_TRUE(isNoticed[NoticeKey::EquipPetNotice]);
  pets->Equip(*pet, 0);
  EXPECT_FALSE(isNoticed[NoticeKey::EquipPetNotice]);

  Restart();
  LoadTables();
  // Compares pointers: after loading, the team has to hold the very object in PetsOwned, else
  // feeding would change only one of two copies.
  EXPECT_EQ(LoadPlayer().Pet()->GetEquippedPetAt(0), LoadPlayer().Pet()->Model().PetsOwned.begin()->second);
}

TEST_F(PetsTest, EggsThatNothingHatchesFromStay) {
  VelmoraConfigManager::PetEgg = std::make_shared<ConfigPetEgg>();
  // Weights of zero or less never win. The first kind has no others, so its egg stays in the nest;
  // the second has only Mythic at 0.5 left, whatever the seed. The hatch time of 0 makes both
  // ready at once.
  VelmoraConfigManager::PetEgg->LoadFromString(
      "header\nempty\tCommon\t0\tCommon:0;Rare:-3\nsure\tCommon\t0\tCommon:0;Mythic:0.5;Rare:-3");
  pets->AddEggs({{"a", "empty"}, {"b", "sure"}});
  pets->TryIncubateEgg(0, {.Uid = "a"});
  pets->TryIncubateEgg(1, {.Uid = "b"});
  VelmoraPlayerPet::Pet pet;
  EXPECT_FALSE(pets->TryHatchEgg(0, {}, pet));
  EXPECT_TRUE(pets->GetIncubatingEggAt(0));
  EXPECT_TRUE(pets->TryHatchEgg(1, {}, pet));
  EXPECT_EQ(pet->GetRarity(), PetRarity::Mythic);
}

TEST_F(PetsTest, PurchasesSeeTheNewestBalance) {
  CurrencyWallet wallet;
  wallet.Set(CurrencyType::Gem, 205);
  VelmoraCurrency& gems = *player->Gem();
  EXPECT_FALSE(pets->TryUnlockIncubatingSlot(2, gems)) << "nothing is saved yet";
  // The 205 are in the wallet, and gems learns of them only here, just before it subtracts. The
  // third nest costs 200 and leaves 5.
  gems.OnBeforeSubtract.Add(engine::Always, [&] { gems.Set(wallet.Get(CurrencyType::Gem)); });
  EXPECT_FALSE(pets->TryUnlockIncubatingSlot(1, gems)) << "has been open all along";
  EXPECT_EQ(pets->GetIncubatingSlotUnlockCost(2), 200);
  EXPECT_TRUE(pets->TryUnlockIncubatingSlot(2, gems));
  EXPECT_EQ(pets->GetIncubatingSlotUnlockCost(2), 0);
  EXPECT_EQ(gems.Value(), 5);
  // The handler copies the wallet again at the next purchase; without this line the spent gems
  // would come back.
  wallet.Set(CurrencyType::Gem, 5);

  pets->AddEggs({{"a", "egg_mythic"}});
  pets->TryIncubateEgg(2, {.Uid = "a"});
  EXPECT_FALSE(pets->TrySkipIncubatingEgg(2, {}, gems, 6));
  EXPECT_TRUE(pets->TrySkipIncubatingEgg(2, {}, gems, 5));
  EXPECT_EQ(gems.Value(), 0);
  VelmoraPlayerPet::Pet pet;
  EXPECT_TRUE(pets->TryHatchEgg(2, {}, pet));
}

TEST_F(PetsTest, SlotsOpenWithProgress) {
  VelmoraProfileModel& profile = player->Profile()->Model();
  // Chapter, stage and open places: 2-15 still has one, the second is there at 3-1 and the third
  // at 4-1.
  const std::tuple<int, int, int> cases[] = {{1, 1, 1}, {2, 15, 1}, {3, 1, 2}, {4, 1, 3}};
  for (auto [chapter, stage, slots] : cases) {
    profile.LastChapter = chapter;
    profile.LastStage = stage;
    EXPECT_EQ(pets->GetUnlockedPetSlotCount(), slots) << chapter;
  }
}

TEST_F(PlayerDataTest, PetsAreMadeToFit) {
  VelmoraPetModel model = LoadPlayerWith("QL_Pet", R"({
    "PetsOwned": {"x": {"Uid": " cat ", "Type": "FireSpirit", "Exp": -5}, "dog": {"Uid": "dog"}, "none": null, "y": {}},
    "ListEquipped": [{"Uid": "CAT", "Exp": 99}, {"Uid": "fox"}, null, {"Uid": "dog"}],
    "OwnedEggs": [{"Uid": "a", "Id": "first"}, {"Uid": " A", "Id": " last ", "HatchStartTime": 7}, {"Uid": "b"},
                  {"Uid": "slot", "Id": "egg"}],
    "IncubatingEggs": [{"Uid": "early", "Id": "egg", "HatchStartTime": 1700500000}, {"Uid": "", "Id": "egg"}, {"Uid": "slot", "Id": "egg"}, {"Uid": "more", "Id": "egg"}],
    "UnlockedIncubatingSlots": 0})")
                              .Pet()
                              ->Model();
  // The key is made anew from the trimmed Uid, so "x" becomes "cat"; null and a pet without Uid
  // go. The team points to the owned cat, not to the saved copy with 99. The fox, which isn't
  // owned, leaves its place empty, and the dog in a fourth place is cut off.
  EXPECT_THAT(model.PetsOwned, ElementsAre(testing::Key("cat"), testing::Key("dog")));
  EXPECT_THAT(model.ListEquipped, ElementsAre(model.PetsOwned["CAT"], nullptr, nullptr));
  EXPECT_EQ(model.PetsOwned["cat"]->Exp, 0);
  // Of "a" and "A" the later one stays, trimmed and without a start time, since it lies in no
  // nest. "b" has no Id and goes, "slot" is in a nest already, and "more" comes back from a fourth
  // nest, one more than there are.
  EXPECT_EQ(engine::ToJson(model.OwnedEggs),
            R"([{"Uid":"A","Id":"last","HatchStartTime":0},{"Uid":"more","Id":"egg","HatchStartTime":0}])");
  // A start in the future, or none, becomes the present time, so "early" and "slot" begin anew at
  // loading.
  EXPECT_EQ(engine::ToJson(model.IncubatingEggs),
            R"([{"Uid":"early","Id":"egg","HatchStartTime":1700000000},null,)"
            R"({"Uid":"slot","Id":"egg","HatchStartTime":1700000000}])")
      << "the clock was wrong once";
  // The text says 0, yet an egg lies in the third nest, so all three count as open.
  EXPECT_EQ(model.UnlockedIncubatingSlots, 3);
}

}  // namespace Quillora
