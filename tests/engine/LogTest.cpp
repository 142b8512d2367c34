/*
 * Checks the log through a listener that collects lines and through the running error count.
 * Listener and levels belong to the whole process, so the tests compare the count with its value
 * at the start and put the settings back before they end.
 */
#include "engine/base/Log.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

namespace engine {

TEST(LogTest, WhatCantBeIsAnErrorWithItsPlace) {
  std::vector<std::string> lines;
  Log::Listen([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
  const int errors = Log::ErrorCount();

  EXPECT_TRUE(Expect(true));
  EXPECT_TRUE(lines.empty());
  EXPECT_FALSE(Expect(false));
  // The failed Expect stands one line higher, hence __LINE__ - 1; a line put between them breaks
  // the check.
  const std::string place = fmt::format("LogTest.cpp:{}", __LINE__ - 1);

  // The listener refers to the local lines, so it must go before they do.
  Log::Listen(nullptr);
  EXPECT_EQ(Log::ErrorCount(), errors + 1);
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_NE(lines[0].find(place), std::string::npos) << lines[0];
}

TEST(LogTest, DevelopersHearWarningsThatTheGameKeepsToItself) {
  std::vector<std::string> lines;
  Log::Listen([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
  Log::SetLevel(LogLevel::Error);
  Log::Warning("players' game");
  Log::KeepFrom(LogLevel::Warning);
  Log::Warning("developers' game");
  Log::Info("a detail");

  Log::KeepFrom(LogLevel::Exception);
  Log::SetLevel(LogLevel::Info);
  Log::Listen(nullptr);
  EXPECT_EQ(lines, (std::vector<std::string>{"developers' game"}));
}

TEST(LogTest, AFullDiskStopsNobody) {
  const int errors = Log::ErrorCount();
  // Writes to /dev/full fail for want of space. The copy of stderr brings the real one back.
  const int usual = dup(STDERR_FILENO), full = open("/dev/full", O_WRONLY);
  dup2(full, STDERR_FILENO);
  EXPECT_NO_THROW(Log::Error("lost"));
  dup2(usual, STDERR_FILENO);
  close(usual);
  close(full);
  EXPECT_EQ(Log::ErrorCount(), errors + 1);
}

}  // namespace engine
