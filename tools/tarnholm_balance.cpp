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
#include <memory>
#include <string_view>
#include <vector>

#include "Arguments.h"
#include "TarnholmBattles.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/StageRewards.h"

using namespace Tarnholm;

namespace {

// A table whose numbers can be tried out.
template <class Table>
class Adjustable : public Table {
public:
  static Adjustable& PutIn(std::unique_ptr<Table>& place, std::string_view name) {
    auto table = std::make_unique<Adjustable>();
    table->LoadFromString(engine::Assets::ReadText(fmt::format("tables/{}.tsv", name)).value_or(""));
    Adjustable& adjustable = *table;
    place = std::move(table);
    return adjustable;
  }
  template <class Change>
  void ForStage(int stage, Change change) {
    for (auto& row : this->OwnRecords()) {
      if (row.Stage == stage) change(row);
    }
  }
};

// As make_tarnholm_tables.py shares strength out.
float HpOf(double strength) {
  return static_cast<float>(std::pow(strength, 1.2));
}
float AttackOf(double strength) {
  return static_cast<float>(std::pow(strength, 0.8));
}

double WinsWanted(const ConfigStageRecord& stage) {
  const bool isEarly = stage.Stage <= 20;
  if (stage.Mode == StageMode::Easy) return isEarly ? 0.95 : 0.9;
  if (stage.Mode == StageMode::Hard) return isEarly ? 0.68 : 0.62;
  if (stage.Stage < 10) return 0.94 - 0.01 * (stage.Stage - 4);
  return isEarly ? 0.84 : 0.75;
}

// From when a battle is decided to when it is won: else the player only watches his soldiers walk.
constexpr double EndingWanted = 12;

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
  Balance(engine::Application& application, int battles)
      : _application(application),
        _battles(battles),
        _stages(Adjustable<ConfigStage>::PutIn(ConfigManager::Stage, "ConfigStage")),
        _waves(
            Adjustable<ConfigStageGateSpawn>::PutIn(ConfigManager::StageGateSpawn, "ConfigStageGateSpawn")),
        _loops(Adjustable<ConfigStageGateSpawnLoop>::PutIn(ConfigManager::StageGateSpawnLoop,
                                                           "ConfigStageGateSpawnLoop")) {}

  // What he has earned and bought on the way there.
  static void Reach(int stage) {
    for (int won = 1; won < stage; ++won) {
      const int perks = 3 + won / 15;
      if (won % 5 == 2 || won % 5 == 4) PayStage(won, perks, false);
      PayStage(won, perks + 1, true);
      HumanPlayer::SpendCoins();
    }
  }

  void Find(int stage) {
    const double wanted = WinsWanted(*ConfigManager::Stage->GetStage(stage));
    double gates = _lastGates, strength = _lastStrength;
    std::vector<double> endings;
    Guess guess(strength, wanted);
    int won = 0, fought = 0;
    for (int battle = 0; battle < _battles; ++battle) {
      const BattleResult result = Try(stage, strength, gates);
      guess.Add(strength, result.IsWon);
      strength = guess.Strength();
      won += result.IsWon;
      ++fought;
      if (result.IsWon) endings.push_back(result.SecondsDecided);
      // Now and then the gates are set anew, and what was found before counts only as a first guess.
      if ((battle + 1) % (_battles / 6) != 0 || battle > _battles / 2 || endings.size() < 4) continue;
      const double change =
          std::clamp(0.7 * std::log(EndingWanted / std::max(Median(endings), 1.0)), -0.7, 0.7);
      if (std::abs(change) < 0.1) continue;
      gates += change;
      guess = Guess(strength, wanted);
      endings.clear();
      won = fought = 0;
    }
    _lastGates = 0.5 * gates;
    _lastStrength = 0.7 * strength;
    fmt::print("{} {:.3f} {:.3f}  # ends {:.0f} s after it is decided, {:.0f} % of {} won, {:.0f} wanted\n",
               stage, std::exp(strength), std::exp(gates), Median(endings), 100.0 * won / fought, fought,
               100 * wanted);
    std::fflush(stdout);
  }

private:
  // Nothing is earned.
  BattleResult Try(int stage, double strength, double gates) {
    Scale(stage, std::exp(strength), std::exp(gates));
    TholmCurrency& coins = *PlayerDataManager::Instance()->Coin();
    const double before = coins.Value();
    const BattleResult result = PlayBattle(_application, stage);
    coins.Subtract(coins.Value() - before, "Balance");
    Scale(stage, 1 / std::exp(strength), 1 / std::exp(gates));
    return result;
  }

  void Scale(int stage, double strength, double gates) {
    const auto wave = [strength](ConfigStageGateSpawnRecord& row) {
      row.HpScale *= HpOf(strength);
      row.AtkScale *= AttackOf(strength);
    };
    _waves.ForStage(stage, wave);
    _loops.ForStage(stage, wave);
    _stages.ForStage(stage, [&](ConfigStageRecord& row) {
      row.RedBuildingHpScale *= static_cast<float>(gates);
      row.RedBuildingAtkScale *= AttackOf(strength);
    });
  }

  engine::Application& _application;
  int _battles;
  Adjustable<ConfigStage>& _stages;
  Adjustable<ConfigStageGateSpawn>& _waves;
  Adjustable<ConfigStageGateSpawnLoop>& _loops;
  double _lastGates = 0, _lastStrength = 0;  // neighbours mostly want the same
};

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/tarnholm_balance.cpp");
  const int battles = std::max(arguments.NumberOf("--battles", 60), 12);
  const int first = std::clamp(arguments.NumberAt(0, 4), 1, 100);
  const int last = std::clamp(arguments.NumberAt(1, 100), 1, 100);

  engine::Log::SetLevel(engine::LogLevel::Error);
  engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false});
  if (!application.IsReady() || !application.LoadScene("scene_gameplay")) return 1;
  engine::Random::Seed(1);
  application.Step(0.1);
  Balance balance(application, battles);
  Balance::Reach(first);
  for (int stage = first; stage <= last; ++stage) {
    balance.Find(stage);
    PayStage(stage, 4 + stage / 15, true);
    HumanPlayer::SpendCoins();
  }
  return engine::Log::ErrorCount() > 0;
}
