/*
 * Checks the CSV script of CpiMode4 and the scene in which tokens in a bar of three slots shape
 * the shots. The script tests change one of five valid texts at a time and compare the loaded
 * config or the error. The film tests craft a card, drag it or the tokens through the driver, and
 * read the slots back from the mode controller. The last one follows the beat through the slots by
 * the shots in the air.
 */
#include "FilmTest.h"
#include "GameTest.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "engine/input/Input.h"
#include "engine/time/Time.h"
#include "engine/ui/RectTransform.h"
#include "game/CPI_Mode4/CpiMode4Config.h"
#include "game/CPI_Mode4/CpiMode4ModeController.h"

namespace Quillora::CpiMode4 {

using engine::SceneObject;
using engine::Vector2;
using testing::ElementsAre;
using Token = CpiMode4SlotToken;

// Its script ------------------------------------------------------------------------------------------------

class CpiMode4ScriptTest : public testing::Test {
protected:
  static std::string AllPairs() {
    // All 16 ordered pairs, for the loader refuses a table in which one is missing. The second
    // name is in lower case, so ids such as Icefire show which row was found.
    std::string text = "ElementA,ElementB,ProjectileId\n";
    for (const char* first : {"Fire", "Lightning", "Ice", "Wind"}) {
      for (const char* second : {"fire", "lightning", "ice", "wind"})
        text += fmt::format("{},{},{}{}\n", first, second, first, second);
    }
    return text;
  }
  struct Texts {
    std::string Stage = "MapId\n1", Wave = "Wave\n1", SlotBar = "Slot1\nFire", Craft = "ResultToken\nx3",
                Combine = AllPairs();
  };
  bool Load(const Texts& texts) {
    const Orvo::TextAsset stage{"", texts.Stage}, wave{"", texts.Wave}, slotBar{"", texts.SlotBar},
        craft{"", texts.Craft}, combine{"", texts.Combine};
    return CpiMode4CsvConfigLoader::TryLoad({&stage, &wave, &slotBar, &craft, &combine}, config, error);
  }

  CpiMode4ConfigSnapshot config;
  std::string error;
};

TEST_F(CpiMode4ScriptTest, ReadsWhatItsMakersWrite) {
  ASSERT_TRUE(
      Load({.Stage = "sep=;\r\nStartRoom,RoomCount,TriggerIntervalSeconds,SplitAngleDeg\r\n5,3,0,nan",
            .Wave = "EnemyUnitId\tEnemyConfigId\tEnemySpawnSlots\n Bat \t\t3; 1;x;0;3\nBat\tImp\t2,4\n",
            .SlotBar = "slot1\tSlot2\tSlot3\n X3 \t-\tLIGHTNING",
            .Craft = "PressIndex,ResultToken,Token\n2,,wind\n1,Multiply3",
            .Combine = AllPairs() + "Fire,Ice,Better"}))
      << error;
  EXPECT_EQ(config.Stage.StartRoom, 3);
  // An interval of 0 is raised to 0.01, while an angle that is not a number is replaced by the
  // default of 12.
  EXPECT_FLOAT_EQ(config.Stage.TriggerIntervalSeconds, 0.01f);
  EXPECT_FLOAT_EQ(config.Stage.SplitAngleDeg, 12);
  ASSERT_EQ(config.Waves.size(), 2u);
  // The blank config id takes over the trimmed unit id.
  EXPECT_EQ(config.Waves[0].EnemyConfigId, "Bat");
  // Unreadable parts and 0 are dropped, but a repeated slot stays, unlike in CpiMode2. The comma
  // doesn't part slots here, so "2,4" of the next row ends at the default 6.
  EXPECT_THAT(config.Waves[0].GetSpawnSlots(), ElementsAre(3, 1, 3));
  // There is no Wave column, so the place of the row gives the number.
  EXPECT_EQ(config.Waves[1].Wave, 2);
  EXPECT_THAT(config.Waves[1].GetSpawnSlots(), ElementsAre(6));
  EXPECT_EQ(config.SlotBar.Slot1, Token::Multiply3);
  EXPECT_EQ(config.SlotBar.Slot2, Token::Empty);
  // ResultToken is blank in this row, so the Token column is used.
  EXPECT_EQ(config.CraftTokenByPress.at(2), Token::Wind);
  // The extra row at the end replaces the earlier FireIce. The order of the pair matters, and
  // without a first element the id is built from the second alone.
  EXPECT_EQ(config.ResolveProjectileId(CpiMode4Element::Fire, CpiMode4Element::Ice), "Better");
  EXPECT_EQ(config.ResolveProjectileId(CpiMode4Element::Ice, CpiMode4Element::Fire), "Icefire");
  EXPECT_EQ(config.ResolveProjectileId({}, CpiMode4Element::Fire), "Fire_Cpi4_Proj");
}

TEST_F(CpiMode4ScriptTest, SaysWhereAWordMeansNothing) {
  std::string allButLast = AllPairs();
  // Cuts off the last pair only, leaving 15 good ones, so that nothing but the gap can be
  // reported.
  allButLast.resize(allButLast.rfind("Wind,wind"));
  const std::pair<Texts, const char*> cases[] = {
      {{.Stage = " "}, "CpiMode4 Stage csv is empty."},
      {{.Wave = "Wave"}, "CpiMode4 Wave config has no data row."},
      {{.SlotBar = "Slot2\n3"}, "CpiMode4 SlotBar Slot2 token is invalid."},
      {{.Craft = "ResultToken\nfire\nnone"}, "CpiMode4 CraftResult row 2 has invalid token 'none'."},
      {{.Craft = "PressIndex,Token\n1,fire\n1,ice"}, "CpiMode4 CraftResult has duplicated PressIndex 1."},
      {{.Combine = "ElementA,ElementB\nfire,x3"}, "CpiMode4 Combine row 1 has invalid ElementB 'x3'."},
      {{.Combine = "ElementA,ElementB\nfire,ice"}, "CpiMode4 Combine row 1 has empty ProjectileId."},
      {{.Combine = allButLast}, "CpiMode4 Combine config missing pair Wind + Wind."}};
  // Seven waves are more than these texts hold, so a failed load that wrote into the config would
  // be noticed.
  config.Waves.resize(7);
  for (const auto& [texts, expected] : cases) {
    EXPECT_FALSE(Load(texts));
    EXPECT_EQ(error, expected);
  }
  EXPECT_EQ(config.Waves.size(), 7u);  // what was there stays
}

// A film ----------------------------------------------------------------------------------------------------

class CpiMode4Test : public FilmTest {
protected:
  CpiMode4Test() : FilmTest("mode4") {}

