/*
 * Reads the running battle and works its shop for an automatic player. One half finds what can be
 * done: places where a building fits, perks on offer, and a drag from the shop onto a cell. The
 * other half puts numbers on it: what a building gives for its price among its neighbours, what a
 * perk adds, how pressing the danger is. The cells that FindSpots collects around a place are what
 * JudgeBuilding takes to weigh it. OpenShop is the check to make first, since the functions that
 * look at the board or drag onto it dereference the battle without asking.
 */
#include "hextools/Players/PlayerMoves.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Camera.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/CameraDragVertical.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingBuffs.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/UIPerks.h"
#include "hexgame/Units/BoardUnitController.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

using enum BuildingId;
using enum RogueliteChoiceId;

namespace {

const BuildingManager& Buildings() {
  return *BuildingManager::InBattle();
}

// The first row says how much, the second how often: a helper with a SpawnValue of 6 beside a
// building with a Cooldown of 3 counts as 2 gold a second. Pass the same row twice for a
// building's own income.
float GoldPerSecond(const ConfigBuildingRecord& row, const ConfigBuildingRecord& paidWith) {
  return static_cast<float>(row.SpawnValue) / paidWith.Cooldown;
}

std::vector<BuildingHelp> HelpFor(const ConfigBuildingRecord& helper, const ConfigBuildingRecord& helped) {
  return BuildingTies::Of(helper).HelpFor(engine::ParseEnum<BuildingId>(helped.Id));
}

// What help is worth to whom it is given.
struct Gain {
  float Gold = 0;  // a second
  float Army = 0;  // as the price of more barracks
};

// `isMet`: it touches the other with another cell, too, which counts only for some.
Gain JudgeHelp(const ConfigBuildingRecord& helper, const ConfigBuildingRecord& helped, bool isMet) {
  Gain gain;
  const auto cost = static_cast<float>(helped.Cost);
  for (BuildingHelp help : HelpFor(helper, helped)) {
    if (help == BuildingHelp::Gold) gain.Gold += GoldPerSecond(helper, helped);
    // BonusPercent is used as a factor as it stands: 0.2 beside barracks for 50 gold adds 10.
    // GetValue below is divided by 100 first.
    if (help == BuildingHelp::Speed) gain.Army += helped.BonusPercent * cost;
    // Gold and speed add up with each touching cell, equipment counts once for a pair of
    // buildings.
    if (help == BuildingHelp::Equipment && !isMet) {
      gain.Army += BuildingBuffDescriptionUtils::GetValue(helper) / 100 * cost;
    }
  }
  return gain;
}

// What barracks next to a workshop gain when it gets better.
float GetArmyAround(BuildingController& workshop) {
  float army = 0;
  for (const BuildingController* trained : workshop.Around().Buildings) {
    if (trained->Config()) army += JudgeHelp(*workshop.Config(), *trained->Config(), false).Army;
  }
  return army;
}

// How much of the army comes from those barracks, by their price. Without any: all.
float GetShareOfArmy(BuildingId barracks) {
  // Starting above zero keeps the division defined when no barracks stand. Beside real prices it
  // hardly matters: 50 of 100 gold gives 50.01 / 100.04, about a half.
  float share = 0.01f, all = 0.04f;
  for (const BuildingController* building : Buildings().Buildings()) {
    if (!building->Config() || building->Config()->Type != BuildingType::Military) continue;
    auto cost = static_cast<float>(building->Config()->Cost);
    all += cost;
    if (building->Id() == barracks) share += cost;
  }
  return share / all;
}

}  // namespace

// Tries each tile of the board as the anchor of the footprint and keeps those where all its cells
// pass isFree. The result is empty if the building fits nowhere.
std::vector<BuildingSpot> FindSpots(const ConfigBuildingRecord& row) {
  const BuildingManager& buildings = *BuildingManager::InBattle();
  const std::vector<HexCoord> offsets = ParseFootprint(row.Footprint);
  const std::vector<HexArea> zones = ParseZones(row.Zone);
  auto isFree = [&](HexCoord cell) {
    const HexTile* tile = buildings.TryGetTile(cell);
    if (!tile || buildings.TryGetBuildingAt(cell)) return false;
    // A row without zones may stand in any area; otherwise each cell of the footprint has to lie
    // in one of them.
    return zones.empty() || std::find(zones.begin(), zones.end(), tile->Area) != zones.end();
  };

  std::vector<BuildingSpot> spots;
  std::vector<HexCoord> footprint;
  for (const HexTile& tile : buildings.GridBehaviour()->Grid()->Tiles()) {
    footprint.clear();
    for (HexCoord offset : offsets) footprint.push_back(tile.Coord + offset);
    if (!std::all_of(footprint.begin(), footprint.end(), isFree)) continue;
    BuildingSpot spot{tile.Coord, {}};
    for (HexCoord cell : footprint) {
      for (HexCoord next : cell.GetNeighbors()) {
        // Leaving out the footprint and cells already listed makes each neighbour appear once, so
        // JudgeBuilding doesn't count a free tile twice. One cell has 6 around it, two adjacent
        // ones 8.
        if (!next.IsIn(footprint) && !next.IsIn(spot.Around)) spot.Around.push_back(next);
      }
    }
    spots.push_back(std::move(spot));
  }
  return spots;
}

