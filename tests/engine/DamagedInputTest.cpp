/*
 * Each test hands Try some good inputs, a few words worth inserting and a reader with its checks.
 * Try copies an input, lets Damage spoil it one to six times and passes it on, round after round.
 * All choices come from Pick, whose sequence starts from the same number in each test, so a
 * failure comes back in the next run. The readers check what must hold for damaged data too, such
 * as that there is either a result or an error.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <functional>

#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/TextLayout.h"
#include "engine/inner/SpriteSources.h"
#include "engine/inner/SpriteTexels.h"
#include "engine/scene/World.h"

// Feeds readers of outside data with good files that were damaged at random. They may refuse, complain or
// make something odd of it, but neither crash nor hang. QUILLORA_FUZZ_SECONDS=600 tries longer than a moment,
// and keeps the last text in the folder for temporary files.
namespace engine {
namespace {

class DamagedInputTest : public testing::Test {
protected:
  void SetUp() override {
    ResetProcessState();
    // Complaints about the damaged data are expected and would flood the output.
    Log::SetLevel(LogLevel::Exception);
  }
  void TearDown() override {
    Log::SetLevel(LogLevel::Info);
    ResetProcessState();
  }

  using Reader = std::function<void(const std::string&)>;
  void Try(const std::vector<std::string>& good, std::vector<std::string_view> words, const Reader& read) {
    const char* wish = std::getenv("QUILLORA_FUZZ_SECONDS");
    const double seconds = wish ? std::atof(wish) : 0;
    std::time_t start = std::time(nullptr);
    // Without the wish, seconds is 0 and it stays at 300 rounds; with it, 300 is the least and the
    // clock decides.
    for (int round = 0; round < 300 || std::difftime(std::time(nullptr), start) < seconds; ++round) {
      std::string text = good[Pick(good.size())];
      for (std::size_t i = 0, times = 1 + Pick(6); i < times; ++i) Damage(text, words);
      // Written before the read, so that after a crash the file holds the text that caused it.
      if (seconds > 0) WriteFile(testing::TempDir() + "last-damaged-input", text);
      read(text);
    }
  }

private:
  // A linear congruential generator. The upper bits are used because the lowest ones repeat after
  // a few steps. A count of 0 gives 0 instead of a division by zero.
  std::size_t Pick(std::size_t count) {
    _state = _state * 6364136223846793005ull + 1442695040888963407ull;
    return static_cast<std::size_t>(_state >> 33) % std::max<std::size_t>(count, 1);
  }
  // at may be the text's end, which resize, erase and insert all accept, so even an empty text can
  // be damaged. The length is below 8 or below 200, each half of the time.
  void Damage(std::string& text, const std::vector<std::string_view>& words) {
    std::size_t at = Pick(text.size() + 1), length = Pick(Pick(2) ? 8 : 200);
    switch (Pick(6)) {
      case 0:
        text.resize(at);
        break;
      case 1:
        text.erase(at, length);
        break;
      case 2:
        text.insert(at, text.substr(Pick(text.size()), length));
        break;
      case 3:
        text.insert(at, words.empty() ? "\xFF" : words[Pick(words.size())]);
        break;
      default:
        // Either any byte or one flipped bit; << binds tighter than ^, so the bit is shifted
        // first.
        if (at < text.size()) text[at] = static_cast<char>(Pick(2) ? Pick(256) : text[at] ^ 1 << Pick(8));
    }
  }
  uint64_t _state = 1;
};

TEST_F(DamagedInputTest, Drawings) {
  std::vector<std::string> good;
  for (const char* name : {"ui/ui_tag", "monsters/slime", "effects/fx_glow", "icons/icon_gold"}) {
    good.push_back(Assets::ReadText(fmt::format("sprites/{}.svg", name)).value());
  }
  Try(good,
      {"<g>", "</g>", "/>", "\"", "1e38", "-1e38", "nan", "0", "url(#a)", "<!--", " scale(0)", "A1 1 0 1 1",
       "99999999"},
      [](const std::string& text) {
        std::string error;
        std::optional<SvgDrawing> drawing = SvgDrawing::Parse(text, error);
        EXPECT_NE(drawing.has_value(), !error.empty());
        if (!drawing) return;
        // Adds the drawing to itself, so it reads the very shapes it is adding to. What it writes
        // as text afterwards has to be readable again.
        drawing->Add(*drawing, {3, 4}, 0.5f);
        EXPECT_TRUE(SvgDrawing::Parse(drawing->ToText(20, 20), error)) << error << "\n" << text;
        DrawSvg(drawing->ToText(20, 20), 20, 20, error);
      });
}

TEST_F(DamagedInputTest, RecipesAndTraits) {
  // Kept through all rounds, so each text is added to what the earlier ones left behind.
  SpriteSources sources;
  std::vector<std::string> good = {Assets::ReadText("recipes/maps.json").value(),
                                   Assets::ReadText("recipes/spells.json").value(),
                                   Assets::ReadText("sprites/ui/about.json").value()};
  Try(good, {"{", "}", "[", "]", "null", "\"from\"", "\"layers\"", "1e99", "-1", ","},
      [&](const std::string& text) {
        sources.AddRecipes(text, "test");
        sources.AddTraits(text, "test");
        std::string error;
        for (const char* name : {"title", "bg_cir_Mythic", "map_1_i01"}) {
          error.clear();
          EXPECT_NE(sources.Compose(name, error).has_value(), !error.empty());
        }
      });
}

TEST_F(DamagedInputTest, Pictures) {
  Bitmap bitmap{30, 20, std::vector<uint8_t>(30 * 20 * 4, 77)};
  Try({bitmap.ToPng()}, {}, [](const std::string& bytes) {
    if (std::optional<Bitmap> read = Bitmap::FromImage(bytes)) {
      // Four bytes for each pixel, whatever size the damaged picture claims to have.
      EXPECT_EQ(read->Pixels.size(), 4u * read->Width * read->Height);
    }
  });
}

TEST_F(DamagedInputTest, CachedSprites) {
  std::string folder = testing::TempDir() + "damaged-" + std::to_string(getpid()),
              file = folder + "/sprites/slime";
  setenv("QUILLORA_CACHE", folder.c_str(), 1);
  auto draw = [] { return DrawSprites({{Sprite::FindAsset("slime"), 30, 30}})[0].Texels; };
  // This first drawing also writes the cache file that Try reads and then damages. Later drawings
  // must notice the damage and give the same texels as here.
  auto texels = draw();
  Try({ReadFile(file).value()}, {}, [&](const std::string& bytes) {
    WriteFile(file, bytes);
    EXPECT_EQ(draw(), texels);
  });
  unsetenv("QUILLORA_CACHE");
  std::filesystem::remove_all(folder);
}

TEST_F(DamagedInputTest, Texts) {
  TextLayout layout;
  TextStyle style;
  style.AutoSize = true;
  Try({"<color=#FF0000>Crafted</color> <size=60>[Epic]</size>\n<quad name=icon_gold size=40 width=1 />",
       "Tiếng Việt"},
      {"<color=", "</color>", "<size=", "<quad ", ">", "\n", "\xF0\x9F", "1e30", " "},
      [&](const std::string& text) {
        layout.Set(text, style, {120, 50});
        for (const TextLayout::Glyph& glyph : layout.Glyphs()) {
          EXPECT_TRUE(std::isfinite(glyph.Position.x) && std::isfinite(glyph.Position.y));
        }
        std::string plain = TextLayout::WithoutTags(text);
        // Taking tags out may shorten a text but must not add to it, even where a tag is cut in
        // half.
        EXPECT_LE(plain.size(), text.size());
      });
}

}  // namespace
}  // namespace engine