  static CpiMode4ModeController& Mode() { return Find<CpiMode4ModeController>(); }
  static std::vector<Token> Slots() {
    return {Mode().GetRuntimeSlotToken(1), Mode().GetRuntimeSlotToken(2), Mode().GetRuntimeSlotToken(3)};
  }
  // All shots in the air, by their templates.
  static std::vector<std::string> Shots() {
    std::vector<std::string> ids;
    for (SceneObject* object : TD::TDObjectManager::Instance()->ProjectileContainer()->Children()) {
      // Children without a Projectile and shots that no longer run are passed over, or the exact
      // counts below would be wrong.
      auto* shot = object->GetComponent<TD::Projectile>();
      if (shot && shot->IsRunning()) ids.push_back(shot->GetPoolId());
    }
    return ids;
  }
  void OpenCard() {
    EXPECT_TRUE(driver.Tap("BtnCraft"));
    EXPECT_TRUE(driver.WaitFor("Panel/Card", 4));
    Play(0.4);
  }
};

TEST_F(CpiMode4Test, TheMissingTokenSavesHim) {
  const double began = engine::Time::Now();
  Play(2.5);
  OpenCard();
  EXPECT_TRUE(driver.Run("drag Panel/Card to Bar/3 0.6"));
  EXPECT_THAT(Slots(), ElementsAre(Token::Fire, Token::Ice, Token::Multiply3));
  EXPECT_TRUE(SeeTheEnd());
  EXPECT_LT(engine::Time::Now() - began, 90);
  // Once the film is over, the slots can't be changed any more.
  EXPECT_FALSE(Mode().TrySwapRuntimeSlots(1, 2));
}

TEST_F(CpiMode4Test, WithoutItHeIsLost) {
  OpenCard();
  EXPECT_FALSE(SeeTheEnd());
  EXPECT_FALSE(engine::World::Find("Card")->IsActive());
  // The card was crafted but never placed. Defeat throws it away, and after the retry crafting is
  // possible again.
  EXPECT_FALSE(Mode().HasPendingCraftToken());

  EXPECT_TRUE(driver.Tap("BtnRetry"));  // once more
  EXPECT_TRUE(Mode().IsRunning());
  EXPECT_EQ(Mode().CurrentWave(), 1);
  EXPECT_TRUE(Mode().CanStartCraft());
}

TEST_F(CpiMode4Test, ACardBelongsIntoAnEmptySlot) {
  OpenCard();
  SceneObject* card = engine::World::Find("Card");
  const Vector2 place = card->GetRect()->AnchoredPosition();
  auto isHome = [&] { return (card->GetRect()->AnchoredPosition() - place).Length() < 1; };
  // Open space, a slot that is taken and the source all refuse the card. It must stay visible, as
  // the player can still place it.
  for (const char* beside : {"90%,90%", "Bar/1", "Bar/Source"}) {
    EXPECT_TRUE(driver.Run(fmt::format("drag Panel/Card to {} 0.3", beside)));
    EXPECT_TRUE(isHome() && card->IsActive()) << beside;
  }
  EXPECT_TRUE(driver.Run("carry Panel/Card to 50%,50% 0.3; pause; resume"));  // somebody calls
  EXPECT_TRUE(isHome());
  SceneObject* screen = engine::World::Find("Screen");
  screen->SetActive(false);
  Play(0.1);
  screen->SetActive(true);
  EXPECT_TRUE(isHome() && card->IsActive()) << "or nobody could craft any more";

  // The wizard falls while the player still holds it.
  EXPECT_TRUE(driver.Run("carry Panel/Card to 50%,50% 0.3"));
  // The card goes home and is hidden while the finger is still down. The late drop must not fill
  // slot 3.
  Kill(Wizard());
  Play(0.1);
  EXPECT_TRUE(isHome());
  EXPECT_FALSE(card->IsActive());
  EXPECT_TRUE(driver.Run("drop"));
  EXPECT_THAT(Slots(), ElementsAre(Token::Fire, Token::Ice, Token::Empty));
}

TEST_F(CpiMode4Test, TokensChangeTheirPlaces) {
  EXPECT_TRUE(driver.Run("drag Bar/1 to Bar/3 0.3"));
  EXPECT_THAT(Slots(), ElementsAre(Token::Empty, Token::Ice, Token::Fire));
  // From Empty, Ice, Fire the first drag swaps slots 3 and 2, giving Empty, Fire, Ice. The other
  // two change nothing: one ends outside the bar, and the source can't be moved.
  EXPECT_TRUE(driver.Run("drag Bar/3 to Bar/2 0.3; drag Bar/2 to 50%,90% 0.3; drag Bar/Source to Bar/1 0.3"));
  EXPECT_THAT(Slots(), ElementsAre(Token::Empty, Token::Fire, Token::Ice));
  EXPECT_FALSE(Mode().TrySwapRuntimeSlots(1, 1) || Mode().TrySwapRuntimeSlots(0, 2));
}

// Two fingers on the same piece: the first one has it.
TEST_F(CpiMode4Test, NobodyTearsAPieceApart) {
  // Both fingers start on one point, then the first goes 150 up and the second 150 to the left.
  // The start is read once, so the piece moving along doesn't shift their paths.
  auto moveBoth = [&](SceneObject* piece) {
    const Vector2 place = piece->Position().XY();
    for (auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Moved, engine::TouchPhase::Ended}) {
      const float way = phase == engine::TouchPhase::Began ? 0 : 150;
      engine::Input::AddTouch(0, phase, place + Vector2{0, way});
      engine::Input::AddTouch(1, phase, place - Vector2{way, 0});
      Play(0.1);
    }
  };
  SceneObject* token = engine::World::Find("Screen/Panel/Bar/1/Spell");
  const engine::Vector3 place = token->Position();
  moveBoth(token->Parent());
  // The token has to be back under its own slot, not left with whatever parent it had while being
  // dragged.
  EXPECT_EQ(token->Parent()->Name(), "1");
  EXPECT_LT((token->Position() - place).Length(), 5);

