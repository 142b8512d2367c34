/*
 * Samples the easing functions, the spring and the keyed curve at chosen points and compares them
 * with known values or bounds. Two of the tests walk the reflected enumerators of Ease, so an
 * easing added there is checked without a change here, and what it must do early on follows from
 * how its name begins.
 */
#include "engine/tween/Ease.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Ease, EveryEaseGoesFromZeroToOneWithoutALeap) {
  for (const Enumerator& ease : TypeOf<Ease>().Enumerators) {
    SCOPED_TRACE(ease.Name);
    auto at = [&](float t) { return Evaluate(static_cast<Ease>(ease.Value), t); };
    EXPECT_EQ(at(0), 0);
    EXPECT_EQ(at(1), 1);
    // A straight line climbs 0.001 in one of these steps. The bound of 0.05 allows fifty times
    // that slope but catches a jump.
    float largestStep = 0;
    for (int i = 0; i < 1000; ++i) {
      largestStep = std::max(largestStep, std::abs(at((i + 1) / 1000.0f) - at(i / 1000.0f)));
    }
    EXPECT_LT(largestStep, 0.05f);
  }
}

TEST(Ease, ASpringArrivesWithoutSwingingPastWhateverTheFrameRate) {
  float after[2] = {};
  for (int run = 0; run < 2; ++run) {
    // Both runs last one second. Frame 3 of 15 and frame 24 of 120 both lie at 0.2 seconds, which
    // makes the two positions comparable.
    const int frames = run ? 120 : 15;
    float at = 0, velocity = 0;
    for (int i = 0; i < frames; ++i) {
      at = SpringTo(at, 10, velocity, 0.3f, 1.0f / static_cast<float>(frames));
      EXPECT_LE(at, 10);
      if (i + 1 == frames / 5) after[run] = at;
    }
    EXPECT_NEAR(at, 10, 0.1f);
  }
  EXPECT_NEAR(after[0], after[1], 0.01f);
  float velocity = 5;
  EXPECT_EQ(SpringTo(3, 10, velocity, 0, 0.1f), 10);
}

TEST(Ease, InIsSlowAtFirstOutAtTheEnd) {
  for (const Enumerator& ease : TypeOf<Ease>().Enumerators) {
    SCOPED_TRACE(ease.Name);
    float early = Evaluate(static_cast<Ease>(ease.Value), 0.2f),
          middle = Evaluate(static_cast<Ease>(ease.Value), 0.5f);
    // InOut has to be asked for first, because those names begin with In as well.
    if (ease.Name.starts_with("InOut")) {
      EXPECT_NEAR(middle, 0.5f, 1e-4f);
    } else if (ease.Name.starts_with("In")) {
      EXPECT_LT(early, 0.2f);
    } else if (ease.Name.starts_with("Out")) {
      EXPECT_GT(early, 0.2f);
    }
  }
}

TEST(Ease, BackSwingsOutAsFarAsItIsTold) {
  EXPECT_NEAR(Evaluate(Ease::OutBack, 0.6f), 1.0997f, 1e-3f);  // a tenth over the end
  EXPECT_LE(Evaluate(Ease::OutBack, 0.6f, 0), 1);
  EXPECT_LT(Evaluate(Ease::InBack, 0.4f, 5), Evaluate(Ease::InBack, 0.4f));
}

TEST(Curve, IsSmoothBetweenKeysAndStandsOutsideThem) {
  Curve curve{{{0.2f, 1}, {0.6f, 3}, {1, 2}}};
  EXPECT_EQ(curve.Evaluate(-1), 1);
  EXPECT_EQ(curve.Evaluate(0.2f), 1);
  EXPECT_NEAR(curve.Evaluate(0.4f), 2, 1e-5f);
  // A quarter of the way from 0.2 to 0.6, smoothstep gives 3 * 0.0625 - 2 * 0.015625 = 0.15625,
  // times the rise of 2.
  EXPECT_NEAR(curve.Evaluate(0.3f), 1 + 2 * 0.15625f, 1e-5f);
  EXPECT_EQ(curve.Evaluate(0.6f), 3);
  EXPECT_EQ(curve.Evaluate(7), 2);
  EXPECT_NEAR(Curve().Evaluate(0.25f), 0.15625f, 1e-6f);
  // Two keys at one time are a step.
  EXPECT_EQ((Curve{{{0, 0}, {0.5f, 0}, {0.5f, 1}, {1, 1}}}.Evaluate(0.5f)), 1);
}

}  // namespace
}  // namespace engine
