/*
 * Checks that the clock an Application sets, here to start at 1000 seconds, ends with it when the
 * inner block destroys it.
 */
#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/time/Time.h"

namespace engine {

TEST(ApplicationTest, AfterwardsTheClockIsTheSystemsAgain) {
  {
    Application application({.Headless = true, .Draws = false, .FirstUtc = 1000});
    EXPECT_LT(Time::UtcSeconds(), 2000);
  }
  EXPECT_GT(Time::UtcSeconds(), 1e9);
}

}  // namespace engine
