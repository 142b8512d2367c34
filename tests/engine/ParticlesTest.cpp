/*
 * Plays particle systems without a window and looks at how many particles live and where they are.
 * The settings are handed in again with each Advance, so a test can change them while the system
 * runs.
 */
#include "engine/graphics/Particles.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

int CountAfter(ParticleSystem& system, const ParticleSettings& settings, float seconds) {
  // Stopping half a step early keeps rounding from adding a step: 0.4 seconds are 40 steps.
  for (float time = 0; time < seconds - 0.005f; time += 0.01f) system.Advance(settings, 0.01f, Matrix());
  return system.Count();
}

TEST(Particles, BurstsAndEnds) {
  ParticleSettings settings;
  settings.Burst = 12;
  settings.LifeTime = {0.5f, 0.5f};
  settings.Duration = 0.1f;
  ParticleSystem system;
  EXPECT_FALSE(system.IsAlive());
  system.Play(settings);
  EXPECT_TRUE(system.IsAlive());
  EXPECT_EQ(CountAfter(system, settings, 0.4f), 12);
  // At 0.6 seconds both the 0.1 of the emission and the 0.5 of a particle's life are over.
  EXPECT_EQ(CountAfter(system, settings, 0.2f), 0);
  EXPECT_FALSE(system.IsAlive());
}

TEST(Particles, FlowsUntilStoppedAndNeverAboveItsLimit) {
  ParticleSettings settings;
  settings.PerSecond = 100;
  settings.Loop = true;
  settings.LifeTime = {0.5f, 0.5f};
  ParticleSystem system;
  system.Play(settings);
  // 100 a second that live half a second each make 50 at a time.
  EXPECT_NEAR(CountAfter(system, settings, 2.5f), 50, 2);
  settings.MaxCount = 10;
  EXPECT_EQ(CountAfter(system, settings, 1), 10);
  system.Stop();
  EXPECT_TRUE(system.IsAlive());
  EXPECT_EQ(CountAfter(system, settings, 0.6f), 0);
  EXPECT_FALSE(system.IsAlive());
}

TEST(Particles, StayWhereTheyWereThrown) {
  ParticleSettings settings;
  settings.Burst = 1;
  settings.Size = {0.5f, 0.5f};
  settings.Speed = {2, 2};
  settings.Direction = {90, 90};
  settings.Gravity = 2;
  settings.LifeTime = {9, 9};
  ParticleSystem system;
  system.Play(settings);
  Matrix place = Matrix::FromTransform({5, 1}, 0, {2, 2});
  // A step of no length throws the burst from this place; the later matrices must not carry it
  // along.
  system.Advance(settings, 0, place);
  for (int i = 0; i < 100; ++i) system.Advance(settings, 0.01f, Matrix());
  Vector2 center = system.Bounds().Center();
  EXPECT_NEAR(center.x, 5, 1e-4f);
  // Speed 2 at scale 2 rises 4 in a second, and gravity takes back half of 2.
  EXPECT_NEAR(center.y, 1 + 4 - 1, 0.02f);       // thrown twice as fast, pulled back for a second
  EXPECT_NEAR(system.Bounds().width, 2, 1e-4f);  // twice as large, with a margin
}

TEST(Particles, SurviveSenselessSettings) {
  ParticleSettings settings;
  settings.Burst = 2'000'000'000;
  settings.PerSecond = 1e30f;
  settings.MaxCount = 2'000'000'000;
  settings.Duration = 0;
  settings.Loop = true;
  settings.Drag = -1e30f;
  // A life drawn from this range may be negative, and a looping duration of 0 must not keep
  // Advance from returning.
  settings.LifeTime = {-1, 1};
  ParticleSystem system;
  system.Play(settings);
  EXPECT_LE(CountAfter(system, settings, 0.5f), 2000);
  settings.LifeTime = {-2, -1};  // none ever lives
  system.Stop(true);
  system.Play(settings);
  EXPECT_EQ(CountAfter(system, settings, 0.5f), 0);
}

}  // namespace
}  // namespace engine
