/*
 * Checks the CSV script of CpiMode2 and the scenes played with it. The script tests hand texts
 * straight to the loader and look at defaults, limits, sorting and error messages. The film tests
 * tap and drag through the driver, let game time pass with Play, and then ask the mode controller,
 * the inventory and the scene objects what came of it. Cards have to be opened before one can be
 * dragged, and each film starts from its own fixture.
 */
#include "FilmTest.h"
#include "GameTest.h"
#include "engine/ui/RectTransform.h"
#include "game/CPI_Mode2/CpiMode2Config.h"
#include "game/CPI_Mode2/CpiMode2CraftPresenter.h"
#include "game/CPI_Mode2/CpiMode2ModeController.h"
#include "game/Runtime/Config/SpellTables.h"

namespace Quillora::CpiMode2 {

using engine::SceneObject;
using engine::Vector2;

// Its script ------------------------------------------------------------------------------------------------

class CpiMode2ScriptTest : public GameTest {
protected:
  // False: there is no such text.
  bool Load(const char* stage, const char* waves, const char* crafts) {
    // A null text is turned into an empty asset just to fill the array. The loader gets a null
    // pointer for it, so that missing and empty stay two different errors.
    auto asset = [](const char* text) { return Orvo::TextAsset{"Script", text ? text : ""}; };
    const Orvo::TextAsset texts[] = {asset(stage), asset(waves), asset(crafts)};
    return CpiMode2CsvConfigLoader::TryLoad(stage ? &texts[0] : nullptr, waves ? &texts[1] : nullptr,
                                            crafts ? &texts[2] : nullptr, config, error);
  }
  // The smallest texts that load, so an error case has to spoil only one of the three.
  static constexpr const char* Stage = "MapId\n6";
  static constexpr const char* Waves = "Wave\n1";
  static constexpr const char* Crafts = "Option1SpellId\nFire_1a";

  std::optional<CpiMode2ConfigSnapshot> config;
  std::string error;
};

TEST_F(CpiMode2ScriptTest, ReadsWhatItsMakersWrite) {
  ASSERT_TRUE(Load("sep=;\r\nStartRoom,RoomCount,LoopCraftRows\r\n9,3,yes",
                   "wave\tWave\tEnemySpawnSlots\tEnemyHpScale\tEnemyConfigId\n"
                   "7\t1\t3;1,3 | 0\t0\n3\t1\ta;b\n7\t1\t\t1,5\tBat",
                   "Order,Option1SpellId,Option2SpellId,Option3SpellId,Option3Level\n"
                   "5,Fire_1a,,,\n,,,,\n2,,, Ice_2a ,-4"))
      << error;
  // StartRoom 9 is cut down to the RoomCount of 3, and MapId, which has no column, falls back to
  // 101.
  EXPECT_EQ(config->Stage.StartRoom, 3);
  EXPECT_EQ(config->Stage.MapId, 101);
  EXPECT_TRUE(config->Stage.LoopCraftRows);

  ASSERT_EQ(config->Waves.size(), 3u);
  // Two headers differ only in case and the first one counts. Waves are sorted by it, and the two
  // rows of wave 7 keep their file order.
  EXPECT_EQ(config->Waves[0].Wave, 3);
  // Neither a nor b is a number, so the default slot 6 steps in.
  EXPECT_THAT(config->Waves[0].GetSpawnSlots(), testing::ElementsAre(6));
  // Semicolon, comma and bar all part the slots; the second 3 and the 0 are dropped.
  EXPECT_THAT(config->Waves[1].GetSpawnSlots(), testing::ElementsAre(3, 1));
  EXPECT_FLOAT_EQ(config->Waves[1].EnemyHpScale, 0.01f);
  EXPECT_EQ(config->Waves[1].EnemyConfigId, "Slime");
  // "1,5" is not read as one and a half but gives the default of 1.
  EXPECT_FLOAT_EQ(config->Waves[2].EnemyHpScale, 1);
  EXPECT_EQ(config->Waves[2].EnemyConfigId, "Bat");

  ASSERT_EQ(config->CraftRows.size(), 2u);
  const CpiMode2CraftOptionRow& row = config->CraftRows[0];
  EXPECT_FALSE(row.OptionA.IsValid() || row.OptionB.IsValid());
  EXPECT_EQ(row.OptionC.SpellId(), "Ice_2a");
  EXPECT_EQ(row.OptionC.Level(), 1);
  // Level 0 counts as 1 and matches. An empty id must not match, although options A and B of this
  // row are empty themselves.
  EXPECT_TRUE(row.Offers({"ICE_2A", 0}));
  EXPECT_FALSE(row.Offers({"Ice_2a", 2}) || row.Offers({"", 1}));
}

TEST_F(CpiMode2ScriptTest, SaysWhatIsMissing) {
  const struct {
    const char *stage, *waves, *crafts, *error;
  } cases[] = {{nullptr, Waves, Crafts, "CpiMode2 Stage csv is missing."},
               {" \n", Waves, Crafts, "CpiMode2 Stage csv is empty."},
               {"MapId", Waves, Crafts, "CpiMode2 Stage config has no data row."},
               {Stage, "sep=;", Crafts, "CpiMode2 Wave csv has no header row."},
               {Stage, ", ,", Crafts, "CpiMode2 Wave csv header is invalid."},
               {Stage, "Wave", Crafts, "CpiMode2 Wave config has no data row."},
               {Stage, Waves, "Order", "CpiMode2 Craft config has no data row."},
               {Stage, Waves, "Order\n1", "CpiMode2 Craft config has no valid option rows."}};
  for (const auto& [stage, waves, crafts, expected] : cases) {
    EXPECT_FALSE(Load(stage, waves, crafts));
    EXPECT_EQ(error, expected);
    EXPECT_FALSE(config);
  }
}

TEST_F(CpiMode2ScriptTest, ItsSpellsTakeTheGamesPlaceForAWhile) {
  LoadTables();
  const auto own = VelmoraConfigManager::Spell;
  const Orvo::TextAsset spells{"Spells", "header\nFire_1a\tAttack\tDivine\t0\t0\tFire_1a\t4"},
      rest{"Rest", "header"};
  CpiMode2SpellConfigOverrideSnapshot snapshot;
  // No texts at all means that the game keeps its own tables, which is a success. Some but not all
  // is an error, and then nothing is replaced.
  EXPECT_TRUE(CpiMode2SpellConfigOverride::TryApply(nullptr, nullptr, nullptr, snapshot, error));
  EXPECT_FALSE(CpiMode2SpellConfigOverride::TryApply(&spells, nullptr, nullptr, snapshot, error));
  EXPECT_EQ(
      error,
      "Missing dedicated spell CSV references. Required: Spell, AttackSpellWeapon, DefenseSpellEffect.");
  EXPECT_EQ(VelmoraConfigManager::Spell, own);

  ASSERT_TRUE(CpiMode2SpellConfigOverride::TryApply(&spells, &rest, &rest, snapshot, error)) << error;
  EXPECT_EQ(VelmoraConfigManager::Spell->Get("Fire_1a")->Rarity, VelmoraRarity::Divine);
  CpiMode2SpellConfigOverride::Restore(snapshot);
  EXPECT_EQ(VelmoraConfigManager::Spell, own);
}

// A film ----------------------------------------------------------------------------------------------------

class CpiMode2Test : public FilmTest {
protected:
  CpiMode2Test() : FilmTest("mode2") {}

