/*
 * Checks how tagged text is measured, broken into lines, shrunk to a box and drawn. Measuring and
 * layout need no screen: Set places the glyphs, and the tests often compare them with widths
 * measured from the same font instead of fixed numbers. The last tests draw finished layouts and
 * look at single pixels.
 */
#include "Allocations.h"
#include "PictureTest.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/TextLayout.h"

namespace engine {
namespace {

// Texts are measured without a screen.
Vector2 Size(const std::string& text, const TextStyle& style = {}, float maxWidth = 0) {
  return TextLayout::Measure(text, style, maxWidth);
}

TEST(TextLayoutTest, MeasuresLettersLinesAndTags) {
  float width = Size("Battle").x;
  EXPECT_GT(width, 60);
  EXPECT_LT(width, 140);
  // The widths must be exactly equal: tags take no room, and bold letters are as wide as plain
  // ones.
  EXPECT_EQ(Size("<color=#FF0000>Bat</color><b>tle</b>").x, width);
  EXPECT_EQ(Size("Battle \nx").x, width);  // blanks at the end don't count
  EXPECT_EQ(Size("").x, 0);
  EXPECT_GT(Size("").y, 40);  // an empty line is still one
  EXPECT_NEAR(Size("a\nb\nc").y, 3 * Size("a").y, 0.01f);
  EXPECT_NEAR(Size("<size=80>Battle</size>").x, 2 * width, 0.01f);
  EXPECT_LT(Size("AV").x, Size("A").x + Size("V").x);  // they move together
  EXPECT_EQ(Size("<quad name=[x] size=60 width=2 />").x, 120);
  TextStyle large;
  large.Size = 80;
  large.LineSpacing = 1.5f;
  EXPECT_NEAR(Size("Battle", large).x, 2 * width, 0.01f);
  // LineSpacing stretches the step from line to line, not the first line itself, so two lines at
  // 1.5 are 1 + 1.5 = 2.5 lines high.
  EXPECT_NEAR(Size("a\nb", large).y, 2.5f * Size("a", large).y, 0.01f);
}

TEST(TextLayoutTest, WhatIsNoTagIsText) {
  for (const char* text :
       {"[Novice] <3", "a < b > c", "<colour=#FF0000>", "<color=#XYZ>", "<color>", "<", "<size=big>"}) {
    EXPECT_EQ(TextLayout::WithoutTags(text), text);
  }
  EXPECT_EQ(TextLayout::WithoutTags("</color>5 <color=blue>đ</color> <size=9>x</size><b>!</b>"), "5 đ x!");
  // None of this is valid UTF-8: FF can't occur, C3 lacks its second byte and E2 82 breaks off
  // before its third. The bytes must come back unchanged, with no read past the end.
  EXPECT_EQ(TextLayout::WithoutTags("\xFF\xC3(\xE2\x82"), "\xFF\xC3(\xE2\x82");
}

TEST(TextLayoutTest, BreaksLinesAtBlanksOrElseWithinWords) {
  TextLayout layout;
  TextStyle style;
  style.Align = TextAlign::Left;
  style.VerticalAlign = TextVerticalAlign::Top;
  float word = Size("wizard").x;
  layout.Set("wizard wizard wizard", style, {2.5f * word, 300});
  EXPECT_NEAR(layout.Size().y, 2 * Size("w").y, 0.01f);
  const TextLayout::Glyph& first = layout.Glyphs()[0];
  // Blanks have glyphs too: a word and its blank take 7, so the third word begins at 14.
  const TextLayout::Glyph& third = layout.Glyphs()[14];
  // Positions count from the middle of the box, so its left edge is at half of 2.5 words. y grows
  // upwards, which puts later lines lower.
  EXPECT_NEAR(first.Position.x, -1.25f * word, 0.01f);
  EXPECT_EQ(third.Position.x, first.Position.x);
  EXPECT_LT(third.Position.y, first.Position.y);
  layout.Set("wizardwizardwizard", style, {2.5f * word, 300});
  EXPECT_NEAR(layout.Size().y, 2 * Size("w").y, 0.01f);
  EXPECT_LE(layout.Size().x, 2.5f * word);
  style.Wrap = false;
  layout.Set("wizard wizard wizard", style, {word, 300});
  EXPECT_GT(layout.Size().x, 3 * word);
  layout.Set("w", style, {0.1f, 0.1f});  // narrower than a letter
  EXPECT_EQ(layout.Glyphs().size(), 1u);
}

TEST(TextLayoutTest, NoWordStandsAloneBelowCentredLines) {
  TextLayout layout;
  TextStyle style;
  // Blanks at the end of a text don't count, so a comma after the blank makes its width part of
  // the measure.
  const float word = Size("wizard ,").x;
  for (const auto& [align, words] : {std::pair(TextAlign::Left, 4), {TextAlign::Center, 3}}) {
    style.Align = align;
    layout.Set("wizard wizard wizard wizard wizard", style, {4.5f * word, 300});
    EXPECT_NEAR(layout.Size().y, 2 * Size("w").y, 0.01f);
    // Aligned left, four words fill the first line and one is left over. Centred, they split into
    // three and two. Glyph 7 * words begins the second line, and the one two before it is the last
    // letter of the first, ahead of the blank.
    const TextLayout::Glyph& next = layout.Glyphs()[static_cast<size_t>(7 * words)];
    EXPECT_LT(next.Position.y, layout.Glyphs()[0].Position.y) << words;
    EXPECT_EQ(layout.Glyphs()[static_cast<size_t>(7 * words - 2)].Position.y, layout.Glyphs()[0].Position.y);
  }
}

TEST(TextLayoutTest, ShrinksUntilItFits) {
  TextLayout layout;
  TextStyle style;
  style.AutoSize = true;
  layout.Set("Crafted <size=60>[Epic]</size> Stone Skin!", style, {200, 60});
  EXPECT_LE(layout.Size().x, 200.1f);
  EXPECT_LE(layout.Size().y, 60.1f);
  float size = layout.Glyphs()[0].Size;
  EXPECT_LT(size, 40);
  // Glyph 9 is the E of [Epic]. Its 60 is 1.5 times the style's 40, and shrinking must keep that
  // ratio.
  EXPECT_NEAR(layout.Glyphs()[9].Size, 1.5f * size, 0.01f);
  layout.Set("Stone Skin", style, {1000, 1000});
  EXPECT_EQ(layout.Glyphs()[0].Size, 40);
  layout.Set("Crafted Stone Skin, and much else besides", style, {60, 20});
  EXPECT_NEAR(layout.Glyphs()[0].Size, style.MinSize, 0.1f);
}

TEST(TextLayoutTest, SettingTheSameAgainCostsNothing) {
  TextLayout layout;
  TextStyle style;
  // A text that fits into the string object itself is copied without allocating, so a needless
  // copy would go unnoticed by the count.
  std::string text = "a text that is longer than what a string holds itself";
  EXPECT_TRUE(layout.Set(text, style, {200, 100}));
  int before = AllocationCount();
  EXPECT_FALSE(layout.Set(text, style, {200, 100}));
  EXPECT_EQ(AllocationCount(), before);
  style.Size = 41;
  EXPECT_TRUE(layout.Set(text, style, {200, 100}));
}

using TextPictureTest = PictureTest;

TEST_F(TextPictureTest, DrawsLettersOutlinesAndPicturesInTheirColours) {
  TextStyle style;
  style.Size = 60;
  style.Color = Red;
  style.Outline = 5;
  style.OutlineColor = Blue;
  TextLayout layout;
  layout.Set("I<color=#00FF00>I</color>", style, {100, 100});
  // Position.x is the glyph's left edge, so half its width leads to the middle of the stroke. The
  // box is centred at 50.
  float first = 50 + layout.Glyphs()[0].Position.x + layout.Glyphs()[0].Width / 2;
  float second = 50 + layout.Glyphs()[1].Position.x + layout.Glyphs()[1].Width / 2;
  auto draw = [&](int visible) {
    Draw([&](DrawList& list) { layout.Draw(list, Matrix::FromTransform({50, 50}, 0, {1, 1}), {}, visible); });
  };
  draw(-1);
  auto x = [](float place) { return static_cast<int>(place); };
  EXPECT_TRUE(Shows(x(first), 50, Red));
  EXPECT_TRUE(Shows(x(second), 50, Green));
  EXPECT_TRUE(Shows(x((first + second) / 2), 50, Blue));
  EXPECT_TRUE(Shows(x(first), 95, Color::Black));
  draw(1);
  EXPECT_TRUE(Shows(x(first), 50, Red));
  // Two pixels further right, on the side away from the first letter, whose outline is still
  // drawn.
  EXPECT_TRUE(Shows(x(second) + 2, 50, Color::Black));
}

TEST_F(TextPictureTest, StandsInTheWorldInUnits) {
  SceneObject::Create("Camera")->AddComponent<Camera>()->SetOrthographicSize(1);
  auto* text = SceneObject::Create("Text")->AddComponent<TextRenderer>();
  text->SetText("I");
  // Style is changed after SetText with no further call, so the renderer must notice that by
  // itself.
  text->Style.Size = 1.6f;
  DrawFrame();
  EXPECT_TRUE(Shows(50, 50, Color::White));
  EXPECT_TRUE(Shows(70, 50, Color::Black));
  EXPECT_NEAR(text->WorldBounds().Center().x, 0, 0.01f);
  EXPECT_LT(text->WorldBounds().width, 1);
}

}  // namespace
}  // namespace engine
