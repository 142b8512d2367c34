/*
 * Tests the way of a sprite from its SVG text to the texels on an atlas page. SvgDrawing parses
 * the text, SpriteSources puts drawings together from recipes and skins, DrawSprites turns them
 * into texels with a cache on disk, and SkylinePacker and the atlas find room for them. Many tests
 * begin with ResetProcessState, since assets, logged errors and work begun ahead are shared by the
 * whole process. The atlas tests draw real frames and look at the pixels and the number of pages.
 */
#include "engine/graphics/Sprite.h"

#include <unistd.h>

#include "Allocations.h"
#include "PictureTest.h"
#include "engine/base/Random.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/inner/Atlas.h"
#include "engine/inner/Composer.h"
#include "engine/inner/RigData.h"
#include "engine/inner/SpriteSources.h"

namespace engine {
namespace {

// The size and the view box differ on purpose, so that mixing them up would show.
constexpr const char* Dot =
    R"(<svg width="20" height="10" viewBox="-5 3 40 20"><circle r="4" fill="#FF0000"/></svg>)";

TEST(SvgDrawingTest, ReadsSizesAndTellsWhatIsBroken) {
  std::string error;
  std::optional<SvgDrawing> drawing = SvgDrawing::Parse(Dot, error);
  ASSERT_TRUE(drawing) << error;
  EXPECT_EQ(drawing->Size, Vector2(20, 10));
  EXPECT_EQ(drawing->ViewBox, Rect(-5, 3, 40, 20));
  // A drawing without width and height is accepted if it has a view box. The prolog, the comment
  // with a > inside, the commas and the line break at the end must not disturb the parser.
  EXPECT_TRUE(SvgDrawing::Parse("<?xml version='1.0'?><!-- > --><svg viewBox='0,0,8,8'><g/></svg>\n", error));

  struct Case {
    const char *Text, *Reason;
  };
  // Each reason is only a part of the message that is looked for. Where a line number is given, it
  // counts the line breaks in the text from 1.
  for (auto [text, reason] : std::initializer_list<Case>{
           {"", "not an SVG"},
           {"{}", "not an SVG"},
           {"<html></html>", "not an SVG"},
           {"<svg width='5' height='5'>\n<g>\n</svg>", "line 3: </svg> closes nothing"},
           {"<svg width='5' height='5'>\n<path d=", "line 2: a tag has no end"},
           {"<svg width='5' height='5'><g/>", "<svg> is never closed"},
           {"<svg width='5' height='5'></svg><g/>", "nothing may follow"},
           {"<svg width='5' height='5'><></svg>", "a tag is empty"},
           // The first crashed those who draw it.
           {"<svg width='5' height='5'>\n<radialGradient r='-1e3863'/></svg>",
            "line 2: a number is out of range"},
           {"<svg width='5' height='5'><path d='M99999999 0'/></svg>", "out of range"},
           {"<svg></svg>", "width, height"},
           {"<svg width='5' height='-5'></svg>", "width, height"},
           {"<svg width='5000' height='5'></svg>", "width, height"},
           {"<svg width='nan' height='inf'></svg>", "width, height"},
           {"<svg width='5' height='5' viewBox='0 0 0 9'></svg>", "width, height"},
       }) {
    EXPECT_FALSE(SvgDrawing::Parse(text, error)) << text;
    EXPECT_NE(error.find(reason), std::string::npos) << text << ": " << error;
  }
}

TEST(SpriteSourcesTest, RecipesRecolourAndCombine) {
  ResetProcessState();
  SpriteSources sources;
  int errors = Log::ErrorCount();
  sources.AddRecipes(R"({
    "ui_*_night": {"for": ["tag", "badge"], "from": "ui_*", "swap": {"#2B1A4A": "#123456"}}, "bad5": {"for": [5]},
    "two": {"from": "ui_tag", "swap": {"#2B1A4A": "#FFFFFF", "#FFFFFF": "#2B1A4A"}},
    "stack": {"layers": [{"from": "two"}, {"from": "ui_tag", "at": [3, -4], "size": 0.5}]},
    "top": {"layers": [{"from": "ui_tag"}, {"from": "stack", "skip": 1}]}, "bare": {"from": "stack", "skip": 2},
    "round": {"from": "about"}, "about": {"from": "round"}, "gone": {"from": "nothing"},
    "bad1": {"swap": {}}, "bad2": {"from": "ui_tag", "swap": {"red": "#FFFFFF"}}, "bad3": 5,
    "bad4": {"layers": [{"from": "ui_tag", "size": 0}]},
    "Epic": {"from": "ui_tag", "rig": "Egg"}, "bad6": {"from": "ui_tag", "rig": "Egg"},
    "*": {"from": "ui_tag", "rig": ["Slime", "Egg"]}, "bad7": {"for": "nobody", "from": "ui_tag"},
    "small_*": {"for": "*", "layers": [{"from": "icon_egg_Epic"}, {"from": "*", "skip": 1, "fit": 12}]},
    "epic_egg": {"layers": [{"from": "ui_tag"}, {"from": "icon_egg_Epic"}]}})",
                     "test.json");
  // The seven are bad1 to bad7, refused while the recipes are added. The recipes round, about and
  // gone are accepted here and fail only when they are composed.
  EXPECT_EQ(Log::ErrorCount(), errors + 7);
  std::string error;
  // A failure comes back as text too, so that drawings and errors can be compared in the same way.
  auto text = [&](const char* name) {
    std::optional<SvgDrawing> drawing = sources.Compose(name, error);
    return drawing ? drawing->Body : "none: " + error;
  };
  // Both at once: what has become white doesn't turn back.
  std::string plain = text("ui_tag"), swapped = text("two");
  auto count = [](const std::string& body, std::string_view color) {
    int found = 0;
    for (std::size_t at = 0; (at = body.find(color, at)) != std::string::npos; ++at) ++found;
    return found;
  };
  // Without this the two counts below could agree at 0 and prove nothing.
  ASSERT_GT(count(plain, "#2B1A4A"), 0);
  EXPECT_EQ(count(swapped, "#FFFFFF"), count(plain, "#2B1A4A"));
  EXPECT_EQ(count(swapped, "#2B1A4A"), count(plain, "#FFFFFF"));
  EXPECT_GT(count(text("ui_tag_night"), "#123456"), 0);
  // The * in the recipe's name stands for each entry of its "for", so one recipe makes both
  // ui_tag_night and ui_badge_night.
  EXPECT_TRUE(sources.Has("ui_badge_night"));
  EXPECT_NE(text("stack").find("translate(3 -4) scale(0.5)"), std::string::npos);
  // Skipping the first layer of stack leaves out the recoloured two. What remains is ui_tag twice,
  // once directly and once through stack.
  EXPECT_EQ(count(text("top"), "#2B1A4A"), 2 * count(plain, "#2B1A4A"));
  EXPECT_EQ(text("Epic"), text("epic_egg"));  // its bits show only once it breaks
  // Without its first layer, in the middle, its longer side 12 long.
  std::optional<SvgDrawing> egg = sources.Compose("icon_egg_Epic", error),
                            small = sources.Compose("small_Epic", error);
  ASSERT_TRUE(egg && small) << error;
  // Scaling alone would pull the picture towards the origin, so the centre is moved back by what
  // it lost. For a box of 48 x 48 at the origin, size is 0.25 and the corner 24 * 0.75 = 18, and
  // the centre stays at 24 * 0.25 + 18 = 24.
  const float size = 12 / std::max(egg->ViewBox.width, egg->ViewBox.height);
  const Vector2 corner = egg->ViewBox.Center() * (1 - size);
  EXPECT_NE(small->Body.find(fmt::format("translate({} {}) scale({})", corner.x, corner.y, size)),
            std::string::npos);
  EXPECT_EQ(text("bare"), "none: test.json: stack: of its 2 layers 2 are skipped");
  // Two recipes that lead to each other end in an error and not in endless recursion.
  EXPECT_NE(text("round").find("made from itself"), std::string::npos);
  EXPECT_EQ(text("gone"), "none: test.json: gone: there is no drawing nothing");

