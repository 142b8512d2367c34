// Plays the game for weeks in seconds and tells how it goes, so that the tables can be tuned:
//
//   balance [--days 14] [--chart docs/balance.svg] [--check]
//
// With --check it fails if a feature opens at the wrong time, a day brings nothing new or somebody is stuck.
#include <fmt/format.h>

#include <cstring>
#include <memory>

#include "balance/Chart.h"
#include "balance/Player.h"
#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/QuilloraAnalyticsManager.h"

namespace Quillora::Balance {

namespace {

const Habits Average = {.Name = "average player, 1 hour a day",
                        .Color = "#3f8fd2",
                        .First = {12.5, 25},
                        .Daily = {{8, 8}, {12.5, 12}, {17.5, 15}, {21.5, 25}},
                        .SecondsPerCraft = 2.5,
                        .GemReserve = 100};
const Habits Keen = {.Name = "keen player, 3 hours a day",
                     .Color = "#e0662f",
                     .First = {12.5, 70},
                     .Daily = {{7.5, 15}, {10, 15}, {12.5, 30}, {15.5, 20}, {18, 30}, {20.5, 45}, {22.5, 25}},
                     .SecondsPerCraft = 1.8,
                     .GemReserve = 0};

// When a feature should open: played minutes for the first two, then hours since the first start.
struct Gate {
  GameplayFeatureType Feature;
  double FirstMinute, LastMinute;
  double FirstHour, LastHour;
};
constexpr Gate Gates[] = {{GameplayFeatureType::Probability, 4, 12, 0, 1},
                          {GameplayFeatureType::IdleReward, 10, 30, 0, 6},
                          {GameplayFeatureType::AutoCraft, 25, 300, 1, 12},
                          {GameplayFeatureType::Pet, 35, 600, 11, 36}};

struct Life {
  std::vector<Snapshot> Course;
  std::vector<std::vector<std::string>> News;
  std::vector<Snapshot> Evenings;  // at the end of each day
  std::map<GameplayFeatureType, Player::Moment> Opened;
  int StageCount = 0;
};

void LoadTables() {
  engine::ResetProcessState();
  engine::Log::SetLevel(engine::LogLevel::Error);
  engine::Assets::SetGame("game");
  engine::Clone(engine::Templates::Find("VelmoraConfigManager"));
  VelmoraConfigManager::Init();
  engine::Random::Seed(1);
}

Life Live(const Habits& habits, int days) {
  LoadTables();
  Campaign campaign;
  Player player(habits, campaign);
  Life life;
  for (int day = 0; day < days; ++day) {
    player.PlayDay();
    life.Evenings.push_back(player.Now());
  }
  for (const auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) {
    if (auto* moment = player.ReachedAt(campaign.Find(point.Chapter, point.Stage)))
      life.Opened[feature] = *moment;
  }
  life.Course = player.Course();
  life.News = player.News();
  life.StageCount = campaign.StageCount();
  fmt::print("\n{}\n\n{:>3} {:>6} {:>6} {:>7} {:>6} {:>5} {:>4} {:>7}  {}\n", habits.Name, "day", "stage",
             "power", "gold", "gems", "rank", "book", "crafts", "new");
  for (int day = 0; day < days; ++day) {
    const Snapshot& evening = life.Evenings[static_cast<std::size_t>(day)];
    fmt::print("{:>3} {:>3}-{:<2} {:>6.0f} {:>7} {:>6.0f} {:>5.1f} {:>4} {:>7}  {}\n", day + 1,
               campaign.Chapter(evening.Stage), campaign.Number(evening.Stage), evening.Power,
               VelmoraUtils::FormatNumber(evening.Gold), evening.Gems, evening.Rarity, evening.Book,
               evening.Crafts, fmt::join(life.News[static_cast<std::size_t>(day)], ", "));
  }
  fmt::print("\n");
  for (const Gate& gate : Gates) {
    auto opened = life.Opened.find(gate.Feature);
    if (opened == life.Opened.end()) continue;
    fmt::print("{:<12} after {:4.0f} minutes of play, {:4.1f} hours after the first start\n",
               engine::EnumName(gate.Feature), opened->second.PlayedMinutes, opened->second.Hours);
  }
  return life;
}

// Everything that a player would mind.
std::vector<std::string> FindFaults(const Habits& habits, const Life& life) {
  std::vector<std::string> faults;
  auto fail = [&](std::string text) { faults.push_back(fmt::format("{}: {}", habits.Name, text)); };
  for (const Gate& gate : Gates) {
    auto opened = life.Opened.find(gate.Feature);
    std::string name = engine::EnumName(gate.Feature);
    if (opened == life.Opened.end()) {
      fail(name + " never opens");
      continue;
    }
    auto [hours, minutes] = opened->second;
    if (minutes < gate.FirstMinute || hours < gate.FirstHour) fail(name + " opens too early");
    if (minutes > gate.LastMinute || hours > gate.LastHour) fail(name + " opens too late");
  }
  for (std::size_t day = 1; day < life.Evenings.size(); ++day) {
    bool isFinished = life.Evenings[day - 1].Stage + 1 >= life.StageCount;
    bool hasMoved = life.Evenings[day].Stage > life.Evenings[day - 1].Stage;
    if (!isFinished && !hasMoved && life.News[day].empty())
      fail(fmt::format("day {} brings nothing new", day + 1));
  }
  return faults;
}

Panel MakePanel(std::string title, const std::vector<std::pair<Habits, Life>>& lives, double maxDays,
                double (*value)(const Snapshot&), bool isLogarithmic = false) {
  bool inHours = maxDays <= 2;
  Panel panel{.Title = std::move(title),
              .XUnit = inHours ? "hours" : "days",
              .MaxX = inHours ? maxDays * 24 : maxDays,
              .IsLogarithmic = isLogarithmic};
  for (const auto& [habits, life] : lives) {
    Curve& curve = panel.Curves.emplace_back(Curve{habits.Color, {}});
    for (const Snapshot& moment : life.Course) {
      curve.Points.emplace_back(static_cast<float>(inHours ? moment.Hours : moment.Hours / 24),
                                static_cast<float>(value(moment)));
    }
  }
  return panel;
}

std::string DrawLives(const std::vector<std::pair<Habits, Life>>& lives, int days) {
  auto stage = [](const Snapshot& moment) { return moment.Stage + 1.0; };
  Panel start = MakePanel("Stages, the first two days", lives, 2, stage);
  for (const auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) {
    if (feature == GameplayFeatureType::Dungeons) continue;  // together with auto-craft
    std::string name =
        feature == GameplayFeatureType::AutoCraft ? "AutoCraft, Dungeons" : engine::EnumName(feature);
    start.Marks.push_back(
        {static_cast<double>(QuilloraAnalyticsManager::GetStageUniqueId(point.Chapter, point.Stage)),
         fmt::format("{}-{} {}", point.Chapter, point.Stage, name)});
  }
  Panel campaign = MakePanel("Stages", lives, days, stage);
  for (int chapter = 2; QuilloraAnalyticsManager::GetStageUniqueId(chapter, 1) < 65536; ++chapter) {
    campaign.Marks.push_back({static_cast<double>(QuilloraAnalyticsManager::GetStageUniqueId(chapter, 1)),
                              fmt::format("chapter {}", chapter)});
  }
  std::vector<std::pair<std::string, std::string>> legend;
  for (const auto& [habits, life] : lives) legend.emplace_back(habits.Name, habits.Color);
  return DrawChart(
      fmt::format("How the game goes on for {} days", days), legend,
      {start, campaign, MakePanel("Power", lives, days, [](const Snapshot& m) { return m.Power; }),
       MakePanel("Rarity of the spells (1 Common, 10 Divine)", lives, days,
                 [](const Snapshot& m) { return m.Rarity; }),
       MakePanel(
           "Gold earned", lives, days, [](const Snapshot& m) { return m.Gold; }, true),
       MakePanel("Gems earned", lives, days, [](const Snapshot& m) { return m.Gems; })});
}

}  // namespace

}  // namespace Quillora::Balance

int main(int count, char** arguments) {
  using namespace Quillora::Balance;
  int days = 14;
  std::string chart;
  bool isCheck = false;
  for (int i = 1; i < count; ++i) {
    if (!std::strcmp(arguments[i], "--days") && i + 1 < count) days = std::max(1, std::atoi(arguments[++i]));
    if (!std::strcmp(arguments[i], "--chart") && i + 1 < count) chart = arguments[++i];
    if (!std::strcmp(arguments[i], "--check")) isCheck = true;
  }

  std::vector<std::pair<Habits, Life>> lives;
  std::vector<std::string> faults;
  for (const Habits& habits : {Average, Keen}) {
    lives.emplace_back(habits, Live(habits, days));
    for (std::string& fault : FindFaults(habits, lives.back().second)) faults.push_back(std::move(fault));
  }
  for (const std::string& fault : faults) fmt::print("! {}\n", fault);
  if (!chart.empty() && !engine::WriteFile(chart, DrawLives(lives, days))) return 1;
  return isCheck && !faults.empty();
}
