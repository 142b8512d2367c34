/*
 * Reads rewards and ids out of table texts and gathers what is new in each stage. The reward
 * parsers build on each other: a list is split into entries, each entry into id and amount, and
 * CreateItemInfo looks up the kind. Entries that fail on the way come back empty and are dropped,
 * not reported. GetNextNews searches the map that GetNewsByStage builds afresh at each call.
 */
#include "hexgame/PlayerData/TholmUtils.h"

#include <algorithm>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "frameworks/core/Utils/Texts.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/PerkTables.h"

namespace Tarnholm {

using Orvo::QDUtils::ParseStringToList;

DESCRIBE(TholmItemInfo) {
  FIELDS(Id, Type, Quantity);
}

std::vector<TholmItemInfo> TholmUtils::ParseStringToListItemInfo(std::string_view str) {
  std::vector<TholmItemInfo> items;
  for (const std::string& entry : ParseStringToList(str)) {
    if (std::optional<TholmItemInfo> item = ParseStringToItemInfo(entry)) items.push_back(*item);
  }
  return items;
}

std::optional<TholmItemInfo> TholmUtils::ParseStringToItemInfo(std::string_view str) {
  std::vector<std::string> pieces = ParseStringToList(str, ':');
  if (pieces.size() < 2) return {};
  std::vector<std::string> amount = ParseStringToList(pieces[1], '_');
  if (amount.empty()) return {};
  // A single amount is kept as written, fraction included. A range such as "1_5" is drawn at
  // random and rounded, so reading the same text twice can give different amounts.
  std::optional<float> least = engine::ParseFloat(amount[0]);
  if (!least) return {};
  if (amount.size() < 2) return CreateItemInfo(pieces[0], *least);
  std::optional<float> most = engine::ParseFloat(amount[1]);
  if (!most) return {};
  return CreateItemInfo(pieces[0], engine::RoundEven(engine::Random::Range(*least, *most)));
}

std::optional<TholmItemInfo> TholmUtils::ParseFirstItemInfo(std::string_view str) {
  // The first entry that can be read, which need not be the first one written.
  const std::vector<TholmItemInfo> items = ParseStringToListItemInfo(str);
  return items.empty() ? std::nullopt : std::optional(items.front());
}

std::optional<TholmItemInfo> TholmUtils::CreateItemInfo(const std::string& id, double quantity) {
  ItemType type = ConfigManager::ItemType->GetItemType(id);
  if (type == ItemType::None) return {};
  return TholmItemInfo{id, type, quantity};
}

std::vector<TholmItemInfo> TholmUtils::MergeItemInList(const std::vector<TholmItemInfo>& lstItem) {
  return Orvo::MergeById(lstItem);
}

std::vector<EnemyId> TholmUtils::GetListEnemyIdByStage(int stage) {
  std::vector<EnemyId> kinds;
  std::vector<std::string_view> read;  // a few lists stand in many rows
  for (const ConfigStageGateSpawnRecord& row : ConfigManager::StageGateSpawn->GetStageGateSpawns(stage)) {
    // Comparing whole texts spares parsing the same list again. The names still need their own
    // check below, since two different lists can share an enemy.
    if (std::find(read.begin(), read.end(), row.EnemyId) != read.end()) continue;
    read.push_back(row.EnemyId);
    for (const std::string& name : ParseStringToList(row.EnemyId)) {
      std::optional<EnemyId> id = engine::ParseEnum<EnemyId>(name);
      // Unknown names are skipped, and the kinds stay in the order in which they first appear.
      if (id && std::find(kinds.begin(), kinds.end(), *id) == kinds.end()) kinds.push_back(*id);
    }
  }
  return kinds;
}

std::map<int, std::string> TholmUtils::GetNewsByStage() {
  std::map<int, std::string> news;
  std::set<std::string> known;
  auto meet = [&](int stage, const std::string& id) {
    // An id counts only where it is first met, and a stage keeps its first news. If stage 3 brings
    // a new building and a new enemy, the building is kept, yet the enemy is known from then on
    // and is no news in stage 4. So the order of the loops below sets the priority, and the rows
    // of a table have to come in order of stage for "first met" to mean the earliest stage.
    if (known.insert(id).second) news.try_emplace(stage, id);
  };

  for (const ConfigStageShopPoolRecord& row : ConfigManager::StageShopPool->Records()) {
    for (const std::string& box : {row.BoxIdSlot1, row.BoxIdSlot2, row.BoxIdSlot3}) {
      for (BuildingId id : ConfigManager::BoxShopPool->GetUsualOffers(box)) {
        meet(row.Stage, engine::EnumName(id));
      }
    }
  }

  for (const ConfigStageRecord& row : ConfigManager::Stage->Records()) {
    for (EnemyId enemy : GetListEnemyIdByStage(row.Stage)) meet(row.Stage, engine::EnumName(enemy));
  }
  for (const ConfigStageBuildingRecord& row : ConfigManager::StageBuilding->Records()) {
    // Rocks never count as news.
    if (row.Id != BuildingId::Rock) meet(row.Stage, engine::EnumName(row.Id));
  }
  for (const ConfigRogueliteChoiceRecord& perk : ConfigManager::RogueliteChoice->Records()) {
    // Perks that are open from stage 1 on are nothing new.
    if (perk.StageUnlock > 1) meet(perk.StageUnlock, engine::EnumName(perk.Id));
  }
  return news;
}

std::pair<int, std::string> TholmUtils::GetNextNews(int stage) {
  const auto news = GetNewsByStage();
  // Strictly after the given stage: with news in 2 and 5, asking for 2 finds 5. Past the last, the
  // answer is 0 with an empty text.
  const auto next = news.upper_bound(stage);
  if (next == news.end()) return {};
  return *next;
}

TroopId TholmUtils::GetTroopIdFromCard(std::string_view cardId) {
  std::vector<std::string> pieces = ParseStringToList(cardId, '_');
  if (pieces.size() < 2) {
    engine::Log::Error("Card Id not defined!");
    return TroopId::None;
  }
  // The name is tried first, then a number, which is taken as the enum's own value. The piece
  // before the underscore isn't looked at.
  if (std::optional<TroopId> id = engine::ParseEnum<TroopId>(pieces[1])) return *id;
  if (std::optional<int> number = engine::ParseInt(pieces[1])) return static_cast<TroopId>(*number);
  engine::Log::Error("Troop Id not defined!" + engine::EnumName(TroopId::None));
  return TroopId::None;
}

}  // namespace Tarnholm