  Sprite sprite;
  sprite.Name = "stack";
  sources.FillIn(sprite);
  EXPECT_EQ(sprite.Top, 18);
  EXPECT_EQ(sprite.Left, 26);
}

TEST(SpriteSourcesTest, ASpriteTakesOnTheColoursOfASkin) {
  ResetProcessState();
  SpriteSources sources;
  std::string error;
  const auto plain = sources.Compose("bat_body", error), elite = sources.Compose("bat_body@Bat.elite", error);
  ASSERT_TRUE(plain && elite) << error;
  EXPECT_NE(plain->Body, elite->Body);
  EXPECT_EQ(plain->ViewBox, elite->ViewBox);
  // Skins can be chained: the second is put on what the first has made.
  EXPECT_TRUE(sources.Has("bat_body@Bat.elite@Bat.champion"));
  // An unknown skin, a rig without a skin and an unknown sprite are refused by Has and Compose
  // alike.
  for (const char* name : {"bat_body@Bat.rich", "bat_body@Bat", "nobody@Bat.elite"}) {
    EXPECT_FALSE(sources.Has(name)) << name;
    EXPECT_FALSE(sources.Compose(name, error)) << name;
    EXPECT_NE(error.find("there is no"), std::string::npos) << error;
  }
  // What stays as it was isn't drawn twice.
  EXPECT_NE(Sprite::FindAsset("bat_body@Bat.elite"), Sprite::FindAsset("bat_body"));
  EXPECT_EQ(Sprite::FindAsset("bat_eyes@Bat.elite"), Sprite::FindAsset("bat_eyes"));
}