  static CpiMode2ModeController& Mode() { return Find<CpiMode2ModeController>(); }
  static SceneObject* Card(const char* name) { return engine::World::Find("Cards")->Find(name); }
  static std::vector<std::string> Spells() {
    std::vector<std::string> ids;
    for (const auto& spell : Game().Inventory()->GetAllSlots()) {
      if (spell) ids.push_back(spell->SpellId);
    }
    return ids;
  }
  void OpenCards() {
    EXPECT_TRUE(driver.Tap("BtnCraft"));
    EXPECT_TRUE(driver.WaitFor("Cards/B", 4));
    Play(0.4);
  }
  // As a script for filming does it: each wave a card. False if the wizard is lost.
  bool Film(const char* lastCard) {
    for (int wave = 1; wave <= 5; ++wave) {
      // The wait also ends when the mode stops, so a lost wizard doesn't cost the full 20 seconds.
      // The mode is asked again after Play, since he can fall in that time too.
      driver.WaitUntil([&] { return Mode().CurrentWave() == wave || !Mode().IsRunning(); }, 20);
      Play(wave < 5 ? 1 : 3.2);
      if (!Mode().IsRunning()) return false;
      OpenCards();
      // The first four waves take card B in both films. Only the fifth card decides between rescue
      // and defeat.
      EXPECT_TRUE(
          driver.Run(fmt::format("drag Cards/{} to Character(Clone) 0.45", wave < 5 ? "B" : lastCard)));
    }
    return SeeTheEnd(20);
  }
};

TEST_F(CpiMode2Test, TheRightSpellSavesHim) {
  const double began = engine::Time::Now();
  EXPECT_TRUE(Film("B"));
  EXPECT_LT(engine::Time::Now() - began, 90);
  EXPECT_TRUE(Battle().IsMainCharacterAlive());
  EXPECT_THAT(Spells(), testing::Contains("Fire_10a"));
  EXPECT_FALSE(Mode().TryApplyCraftChoice({"Fire_10a", 1}));
}

TEST_F(CpiMode2Test, TheWrongOneDoesNot) {
  EXPECT_FALSE(Film("A"));
  EXPECT_EQ(Mode().RunState(), CpiMode2RunState::FailedPaused);
  CpiMode2CraftOptionRow row;
  EXPECT_FALSE(Mode().TryGetCraftOptions(row));
  // Starting again must clear the inventory as well as the wave, or the spells of the lost run
  // would carry over.
  EXPECT_TRUE(Mode().StartMode());  // the same once more
  EXPECT_EQ(Mode().CurrentWave(), 1);
  EXPECT_TRUE(Spells().empty());
}

TEST_F(CpiMode2Test, ACardBelongsToTheWizard) {
  // The screen goes away while the book still opens.
  EXPECT_TRUE(driver.Tap("BtnCraft"));
  SceneObject* screen = engine::World::FindFirst<CpiMode2CraftPresenter>()->Owner();
  // An opening that is cut off must not block the next one: OpenCards taps the same button again
  // and waits for the cards.
  screen->SetActive(false);
  screen->SetActive(true);
  Play(0.1);
  OpenCards();
  const Vector2 place = Card("B")->GetRect()->AnchoredPosition();
  auto isHome = [&] { return Card("B") && (Card("B")->GetRect()->AnchoredPosition() - place).Length() < 1; };
  EXPECT_TRUE(driver.Run("drag Cards/B to 90%,90% 0.3"));
  EXPECT_TRUE(isHome());
  EXPECT_TRUE(Spells().empty());

  // The phone shows something else in the middle of it.
  EXPECT_TRUE(driver.Run("carry Cards/B to Character(Clone) 0.3; pause; resume"));
  // The pause ends the drag where the card is. Over the wizard that counts as a choice, while
  // letting go at 90%,90% above only sent it home.
  Play(0.5);
  EXPECT_THAT(Spells(), testing::ElementsAre("Fire_2a"));  // he was under it

  // The wizard falls while the player still holds one.
  OpenCards();
  // Unlike drag, carry leaves the finger down. The cards must be hidden and back in place before
  // the drop, which then finds nothing to do.
  EXPECT_TRUE(driver.Run("carry Cards/B to 50%,50% 0.3"));
  Kill(Wizard());
  Play(0.1);
  EXPECT_FALSE(engine::World::Find("Cards")->IsActive());
  EXPECT_TRUE(isHome());
  EXPECT_TRUE(driver.Run("drop"));
}

TEST_F(CpiMode2Test, OffersItsRowsInTurnAndTheLastOneForEver) {
  CpiMode2CraftOptionRow row;
  EXPECT_FALSE(Mode().TryApplyCraftChoice({"Fire_2a", 1}));  // nothing is on offer yet
  // Options have to be fetched before a choice is accepted. A spell that isn't in the row is
  // refused without using the row up; an accepted one moves on. After row 5 the sixth round gets
  // row 5 again.
  for (int i = 1; i <= 6; ++i) {
    ASSERT_TRUE(Mode().TryGetCraftOptions(row));
    EXPECT_EQ(row.Order, std::min(i, 5));
    EXPECT_FALSE(Mode().TryApplyCraftChoice({"Fire_7a", 1}));
    EXPECT_TRUE(Mode().TryApplyCraftChoice(row.OptionA));
  }
}

// The scene with the staged fight, in which this mode sends the monsters. He has somebody to fight from the
// first picture of them to the last.
TEST_F(CpiMode2Test, TheStagedFightStandsStillAndGoesOn) {
  ASSERT_TRUE(application.LoadScene("capture"));
  // Held by reference, so each check below reads the manager's present flag and not a copy from
  // the start.
  const bool& isFrozen = TD::TDObjectManager::Instance()->IsPause;
  auto monsters = [] {
    return std::ranges::count_if(
        TD::TDObjectManager::Instance()->GetUnitsByTeam("Red"),
        [](const TD::Unit* unit) { return unit->IsAlive() && std::abs(unit->Owner()->Position().x) < 3; });
  };
  Play(3.2);
  EXPECT_FALSE(isFrozen);
  EXPECT_GE(monsters(), 3);
  Play(1.8);
  EXPECT_TRUE(isFrozen);
  // 3.2 and 1.8 seconds have passed, so the count starts at 5. Eleven steps of one second lead to
  // 16, when the fight must be moving again.
  for (int second = 5; second < 16; ++second) {
    SCOPED_TRACE(second);
    EXPECT_GE(monsters(), 1);
    Play(1);
  }
  EXPECT_FALSE(isFrozen);
  EXPECT_GE(monsters(), 1);
  EXPECT_TRUE(Battle().IsMainCharacterAlive());
  EXPECT_LT(std::abs(Wizard().Owner()->Position().x), 2);  // he hasn't walked out of the picture
}

}  // namespace Quillora::CpiMode2
