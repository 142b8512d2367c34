/*
 * Plays a battle unattended by fixed rules. Once per action interval it deals with an open perk
 * popup or, if there is none, buys at most one building. Buying goes from the shop's slots to the
 * best spot for a candidate, scored by the cells around it, and ends in a simulated drag onto the
 * board. Buy checks the shop, the board and the camera first; FindBestSpot, GetScore and Drop
 * follow those pointers unchecked, so they must be reached through it.
 */
#include "hexgame/Driving/AutoPlayController.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingPlaces.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/UI/UIRogueliteChoiceItem.h"
#include "hexgame/UI/UIRogueliteChoicePopup.h"

namespace Tarnholm {

// The settings are listed here; _timer and _rogueliteTimer are running state and stay out.
DESCRIBE(AutoPlayController) {
  FIELDS(_actionInterval, _roguelitePickDelay, _buildingTypePriority);
}

// At most one action per frame. The timer restarts at 0, so time beyond the interval is dropped:
// with an interval of 1 and frames of 0.4 it acts at 1.2 and again at 2.4.
void AutoPlayController::OnUpdate() {
  _timer += engine::Time::Delta();
  if (_timer < _actionInterval) return;
  _timer = 0;
  if (!ChoosePerk()) Buy();
}

// True while the popup is open, whether or not a perk was picked, which keeps Buy from running
// meanwhile.
bool AutoPlayController::ChoosePerk() {
  auto* ui = Orvo::UI::UIManager::Instance();
  auto* popup = ui ? dynamic_cast<UIRogueliteChoicePopup*>(ui->GetPopup("RogueliteChoice")) : nullptr;
  if (!popup || !popup->Owner()->IsActiveInHierarchy()) {
    _rogueliteTimer = 0;
    return false;
  }
  // OnUpdate calls this once per interval, so a whole interval is added, not a frame's time. With
  // an interval of 0.5 and a delay of 1.2 the third call, at 1.5, picks.
  _rogueliteTimer += _actionInterval;
  if (_rogueliteTimer < _roguelitePickDelay) return true;
  _rogueliteTimer = 0;
  std::vector<UIRogueliteChoiceItem*> best;
  for (UIRogueliteChoiceItem* item : popup->Items()) {
    if (!item->Owner()->IsActiveInHierarchy()) continue;
    // best holds the items that tie for the highest rarity so far. A rarer one empties it first,
    // and the next line then lets that one in. Chance decides among those left.
    if (!best.empty() && item->GetRarity() > best[0]->GetRarity()) best.clear();
    if (best.empty() || item->GetRarity() == best[0]->GetRarity()) best.push_back(item);
  }
  if (!best.empty()) {
    best[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(best.size())))]->OnBtnClick();
  }
  return true;
}

void AutoPlayController::Buy() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const BuildingShopUI* shop = battle && battle->StageManager() ? battle->StageManager()->Shop() : nullptr;
  if (!shop || !shop->Owner()->IsActiveInHierarchy() || !battle->BuildingManager() || !battle->Camera())
    return;
  if (BuildingTouchDrag::IsAnyDragging() || BuildingTouchDrag::IsAnyTouching()) return;

  BuildingShopSlotUI* chosen = nullptr;
  Spot chosenSpot;
  // end() ranks behind the listed types, and types that are not listed share that last rank. An
  // earlier place in the list beats a better score; scores decide only within one rank, where a
  // tie keeps the earlier slot.
  auto bestPriority = _buildingTypePriority.end();
  for (int i = 0; i < shop->SlotCount(); ++i) {
    const std::optional<BuildingShopItem>& item = shop->GetSlot(i)->Item();
    if (!item || item->Locked || !shop->CanAfford(item->Cost)) continue;
    const ConfigBuildingRecord* row =
        ConfigManager::Building->GetByIdAndStar(engine::EnumName(item->Id), item->Star);
    if (!row) continue;
    auto priority = std::find(_buildingTypePriority.begin(), _buildingTypePriority.end(), row->Type);
    // A worse rank cannot win, so the search over the whole board is spared.
    std::optional<Spot> spot = priority <= bestPriority ? FindBestSpot(*row) : std::nullopt;
    if (!spot || (chosen && priority == bestPriority && spot->Score <= chosenSpot.Score)) continue;
    chosen = shop->GetSlot(i);
    chosenSpot = *spot;
    bestPriority = priority;
  }
  if (chosen) Drop(*chosen, chosenSpot.Coord);
}