TEST(SpriteSourcesTest, EverySpriteOfTheGamesIsSound) {
  for (const char* game : {"game", "hexgame"}) {
    ResetProcessState();
    Assets::SetGame(game);
    // Counted after the reset and the change of game, so that only errors from loading this game's
    // rigs and sprites make a difference.
    int errors = Log::ErrorCount();
    for (const std::string& rig : Assets::List("rigs", ".json")) {
      // PrepareMore does a piece of the work per call and returns false when nothing is left, so
      // the loop needs no body.
      while (Rig::FindAsset(rig)->Data->PrepareMore()) {  // also what only its skins show
      }
    }
    for (const Sprite* sprite : Sprite::WithPrefix(""))
      EXPECT_GT(sprite->Size.x * sprite->Size.y, 0) << sprite->Name;
    EXPECT_EQ(Log::ErrorCount(), errors);
  }
  // The game is set for the whole process, and later tests expect this one.
  Assets::SetGame("game");
}

TEST(SpriteTest, UnknownOnesAreToldOnce) {
  ResetProcessState();
  int errors = Log::ErrorCount();
  // Exists asks without logging, and the second FindAsset is silent as well, so the two lookups
  // add a single error.
  EXPECT_FALSE(Sprite::Exists("no_such"));
  EXPECT_EQ(Sprite::FindAsset("no_such"), nullptr);
  EXPECT_EQ(Sprite::FindAsset("no_such"), nullptr);
  EXPECT_EQ(Log::ErrorCount(), errors + 1);
  EXPECT_EQ(Sprite::FindAsset("slime"), Sprite::FindAsset("slime"));
  EXPECT_EQ(Sprite::FromImage("GIF89a", "x"), nullptr);
  // A head that promises a picture of 100,000 pixels a side isn't believed.
  std::string png = Bitmap{1, 1, {1, 2, 3, 4}}.ToPng();
  // Bytes 16 to 19 of a PNG hold its width, the highest byte first. Setting byte 17 to 1 turns the
  // width of 1 into 65537.
  png[17] = 1;
  EXPECT_EQ(Sprite::FromImage(png, "x"), nullptr);
}

// Draws sprites for the atlas with a cache of its own.
class SpriteTexelsTest : public testing::Test {
protected:
  void SetUp() override {
    ResetProcessState();
    std::filesystem::remove_all(Folder);
    // Set before anything is drawn, so that no test reads or writes the usual cache.
    setenv("QUILLORA_CACHE", Folder.c_str(), 1);
  }
  void TearDown() override {
    unsetenv("QUILLORA_CACHE");
    std::filesystem::remove_all(Folder);
  }
  static std::vector<uint32_t> DrawSlime() {
    return DrawSprites({{Sprite::FindAsset("slime"), 72, 71}})[0].Texels[0];
  }

  // The process id keeps test programs that run side by side out of each other's folder. File is
  // built from Folder and so has to be declared after it.
  const std::string Folder = testing::TempDir() + "sprites-" + std::to_string(getpid());
  const std::string File = Folder + "/sprites/slime";
};

