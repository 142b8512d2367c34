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

#include <cstdlib>
#include <string_view>
#include <vector>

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

}  // namespace

int main(int argc, char** argv) {
  int stages = 100, luck = 1, careers = 1;
  PlayerKind kind = PlayerKind::Average;
  bool tellsBattles = false;
  for (int i = 1; i < argc; ++i) {
    const std::string_view option = argv[i];
    if (option == "--luck" && i + 1 < argc) {
      luck = std::atoi(argv[++i]);
    } else if (option == "--careers" && i + 1 < argc) {
      careers = std::atoi(argv[++i]);
    } else if (option == "--casual") {
      kind = PlayerKind::Casual;
    } else if (option == "--planner") {
      kind = PlayerKind::Planner;
    } else if (option == "--battles") {
      tellsBattles = true;
    } else {
      stages = std::clamp(std::atoi(argv[i]), 1, 100);
    }
  }
  engine::Log::SetLevel(engine::LogLevel::Error);
  std::vector<Tally> groups(std::size(Groups));
  Tally tenths, endless;
  std::vector<double> endings;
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
        endless.Won += !result.HasEnded;
        if (result.IsWon && stage > 3) endings.push_back(result.SecondsDecided);
        HumanPlayer::SpendCoins();
        if (++tries > 1) continue;
        size_t group = 0;
        while (Groups[group + 1] <= stage) ++group;
        Tally& tally = stage % 10 == 0 ? tenths : groups[group];
        tally.Won += result.IsWon;
        ++tally.Fought;
      }
      if (tellsBattles) {
        fmt::print(
            "{:>3}  {:>2} tries  {:>3.0f} s, decided {:>2.0f} s before  {:>2} perks  level {:>2}  {:>3} "
            "fighters\n",
            stage, tries, result.Seconds, result.SecondsDecided, result.Perks,
            PlayerDataManager::Instance()->Troops()->GetTroopLevel(TroopId::Soldier), result.MostFighters);
        std::fflush(stdout);
      }
    }
  }
  fmt::print("won at the first try, %:");
  for (size_t group = 0; group + 1 < groups.size(); ++group) {
    if (groups[group].Fought == 0) continue;
    fmt::print("  {}-{} {:.0f}", Groups[group], Groups[group + 1] - (group == 0 ? 1 : 2),
               groups[group].Percent());
  }
  fmt::print("  every tenth {:.0f}\n", tenths.Percent());
  fmt::print("won {:.0f} s after it was decided (median, from stage 4 on)\n", Median(endings));
  if (endless.Won > 0) fmt::print("battles without an end: {}\n", endless.Won);
  return engine::Log::ErrorCount() > 0 || endless.Won > 0;
}
