// Lets the simple player play for hours, without pictures and as fast as the machine can, and tells how it
// went:
//
//   long_run [HOURS] [--kills]      10 hours if not told
//
// With --kills the process is killed every few minutes, and what was reached must be there after the restart.
// Answers 1 if the game got stuck, lost something, grew or logged an error.
#include <fmt/format.h>

#include <chrono>
#include <fstream>
#include <string>
#include <string_view>

#include "Arguments.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/GameDriver.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

using namespace Quillora;

namespace {

constexpr double Frame = 1.0 / 30;
constexpr double StuckAfter = 600;  // game seconds without any progress, forwards or back

// The second number in statm is the resident size in pages, taken as 4096 bytes each: 25000 pages
// are 102.4 MB. If it can't be read, the answer is 0.
double ResidentMegabytes() {
  std::ifstream status("/proc/self/statm");
  long pages = 0, resident = 0;
  status >> pages >> resident;
  return static_cast<double>(resident) * 4096 / 1e6;
}

// What a kill may not take away.
struct Reached {
  BattleProgress Highest;
  int Crafts = 0;
  int64_t Gold = 0;

  static Reached Now() {
    const VelmoraPrototypeGame& game = *VelmoraPrototypeGame::Instance();
    const VelmoraProfileModel& profile = VelmoraPlayerDataManager::Instance()->Profile()->Model();
    // The last part is the same 1 in each snapshot, so comparing two of them depends on chapter
    // and stage alone.
    return {{profile.HighestChapter, profile.HighestStage, 1},
            game.Inventory()->TotalCraftCount(),
            game.Wallet()->Get(CurrencyType::Gold)};
  }
};

// Steps one headless application through game time and watches it through two battle events and
// hourly reports. The events stamp _lastProgress, which the loop compares with its own time.
class LongRun {
public:
  LongRun(double hours, bool kills) : _seconds(hours * 3600), _kills(kills) {}

  int Play() {
    engine::Log::SetLevel(engine::LogLevel::Warning);
    engine::Application application({.Headless = true, .Draws = false});
    if (!application.IsReady() || !application.LoadScene("game")) return 1;
    Begin();
    auto began = std::chrono::steady_clock::now();
    // Counts game seconds, not real ones: 10 hours are 1,080,000 steps, however fast they run. The
    // first failure ends the loop.
    for (double time = 0; time < _seconds && !_failed; time += Frame) {
      application.Step(Frame);
      if (time >= _nextReport) Report(time);
      if (time - _lastProgress > StuckAfter) Fail(fmt::format("stuck at {}", _progress.ToString()));
      if (_kills && time >= _nextKill) Kill(application, time);
      // Set after the step, so events during a step are stamped with the time of the frame before,
      // which hardly matters against StuckAfter.
      _time = time;
    }
    std::chrono::duration<double> took = std::chrono::steady_clock::now() - began;
    // Must come before the memory check, as it takes the last measurement.
    Report(_seconds);
    fmt::print("{:.1f} hours in {:.0f} s; {} stages cleared, {} deaths, {} kills, {} errors\n",
               _seconds / 3600, took.count(), _cleared, _deaths, _killCount, engine::Log::ErrorCount());
    if (engine::Log::ErrorCount() > 0) Fail("there are errors in the log");
    // Growth of 5 % and 2 MB is allowed: 200 MB may become 212. Runs shorter than an hour have no
    // first figure and skip the check.
    const bool hasGrown = _memoryAfterFirstHour > 0 && _memoryAtEnd > _memoryAfterFirstHour * 1.05 + 2;
    if (hasGrown) Fail("memory has grown");
    return _failed ? 1 : 0;
  }

private:
  // Kill calls this again after the restart, so that the player and both listeners are attached to
  // the battle manager of that moment.
  void Begin() {
    SimplePlayer::Begin();
    VelmoraBattleManager* battle = VelmoraPrototypeGame::Instance()->BattleManager();
    battle->OnProgressChanged.Add(engine::Always, [this](BattleProgress progress) {
      _progress = progress;
      _lastProgress = _time;
    });
    battle->OnStageTransitionPreparing.Add(engine::Always, [this](int, int, bool isDeathReturn) {
      ++(isDeathReturn ? _deaths : _cleared);
      _lastProgress = _time;
    });
  }

  void Report(double time) {
    _nextReport = time + 3600;
    _memoryAtEnd = ResidentMegabytes();
    // Reports come at 600 s, then hourly, so in a longer run this figure is taken at about 4200 s,
    // when the game has warmed up.
    if (time >= 3600 && _memoryAfterFirstHour == 0) _memoryAfterFirstHour = _memoryAtEnd;
    const VelmoraPrototypeGame& game = *VelmoraPrototypeGame::Instance();
    Reached reached = Reached::Now();
    fmt::print("{:4.1f} h  at {:7} highest {}-{}  book {:2}  power {:5}  {:5} crafts  {:8} gold  {:.0f} MB\n",
               time / 3600, _progress.ToString(), reached.Highest.Chapter, reached.Highest.Stage,
               game.Probability()->CurrentLevel(), game.Power(), reached.Crafts, reached.Gold, _memoryAtEnd);
    std::fflush(stdout);
  }

  // Gold is saved a moment after it is earned.
  void Kill(engine::Application& application, double time) {
    Reached before = Reached::Now();
    application.Kill();
    application.Step(Frame);
    Begin();
    Reached after = Reached::Now();
    if (after.Highest != before.Highest || after.Crafts != before.Crafts) Fail("a kill took progress away");
    // With 10000 gold before, 9300 is still enough: 200 and a twentieth may be missing. More than
    // before is fine.
    if (after.Gold < before.Gold - 200 - before.Gold / 20) Fail("a kill took gold away");
    ++_killCount;
    _nextKill = time + engine::Random::Range(60.0f, 400.0f);
  }

  // Only sets the flag, so the closing report and summary are still printed, and several reasons
  // can appear.
  void Fail(std::string_view reason) {
    fmt::print("FAILED: {}\n", reason);
    _failed = true;
  }

  const double _seconds;
  const bool _kills;
  // The first report comes after ten minutes and the first kill at 100 s; later kills follow 60 to
  // 400 s apart.
  double _time = 0, _nextReport = 600, _nextKill = 100, _lastProgress = 0;
  double _memoryAfterFirstHour = 0, _memoryAtEnd = 0;
  BattleProgress _progress;
  int _cleared = 0, _deaths = 0, _killCount = 0;
  bool _failed = false;
};

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/long_run.cpp");
  const bool kills = arguments.Has("--kills");
  // The exit code is Play's: 1 after any failure, also when the scene couldn't be loaded.
  return LongRun(arguments.NumberAt(0, 10.0), kills).Play();
}