TEST_F(SpriteTexelsTest, ADamagedCacheFileIsDrawnAnew) {
  // The first drawing also writes the cache file, which the lines below read, damage and compare.
  const std::vector<uint32_t> fresh = DrawSlime();
  std::string good = ReadFile(File).value();
  EXPECT_EQ(DrawSlime(), fresh);  // from the file
  std::string flipped = good;
  flipped[good.size() / 2] ^= 1;
  // The half file is cut to a multiple of 4 bytes, the size of a texel, so an odd length doesn't
  // give it away: of 1003 bytes 500 are kept. The last case has its full length and a single wrong
  // bit.
  for (const std::string& damaged :
       {std::string(), std::string("x"), good.substr(0, good.size() / 2 & ~3u), flipped}) {
    WriteFile(File, damaged);
    EXPECT_EQ(DrawSlime(), fresh);
    // The damaged file was replaced, and by the very same bytes: drawing a sprite again gives the
    // same result.
    EXPECT_EQ(ReadFile(File), good);
  }
  // One that is whole, but of another size.
  DrawSprites({{Sprite::FindAsset("slime"), 36, 36}});
  EXPECT_NE(ReadFile(File), good);
  EXPECT_EQ(DrawSlime(), fresh);
}

TEST_F(SpriteTexelsTest, DrawnAheadTheyAreTheSame) {
  const std::vector<uint32_t> fresh = DrawSlime();
  // Without the cached file the drawing ahead has to do the work itself.
  std::filesystem::remove_all(Folder);
  const Sprite *slime = Sprite::FindAsset("slime"), *bat = Sprite::FindAsset("bat");
  DrawSpritesAhead({{bat, 300, 300}, {slime, 72, 71}});
  // Neither an empty request nor a repeated one may change the result.
  DrawSpritesAhead({});
  DrawSpritesAhead({{slime, 72, 71}});
  EXPECT_EQ(DrawSlime(), fresh);
  EXPECT_TRUE(ReadFile(File));
  EXPECT_EQ(DrawSlime(), fresh);
  // A large drawing is begun and not waited for, so that the reset may meet it half done.
  DrawSpritesAhead({{bat, 900, 900}});
  ResetProcessState();  // whatever is still on its way
}

TEST_F(SpriteTexelsTest, SmallerLevelsAndMarginsMatchThePicture) {
  SpriteTexels texels = DrawSprites({{Sprite::FindAsset("bg_rect_Epic"), 40, 40}})[0];
  // Each level is half as wide as the one before, so the length of its rows is the padded width
  // shifted by the level. The coordinates include the margin.
  auto at = [&](int level, int x, int y) {
    return texels.Texels[static_cast<std::size_t>(level)]
                        [static_cast<std::size_t>(y * (texels.PaddedWidth >> level) + x)];
  };
  constexpr int Margin = SpriteTexels::Margin, Block = 4;
  // The margin repeats the picture's edge: the outermost texel equals the first one inside.
  EXPECT_EQ(at(0, 0, 20), at(0, Margin, 20));
  // Checks the four 8-bit channels one by one. A texel of level 2 stands for 4 x 4 of level 0: (5,
  // 3) covers columns 20 to 23 and rows 12 to 15. Rounding may put it off by one from their
  // average.
  for (int shift : {0, 8, 16, 24}) {
    int sum = 0;
    for (int i = 0; i < Block * Block; ++i) {
      sum += static_cast<int>(at(0, 5 * Block + i % Block, 3 * Block + i / Block) >> shift & 255);
    }
    EXPECT_NEAR(static_cast<int>(at(2, 5, 3) >> shift & 255), sum / (Block * Block), 1);
  }
}

TEST(SkylinePackerTest, NothingOverlapsAndLittleIsWasted) {
  constexpr int Width = 512, Height = 256, Count = 400;
  // A fixed seed gives the same rectangles in each run, so a failure can be repeated.
  Random::Seed(7);
  SkylinePacker packer(Width, Height);
  std::vector<std::string> pages;
  int area = 0;
  for (int i = 0; i < Count; ++i) {
    int width = Random::Range(1, 60), height = Random::Range(1, 60);
    if (i == 0) width = Width, height = Height;  // exactly a page
    area += width * height;
    SkylinePacker::Place place = packer.Add(width, height);
    ASSERT_TRUE(place.X >= 0 && place.X + width <= Width && place.Y >= 0 && place.Y + height <= Height);
    // Pages are added as the packer opens them. Those already there keep their marks, and new ones
    // start blank.
    pages.resize(static_cast<std::size_t>(packer.PageCount()), std::string(Width * Height, ' '));
    for (int y = place.Y; y < place.Y + height; ++y) {
      for (int x = place.X; x < place.X + width; ++x) {
        char& texel = pages[static_cast<std::size_t>(place.Page)][static_cast<std::size_t>(y * Width + x)];
        // A texel that is already marked belongs to an earlier rectangle, so this is where an
        // overlap would show.
        ASSERT_EQ(texel, ' ') << "rectangle " << i;
        texel = 'x';
      }
    }
  }
  // Allows a third more than the rectangles' area, and one page for the rest. Three full pages of
  // area, 393216, give 524288 / 131072 = 4, so 5 pages are allowed.
  EXPECT_LE(packer.PageCount(), 1 + area * 4 / 3 / (Width * Height));
}

