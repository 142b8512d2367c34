/*
 * Turns simulated lives into a table by day, a table by fight, a list of faults and a chart. The
 * faults rest on two inputs: feature openings are measured over many short beginnings, as one life
 * may just be lucky, while the search for empty days walks through one long life. Evenings and
 * News are read with the same index, so both need an entry for each day. Stages are numbers
 * counted from 0, and a Campaign turns them into names for the reader.
 */
#include "balance/Report.h"

#include <fmt/format.h>

#include <algorithm>

#include "balance/Chart.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraUtils.h"

namespace Quillora::Balance {

namespace {

// When a feature should open for a player with usual luck.
struct Gate {
  GameplayFeatureType Feature;
  double FirstMinute, LastMinute;  // of play
  double FirstHour, LastHour;      // since the first start
};
// Both clocks have to fit: if the usual player gets Pet after 70 minutes of play but only 10 hours
// after the start, it is too early, as 10 is below 14.
constexpr Gate Gates[] = {{GameplayFeatureType::Probability, 4, 10, 0, 1},
                          {GameplayFeatureType::IdleReward, 8, 30, 0, 6},
                          {GameplayFeatureType::AutoCraft, 30, 120, 2, 11},
                          {GameplayFeatureType::Pet, 60, 300, 14, 36}};

struct Spread {
  double First, Usual, Last;
};

// Takes a copy, as it has to sort. The usual value is the one at half the count, so the eleventh
// of 20, with no mean of the middle two. The list must not be empty.
Spread SpreadOf(std::vector<double> values) {
  std::sort(values.begin(), values.end());
  return {values.front(), values[values.size() / 2], values.back()};
}

void CheckGate(const Gate& gate, const std::vector<Life>& beginnings, std::vector<std::string>& faults) {
  std::string name = engine::EnumName(gate.Feature);
  std::vector<double> minutes, hours;
  for (const Life& life : beginnings) {
    auto opened = life.Opened.find(gate.Feature);
    if (opened == life.Opened.end()) continue;
    minutes.push_back(opened->second.PlayedMinutes);
    hours.push_back(opened->second.Hours);
  }
  // Lives in which the feature never opened are missing from both lists, so the spread below
  // describes only the others. With 17 entries from 20 beginnings this reports 3 of 20.
  if (minutes.size() < beginnings.size()) {
    faults.push_back(fmt::format("{} stays shut for {} of {}", name, beginnings.size() - minutes.size(),
                                 beginnings.size()));
  }
  if (minutes.empty()) return;
  Spread played = SpreadOf(minutes), passed = SpreadOf(hours);
  fmt::print(
      "{:<12} opens after {:3.0f} minutes of play ({:.0f} to {:.0f}), {:4.1f} hours after the start ({:.1f} "
      "to "
      "{:.1f})\n",
      name, played.Usual, played.First, played.Last, passed.Usual, passed.First, passed.Last);
  if (played.Usual < gate.FirstMinute || passed.Usual < gate.FirstHour)
    faults.push_back(name + " opens too early");
  if (played.Usual > gate.LastMinute || passed.Usual > gate.LastHour)
    faults.push_back(name + " opens too late");
}

// Growth in one of these is enough. The other numbers don't matter here, so a day that raises only
// gold or strength still counts as bringing nothing.
bool IsNewer(const Snapshot& now, const Snapshot& before) {
  return now.Stage > before.Stage || now.DungeonStages > before.DungeonStages || now.Spells > before.Spells ||
         now.Book > before.Book;
}

}  // namespace

void PrintDays(const Life& life) {
  fmt::print("\n{}\n\n{:>3} {:>6} {:>8} {:>6} {:>7} {:>6} {:>6} {:>4} {:>7} {:>6}  {}\n", life.Who.Name,
             "day", "stage", "strength", "power", "gold", "gems", "rarity", "book", "crafts", "spells",
             "new");
  Campaign campaign;
  for (std::size_t day = 0; day < life.Evenings.size(); ++day) {
    const Snapshot& evening = life.Evenings[day];
    fmt::print("{:>3} {:>6} {:>8.1f} {:>6.0f} {:>7} {:>6.0f} {:>6.1f} {:>4} {:>7} {:>6}  {}\n", day + 1,
               campaign.Name(evening.Stage), evening.Strength, evening.Power,
               VelmoraUtils::FormatNumber(evening.Gold), evening.Gems, evening.Rarity, evening.Book,
               evening.Crafts, evening.Spells, fmt::join(life.News[day], ", "));
  }
  fmt::print("\n");
}

void PrintFirstFights(const Life& life) {
  fmt::print("\n{}\n\n{:>6} {:>5} {:>6} {:>5} {:>8} {:>7}\n", life.Who.Name, "minute", "stage", "lasted",
             "rooms", "strength", "essence");
  Campaign campaign;
  double played = 0;
  for (const Snapshot& moment : life.Course) {
    const auto& [stage, fight] = moment.Fight;
    if (fight.Seconds == 0) continue;  // before the first one
    // Looked at before the fight is added, so a fight that begins within the hour is still
    // printed. The sum holds fighting time only, not the time spent on anything else.
    if (played > 3600) break;
    fmt::print("{:6.1f} {:>5} {:5.0f}s {:>3}/{} {:8.1f} {:7}{}\n", played / 60, campaign.Name(stage),
               fight.Seconds, fight.ClearedRooms, campaign.Rooms(stage).size(), moment.Strength,
               moment.Essence, fight.IsWon ? "" : "  lost");
    played += fight.Seconds;
  }
  fmt::print("\n");
}

std::vector<std::string> FindFaults(const Life& life, const std::vector<Life>& beginnings) {
  std::vector<std::string> faults;
  for (const Gate& gate : Gates) CheckGate(gate, beginnings, faults);
  for (std::size_t day = 1; day < life.Evenings.size(); ++day) {
    if (life.News[day].empty() && !IsNewer(life.Evenings[day], life.Evenings[day - 1])) {
      faults.push_back(fmt::format("day {} brings nothing new", day + 1));
    }
    // After the last stage the days that follow aren't judged. The day that reaches it has been,
    // just above.
    if (std::count(life.News[day].begin(), life.News[day].end(), Player::End) > 0) break;
  }
  for (std::string& fault : faults) fault = life.Who.Name + ": " + fault;
  return faults;
}

std::string DrawLives(const std::vector<Life>& lives) {
  double days = static_cast<double>(lives[0].Evenings.size());
  auto panel = [&](const char* title, double lastDay, auto value) {
    // Panels of up to two days are drawn in hours: a moment at 36 hours lies at 36 there, and at
    // 1.5 in a longer panel.
    double perDay = lastDay <= 2 ? 24 : 1;
    Panel drawn{.Title = title, .XUnit = perDay == 1 ? "days" : "hours", .MaxX = lastDay * perDay};
    for (const Life& life : lives) {
      Curve& curve = drawn.Curves.emplace_back(Curve{life.Who.Color, {}});
      for (const Snapshot& moment : life.Course) {
        curve.Points.emplace_back(static_cast<float>(moment.Hours / 24 * perDay),
                                  static_cast<float>(value(moment)));
      }
    }
    return drawn;
  };

  Campaign campaign;
  // Stages count from 0, the chart from 1. The marks below add the same 1, so that a label sits at
  // the height its stage has on the curve.
  auto stage = [](const Snapshot& moment) { return moment.Stage + 1; };
  Panel start = panel("Stages in the first two days", 2, stage);
  std::map<UnlockPoint, std::string> opens;
  for (const auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) {
    std::string& text = opens[point];
    text += (text.empty() ? "" : ", ") + engine::EnumName(feature);
  }
  for (const auto& [point, text] : opens) {
    int number = campaign.Find(point.Chapter, point.Stage);
    start.Marks.push_back({number + 1.0, campaign.Name(number) + " " + text});
  }
  Panel whole = panel("Stages", days, stage);
  for (int number = 1; number < campaign.StageCount(); ++number) {
    if (campaign.Number(number) == 1) {
      whole.Marks.push_back({number + 1.0, fmt::format("chapter {}", campaign.Chapter(number))});
    }
  }
  Panel gold = panel("Gold earned", days, [](const Snapshot& moment) { return moment.Gold; });
  gold.IsLogarithmic = true;

  std::vector<std::pair<std::string, std::string>> legend;
  // Each name goes in at the front, so the legend runs from the last life to the first.
  for (const Life& life : lives) legend.emplace(legend.begin(), life.Who.Name, life.Who.Color);
  return DrawChart("How players get on", legend,
                   {start, whole, panel("Power", days, [](const Snapshot& moment) { return moment.Power; }),
                    panel("Rarity of the spells, 10 is Divine", days,
                          [](const Snapshot& moment) { return moment.Rarity; }),
                    gold, panel("Gems earned", days, [](const Snapshot& moment) { return moment.Gems; })});
}

}  // namespace Quillora::Balance
