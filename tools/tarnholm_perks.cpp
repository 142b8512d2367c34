// Measures what each perk of Tarnholm's battles does. The average player fights battles that are even; when
// he chooses a perk and the battle is still open, it goes on many times from there: as it is, and with each
// perk that he could be offered then as a gift on top.
//
//   tarnholm_perks [STAGE...] [--battles N] [--only NAMES | --piled PERKS] [--early | --late] [--luck N]
//
//   STAGE      where: 20, 50 and 80
//   --battles  how many of each stage: 160
//   --only     perks whose name holds one of these words: "Token,Knight"
//   --piled    several at once instead: "TroopHpEpic+TroopHpEpic,TroopHpEpic+TroopAtkEpic"
//   --early    only his first perk; --late only the later one
//
// "Early" is his first perk, "late" the first one after 75 seconds. Prints for both how many of a
// hundred battles were won without it, how many more with it, the error of that, and in how many it was
// tried.
#include <cmath>
#include <map>

#include "Arguments.h"
#include "SideBySide.h"
#include "TarnholmHorde.h"
#include "engine/base/Log.h"
#include "frameworks/core/Utils/Random.h"
#include "frameworks/core/Utils/Texts.h"
#include "hexgame/Config/PerkTables.h"

using namespace Tarnholm;

namespace {

constexpr double Late = 75;  // seconds
// Times as strong as they are: then as many battles are lost as won, and late ones aren't over too soon.
constexpr double StrongerHorde[] = {1.25, 1.15}, StrongerGates[] = {1, 2.5};
// Times that a battle goes on as it is: first to see whether it is open, which it is when some of them are
// won and some lost, then to compare with; and with each perk.
constexpr int Looks = 4, Usual = 5, Gifted = 3;

using Perks = std::vector<RogueliteChoiceId>;

// What became of a battle in which he got those perks.
struct Gift {
  int Perks = 0;  // their place among all that are tried
  bool IsLate = false;
  double Won = 0, Usual = 0;  // of one
};

// A battle that goes on from his choices, each time in a process of its own.
class Fork {
public:
  Fork(uint64_t luck) : _luck(luck) {}

  // Whether this process only plays one of the continuations.
  bool IsChild() const { return _isChild; }
  // Plays on so many times with these perks; returns the part of the battles that was won.
  double GoOn(const Perks& gift, int times) {
    double won = 0;
    for (int time = 0; time < times; ++time) {
      ++_luck;
      const int process = fork();
      if (process == 0) {
        _isChild = true;
        Orvo::QDUtils::FixAllRandom(_luck);
        for (RogueliteChoiceId perk : gift) BuffManager::InBattle()->AddPerk(perk);
        return 0;
      }
      int status = 0;
      waitpid(process, &status, 0);
      if (!WIFEXITED(status) || WEXITSTATUS(status) > Lost) engine::Log::Error("A battle broke off.");
      won += WIFEXITED(status) && WEXITSTATUS(status) == Won;
    }
    return won / times;
  }
  void End(bool isWon) const {
    if (_isChild) _exit(isWon ? Won : Lost);
  }

private:
  enum { Won, Lost };
  uint64_t _luck;
  bool _isChild = false;
};

// Fights a battle and tells how it went on from his choices.
template <class Tell>
void Fight(engine::Application& application, int stage, bool isLate, uint64_t luck,
           const std::vector<Perks>& gifts, const Tell& tell) {
  Fork fork(luck);
  int choices = 0;
  bool hasChosen = false;
  const auto choose = [&](const BattleResult& now) {
    if (fork.IsChild() || hasChosen || now.Perks == choices) return;
    choices = now.Perks;
    if (isLate && now.Seconds < Late) return;
    hasChosen = true;
    const double look = fork.GoOn({}, Looks);
    if (fork.IsChild() || look == 0 || look == 1) return;
    const double usual = fork.GoOn({}, Usual);
    const auto isOffered = [stage](RogueliteChoiceId perk) {
      const auto* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(perk);
      return row && stage >= row->StageUnlock && BuffManager::InBattle()->HelpsTown(perk);
    };
    for (size_t i = 0; i < gifts.size() && !fork.IsChild(); ++i) {
      if (!std::all_of(gifts[i].begin(), gifts[i].end(), isOffered)) continue;
      const double won = fork.GoOn(gifts[i], Gifted);
      if (!fork.IsChild()) tell({static_cast<int>(i), isLate, won, usual});
    }
  };
  fork.End(PlayBattle(application, stage, PlayerKind::Average, 0, choose).IsWon);
}

// Prints how much a gift does, compared with the same battles without it.
void Compare(const std::vector<Gift>& gifts, int perks, bool isLate) {
  double fought = 0, usual = 0, more = 0, squares = 0;
  for (const Gift& gift : gifts) {
    if (gift.Perks != perks || gift.IsLate != isLate) continue;
    const double gain = gift.Won - gift.Usual;
    ++fought;
    usual += gift.Usual;
    more += gain;
    squares += gain * gain;
  }
  if (fought < 20) {
    fmt::print("{:>26}", "-");
  } else {
    const double gain = more / fought, error = std::sqrt((squares / fought - gain * gain) / fought);
    fmt::print("{:>7.0f} {:>+4.0f} \u00b1{:>2.0f} ({:>4} b.)", 100 * usual / fought, 100 * gain, 100 * error,
               fought);
  }
}

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/tarnholm_perks.cpp");
  const int battles = arguments.NumberOf("--battles", 160);
  const std::vector<std::string> only = Orvo::QDUtils::ParseStringToList(arguments.TextOf("--only"), ',');
  const std::vector<std::string> piled = Orvo::QDUtils::ParseStringToList(arguments.TextOf("--piled"), ',');
  const int luck = arguments.NumberOf("--luck", 1);
  const bool isAllEarly = arguments.Has("--early"), isAllLate = arguments.Has("--late");
  std::vector<int> stages;
  for (std::size_t i = 0; i < arguments.Words().size(); ++i) stages.push_back(arguments.NumberAt(i, 1));
  if (stages.empty()) stages = {20, 50, 80};