  OpenCard();
  SceneObject* card = engine::World::Find("Card");
  const engine::Vector3 cardPlace = card->Position();
  moveBoth(card);
  EXPECT_EQ(card->Parent()->Name(), "Panel");
  EXPECT_LT((card->Position() - cardPlace).Length(), 5);
}

// The beat goes on from the source, which has just fired.
TEST_F(CpiMode4Test, EachStepOfTheBeatFires) {
  auto firesNext = [&] {
    Play(0.4);
    return Shots();
  };
  // The source fires without an element, slot 1 adds Fire, and slot 2 joins Ice to it. Each step
  // is 0.4 seconds after the one before.
  EXPECT_THAT(Shots(), ElementsAre("None_Cpi4_Proj"));
  EXPECT_THAT(firesNext(), testing::Contains("Fire_Cpi4_Proj"));
  EXPECT_THAT(firesNext(), testing::Contains("FireIce_Cpi4_Proj"));
  OpenCard();
  Mode().TryAttachPendingCraftToken(3);
  // First wait for a new round, then for its end. The cursor might be past slot 3 already, and a
  // single wait would then count shots fired before the token was attached.
  driver.WaitUntil([&] { return Mode().GetTriggerCycleCursor() < 1; }, 4);
  driver.WaitUntil([&] { return Mode().GetTriggerCycleCursor() > 3; }, 4);
  // Multiply3 in slot 3 repeats the joined shot, hence three of the same kind.
  EXPECT_EQ(std::ranges::count(Shots(), "FireIce_Cpi4_Proj"), 3);
}

}  // namespace Quillora::CpiMode4
