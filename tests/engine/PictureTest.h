/*
 * Base for tests that draw with the real renderer and check the colours that come out. The screen
 * is opened once for the suite, while the engine's state is reset around each test. Draw shows a
 * layer for one frame, DrawFrame renders and reads the result into Picture, and Shows compares a
 * pixel of it, so a frame has to be drawn before Shows is asked.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/World.h"

// Draws real pictures, 100 x 100 pixels, and looks at single ones. Points count from the lower left.
class PictureTest : public testing::Test {
protected:
  static constexpr engine::Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

  // A derived fixture that declares its own SetUpTestSuite hides this one and has to call it, or
  // no screen is open.
  static void SetUpTestSuite() {
    engine::ResetProcessState();
    ASSERT_TRUE(engine::Screen::Open({engine::ScreenKind::Picture, "", {100, 100}}));
  }
  static void TearDownTestSuite() { engine::Screen::Close(); }
  void SetUp() override {
    engine::ResetProcessState();
    // The size is set after the reset, so that the reset can't undo it.
    engine::Device::SetScreen({100, 100});
    _errorsBefore = engine::Log::ErrorCount();
  }
  void TearDown() override {
    // Counted from SetUp on, so errors of earlier tests don't matter. A test that provokes some
    // must set ExpectedErrors to exactly their number.
    EXPECT_EQ(engine::Log::ErrorCount(), _errorsBefore + ExpectedErrors);
    engine::ResetProcessState();
  }

  // A frame with what `draw` puts on the list; one unit is a pixel.
  void Draw(std::function<void(engine::DrawList&)> draw) {
    struct Sheet : engine::Layer {
      std::function<void(engine::DrawList&)> Action;
      engine::Camera* LayerCamera() const override { return nullptr; }
      int LayerOrder() const override { return 0; }
      void DrawLayer(engine::DrawList& list) override { Action(list); }
      using Layer::ShowLayer;
    } sheet;
    sheet.Action = std::move(draw);
    sheet.ShowLayer();
    DrawFrame();
  }
  void DrawFrame() {
    engine::Screen::Draw();
    Picture = engine::Screen::Read();
  }
  testing::AssertionResult Shows(int x, int y, engine::Color expected, float tolerance = 0.02f) const {
    // Rows of the bitmap count from the top: in a picture 100 high, y = 0 is row 99. The tolerance
    // of 0.02 is about 5 steps of 255, and alpha isn't compared.
    engine::Color seen = Picture.At(x, Picture.Height - 1 - y);
    auto differs = [&](float a, float b) { return std::abs(a - b) > tolerance; };
    if (differs(seen.r, expected.r) || differs(seen.g, expected.g) || differs(seen.b, expected.b)) {
      return testing::AssertionFailure()
             << fmt::format("at {}, {}: {:.2f} {:.2f} {:.2f}, not {:.2f} {:.2f} {:.2f}", x, y, seen.r, seen.g,
                            seen.b, expected.r, expected.g, expected.b);
    }
    return testing::AssertionSuccess();
  }

  // A sprite of one colour per quarter: upper left and right, lower left and right.
  static const engine::Sprite* Quarters(engine::Color a, engine::Color b, engine::Color c, engine::Color d,
                                        int side = 16) {
    engine::Bitmap bitmap{side, side, {}};
    for (int y = 0; y < side; ++y) {
      for (int x = 0; x < side; ++x) {
        // Here y counts from the top, so the first half of the rows is the upper one. With an odd
        // side the right and lower quarters are a pixel larger.
        engine::Color color = y < side / 2 ? (x < side / 2 ? a : b) : (x < side / 2 ? c : d);
        for (float part : {color.r, color.g, color.b, color.a}) {
          // The cast cuts off: 0.5 becomes 127. Parts have to lie between 0 and 1 to fit into a
          // byte.
          bitmap.Pixels.push_back(static_cast<uint8_t>(part * 255));
        }
      }
    }
    return engine::Sprite::FromImage(bitmap.ToPng(), "quarters");
  }

  engine::Bitmap Picture;
  int ExpectedErrors = 0;

private:
  int _errorsBefore = 0;
};
