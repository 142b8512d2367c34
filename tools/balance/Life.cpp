/*
 * Runs whole simulated lives and measures how hard the stages are. Both entry points call
 * LoadTables first, since the player and the campaign built after it depend on the tables. Live
 * plays day by day and copies out the records before the player goes; PrintNeededStrengths
 * searches each stage for the weakest wizard who mostly wins.
 */
#include "balance/Life.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/base/Random.h"
#include "engine/data/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora::Balance {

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

namespace {

void LoadTables(int luck) {
  engine::ResetProcessState();
  engine::Log::SetLevel(engine::LogLevel::Error);
  engine::Assets::SetGame("game");
  engine::Clone(engine::Templates::Find("VelmoraConfigManager"));
  VelmoraConfigManager::Init();
  // Seeded last, so nothing done while loading can shift where the sequence begins.
  engine::Random::Seed(static_cast<uint64_t>(luck));
}

bool WinsMostly(const Fighter& wizard, const std::vector<Room>& rooms) {
  // A fixed seed gives the same wizard and rooms the same answer each time. Nine fights cannot end
  // in a tie.
  engine::RandomGenerator random(1);
  int won = 0;
  for (int fight = 0; fight < 9; ++fight) won += RunStage(wizard, rooms, random).IsWon;
  return won >= 5;
}

}  // namespace

Life Live(const Habits& who, int days, int luck) {
  LoadTables(luck);
  Campaign campaign;
  Player player(who, campaign);
  Life life{.Who = who};
  for (int day = 0; day < days; ++day) {
    player.PlayDay();
    life.Evenings.push_back(player.Now());
  }
  for (const auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) {
    const Player::Moment* moment = player.ReachedAt(campaign.Find(point.Chapter, point.Stage));
    // Features whose stage was not reached have no entry in Opened.
    if (moment) life.Opened[feature] = *moment;
  }
  life.Course = player.Course();
  life.News = player.News();
  return life;
}

void PrintNeededStrengths() {
  LoadTables(1);
  VelmoraInventorySystem spells;
  VelmoraProbabilitySystem book;
  while (spells.TotalCraftCount() < VelmoraInventorySystem::SLOT_COUNT) {
    spells.ApplyCraftResult(spells.TryCraftPreview(book));
  }
  Fighter first(spells.GetAllSlots(), {});
  Campaign campaign;
  for (int stage = 0; stage < campaign.StageCount(); ++stage) {
    double low = -4, high = 20;
    // Halves the span of 24 eleven times, to about 0.012. This relies on more strength never
    // turning a win into a loss. The first try is 8, or 256 times the attack and hit points.
    while (high - low > 0.02) {
      double middle = (low + high) / 2;
      (WinsMostly(first.Times(std::pow(2, middle)), campaign.Rooms(stage)) ? high : low) = middle;
    }
    fmt::print("{}-{}\t{:.1f}\n", campaign.Chapter(stage), campaign.Number(stage), high);
  }
}

}  // namespace Quillora::Balance