BuildingShopUI* OpenShop() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  BuildingShopUI* shop = battle && battle->StageManager() ? battle->StageManager()->Shop() : nullptr;
  if (!shop || !shop->Owner()->IsActiveInHierarchy() || !battle->BuildingManager() || !battle->Camera())
    return nullptr;
  // A drag begun now would get in the way of one already under way, so there is no shop to use
  // until it ends.
  return BuildingTouchDrag::IsAnyDragging() || BuildingTouchDrag::IsAnyTouching() ? nullptr : shop;
}

std::vector<UIRogueliteChoiceItem*> PerksToChoose() {
  auto* ui = Orvo::UI::UIManager::Instance();
  // The cast gives null for a missing popup as well as for one of another type; both mean that
  // there is nothing to choose.
  auto* popup = ui ? dynamic_cast<UIRogueliteChoicePopup*>(ui->GetPopup("RogueliteChoice")) : nullptr;
  std::vector<UIRogueliteChoiceItem*> perks;
  if (!popup || !popup->Owner()->IsActiveInHierarchy()) return perks;
  for (UIRogueliteChoiceItem* item : popup->Items()) {
    if (item->Owner()->IsActiveInHierarchy()) perks.push_back(item);
  }
  return perks;
}

// Does the whole drag in one call, from the slot to the middle of the cell. It doesn't report
// whether the building was accepted, so a caller who must know has to look at the board.
void DragFromShop(BuildingShopSlotUI& slot, HexCoord coord) {
  const GamePlayManager& battle = *GamePlayManager::Instance();
  const engine::Vector2 place = battle.BuildingManager()->GridBehaviour()->Layout()->HexToWorld(coord);
  auto* scroll = battle.Camera()->GetComponent<CameraDragVertical>();
  // A cell hidden by the shop can't be dropped on, so the camera moves to it first. The scroll
  // component is then told of the new position, which was set past it.
  if (scroll && BuildingTouchDrag::IsBehindShop(battle.Camera()->WorldToScreen(place))) {
    battle.Camera()->Owner()->SetPosition(scroll->GetBoundedPosition(place.y));
    scroll->SyncToCamera();
  }
  // Worked out anew, because the camera may just have moved and the same cell is now elsewhere on
  // the screen.
  engine::PointerEvent event{.Position = battle.Camera()->WorldToScreen(place)};
  slot.OnBeginDrag(event);
  slot.OnEndDrag(event);
}

bool ServesWar(const ConfigBuildingRecord& row) {
  return row.Type == BuildingType::Military || row.Type == BuildingType::Workshop ||
         row.Type == BuildingType::Tower;
}

// Adds up gold a second and army in units of price, then divides the one that matters for this
// kind by the cost. Barracks alone come to cost / cost = 1, a tower to 0.8.
float JudgeBuilding(const ConfigBuildingRecord& row, const std::vector<HexCoord>& around) {
  const auto cost = static_cast<float>(std::max(row.Cost, 1));
  const BuildingHelp land = BuildingTies::Of(row).FreeTiles;
  Gain gain;
  // Buildings that live on free tiles get nothing here; what their tiles bring is added after the
  // loop.
  if (row.Type == BuildingType::Economy && row.Cooldown > 0 && land == BuildingHelp::None)
    gain.Gold = GoldPerSecond(row, row);
  if (row.Type == BuildingType::Military) gain.Army = cost;
  if (row.Type == BuildingType::Tower) gain.Army = 0.8f * cost;

  float empty = 0;
  std::vector<const BuildingController*> met;
  for (HexCoord cell : around) {
    BuildingController* other = Buildings().TryGetBuildingAt(cell);
    if (!other) {
      const HexTile* tile = Buildings().TryGetTile(cell);
      // Adds 1 for a free blue tile and 0 for one of another area or a cell off the board.
      empty += tile && tile->Area == HexArea::Blue;
      continue;
    }
    if (!other->Config()) continue;
    const ConfigBuildingRecord& its = *other->Config();
    // A large neighbour turns up once for each of its cells in the list. Later visits still add
    // help that counts by the cell, but not what counts once for the building.
    const bool isMet = std::find(met.begin(), met.end(), other) != met.end();
    if (!isMet) met.push_back(other);
    // Help goes both ways: what the new building gives its neighbour and what it gets from it.
    for (const Gain& help : {JudgeHelp(row, its, isMet), JudgeHelp(its, row, isMet)}) {
      gain.Gold += help.Gold;
      gain.Army += help.Army;
    }
    // The neighbour earns from free tiles and would lose one here, so its income from one tile is
    // taken off.
    if (other->Ties().FreeTiles == BuildingHelp::Gold) gain.Gold -= GoldPerSecond(its, its);
    const std::vector<BuildingHelp> help = HelpFor(row, its);
    const bool improves = std::find(help.begin(), help.end(), BuildingHelp::Efficiency) != help.end();
    // Making a workshop better is worth a part of what it already gives the barracks around it,
    // once for each workshop.
    if (improves && !isMet) gain.Army += row.BonusPercent * GetArmyAround(*other);
  }

  if (land == BuildingHelp::Gold) gain.Gold += 0.7f * empty * GoldPerSecond(row, row);
  if (land == BuildingHelp::Speed) gain.Army += 0.7f * empty * row.BonusPercent * cost;
  // The factor 20 puts gold on the scale of the army: 5 gold a second for a price of 100 gives 20
  // * 5 / 100 = 1, as much as barracks.
  return (ServesWar(row) ? gain.Army : 20 * gain.Gold) / cost;
}

