/*
 * Gathers the texts and numbers that are shown about buildings. Asked with an id and a row, it
 * answers from the tables and the building's template; asked with a BuildingController, it prefers
 * the present values and falls back to the row. GetStats chooses which values are worth showing,
 * and GetValue supplies them. Where a row is missing, the answer is a plain substitute such as the
 * id, an empty text or 0.
 */
#include "hexgame/UI/BuildingInfo.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingBuffs.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingMilitaryController.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

using BuffUtils = BuildingBuffDescriptionUtils;

namespace {

// Replaces every occurrence. The loop ends because a number never contains the mark in braces. At
// most two decimals are told, so 2.5 stays "2.5".
void Replace(std::string& text, std::string_view mark, double value) {
  const std::string number = Orvo::Format("{0:0.##}", value);
  for (size_t at; (at = text.find(mark)) != text.npos;) text.replace(at, mark.size(), number);
}

std::string Describe(const std::string& id, double productionTime, double value, double maxCap) {
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(id);
  std::string text = row ? row->Description : "";
  Replace(text, "{ProductionTime}", productionTime);
  // Values below zero are told as 0.
  Replace(text, "{Value}", std::max(0.0, value));
  Replace(text, "{MaxCap}", std::max(0.0, maxCap));
  return text;
}

// A castle promises what its next star brings: to the whole town, later only to itself, with the last one a
// battle's end, and then nothing.
std::string GetTextId(const BuildingController& building) {
  const std::string& id = building.ID();
  const int next = building.Star() + 1;
  if (!building.IsCastleBuilding()) return id;
  // No row for the next star means that the castle is fully grown. This comes first, as the later
  // cases speak of a next star.
  if (!ConfigManager::Building->GetByIdAndStar(id, next)) return id + "_Grown";
  // With 5 as the highest star, a castle of star 4 gets "_Last"; at star 5, without a row for 6,
  // it has already left with "_Grown".
  if (next == building.Config()->GetMaxStar()) return id + "_Last";
  const auto& rows = ConfigManager::Building->Records();
  // Others gain if the same team has any row of that star that isn't a main building.
  const bool liftsOthers = std::any_of(rows.begin(), rows.end(), [&](const ConfigBuildingRecord& row) {
    return row.Star == next && row.Team == building.Team() && row.Type != BuildingType::Main;
  });
  return liftsOthers ? id : id + "_Alone";
}

}  // namespace

std::string BuildingInfo::GetName(const std::string& id) {
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(id);
  return row && !row->Name.empty() ? row->Name : id;
}

const char* BuildingInfo::GetKind(const std::string& id) {
  // An id that is both an enemy and a perk counts as an enemy, and one that is neither as a
  // building.
  if (engine::ParseEnum<EnemyId>(id)) return "enemy";
  return engine::ParseEnum<RogueliteChoiceId>(id) ? "perk" : "building";
}

std::string BuildingInfo::GetDescription(const std::string& id, const ConfigBuildingRecord* config) {
  if (config) return Describe(id, config->Cooldown, config->SpawnValue, config->BankMaxStored);
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(id);
  // Without a config the marks stay in the text, as there is nothing to put there.
  return row ? row->Description : "";
}

std::string BuildingInfo::GetDescription(BuildingController& building) {
  const ConfigBuildingRecord* config = building.Config();
  if (!config) return GetDescription(building.ID(), nullptr);
  // Time and gold are those of the standing building, while the cap comes from its row.
  return Describe(GetTextId(building), GetValue(BuildingStats::ProductionTime, building),
                  building.GetGoldPerCycle(), config->BankMaxStored);
}

std::string BuildingInfo::GetWarning(const std::string& id) {
  const auto* barracks = dynamic_cast<const BuildingMilitaryController*>(BuildingController::TemplateOf(id));
  const PlayerDataManager* player = PlayerDataManager::Instance();
  // The cast gives null for templates of another class, so buildings that train nobody leave here.
  // So does a call before the player's data is there.
  if (!barracks || !player || !player->Troops()) return "";
  for (const ConfigTroopUnlockRecord& row : ConfigManager::TroopUnlock->Records()) {
    const bool isTrained =
        GamePlayManager::GetTroopClass(*ConfigManager::Troop, row.Id) == barracks->TroopClass();
    // The first troop of the barracks' class that is far behind decides; later rows aren't looked
    // at.
    if (!isTrained || !player->Troops()->IsFarBehind(row.Id)) continue;
    return Orvo::Format("Your {0}s are only level {1}: upgrade them!", GetName(engine::EnumName(row.Id)),
                        player->Troops()->GetTroopLevel(row.Id));
  }
  return "";
}

