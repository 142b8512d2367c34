#pragma once

#include <cstdint>
#include <functional>
#include <string>

// Stands between the game and the files of one folder, and those below it. It can fill up, be closed to
// writing, end the process in the middle of whatever it does there, and forget what nobody waited for.
struct Disk {
  static constexpr int64_t Endless = INT64_MAX / 2;

  std::string Folder;
  int64_t Room = Endless;    // how many bytes more all files there may have
  bool IsClosed = false;     // nothing there can be written
  int ChangesUntilKill = 0;  // 0: none ends it
  std::function<void()> BeforeKill;
  int64_t ClockAhead = 0;  // seconds

  // Of each page that was written and never waited for, either the old or the new one is left.
  void LosePower(uint64_t luck);

  static Disk& Instance();
};
