/*
 * Gives a computer player the moves of a human one: see the free spots, reach the shop, see the
 * perks on offer and drag a building onto the board. OpenShop comes first in a purchase, because
 * it checks the battle, the board and the camera, which FindSpots and DragFromShop then use
 * unchecked. The shop and perk pointers belong to the UI, so they should be fetched anew for each
 * move rather than kept.
 */
#include "hexgame/Driving/PlayerMoves.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Board/CameraDragVertical.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingPlaces.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/UIRogueliteChoiceItem.h"
#include "hexgame/UI/UIRogueliteChoicePopup.h"

namespace Tarnholm {

// Tries the footprint at each tile of the grid and keeps those where all its cells are free, in
// grid order. It does not rank them; Around is there for the caller to judge by. An empty result
// means there is no room.
std::vector<BuildingSpot> FindSpots(const ConfigBuildingRecord& row) {
  const BuildingManager& buildings = *GamePlayManager::Instance()->BuildingManager();
  const std::vector<HexCoord> offsets = ParseFootprint(row.Footprint);
  const std::vector<HexArea> zones = ParseZones(row.Zone);
  auto isFree = [&](HexCoord cell) {
    const HexTile* tile = buildings.TryGetTile(cell);
    if (!tile || buildings.TryGetBuildingAt(cell)) return false;
    // Without zones in the row, a tile of any area will do.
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
        // Leaves out the building's own cells and those already noted, so a cell that touches two
        // parts of the footprint appears once.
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
  // A drag or touch under way holds the purchase back, so that two drags do not mix.
  return BuildingTouchDrag::IsAnyDragging() || BuildingTouchDrag::IsAnyTouching() ? nullptr : shop;
}

// A missing UI, a missing or hidden popup and a popup without active items all give an empty list.
std::vector<UIRogueliteChoiceItem*> PerksToChoose() {
  auto* ui = Orvo::UI::UIManager::Instance();
  auto* popup = ui ? dynamic_cast<UIRogueliteChoicePopup*>(ui->GetPopup("RogueliteChoice")) : nullptr;
  std::vector<UIRogueliteChoiceItem*> perks;
  if (!popup || !popup->Owner()->IsActiveInHierarchy()) return perks;
  for (UIRogueliteChoiceItem* item : popup->Items()) {
    if (item->Owner()->IsActiveInHierarchy()) perks.push_back(item);
  }
  return perks;
}

void DragFromShop(BuildingShopSlotUI& slot, HexCoord coord) {
  const GamePlayManager& battle = *GamePlayManager::Instance();
  const engine::Vector2 place = battle.BuildingManager()->GridBehaviour()->Layout()->HexToWorld(coord);
  auto* scroll = battle.Camera()->GetComponent<CameraDragVertical>();
  // A tile that lies behind the shop on the screen cannot take the drop, so the camera is moved
  // towards it first, within the bounds of the scroll. The scroll component is then told of the
  // new position.
  if (scroll && BuildingTouchDrag::IsBehindShop(battle.Camera()->WorldToScreen(place))) {
    battle.Camera()->Owner()->SetPosition(scroll->GetBoundedPosition(place.y));
    scroll->SyncToCamera();
  }
  // Worked out only now, because the same tile has another screen point once the camera has moved.
  engine::PointerEvent event{.Position = battle.Camera()->WorldToScreen(place)};
  slot.OnBeginDrag(event);
  slot.OnEndDrag(event);
}

}  // namespace Tarnholm