using AtlasTest = PictureTest;

TEST_F(AtlasTest, GivesPagesBackAndKeepsWhatIsShown) {
  Screen::Resize({540, 540});
  const Sprite* kept = Quarters(Red, Green, Blue, Color::White, 200);
  std::vector<const Sprite*> crowd;
  for (int i = 0; i < 30; ++i) crowd.push_back(Quarters(Blue, Blue, Blue, Blue, 500));
  auto draw = [&](bool all) {
    Draw([&](DrawList& list) {
      for (const Sprite* sprite : crowd) {
        if (all) list.Picture(sprite, {0, 0, 500, 500}, {}, {});
      }
      // Drawn last, so it lies on top of the crowd and its colours can be checked in either case.
      list.Picture(kept, {0, 0, 100, 100}, {}, {});
    });
    EXPECT_TRUE(Shows(25, 75, Red));
    EXPECT_TRUE(Shows(75, 75, Green));
    EXPECT_TRUE(Shows(25, 25, Blue));
  };
  draw(true);
  int pages = Screen::LastFrame().AtlasPages;
  // There must be pages to spare, or the comparison further down would say nothing.
  EXPECT_GT(pages, 2);
  // Only the kept picture is asked for in these frames, so the crowd grows old while it doesn't.
  // The scale of 0.5 fits a picture of 200 that is shown 100 wide.
  for (uint32_t frame = 0; frame < 2 * Atlas::KeepFrames; ++frame) {
    Screen::GetAtlas().BeginFrame(0.5f);
    Screen::GetAtlas().Find(*kept, 0.5f);
  }
  draw(false);
  EXPECT_LT(Screen::LastFrame().AtlasPages, pages);
  // Pictures that lost their place must be able to come back, with the kept one still right.
  draw(true);
  // The screen outlives the test, so its size is put back.
  Screen::Resize({100, 100});
}

TEST_F(AtlasTest, ALargePictureTakesTheHiddenOnesPlace) {
  Screen::Resize({540, 540});
  int pages = 0;
  for (Color color : {Red, Green, Blue, Red, Green}) {
    const Sprite* map = Quarters(color, Green, Blue, Red, 1000);
    Draw([&](DrawList& list) { list.Picture(map, {0, 0, 500, 500}, {}, {}); });
    EXPECT_TRUE(Shows(125, 375, color));
    EXPECT_TRUE(Shows(375, 375, Green));
    // The first frame sets the measure. Each later picture is a new one of the same size, so an
    // atlas that didn't reuse the place of the one no longer shown would need more pages.
    if (pages == 0) pages = Screen::LastFrame().AtlasPages;
    EXPECT_EQ(Screen::LastFrame().AtlasPages, pages);
  }
  Screen::Resize({100, 100});
}

TEST_F(AtlasTest, AnUnchangedFrameAsksForNoMemory) {
  SceneObject::Create("Camera")->AddComponent<Camera>();
  for (const char* name : {"slime", "bat", "ui_panel"}) {
    SceneObject::Create(name)->AddComponent<SpriteRenderer>()->SetSprite(Sprite::FindAsset(name));
  }
  SceneObject::Create("Text")->AddComponent<TextRenderer>()->SetText("Battle");
  DrawFrame();
  DrawList list(Screen::GetAtlas());
  // The list and what it draws on may still ask for memory in the first two rounds. Only the third
  // is measured, with the same list, so that it can reuse what the others left.
  ComposeFrame(list, {100, 100});
  ComposeFrame(list, {100, 100});
  int before = AllocationCount();
  ComposeFrame(list, {100, 100});
  EXPECT_EQ(AllocationCount(), before);
}

}  // namespace
}  // namespace engine