  std::vector<Perks> perks;
  for (const std::string& together : piled) {
    Perks& gift = perks.emplace_back();
    for (const std::string& name : Orvo::QDUtils::ParseStringToList(together, '+'))
      gift.push_back(engine::ParseEnum<RogueliteChoiceId>(name).value_or(RogueliteChoiceId::None));
  }
  for (int id = 1; piled.empty() && id <= static_cast<int>(RogueliteChoiceId::PlayerTokenReceiveLegendary);
       ++id) {
    const std::string name = engine::EnumName(static_cast<RogueliteChoiceId>(id));
    const auto isIn = [&](const std::string& word) { return name.find(word) != std::string::npos; };
    if (name.starts_with("BuildingHp")) continue;  // no table has it
    if (only.empty() || std::any_of(only.begin(), only.end(), isIn))
      perks.push_back({static_cast<RogueliteChoiceId>(id)});
  }

  bool isFine = true;
  constexpr int Shares = 8;      // of a stage's battles, each in a process of its own
  constexpr int EarlyShare = 4;  // one in so many is for early perks: more of these battles are open
  const auto play = [&](int game, const auto& tell) {
    const int stage = stages[static_cast<std::size_t>(game / Shares)];
    engine::Log::SetLevel(engine::LogLevel::Error);
    Orvo::QDUtils::FixAllRandom(static_cast<uint64_t>(luck + game));
    engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false, .FirstUtc = 1.8e9});
    if (!application.IsReady() || !application.LoadScene("scene_gameplay")) return false;
    application.Step(0.1);
    ReachStage(stage);
    const bool isLate = !isAllEarly && (isAllLate || game % EarlyShare != 0);
    Horde().Scale(stage, StrongerHorde[isLate], StrongerGates[isLate]);
    for (int i = 0; i < battles / Shares; ++i) {
      const int battle = (luck + game) * battles + i;
      Fight(application, stage, isLate, static_cast<uint64_t>(battle) * 1000, perks, tell);
    }
    return engine::Log::ErrorCount() == 0;
  };
  const std::vector<Gift> gifts =
      PlaySideBySide<Gift>(static_cast<int>(stages.size()) * Shares, play, isFine);

  fmt::print("{:<34}{:>26}{:>26}\n", "", "early", "late");
  for (size_t i = 0; i < perks.size(); ++i) {
    std::string names;
    for (RogueliteChoiceId perk : perks[i]) names += (names.empty() ? "" : "+") + engine::EnumName(perk);
    fmt::print("{:<34}", names);
    Compare(gifts, static_cast<int>(i), false);
    Compare(gifts, static_cast<int>(i), true);
    fmt::print("\n");
  }
  return !isFine;
}
