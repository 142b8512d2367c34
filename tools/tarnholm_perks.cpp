// Measures what each perk of Tarnholm's battles does: the average player fights battles that are even, with
// and without it as a gift on top of what he chooses.
//
//   tarnholm_perks [STAGE...] [--battles N] [--only NAMES]
//
//   STAGE      where: 20, 50 and 80
//   --battles  how many of each stage for each perk: 150
//   --only     perks whose name holds one of these words: "Token,Knight"
//
// "Early" is his first perk, "late" the first one after a minute and a half. Prints for both how many of a
// hundred battles were won without it and how many more with it, of those in which it could have been offered
// then.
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

constexpr double Late = 90;    // seconds
constexpr double Even = 1.15;  // times as strong as the horde is

struct Moment {
  bool HasCome = false;
  double Odds = 0;      // the army's health, compared with the horde's
  uint64_t Offers = 0;  // a bit for each perk that helps then
};

struct Battle {
  RogueliteChoiceId Gift = RogueliteChoiceId::None;
  bool IsLate = false, IsWon = false;
  Moment Early, Last;
};

struct Tally {
  double Won = 0, Fought = 0;
  double Percent() const { return Fought > 0 ? 100 * Won / Fought : 0; }
};

uint64_t PerksOfUse(int stage) {
  const BuffManager& perks = *GamePlayManager::Instance()->BuffManager();
  uint64_t ofUse = 0;
  for (const ConfigRogueliteChoiceRecord& perk : ConfigManager::RogueliteChoice->Records()) {
    if (stage >= perk.StageUnlock && perks.HelpsTown(perk.Id))
      ofUse |= uint64_t{1} << static_cast<int>(perk.Id);
  }
  return ofUse;
}

Battle Fight(engine::Application& application, int stage, RogueliteChoiceId gift, bool isLate) {
  Battle battle{.Gift = gift, .IsLate = isLate};
  int perks = 0;
  const auto give = [&](const BattleResult& now) {
    if (now.Perks == perks) return;
    perks = now.Perks;
    for (Moment* moment : {&battle.Early, &battle.Last}) {
      const bool isLast = moment == &battle.Last;
      if (moment->HasCome || (isLast && now.Seconds < Late)) continue;
      *moment = {true, HealthOfFighters("Blue") / (HealthOfFighters("Red") + 1), PerksOfUse(stage)};
      const bool helps = moment->Offers >> static_cast<int>(gift) & 1;
      if (isLast == isLate && helps) GamePlayManager::Instance()->BuffManager()->AddPerk(gift);
    }
  };
  battle.IsWon = PlayBattle(application, stage, PlayerKind::Average, 0, give).IsWon;
  return battle;
}

// Between what is usual where battles are lost in the end and where they are won. Beyond that they are
// decided, and no perk could turn them.
struct OpenOdds {
  explicit OpenOdds(const std::vector<Battle>& battles) {
    std::vector<double> won, lost;
    for (const Battle& battle : battles) {
      const bool counts = battle.Gift == RogueliteChoiceId::None && battle.Last.HasCome;
      if (counts) (battle.IsWon ? won : lost).push_back(battle.Last.Odds);
    }
    Least = Median(lost);
    Most = Median(won);
  }
  bool Holds(const Moment& moment) const { return moment.Odds >= Least && moment.Odds <= Most; }
  double Least, Most;
};

// Of the battles in which it could be had at that time.
Tally Count(const std::vector<Battle>& battles, RogueliteChoiceId gift, RogueliteChoiceId perk, bool isLate) {
  const OpenOdds open(battles);
  Tally tally;
  for (const Battle& battle : battles) {
    const Moment& moment = isLate ? battle.Last : battle.Early;
    const bool isMeant = battle.Gift == gift && (gift == RogueliteChoiceId::None || battle.IsLate == isLate);
    const bool isOpen = !isLate || open.Holds(moment);
    if (!isMeant || !isOpen || !(moment.Offers >> static_cast<int>(perk) & 1)) continue;
    tally.Won += battle.IsWon;
    ++tally.Fought;
  }
  return tally;
}

}  // namespace

int main(int argc, char** argv) {
  Arguments arguments(argc, argv, "tools/tarnholm_perks.cpp");
  const int battles = arguments.NumberOf("--battles", 150);
  const std::vector<std::string> only = Orvo::QDUtils::ParseStringToList(arguments.TextOf("--only"), ',');
  std::vector<int> stages;
  for (std::size_t i = 0; i < arguments.Words().size(); ++i) stages.push_back(arguments.NumberAt(i, 1));
  if (stages.empty()) stages = {20, 50, 80};

  std::vector<RogueliteChoiceId> perks{RogueliteChoiceId::None};
  for (int id = 1; id <= static_cast<int>(RogueliteChoiceId::PlayerTokenReceiveLegendary); ++id) {
    const std::string name = engine::EnumName(static_cast<RogueliteChoiceId>(id));
    const auto isIn = [&](const std::string& word) { return name.find(word) != std::string::npos; };
    if (name.starts_with("BuildingHp")) continue;  // no table has it
    if (only.empty() || std::any_of(only.begin(), only.end(), isIn))
      perks.push_back(static_cast<RogueliteChoiceId>(id));
  }

  bool isFine = true;
  // Each stage is reached once in each process, and there all its perks get an equal share of the battles.
  constexpr int Shares = 4;
  const auto play = [&](int game, const auto& tell) {
    const int stage = stages[static_cast<std::size_t>(game / Shares)];
    engine::Log::SetLevel(engine::LogLevel::Error);
    Orvo::QDUtils::FixAllRandom(static_cast<uint64_t>(game + 1));
    engine::Application application({.Game = "hexgame", .Headless = true, .Draws = false, .FirstUtc = 1.8e9});
    if (!application.IsReady() || !application.LoadScene("scene_gameplay")) return false;
    application.Step(0.1);
    ReachStage(stage);
    Horde().Scale(stage, Even, 1);
    for (RogueliteChoiceId perk : perks) {
      const int often = perk == RogueliteChoiceId::None ? 6 : 1;  // all are compared with these
      for (int i = 0; i < often * battles / Shares; ++i) tell(Fight(application, stage, perk, false));
      for (int i = 0; often == 1 && i < battles / Shares; ++i) tell(Fight(application, stage, perk, true));
    }
    return engine::Log::ErrorCount() == 0;
  };
  const auto fought = PlaySideBySide<Battle>(static_cast<int>(stages.size()) * Shares, play, isFine);

  fmt::print("{:<34}{:>24}{:>24}\n", "", "early", "late");
  for (RogueliteChoiceId perk : perks) {
    if (perk == RogueliteChoiceId::None) continue;
    fmt::print("{:<34}", engine::EnumName(perk));
    for (const bool isLate : {false, true}) {
      const Tally with = Count(fought, perk, perk, isLate),
                  without = Count(fought, RogueliteChoiceId::None, perk, isLate);
      if (with.Fought < 10) {
        fmt::print("{:>24}", "-");
      } else {
        fmt::print("{:>9.0f} {:>+4.0f} ({:>4} b.)", without.Percent(), with.Percent() - without.Percent(),
                   with.Fought);
      }
    }
    fmt::print("\n");
  }
  return !isFine;
}
