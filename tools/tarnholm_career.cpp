// Plays Tarnholm's stages as most people do, in the real battle and without pictures: each until it is won,
// and between battles he spends his coins. Several careers at once, since luck decides much. Prints how often
// stages were won at the first try, how long battles went on that were decided or in which nothing was left
// to build, and how often somebody lost the same stage in a row.
//
//   tarnholm_career [STAGES] [--hasty | --casual | --planner] [--luck N] [--careers N] [--from STAGE]
//                   [--battles]
//
//   STAGES      how far: all 100
//   --hasty     buys whatever he can pay and builds anywhere; --casual plays with half an eye; --planner
//               looks for the best in everything
//   --careers   how many: 8, with luck N and the numbers after it
//   --from      begins there, with what most people have earned and bought by then: shows in many careers how
//               often somebody is stopped by a stage
//   --battles   tells of each stage how it went on average
//
// Fails if the log has an error or a battle no end, and if an average player has nothing to build for too
// long, loses a stage too often or wins it without having met whom it announces.
#include <fmt/format.h>

#include <map>
#include <vector>

#include "Arguments.h"
#include "SideBySide.h"
#include "TarnholmHorde.h"
#include "engine/base/Log.h"
#include "frameworks/core/Utils/Random.h"

using namespace Tarnholm;

namespace {

constexpr int MostTries = 30;
constexpr int MostLosses = 5;        // of a stage in a row,
constexpr int StagesPerWall = 2000;  // but for the bad luck of one player in twenty
constexpr double LongestIdle = 40;   // seconds at a battle's end without anything built
constexpr int LastShortStage = 10;   // later ones aren't won in under ShortestWin seconds
constexpr double ShortestWin = 60;

// Groups of stages that are about equally hard; each begins with its first one.
constexpr int Groups[] = {1, 4, 11, 21, 31, 41, 51, 61, 71, 81, 91, 101};

struct Battle {
  int Career = 0, Stage = 0, Losses = 0;  // of that stage before it
  int TroopLevel = 0;
  double CoinsLeft = 0;  // when he had bought all he could
  BattleResult Result;
};

double Percent(double part, double all) {
  return all > 0 ? 100 * part / all : 0;
}

struct Tally {
  double Won = 0, Fought = 0;
  double Percent() const { return ::Percent(Won, Fought); }
};

// What all careers have in common.
class Summary {
public:
  void Add(const Battle& battle) {
    const BattleResult& result = battle.Result;
    ++_fought;
    _endless += !result.HasEnded;
    _mostLosses = std::max(_mostLosses, std::pair(battle.Losses + !result.IsWon, battle.Stage));
    _stages += battle.Losses == 0;
    _walls += battle.Losses == MostLosses && !result.IsWon;
    _tooIdle += result.SecondsIdle > LongestIdle;
    _mostIdle = std::max(_mostIdle, std::pair(result.SecondsIdle, battle.Stage));
    if (result.IsWon) {
      if (battle.Stage > 3) _endings.push_back(result.SecondsDecided);
      _unmet += !result.HasMetAll;
      const bool isLong = battle.Stage <= LastShortStage || result.Seconds >= ShortestWin;
      _short += !isLong;
    }
    if (battle.Losses > 0) return;
    size_t group = 0;
    while (Groups[group + 1] <= battle.Stage) ++group;
    Tally& tally = battle.Stage % 10 == 0 ? _tenths : _groups[group];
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
    fmt::print("nothing built in the last {:.0f} s: {} of {} battles; longest {:.0f} s, in stage {}\n",
               LongestIdle, _tooIdle, _fought, _mostIdle.first, _mostIdle.second);
    fmt::print("won in under {:.0f} s after stage {}: {}; before newcomers and kings had come: {}\n",
               ShortestWin, LastShortStage, _short, _unmet);
    fmt::print("lost in a row: at most {}, in stage {}; more than {} times: {} of {} stages\n",
               _mostLosses.first, _mostLosses.second, MostLosses, _walls, _stages);
    if (_endless > 0) fmt::print("battles without an end: {}\n", _endless);
  }
  bool IsFine(PlayerKind kind) const {
    return _endless == 0 && (kind != PlayerKind::Average ||
                             (_tooIdle == 0 && _unmet == 0 && _walls <= _stages / StagesPerWall));
  }

private:
  Tally _groups[std::size(Groups)], _tenths;
  std::vector<double> _endings;
  int _fought = 0, _stages = 0, _endless = 0, _tooIdle = 0, _short = 0, _unmet = 0, _walls = 0;
  std::pair<int, int> _mostLosses;
  std::pair<double, int> _mostIdle;
};

void TellStages(const std::vector<Battle>& battles) {
  struct Stage {
    double Battles = 0, First = 0, Won = 0, Hurt = 0;
    int MostLosses = 0;
    BattleResult Sum;
    double Idle = 0, TroopLevel = 0, CoinsLeft = 0, Met = 0, ShortestWin = 1e9;
  };
  std::map<int, Stage> stages;
  for (const Battle& battle : battles) {
    Stage& stage = stages[battle.Stage];
    ++stage.Battles;
    stage.First += battle.Losses == 0 && battle.Result.IsWon;
    stage.MostLosses = std::max(stage.MostLosses, battle.Losses + !battle.Result.IsWon);
    stage.Idle = std::max(stage.Idle, battle.Result.SecondsIdle);
    stage.Sum.Seconds += battle.Result.Seconds;
    stage.Sum.Gold += battle.Result.Gold;
    stage.Sum.MostFighters += battle.Result.MostFighters;
    stage.Sum.Perks += battle.Result.Perks;
    if (!battle.Result.IsWon) continue;
    ++stage.Won;
    stage.Hurt += battle.Result.CastleHealth < 1;
    stage.Met += battle.Result.HasMetAll;
    stage.ShortestWin = std::min(stage.ShortestWin, battle.Result.Seconds);
    stage.TroopLevel += battle.TroopLevel;
    stage.CoinsLeft += battle.CoinsLeft;
  }
  for (const auto& [number, stage] : stages) {
    fmt::print(
        "{:>3}  first try {:>3.0f} %  {:>4.1f} battles  lost in a row {:>2}  {:>3.0f} s  "
        "won after {:>3.0f} s  met {:>3.0f} %  idle at most {:>3.0f} s  gold left {:>4.0f}  {:>4.1f} perks  "
        "level {:>4.1f}  {:>4.0f} coins left  {:>3.0f} fighters  castle hit in {:>3.0f} % of wins\n",
        number, Percent(stage.First, stage.Won), stage.Battles / stage.Won, stage.MostLosses,
        stage.Sum.Seconds / stage.Battles, stage.ShortestWin, Percent(stage.Met, stage.Won), stage.Idle,
        stage.Sum.Gold / stage.Battles, stage.Sum.Perks / stage.Battles, stage.TroopLevel / stage.Won,
        stage.CoinsLeft / stage.Won, stage.Sum.MostFighters / stage.Battles, Percent(stage.Hurt, stage.Won));
  }
}

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/tarnholm_career.cpp");
  const int luck = arguments.NumberOf("--luck", 1), careers = std::max(arguments.NumberOf("--careers", 8), 1);
  const PlayerKind kind = arguments.Has("--hasty")     ? PlayerKind::Hasty
                          : arguments.Has("--casual")  ? PlayerKind::Casual
                          : arguments.Has("--planner") ? PlayerKind::Planner
                                                       : PlayerKind::Average;
  const int from = std::max(arguments.NumberOf("--from", 1), 1);
  const bool tellsBattles = arguments.Has("--battles");
  const int stages = std::clamp(arguments.NumberAt(0, 100), 1, 100);

