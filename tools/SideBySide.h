#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <thread>
#include <vector>

// Runs a tool's games at once, each in a process of its own, since there is one game in a process. `play`
// gets the game's number and a function that reports, and answers whether all went well. A report is plain
// data.
template <class Report, class Play>
std::vector<Report> PlaySideBySide(int games, Play play, bool& isFine) {
  int ends[2];
  if (pipe(ends) != 0) {
    isFine = false;
    return {};
  }
  const char* jobs = std::getenv("JOBS");  // as for ./play and ./test
  const int processes =
      std::clamp(jobs ? std::atoi(jobs) : static_cast<int>(std::thread::hardware_concurrency()), 1, games);
  for (int first = 0; first < processes; ++first) {
    if (fork() != 0) continue;
    close(ends[0]);
    const auto tell = [&](const Report& report) {
      static_assert(sizeof(Report) <= 512, "else those of two processes could mix");
      if (write(ends[1], &report, sizeof report) != sizeof report) _exit(1);
    };
    bool isWell = true;
    for (int game = first; game < games; game += processes) isWell = play(game, tell) && isWell;
    _exit(isWell ? 0 : 1);
  }
  close(ends[1]);

  std::vector<Report> reports;
  for (Report report; read(ends[0], &report, sizeof report) == sizeof report;) reports.push_back(report);
  close(ends[0]);
  for (int status = 0; wait(&status) > 0;) isFine = isFine && status == 0;
  return reports;
}