float JudgePerk(RogueliteChoiceId id, float seconds) {
  const float gain = BuffManager::InBattle()->GainFrom(id);
  auto isOf = [id](RogueliteChoiceId rare) {  // its epic and legendary ones follow it
    // Relies on the three grades following each other in the enum: a rare one numbered 10 covers
    // 10, 11 and 12. Another value put between them would be weighed wrongly.
    return id >= rare && static_cast<int>(id) < static_cast<int>(rare) + 3;
  };
  if (isOf(TroopHpRare) || isOf(TroopAtkRare)) return gain;
  if (isOf(BuildingSpawnSpeedRare)) return 2.5f * gain;
  if (isOf(BuildingHpRare)) return 0.2f * gain;
  // Perks for one kind of troop count by its share of the money in barracks: with half of it in
  // swordsmen, half the gain.
  if (isOf(SwordsmanHpRare) || isOf(SwordsmanAtkRare)) return gain * GetShareOfArmy(SwordsmanBarracks);
  if (isOf(ArcherHpRare) || isOf(ArcherAtkRare)) return gain * GetShareOfArmy(ArcheryBarracks);
  if (isOf(KnightHpRare) || isOf(KnightAtkRare)) return gain * GetShareOfArmy(KnightBarracks);
  if (isOf(SwordsmanBarracksSpawnSpeedRare)) return 1.5f * gain * GetShareOfArmy(SwordsmanBarracks);
  if (isOf(ArcheryBarracksSpawnSpeedRare)) return 1.5f * gain * GetShareOfArmy(ArcheryBarracks);
  if (isOf(KnightBarracksSpawnSpeedRare)) return 1.5f * gain * GetShareOfArmy(KnightBarracks);
  if (isOf(PlayerTokenPer20sRare)) return seconds < 100 ? gain / 60 : 0;
  if (isOf(PlayerExpPerUpgradeRare)) return gain / 600;
  // Whatever no line above has caught ends here, also an id newly added to the enum.
  return gain / (id == PlayerTokenPerUpgradeLegendary ? 360 : 250);
}

float JudgeDanger(float seconds) {
  float border = 0;  // whoever is that close counts twice
  bool isFirst = true;
  for (const HexTile& tile : Buildings().GridBehaviour()->Grid()->Tiles()) {
    if (tile.Area != HexArea::Blue) continue;
    float y = Buildings().GridBehaviour()->Layout()->HexToWorld(tile.Coord).y;
    // The first blue tile sets the border even below zero; compared with the initial 0, a negative
    // y would be lost.
    border = std::exchange(isFirst, false) ? y : std::max(border, y);
  }
  border += 4.5f;

  // Starting both at 20 avoids a division by zero and makes an empty field even: the danger at the
  // start is then 0.4 + 0 + 1 = 1.4.
  float horde = 20, guard = 20;
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Red")) {
    if (!unit->IsAlive() || !dynamic_cast<const EnemyController*>(unit->Controller())) continue;
    horde += static_cast<float>(unit->GetRemainHp()) * (unit->Owner()->Position().y < border ? 2 : 1);
  }
  for (const TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam("Blue")) {
    if (unit->IsAlive() && dynamic_cast<const TroopController*>(unit->Controller())) {
      guard += static_cast<float>(unit->GetRemainHp());
    }
  }
  // After 100 seconds with a horde of 100 against a guard of 50 it is 0.4 + 1 + 2 = 3.4; a horde
  // of 200 would stop at the limit of 4.
  return std::min(4.0f, 0.4f + seconds / 100 + horde / guard);
}

}  // namespace Tarnholm
