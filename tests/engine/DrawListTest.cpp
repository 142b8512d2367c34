/*
 * Draws pictures and compares single points of the result with colours worked out by hand. Draw()
 * hands a DrawList to a lambda, which fills it, and Shows() looks at the finished picture
 * afterwards; the last test counts draw calls instead. Later calls in a lambda lie on top of
 * earlier ones. The y axis points up, and Quarters() takes its colours as upper left, upper right,
 * lower left, lower right. Where nothing is drawn the screen stays black.
 */
#include "PictureTest.h"

namespace engine {
namespace {

using DrawListTest = PictureTest;
const Color White = Color::White, Black = Color::Black;

TEST_F(DrawListTest, PlacesAndMirrorsPictures) {
  const Sprite* sprite = Quarters(Red, Green, Blue, White);
  Draw([&](DrawList& list) {
    list.Picture(sprite, {0, 0, 20, 20}, {}, {});
    // x becomes 60 - x, so 0 to 20 lands on 40 to 60 with the halves swapped: the red point at 5
    // is found at 55.
    list.Picture(sprite, {0, 0, 20, 20}, Matrix::FromTransform({60, 0}, 0, {-1, 1}), {});
    // Turned about (20, 60), it covers 10 to 30 by 50 to 70. Green, at (5, 5) from the middle,
    // goes to (-5, 5), which is the point (15, 65).
    list.Picture(sprite, {-10, -10, 20, 20}, Matrix::FromTransform({20, 60}, 90, {1, 1}), {});
    list.Picture(sprite, {-10, -10, 20, 20}, Matrix::FromTransform({100, 60}, 0, {1, 1}),
                 {});  // half outside
  });
  EXPECT_TRUE(Shows(5, 15, Red));
  EXPECT_TRUE(Shows(15, 15, Green));
  EXPECT_TRUE(Shows(5, 5, Blue));
  EXPECT_TRUE(Shows(15, 5, White));
  EXPECT_TRUE(Shows(45, 15, Green));
  EXPECT_TRUE(Shows(55, 15, Red));
  // A quarter turn to the left: what was right is up now.
  EXPECT_TRUE(Shows(15, 65, Green));
  EXPECT_TRUE(Shows(25, 65, White));
  EXPECT_TRUE(Shows(15, 55, Red));
  EXPECT_TRUE(Shows(25, 55, Blue));
  EXPECT_TRUE(Shows(95, 65, Red));
  EXPECT_TRUE(Shows(30, 30, Black));
}

TEST_F(DrawListTest, TintsFlashesAndGreys) {
  const Sprite* sprite = Quarters(Red, Red, Red, Red);
  // Over blue, half the alpha gives (0.5, 0, 0.5). A flash of 0.5 takes red halfway to white, (1,
  // 0.5, 0.5), and the last look, wholly white at half alpha, gives (0.5, 0.5, 1).
  Look looks[] = {{{0.5f, 1, 1, 1}}, {{1, 1, 1, 0.5f}}, {{}, 0.5f, 0}, {{}, 0, 1}, {{1, 1, 1, 0.5f}, 1, 0}};
  Draw([&](DrawList& list) {
    list.Picture(nullptr, {0, 0, 100, 50}, {}, {Blue});
    for (int i = 0; i < 5; ++i) list.Picture(sprite, {20.0f * i, 0, 20, 20}, {}, looks[i]);
  });
  EXPECT_TRUE(Shows(10, 10, {0.5f, 0, 0}));
  EXPECT_TRUE(Shows(30, 10, {0.5f, 0, 0.5f}));
  EXPECT_TRUE(Shows(50, 10, {1, 0.5f, 0.5f}));
  EXPECT_TRUE(Shows(70, 10, {0.32f, 0.27f, 0.42f})) << "between ink and white";
  EXPECT_TRUE(Shows(90, 10, {0.5f, 0.5f, 1}));
}

TEST_F(DrawListTest, SlicesKeepTheirBorders) {
  Sprite sprite = *Quarters(Red, Green, Blue, White);
  sprite.Left = sprite.Right = sprite.Top = sprite.Bottom = 7;
  Draw([&](DrawList& list) {
    list.Sliced(&sprite, {0, 0, 60, 30}, {}, {});
    // Two borders of 7 need 14 where there are 7, so they shrink to 3.5: y = 55 is in the upper
    // one, y = 51 in the lower one.
    list.Sliced(&sprite, {0, 50, 100, 7}, {}, {});  // too low for its borders: half their size
    list.Sliced(&sprite, {0, 7, 3, 3}, {0.1f, 0, 90, 0, 10, 0}, {}, 0.1f);  // as in the world
  });
  EXPECT_TRUE(Shows(3, 26, Red));
  EXPECT_TRUE(Shows(56, 26, Green));
  EXPECT_TRUE(Shows(3, 3, Blue));
  EXPECT_TRUE(Shows(56, 3, White));
  EXPECT_TRUE(Shows(1, 55, Red));
  EXPECT_TRUE(Shows(98, 51, White));
}

TEST_F(DrawListTest, PlacesThatAreNoNumbersShowNothing) {
  const Sprite* sprite = Quarters(Red, Green, Blue, White);
  const float none = std::nanf("");
  Draw([&](DrawList& list) {
    list.Picture(sprite, {none, 0, 10, 10}, {}, {});
    list.Picture(sprite, {0, 0, none, none}, {}, {});
    list.Picture(sprite, {0, 0, 10, 10}, Matrix::FromTransform({50, 50}, 0, {0, 0}), {});
    // 1e30 * 1e9 is more than a float can hold and becomes infinite, so looking at the rectangle
    // alone would not catch it.
    list.Picture(sprite, {0, 0, 1e30f, 1e30f}, Matrix::FromTransform({0, 0}, 30, {1e9f, 1}), {});
    list.Sliced(sprite, {0, 0, -5, none}, {}, {});
    list.Tiled(sprite, {0, 0, 1e30f, none}, {}, {});
    // A good one at the end: what shows nothing must not spoil the rest of the list.
    list.Picture(sprite, {80, 80, 20, 20}, {}, {});
  });
  EXPECT_TRUE(Shows(5, 5, Black));
  EXPECT_TRUE(Shows(85, 95, Red));
}

TEST_F(DrawListTest, TilesAreCutAtTheEnd) {
  const Sprite* sprite = Quarters(Red, Green, Red, Green, 20);
  // Tiles start at 0, 20 and 40. The third is cut at 50, so it shows its red half and no green.
  Draw([&](DrawList& list) { list.Tiled(sprite, {0, 0, 50, 10}, {}, {}); });
  EXPECT_TRUE(Shows(5, 5, Red));
  EXPECT_TRUE(Shows(15, 5, Green));
  EXPECT_TRUE(Shows(25, 5, Red));
  EXPECT_TRUE(Shows(45, 5, Red));
  EXPECT_TRUE(Shows(55, 5, Black));
}

TEST_F(DrawListTest, FillsInEachDirection) {
  Draw([&](DrawList& list) {
    auto fill = [&](float x, float y, FillMethod method, float amount, bool reversed) {
      list.Filled(nullptr, {x, y, 20, 20}, {}, {Red}, method, amount, reversed);
    };
    fill(0, 0, FillMethod::Horizontal, 0.5f, false);
    fill(20, 0, FillMethod::Horizontal, 0.5f, true);
    fill(40, 0, FillMethod::Vertical, 0.5f, false);
    fill(60, 0, FillMethod::Vertical, 0.5f, true);
    // Round fills start at the top and go clockwise, reversed ones the other way: 0.25 is the
    // upper right or the upper left, and 0.75 lacks the upper left. With 0 nothing shows, with 1
    // everything.
    fill(0, 40, FillMethod::Radial360, 0.25f, false);  // the upper right quarter
    fill(20, 40, FillMethod::Radial360, 0.25f, true);
    fill(40, 40, FillMethod::Radial360, 0.75f, false);
    fill(60, 40, FillMethod::Radial360, 0, false);
    fill(80, 40, FillMethod::Radial360, 1, true);
  });
  EXPECT_TRUE(Shows(5, 10, Red));
  EXPECT_TRUE(Shows(15, 10, Black));
  EXPECT_TRUE(Shows(25, 10, Black));
  EXPECT_TRUE(Shows(35, 10, Red));
  EXPECT_TRUE(Shows(50, 5, Red));
  EXPECT_TRUE(Shows(50, 15, Black));
  EXPECT_TRUE(Shows(70, 5, Black));
  EXPECT_TRUE(Shows(70, 15, Red));
  // Quarters of the round ones: upper left, upper right, lower left, lower right.
  const bool filled[5][4] = {{0, 1, 0, 0}, {1, 0, 0, 0}, {0, 1, 1, 1}, {0, 0, 0, 0}, {1, 1, 1, 1}};
  for (int i = 0; i < 5; ++i) {
    for (int quarter = 0; quarter < 4; ++quarter) {
      int x = 20 * i + (quarter % 2 ? 15 : 5), y = quarter < 2 ? 55 : 45;
      EXPECT_TRUE(Shows(x, y, filled[i][quarter] ? Red : Black)) << i;
    }
  }
}

TEST_F(DrawListTest, MasksCutToRectanglesAndShapes) {
  const Sprite* leftHalf = Quarters(White, Color::Clear, White, Color::Clear);
  Draw([&](DrawList& list) {
    auto fill = [&](Color color) { list.Picture(nullptr, {0, 0, 100, 100}, {}, {color}); };
    list.PushMask(nullptr, {10, 10, 30, 30}, {});
    EXPECT_TRUE(list.CanSee({0, 0, 11, 11}, {}));
    EXPECT_FALSE(list.CanSee({0, 0, 9, 9}, {}));
    fill(Red);
    // Nested masks leave what they have in common: 10 to 40 and 20 to 70 make 20 to 40. So (45,
    // 45) stays black, though the inner one alone would show it.
    list.PushMask(nullptr, {20, 20, 50, 50}, {});  // inside both
    fill(Green);
    list.PopMask();
    list.PopMask();
    list.PushMask(leftHalf, {60, 60, 20, 20}, {});
    fill(Blue);
    list.PopMask();
    list.PushMask(nullptr, {60, 0, 20, 20}, {});
    // The last argument turns the mask round, so the left half is cut away and the right one
    // shows. The rectangle pushed before it keeps x = 85 black.
    list.PushMask(leftHalf, {60, 0, 20, 20}, {}, true);
    fill(Blue);
    list.PopMask();
    list.PopMask();
    // Standing on its corner, a square of 20 reaches 10 * 1.41 = 14 upwards, so 12 above the
    // middle is white. (28, 83) is 8 and 8 away, which makes 11.3 towards a side that ends at 10.
    list.PushMask(nullptr, {-10, -10, 20, 20}, Matrix::FromTransform({20, 75}, 45, {1, 1}));
    fill(White);
    list.PopMask();
    list.PopMask();  // one too many does no harm
    list.Picture(nullptr, {95, 95, 5, 5}, {}, {Red});
  });
  EXPECT_TRUE(Shows(15, 15, Red));
  EXPECT_TRUE(Shows(5, 15, Black));
  EXPECT_TRUE(Shows(30, 30, Green));
  EXPECT_TRUE(Shows(45, 45, Black));
  EXPECT_TRUE(Shows(65, 70, Blue));
  EXPECT_TRUE(Shows(75, 70, Black));
  EXPECT_TRUE(Shows(55, 70, Black));
  EXPECT_TRUE(Shows(65, 10, Black));
  EXPECT_TRUE(Shows(75, 10, Blue));
  EXPECT_TRUE(Shows(85, 10, Black));
  EXPECT_TRUE(Shows(20, 75, White));
  EXPECT_TRUE(Shows(20, 87, White));
  EXPECT_TRUE(Shows(28, 83, Black));
  EXPECT_TRUE(Shows(97, 97, Red));
}

TEST_F(DrawListTest, FadesAsOnePicture) {
  const Sprite* corner = Quarters(White, White, White, {0, 0, 0, 0});
  Draw([&](DrawList& list) {
    list.Picture(nullptr, {0, 0, 100, 100}, {}, {Blue});
    auto fade = [&](Vector2 place, auto draw) {
      // EndFade() blends what was drawn since BeginFade() in one go. Red on green at 0.5 over blue
      // gives (0.5, 0, 0.5); faded one by one, the green would shine through as (0.5, 0.25, 0.25).
      ASSERT_TRUE(list.BeginFade());
      draw(Matrix::FromTransform(place, 0, {1, 1}));
      list.EndFade(0.5f);
    };
    auto redOnGreen = [&](const Matrix& place) {
      list.Picture(nullptr, {0, 0, 20, 20}, place, {Green});
      list.Picture(nullptr, {0, 0, 10, 10}, place, {Red});
    };
    fade({10.4f, 10.7f}, redOnGreen);
    fade({90, 40}, redOnGreen);  // half beside the screen
    fade({40, 40}, [&](const Matrix& place) {
      list.PushMask(corner, {0, 0, 20, 20}, place);
      redOnGreen(place);
      list.PopMask();
      // A refused fade gets no EndFade() of its own; the one in the lambda above ends the outer
      // fade.
      EXPECT_FALSE(list.BeginFade()) << "another one holds it";
    });
    fade({70, 10}, [&](const Matrix& place) {
      list.Picture(nullptr, {0, 0, 20, 20}, place * Matrix::FromTransform({10, 0}, 45, {1, 1}), {Green});
      list.Picture(nullptr, {5, 5, 10, 10}, place, {Red});
    });
    // Each fade halves the blue in the strip: 1, 0.5, 0.25, 0.125. Strip and dot together reach
    // from one corner of the screen to the other.
    for (int i = 0; i < 3; ++i)
      fade({0, 0}, [&](const Matrix&) {  // more than the sheet can take
        list.Picture(nullptr, {0, 80, 100, 20}, {}, {Black});
        list.Picture(nullptr, {0, 0, 1, 1}, {}, {Black});
      });
  });
  EXPECT_TRUE(Shows(15, 15, {0.5f, 0, 0.5f}));
  EXPECT_TRUE(Shows(25, 25, {0, 0.5f, 0.5f}));
  EXPECT_TRUE(Shows(95, 45, {0.5f, 0, 0.5f}));
  EXPECT_TRUE(Shows(45, 45, {0.5f, 0, 0.5f}));
  EXPECT_TRUE(Shows(55, 45, Blue)) << "cut away by the mask";
  EXPECT_TRUE(Shows(80, 13, {0, 0.5f, 0.5f}));
  EXPECT_TRUE(Shows(80, 22, {0.5f, 0, 0.5f}));
  EXPECT_TRUE(Shows(50, 90, {0, 0, 0.125f}));
}

TEST_F(DrawListTest, PutsEverythingInOneCallUnlessAMaskNeedsItsOwn) {
  const Sprite* sprite = Quarters(Red, Green, Blue, White);
  auto drawAll = [&](DrawList& list) {
    // Three times 50 pictures, with two sprites, changing looks and a rectangular mask around the
    // middle 50, must still fit in one call.
    for (int i = 0; i < 50; ++i) {
      list.Picture(i % 2 ? sprite : Sprite::FindAsset("slime"), {i * 2.0f, 0, 10, 10}, {},
                   {{1, 1, 1, 0.5f}, 0.1f * i, 0});
    }
  };
  Draw([&](DrawList& list) {
    drawAll(list);
    list.PushMask(nullptr, {5, 5, 50, 50}, {});
    drawAll(list);
    list.PopMask();
    drawAll(list);
  });
  EXPECT_EQ(Screen::LastFrame().DrawCalls, 1);
}

}  // namespace
}  // namespace engine
