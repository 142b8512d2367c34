#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "frameworks/core/Utils/RandomPicks.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

// One entry of a reward.
struct TholmItemInfo {
  std::string Id;
  ItemType Type = ItemType::None;
  double Quantity = 0;
  DESCRIBED(TholmItemInfo)
};

// Rewards written as "Coin:30;Gem:1_5", and ids that stand in texts.
struct TholmUtils : Orvo::RandomPicks {
  // What can't be read, or is no kind of item, is left out.
  static std::vector<TholmItemInfo> ParseStringToListItemInfo(std::string_view str);
  static std::optional<TholmItemInfo> ParseStringToItemInfo(std::string_view str);
  // What a chest shows of its content: the first.
  static std::optional<TholmItemInfo> ParseFirstItemInfo(std::string_view str);
  static std::optional<TholmItemInfo> CreateItemInfo(const std::string& id, double quantity);
  // Merges entries with the same id into one with their total.
  static std::vector<TholmItemInfo> MergeItemInList(const std::vector<TholmItemInfo>& lstItem);

  // The kinds of enemies that a stage's gates send, each once.
  static std::vector<EnemyId> GetListEnemyIdByStage(int stage);
  // What a stage has that none before it had, by its id: a building of the shop, else somebody in
  // the horde, else something on the board, else a perk.
  static std::map<int, std::string> GetNewsByStage();
  // The next stage after this one that has news, with their id; "" after the last.
  static std::pair<int, std::string> GetNextNews(int stage);
  static TroopId GetTroopIdFromCard(std::string_view cardId);  // "unit_Soldier"
};

}  // namespace Tarnholm
