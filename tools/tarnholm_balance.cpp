// Finds how strong the horde of each Tarnholm stage should be, by battles of the average player in the real
// game: he should win as often at the first try as the stage's mode asks for, and soon after it is decided.
//
//   tarnholm_balance [FIRST [LAST]] [--battles N]
//
// Prints for each stage what its horde's strength and its gates' hit points are to be multiplied by. Then
//
//   python3 tools/make_tarnholm_tables.py --balance FILE
//
// takes that over.
#include <fmt/format.h>

#include <cmath>
#include <vector>

#include "Arguments.h"
#include "SideBySide.h"
#include "TarnholmHorde.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"

using namespace Tarnholm;

namespace {

double WinsWanted(const ConfigStageRecord& stage) {
  const bool isEarly = stage.Stage <= 20;
  if (stage.Mode == StageMode::Easy) return isEarly ? 0.95 : 0.9;
  if (stage.Mode == StageMode::Hard) return isEarly ? 0.68 : 0.64;
  if (stage.Stage < 10) return 0.93 - 0.01 * (stage.Stage - 4);
  return isEarly ? 0.84 : 0.77;
}

// Seconds. From when a battle is decided to when it is won the player only watches his soldiers walk, and
// gates that hold for too long let him stand there with all that he can buy. Those that fall at once spoil
// the battle, too.
constexpr double LongestEnding = 12, ShortestBattle = 75, LongestBattle = 140;

constexpr double MostChange = 1.1;  // of the gates at once

struct Found {
  int Stage = 0;
  double Strength = 1, Gates = 1, Ending = 0, Length = 0;
  double Won = 0, Fought = 0, Wanted = 0;
};

// Guesses from won and lost battles at which strength so many are won. All in logarithms.
class Guess {
public:
  Guess(double first, double wanted) : _prior(first + Logit(wanted) / Steepness), _wanted(wanted) {}

  void Add(double strength, bool isWon) { _battles.push_back({strength, isWon}); }
  double Strength() const {
    double even = _prior;  // where every other battle is won
    for (int i = 0; i < 30; ++i) {
      double slope = (_prior - even) / (Doubt * Doubt), bend = 1 / (Doubt * Doubt);
      for (const auto& [strength, isWon] : _battles) {
        const double chance = 1 / (1 + std::exp(Steepness * (strength - even)));
        slope += Steepness * (isWon - chance);
        bend += Steepness * Steepness * chance * (1 - chance);
      }
      even += std::clamp(slope / bend, -0.3, 0.3);
    }
    return even - Logit(_wanted) / Steepness;
  }

private:
  static constexpr double Steepness = 7, Doubt = 0.35;
  static double Logit(double chance) { return std::log(chance / (1 - chance)); }

  double _prior, _wanted;
  std::vector<std::pair<double, bool>> _battles;
};

class Balance {
public:
  Balance(engine::Application& application, int battles) : _application(application), _battles(battles) {}

  Found Find(int stage) {
    const double wanted = WinsWanted(*ConfigManager::Stage->GetStage(stage));
    double gates = _lastGates, strength = _lastStrength;
    std::vector<double> endings, lengths;
    Guess guess(strength, wanted);
    double won = 0, fought = 0;
    for (int battle = 0; battle < _battles; ++battle) {
      const BattleResult result = Try(stage, strength, gates);
      guess.Add(strength, result.IsWon);
      strength = guess.Strength();
      won += result.IsWon;
      ++fought;
      if (result.IsWon) endings.push_back(result.SecondsDecided);
      lengths.push_back(result.Seconds);
      // Now and then the gates are set anew, and what was found before counts only as a first guess.
      if ((battle + 1) % (_battles / 6) != 0 || battle > _battles / 2 || endings.size() < 4) continue;
      double change = std::clamp(0.7 * std::log(LongestEnding / std::max(Median(endings), 1.0)), -0.7, 0.0);
      if (Median(lengths) > LongestBattle) change = -0.7;
      if (Median(lengths) < ShortestBattle) change = 0.7;
      if (std::abs(change) < 0.1) continue;
      gates = std::clamp(gates + change, -MostChange, MostChange);
      guess = Guess(strength, wanted);
      endings.clear();
      lengths.clear();
      won = fought = 0;
    }
    _lastGates = 0.5 * gates;
    _lastStrength = 0.7 * strength;
    return {stage, std::exp(strength), std::exp(gates), Median(endings), Median(lengths), won, fought,
            wanted};
  }

private:
  // Nothing is earned.
  BattleResult Try(int stage, double strength, double gates) {
    _horde.Scale(stage, std::exp(strength), std::exp(gates));
    TholmCurrency& coins = *PlayerDataManager::Instance()->Coin();
    const double before = coins.Value();
    const BattleResult result = PlayBattle(_application, stage);
    coins.Subtract(coins.Value() - before, "Balance");
    _horde.Scale(stage, 1 / std::exp(strength), 1 / std::exp(gates));
    return result;
  }

  engine::Application& _application;
  int _battles;
  Horde _horde;
  double _lastGates = 0, _lastStrength = 0;  // neighbours mostly want the same
};

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/tarnholm_balance.cpp");
  const int battles = std::max(arguments.NumberOf("--battles", 60), 12);
  const int first = std::clamp(arguments.NumberAt(0, 4), 1, 100);
  const int last = std::clamp(arguments.NumberAt(1, 100), 1, 100);

  // Some stages in each process: what was found for one is the first guess for the next.
  constexpr int Together = 8;
  bool isFine = true;
  const auto find = [&](int game, const auto& tell) {
    engine::Log::SetLevel(engine::LogLevel::Error);
    engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false});
    if (!application.IsReady() || !application.LoadScene("scene_gameplay")) return false;
    engine::Random::Seed(static_cast<uint64_t>(game + 1));
    application.Step(0.1);
    Balance balance(application, battles);
    const int begin = first + game * Together;
    ReachStage(begin);
    for (int stage = begin; stage <= std::min(last, begin + Together - 1); ++stage) {
      tell(balance.Find(stage));
      PayStage(stage, 3 + stage / 30, true);
      HumanPlayer::SpendCoins();
    }
    return engine::Log::ErrorCount() == 0;
  };
  std::vector<Found> all = PlaySideBySide<Found>((last - first) / Together + 1, find, isFine);
  std::sort(all.begin(), all.end(), [](const Found& a, const Found& b) { return a.Stage < b.Stage; });
  for (const Found& found : all) {
    fmt::print("{} {:.3f} {:.3f}  # {:.0f} s, decided {:.0f} s before, {:.0f} % of {} won, {:.0f} wanted\n",
               found.Stage, found.Strength, found.Gates, found.Length, found.Ending,
               100 * found.Won / found.Fought, found.Fought, 100 * found.Wanted);
  }
  return !isFine;
}