std::string BuildingInfo::GetBuffText(const std::string& id, const ConfigBuildingRecord* config) {
  std::string text = BuffUtils::GetTemplate(id);
  // A text without a place for a number is complete, even without a config. One with a place is
  // told only for a value above 0, so nobody reads of a bonus of nothing.
  if (text.find("{0}") == text.npos) return text;
  float value = config ? BuffUtils::GetValue(*config) : 0;
  return value > 0 ? BuffUtils::Format(text, value) : "";
}

std::string BuildingInfo::GetBuffText(const BuildingController& building) {
  std::string text = building.BuildBuffTextDescription();
  // A building that has nothing to tell at present shows the general text, which may still contain
  // its "{0}".
  return text.empty() ? BuffUtils::GetTemplate(building.ID()) : text;
}

std::vector<BuildingStats> BuildingInfo::GetStats(const std::string& id, const ConfigBuildingRecord* config) {
  using enum BuildingStats;
  const BuildingController* building = BuildingController::TemplateOf(id);
  // A template's own list goes before that of its type, and is used even without a config.
  if (building && !building->OwnStats().empty()) return building->OwnStats();
  if (!config) return {HP};
  switch (config->Type) {
    case BuildingType::Main:
      return {HP, TilesExpanded};
    case BuildingType::Economy:
    case BuildingType::Resource:
      return {HP, GoldPerCycle, ProductionTime};
    case BuildingType::Military:
      return {HP, MaxUnit, ProductionTime};
    default:
      return {HP};
  }
}

double BuildingInfo::GetValue(BuildingStats stat, const ConfigBuildingRecord* config) {
  if (!config) return 0;
  switch (stat) {
    case BuildingStats::HP:
      return config->HP;
    case BuildingStats::MaxUnit:
      return config->TroopLimitAdd;
    case BuildingStats::ProductionTime:
      return config->Cooldown;
    case BuildingStats::GoldSaved:
      return config->BankMaxStored;
    case BuildingStats::GoldPerCycle:
      return config->SpawnValue;
    case BuildingStats::TilesExpanded:
      // The row has no such number; it follows from the star and, in battle, from the board.
      return GetOpenedTiles(config->Star);
  }
  return 0;
}

double BuildingInfo::GetValue(BuildingStats stat, BuildingController& building) {
  if (stat == BuildingStats::HP && building.Unit()) return building.Unit()->Stat().MaxHP;
  // Asked before GetStatNow, so that this number agrees with the one in the description.
  if (stat == BuildingStats::GoldPerCycle && building.Config()) return building.GetGoldPerCycle();
  if (const std::optional<double> value = building.GetStatNow(stat)) {
    // Times are rounded to a tenth: 2.37 becomes 23.7, then 24, then 2.4.
    return stat == BuildingStats::ProductionTime ? engine::RoundEven(10 * *value) / 10 : *value;
  }
  // Reached when the building has no present value for the stat; without a config that gives 0.
  return GetValue(stat, building.Config());
}

int BuildingInfo::GetOpenedTiles(int castleStar) {
  // Each star after the first opens one row: star 1 gives 0, star 3 gives 2.
  int rows = std::max(0, castleStar - 1);
  const BuildingManager* buildings = BuildingManager::InBattle();
  const HexGridBehaviour* board = buildings ? buildings->GridBehaviour() : nullptr;
  // Without a board no tiles can be counted, so the number of rows is returned instead.
  if (!board) return rows;
  // Counting starts behind the rows that are open from the beginning: with 4 of them and star 3,
  // the range goes from 4 to 6.
  return board->CountTilesInRowRange(board->BaseBlueZoneRows(), board->BaseBlueZoneRows() + rows);
}

}  // namespace Tarnholm
