// Measures what each perk of Tarnholm's battles does. The average player fights battles that are even; when
// he chooses a perk, the battle goes on many times from there: as it is, and with each perk that he could be
// offered then as a gift on top.
//
//   tarnholm_perks [STAGE...] [--battles N] [--only NAMES]
//
//   STAGE      where: 20, 50 and 80
//   --battles  how many of each stage: 160
//   --only     perks whose name holds one of these words: "Token,Knight"
//
// "Early" is his first perk, "late" the first one after a minute and a half. Prints for both how many of a
// hundred battles were won without it and how many more with it.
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

constexpr double Late = 90;      // seconds
constexpr double Even = 1.15;    // times as strong as the horde is
constexpr int WithoutGifts = 4;  // times that a battle goes on as it is

// How a battle ended that went on from such a choice.
struct Ending {
  int Battle = 0;
  bool IsLate = false, IsWon = false;
  RogueliteChoiceId Gift = RogueliteChoiceId::None;
  double Odds = 0;  // when it began: the army's health, compared with the horde's
};

// Fights a battle and tells how it went on from his choices.
template <class Tell>
void Fight(engine::Application& application, int stage, int number,
           const std::vector<RogueliteChoiceId>& perks, const Tell& tell) {
  std::optional<Ending> ending;  // of this process, if it is one of those that go on
  bool hasCome[2] = {};
  int choices = 0;
  const auto goOn = [&](RogueliteChoiceId gift, bool isLate, int time) {
    if (const int process = fork(); process != 0) return void(waitpid(process, nullptr, 0));
    Orvo::QDUtils::FixAllRandom(static_cast<uint64_t>(1000 * number + 10 * static_cast<int>(gift) + time));
    ending = {number, isLate, false, gift, HealthOfFighters("Blue") / (HealthOfFighters("Red") + 1)};
    GamePlayManager::Instance()->BuffManager()->AddPerk(gift);
  };
  const auto choose = [&](const BattleResult& now) {
    if (ending || now.Perks == choices) return;
    choices = now.Perks;
    for (const bool isLate : {false, true}) {
      if (hasCome[isLate] || (isLate && now.Seconds < Late)) continue;
      hasCome[isLate] = true;
      for (int time = 0; time < WithoutGifts && !ending; ++time) goOn(RogueliteChoiceId::None, isLate, time);
      for (RogueliteChoiceId perk : perks) {
        const auto* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(perk);
        const bool isOffered =
            row && stage >= row->StageUnlock && GamePlayManager::Instance()->BuffManager()->HelpsTown(perk);
        if (!ending && isOffered) goOn(perk, isLate, 0);
      }
    }
  };
  const bool isWon = PlayBattle(application, stage, PlayerKind::Average, 0, choose).IsWon;
  if (!ending) return;
  ending->IsWon = isWon;
  tell(*ending);
  _exit(0);
}

// Leaves those that began between what is usual where battles are lost in the end and where they are won.
// Beyond that they are decided, and no perk could turn them.
std::vector<Ending> FindOpen(const std::vector<Ending>& endings, bool isLate) {
  std::vector<double> won, lost;
  for (const Ending& ending : endings) {
    const bool counts = ending.Gift == RogueliteChoiceId::None && ending.IsLate == isLate;
    if (counts) (ending.IsWon ? won : lost).push_back(ending.Odds);
  }
  std::vector<Ending> open;
  std::ranges::copy_if(endings, std::back_inserter(open), [&](const Ending& ending) {
    return ending.IsLate == isLate &&
           (!isLate || (ending.Odds >= Median(lost) && ending.Odds <= Median(won)));
  });
  return open;
}

// Prints how much a perk does, compared with the same battles without it.
void Compare(const std::vector<Ending>& endings, RogueliteChoiceId perk) {
  std::map<int, double> usual;  // part of each battle's endings that were won
  for (const Ending& ending : endings) {
    if (ending.Gift == RogueliteChoiceId::None) usual[ending.Battle] += ending.IsWon / double{WithoutGifts};
  }
  double fought = 0, with = 0, without = 0;
  for (const Ending& ending : endings) {
    if (ending.Gift != perk) continue;
    ++fought;
    with += ending.IsWon;
    without += usual[ending.Battle];
  }
  if (fought < 20) {
    fmt::print("{:>24}", "-");
  } else {
    fmt::print("{:>9.0f} {:>+4.0f} ({:>4} b.)", 100 * without / fought, 100 * (with - without) / fought,
               fought);
  }
}

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/tarnholm_perks.cpp");
  const int battles = arguments.NumberOf("--battles", 160);
  const std::vector<std::string> only = Orvo::QDUtils::ParseStringToList(arguments.TextOf("--only"), ',');
  std::vector<int> stages;
  for (std::size_t i = 0; i < arguments.Words().size(); ++i) stages.push_back(arguments.NumberAt(i, 1));
  if (stages.empty()) stages = {20, 50, 80};

  std::vector<RogueliteChoiceId> perks;
  for (int id = 1; id <= static_cast<int>(RogueliteChoiceId::PlayerTokenReceiveLegendary); ++id) {
    const std::string name = engine::EnumName(static_cast<RogueliteChoiceId>(id));
    const auto isIn = [&](const std::string& word) { return name.find(word) != std::string::npos; };
    if (name.starts_with("BuildingHp")) continue;  // no table has it
    if (only.empty() || std::any_of(only.begin(), only.end(), isIn))
      perks.push_back(static_cast<RogueliteChoiceId>(id));
  }

  bool isFine = true;
  constexpr int Shares = 4;  // of a stage's battles, each in a process of its own
  const auto play = [&](int game, const auto& tell) {
    const int stage = stages[static_cast<std::size_t>(game / Shares)];
    engine::Log::SetLevel(engine::LogLevel::Error);
    Orvo::QDUtils::FixAllRandom(static_cast<uint64_t>(game + 1));
    engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false, .FirstUtc = 1.8e9});
    if (!application.IsReady() || !application.LoadScene("scene_gameplay")) return false;
    application.Step(0.1);
    ReachStage(stage);
    Horde().Scale(stage, Even, 1);
    for (int i = 0; i < battles / Shares; ++i) Fight(application, stage, game * battles + i, perks, tell);
    return engine::Log::ErrorCount() == 0;
  };
  const auto endings = PlaySideBySide<Ending>(static_cast<int>(stages.size()) * Shares, play, isFine);

  const std::vector<Ending> early = FindOpen(endings, false), late = FindOpen(endings, true);
  fmt::print("{:<34}{:>24}{:>24}\n", "", "early", "late");
  for (RogueliteChoiceId perk : perks) {
    fmt::print("{:<34}", engine::EnumName(perk));
    Compare(early, perk);
    Compare(late, perk);
    fmt::print("\n");
  }
  return !isFine;
}