  bool isFine = true;
  const auto play = [&](int career, const auto& tell) {
    engine::Log::SetLevel(engine::LogLevel::Error);
    Orvo::QDUtils::FixAllRandom(static_cast<uint64_t>(luck + career));
    engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false, .FirstUtc = 1.8e9});
    if (!application.IsReady() || !application.LoadScene("scene_gameplay")) return false;
    application.Step(0.1);
    ReachStage(from);
    for (int stage = from; stage <= stages; ++stage) {
      Battle battle{.Career = career, .Stage = stage};
      for (bool isWon = false; !isWon && battle.Losses < MostTries; battle.Losses += !isWon) {
        battle.TroopLevel = PlayerDataManager::Instance()->Troops()->GetTroopLevel(TroopId::Soldier);
        battle.Result = PlayBattle(application, stage, kind, battle.Losses);
        isWon = battle.Result.IsWon;
        HumanPlayer::SpendCoins();
        battle.CoinsLeft = PlayerDataManager::Instance()->Coin()->Value();
        tell(battle);
      }
    }
    return engine::Log::ErrorCount() == 0;
  };
  const std::vector<Battle> battles = PlaySideBySide<Battle>(careers, play, isFine);

  if (tellsBattles) TellStages(battles);
  Summary summary;
  for (const Battle& battle : battles) summary.Add(battle);
  summary.Print();
  return !isFine || !summary.IsFine(kind);
}
