/*
 * Reads the options, lets an average and a keen player live through the days asked for, prints how
 * they got on, and turns the faults found into an exit code. Faults are printed in any case, but
 * fail the run only with --check; a chart that can't be written fails it too.
 */
#include <fmt/format.h>

#include <cstdlib>
#include <string_view>

#include "balance/Report.h"
#include "engine/data/Assets.h"

constexpr const char* Help = R"(Plays the game for weeks in seconds, by its own rules and tables.

balance [--days 14] [--luck 1]  how an average and a keen player get on, day by day
  --first         fight by fight through the first hour
  --chart FILE    the same as a picture (docs/balance.svg)
  --check         fails if a feature opens at the wrong time, or a day brings nothing new
balance --stages  how strong one has to be for each stage
)";

int main(int count, char** arguments) {
  using namespace Quillora::Balance;
  int days = 14, luck = 1;
  bool isCheck = false, showsFirstFights = false;
  std::string chart;
  for (int i = 1; i < count; ++i) {
    std::string_view option = arguments[i];
    // An option at the very end gets an empty value, which atoi turns into 0; --days then still
    // plays one day.
    const char* value = i + 1 < count ? arguments[i + 1] : "";
    if (option == "--stages") return PrintNeededStrengths(), 0;
    if (option == "--first") {
      showsFirstFights = true;
    } else if (option == "--check") {
      isCheck = true;
    } else if (option == "--days") {
      days = std::max(1, std::atoi(value)), ++i;
    } else if (option == "--luck") {
      luck = std::atoi(value), ++i;
    } else if (option == "--chart") {
      chart = value, ++i;
    } else {
      fmt::print("{}", Help);
      return option != "--help";
    }
  }

  constexpr int BeginningsCompared = 20, DaysCompared = 3;
  std::vector<Life> lives;
  std::vector<std::string> faults;
  for (const Habits& who : {Average, Keen}) {
    std::vector<Life> beginnings;
    // The beginnings differ in luck alone: with --luck 1 they use 1 to 20, and the long life below
    // shares its luck with the first of them.
    for (int i = 0; i < BeginningsCompared; ++i) beginnings.push_back(Live(who, DaysCompared, luck + i));
    lives.push_back(Live(who, days, luck));
    showsFirstFights ? PrintFirstFights(lives.back()) : PrintDays(lives.back());
    for (std::string& fault : FindFaults(lives.back(), beginnings)) faults.push_back(std::move(fault));
  }
  for (const std::string& fault : faults) fmt::print("! {}\n", fault);
  if (!chart.empty() && !engine::WriteFile(chart, DrawLives(lives))) return 1;
  return isCheck && !faults.empty();
}