std::optional<AutoPlayController::Spot> AutoPlayController::FindBestSpot(
    const ConfigBuildingRecord& row) const {
  const BuildingManager& buildings = *GamePlayManager::Instance()->BuildingManager();
  const std::vector<HexCoord> offsets = ParseFootprint(row.Footprint);
  const std::vector<HexArea> zones = ParseZones(row.Zone);
  // A cell must be on the board, unoccupied and, if the row names zones, in one of them.
  auto isFree = [&](HexCoord cell) {
    const HexTile* tile = buildings.TryGetTile(cell);
    if (!tile || buildings.TryGetBuildingAt(cell)) return false;
    return zones.empty() || std::find(zones.begin(), zones.end(), tile->Area) != zones.end();
  };
  std::optional<Spot> best;
  for (const HexTile& tile : buildings.GridBehaviour()->Grid()->Tiles()) {
    std::vector<HexCoord> footprint;
    for (HexCoord offset : offsets) footprint.push_back(tile.Coord + offset);
    if (!std::all_of(footprint.begin(), footprint.end(), isFree)) continue;
    float score = GetScore(row, footprint);
    // Strictly greater, so the first tile in grid order wins a tie.
    if (!best || score > best->Score) best = {tile.Coord, score};
  }
  return best;
}

float AutoPlayController::GetScore(const ConfigBuildingRecord& row,
                                   const std::vector<HexCoord>& footprint) const {
  const BuildingManager& buildings = *GamePlayManager::Instance()->BuildingManager();
  std::vector<HexCoord> around;
  for (HexCoord cell : footprint) {
    for (HexCoord next : cell.GetNeighbors()) {
      // A cell that touches two footprint cells is taken once: two adjacent cells have 8 around
      // them, not 10.
      if (!next.IsIn(footprint) && !next.IsIn(around)) around.push_back(next);
    }
  }
  float empty = 0, economy = 0, military = 0, workshop = 0, windmill = 0, swordsman = 0, gold = 0;
  for (HexCoord cell : around) {
    const BuildingController* other = buildings.TryGetBuildingAt(cell);
    const HexTile* tile = buildings.TryGetTile(cell);
    // Off the board there is no tile, so such cells do not count as room.
    if (!other && tile && tile->Area == HexArea::Blue) ++empty;
    if (!other || other->Team() != BuildingTeam::Blue || !other->Config()) continue;
    BuildingType type = other->Config()->Type;
    std::optional<BuildingId> id = other->Id();
    economy += type == BuildingType::Economy;
    military += type == BuildingType::Military;
    workshop += type == BuildingType::Workshop;
    windmill += id == BuildingId::WindmillBarn;
    swordsman += id == BuildingId::SwordsmanBarracks;
    gold += id == BuildingId::Castle || id == BuildingId::Farmland || id == BuildingId::Bank ||
            id == BuildingId::Mine;
  }
  switch (engine::ParseEnum<BuildingId>(row.Id).value_or(BuildingId::Castle)) {
    case BuildingId::Castle:
    case BuildingId::Farmland:
    case BuildingId::Bank:
      // With two economy cells around, one of them a WindmillBarn, this gives 0.5 * 2 + 3 * 1 = 4.
      return 0.5f * economy + 3 * windmill;
    case BuildingId::WindmillBarn:
      return 5 * gold + 0.5f * empty;
    case BuildingId::Mine:
      return 5 * empty + 2 * windmill;
    case BuildingId::SwordsmanBarracks:
      return 6 * swordsman;
    case BuildingId::ArcheryBarracks:
    case BuildingId::EngineerGuild:
      return 5 * workshop;
    case BuildingId::KnightBarracks:
      return 5 * economy;
    case BuildingId::WizardUniversity:
      return 5 * empty;
    case BuildingId::Blacksmith:
    case BuildingId::Armory:
    case BuildingId::Stables:
      return 5 * military;
    default:
      return 0;
  }
}

void AutoPlayController::Drop(BuildingShopSlotUI& slot, HexCoord coord) const {
  const GamePlayManager& battle = *GamePlayManager::Instance();
  const HexLayout* layout = battle.BuildingManager()->GridBehaviour()->Layout();
  engine::PointerEvent event{.Position = battle.Camera()->WorldToScreen(layout->HexToWorld(coord))};
  // Both events carry the same screen point, so the drag begins and ends over the target tile.
  slot.OnBeginDrag(event);
  slot.OnEndDrag(event);
}

}  // namespace Tarnholm
