// Plays Tarnholm's stages as most people do, in the real battle and without pictures: each until it is won,
// and between battles he spends his coins. Prints how often stages were won at the first try, and how long a
// battle went on that was decided.
//
//   tarnholm_career [STAGES] [--casual | --planner] [--luck N] [--careers N] [--battles]
//
//   STAGES      how far: all 100
//   --casual    plays with half an eye; --planner looks for the best in everything
//   --careers   so many, one after the other, with luck N and the numbers after it
//   --battles   tells of each stage: tries, seconds, perks, troop level, how many fought
//
// Fails if the log has an error or a battle no end.
#include <fmt/format.h>

#include <vector>

#include "Arguments.h"
#include "TarnholmBattles.h"
#include "engine/base/Log.h"
#include "frameworks/core/Utils/Random.h"
#include "hexgame/PlayerData/PlayerSections.h"

using namespace Tarnholm;

namespace {

constexpr int MostTries = 30;

// Groups of stages that are about equally hard; each begins with its first one.
constexpr int Groups[] = {1, 4, 11, 21, 31, 41, 51, 61, 71, 81, 91, 101};

struct Tally {
  double Won = 0, Fought = 0;
  double Percent() const { return Fought > 0 ? 100 * Won / Fought : 0; }
};

// What all careers have in common.
class Summary {
public:
  void Add(int stage, const BattleResult& result, bool isFirstTry) {
    _endless += !result.HasEnded;
    if (result.IsWon && stage > 3) _endings.push_back(result.SecondsDecided);
    if (!isFirstTry) return;
    size_t group = 0;
    while (Groups[group + 1] <= stage) ++group;
    Tally& tally = stage % 10 == 0 ? _tenths : _groups[group];
    tally.Won += result.IsWon;
    ++tally.Fought;
  }

  void Print() const {
    fmt::print("won at the first try, %:");
    for (size_t group = 0; group + 1 < std::size(Groups); ++group) {
      if (_groups[group].Fought == 0) continue;
      fmt::print("  {}-{} {:.0f}", Groups[group], Groups[group + 1] - (group == 0 ? 1 : 2),
                 _groups[group].Percent());
    }
    fmt::print("  every tenth {:.0f}\n", _tenths.Percent());
    fmt::print("won {:.0f} s after it was decided (median, from stage 4 on)\n", Median(_endings));
    if (_endless > 0) fmt::print("battles without an end: {}\n", _endless);
  }
  bool IsFine() const { return _endless == 0; }

private:
  Tally _groups[std::size(Groups)], _tenths;
  std::vector<double> _endings;
  int _endless = 0;
};

void TellStage(int stage, int tries, const BattleResult& last) {
  fmt::print(
      "{:>3}  {:>2} tries  {:>3.0f} s, decided {:>2.0f} s before  {:>2} perks  level {:>2}  {:>3} fighters\n",
      stage, tries, last.Seconds, last.SecondsDecided, last.Perks,
      PlayerDataManager::Instance()->Troops()->GetTroopLevel(TroopId::Soldier), last.MostFighters);
  std::fflush(stdout);
}

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/tarnholm_career.cpp");
  const int luck = arguments.NumberOf("--luck", 1), careers = arguments.NumberOf("--careers", 1);
  const PlayerKind kind = arguments.Has("--casual")    ? PlayerKind::Casual
                          : arguments.Has("--planner") ? PlayerKind::Planner
                                                       : PlayerKind::Average;
  const bool tellsBattles = arguments.Has("--battles");
  const int stages = std::clamp(arguments.NumberAt(0, 100), 1, 100);

  engine::Log::SetLevel(engine::LogLevel::Error);
  Summary summary;
  for (int career = 0; career < careers; ++career) {
    Orvo::QDUtils::FixAllRandom(static_cast<uint64_t>(luck + career));
    engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false, .FirstUtc = 1.8e9});
    if (!application.IsReady() || !application.LoadScene("scene_gameplay")) return 1;
    application.Step(0.1);
    for (int stage = 1; stage <= stages; ++stage) {
      BattleResult result;
      int tries = 0;
      while (!result.IsWon && tries < MostTries) {
        result = PlayBattle(application, stage, kind);
        summary.Add(stage, result, tries++ == 0);
        HumanPlayer::SpendCoins();
      }
      if (tellsBattles) TellStage(stage, tries, result);
    }
  }
  summary.Print();
  return engine::Log::ErrorCount() > 0 || !summary.IsFine();
}
