/*
 * Keeps the record of which building stands on which tiles, and answers questions about the board
 * from it. _buildings and _occupied hold the same facts in two forms, and PlaceAtCoord and
 * TakeFromBoard change them together. Each such change goes through NoteChange, which raises the
 * board version and so makes results counted earlier stale. A drag lifts the building with
 * TryBeginDrag, shows its target with UpdateDragHighlight, and ends in TryDrop or RestoreToOrigin;
 * in between the building is on no tile and in no count.
 */
#include "hexgame/Building/BuildingManager.h"

#include <algorithm>
#include <limits>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

using engine::Vector2;
using engine::Vector3;

DESCRIBE(BuildingManager) {
  FIELDS(_gridBehaviour, _gridRenderer, _returnTweenDuration, _returnTweenEase);
  PARTS(_highlights);
}

BuildingManager* BuildingManager::InBattle() {
  GamePlayManager* battle = GamePlayManager::Instance();
  return battle ? battle->BuildingManager() : nullptr;
}

// Takes exactly two whole numbers, split by an underscore or else by a comma: "1_0" and "1,0" both
// give {1, 0}, while "1" gives none.
static std::optional<HexCoord> ParseOffset(std::string_view text) {
  std::vector<std::string_view> parts = engine::Split(text, '_');
  if (parts.size() != 2) parts = engine::Split(text, ',');
  if (parts.size() != 2) return {};
  std::optional<int> q = engine::ParseInt(parts[0]), r = engine::ParseInt(parts[1]);
  return q && r ? std::optional(HexCoord{*q, *r}) : std::nullopt;
}

std::vector<HexCoord> ParseFootprint(std::string text) {
  std::replace(text.begin(), text.end(), '|', ';');
  std::vector<HexCoord> offsets;
  // Keeps each offset once, so that no cell of a building is counted or marked twice.
  auto add = [&](HexCoord offset) {
    if (!offset.IsIn(offsets)) offsets.push_back(offset);
  };
  for (std::string_view part : engine::Split(text, ';')) {
    if (std::optional<HexCoord> offset = ParseOffset(part)) add(*offset);
  }
  // Comes last, so the building's own cell is there even if the text names no offset; "1_0|1_0"
  // gives {1, 0} and {0, 0}.
  add({0, 0});
  return offsets;
}

std::vector<HexArea> ParseZones(std::string text) {
  std::replace(text.begin(), text.end(), ',', ';');
  std::vector<HexArea> zones;
  for (std::string_view part : engine::Split(text, ';')) {
    if (auto zone = engine::ParseEnum<HexArea>(engine::Trim(part))) zones.push_back(*zone);
  }
  return zones;
}

void BuildingManager::OnEnable() {
  ListenToGold();
  if (_gridBehaviour) _gridBehaviour->OnGridUpdated.Add(this, &BuildingManager::HandleGridUpdated);
}

// Listens again, since the battle may not have existed yet in OnEnable.
void BuildingManager::OnStart() {
  ListenToGold();
  RefreshUpgradeIndicators();
}

void BuildingManager::OnDisable() {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (battle) battle->OnGoldChanged.Remove(this, &BuildingManager::RefreshUpgradeIndicators);
  if (_gridBehaviour) _gridBehaviour->OnGridUpdated.Remove(this, &BuildingManager::HandleGridUpdated);
}

void BuildingManager::OnLateUpdate() {
  // The flag is cleared before the update, so many requests in one frame cost one update, and a
  // request made during it is kept for the next frame.
  if (std::exchange(_indicatorsAreStale, false)) UpdateUpgradeIndicators();
}

void BuildingManager::ListenToGold() {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle) return;
  // Removing first keeps it at one subscription, however often this is called.
  battle->OnGoldChanged.Remove(this, &BuildingManager::RefreshUpgradeIndicators);
  battle->OnGoldChanged.Add(this, &BuildingManager::RefreshUpgradeIndicators);
}

void BuildingManager::HandleGridUpdated() {
  _highlights.Forget();
  NoteChange();
}

// Every change of the board has to end here: RefreshSurroundings compares this version to decide
// whether its lists still hold.
void BuildingManager::NoteChange() {
  ++_boardVersion;
  RefreshUpgradeIndicators();
}

// Queries --------------------------------------------------------------------------------------------------

HexGridSpriteRenderer* BuildingManager::GridRenderer() {
  if (_gridBehaviour && !(_gridRenderer && _gridRenderer->IsActiveAndEnabled())) {  // each land has its own
    _gridRenderer = _gridBehaviour->Owner()->GetComponentInChildren<HexGridSpriteRenderer>();
  }
  return _gridRenderer;
}

HexTile* BuildingManager::TryGetTile(HexCoord coord) const {
  HexGrid* grid = _gridBehaviour ? _gridBehaviour->Grid() : nullptr;
  return grid ? grid->TryGetTile(coord) : nullptr;
}

// Fills the lists anew only if the board has changed since they were made. A neighbouring building
// is entered once for each of the cells it covers there; a cell without a building counts as free
// only in the area of the building's own team.
void BuildingManager::RefreshSurroundings(const BuildingController& building, Surroundings& around) const {
  if (around.BoardVersion == _boardVersion) return;
  around = {.BoardVersion = _boardVersion};
  std::vector<HexCoord> cells;
  building.GetNeighborCoords(cells);
  for (HexCoord cell : cells) {
    const HexTile* tile = TryGetTile(cell);
    if (BuildingController* other = TryGetBuildingAt(cell)) {
      around.Buildings.push_back(other);
    } else if (tile && tile->Area == building.GetTeamArea()) {
      around.FreeTiles.push_back(cell);
    }
  }
}

// The mean of its tile centers: two tiles at x 0 and 1 give 0.5. A building that is off the board
// has no cells, so its own position is used and nothing is divided by zero.
bool BuildingManager::TryGetBuildingWorldCenter(const BuildingController* building, Vector2& center) const {
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!building || !layout) return false;
  const std::vector<HexCoord>& cells = building->OccupiedCoords();
  center = cells.empty() ? building->Owner()->Position().XY() : Vector2();
  for (HexCoord cell : cells) center += layout->HexToWorld(cell) / static_cast<float>(cells.size());
  return true;
}

// Sums over the military buildings of both teams alike; a negative entry counts as zero, so 3, -1
// and 2 give 5.
int BuildingManager::GetTotalTroopLimit() const {
  int limit = 0;
  for (const BuildingController* building : _buildings) {
    const ConfigBuildingRecord* row = building->Config();
    if (row && row->Type == BuildingType::Military) limit += std::max(0, row->TroopLimitAdd);
  }
  return limit;
}

int BuildingManager::CountBuildingsById(BuildingId id, BuildingTeam team) const {
  return static_cast<int>(std::count_if(
      _buildings.begin(), _buildings.end(),
      [&](const BuildingController* building) { return building->Team() == team && building->Id() == id; }));
}

// Starts from all blue tiles and takes one off for each that is built on: 10 tiles and a building
// on 3 of them leave 7. Parts of buildings outside the blue area don't count.
int BuildingManager::CountFreeLand() const {
  int free = _gridBehaviour->CountTilesInArea(HexArea::Blue);
  for (const BuildingController* building : _buildings) {
    for (HexCoord cell : building->OccupiedCoords()) {
      const HexTile* tile = TryGetTile(cell);
      if (tile && tile->Area == HexArea::Blue) --free;
    }
  }
  return free;
}

BuildingController* BuildingManager::GetCastle(BuildingTeam team) const {
  BuildingController* best = nullptr;
  for (BuildingController* building : _buildings) {
    if (building->Team() != team || !building->IsCastleBuilding()) continue;
    // Among equal stars the one placed first stays.
    if (!best || building->Star() > best->Star()) best = building;
  }
  // One that is carried is still there.
  BuildingController* held = BuildingTouchDrag::CurrentDraggingBuilding();
  return !best && held && held->Team() == team && held->IsCastleBuilding() ? held : best;
}

int BuildingManager::GetCastleStar(BuildingTeam team) const {
  const BuildingController* castle = GetCastle(team);
  return castle ? castle->Star() : 0;
}

// Placing --------------------------------------------------------------------------------------------------

BuildingController* BuildingManager::CreateBuilding(BuildingId id, int star) {
  std::string name = engine::EnumName(id);
  const ConfigBuildingRecord* row = ConfigManager::Building->GetByIdAndStar(name, star);
  TD::TDObjectManager* units = TD::TDObjectManager::Instance();
  // The table is asked first, so no unit is taken from the pool for a building that has no row.
  TD::Unit* unit = row && units ? units->CreateUnit(name) : nullptr;
  auto* building = unit ? dynamic_cast<BuildingController*>(unit->Controller()) : nullptr;
  if (building) {
    building->Setup(row, row->Team, star);
  } else if (unit) {
    engine::Log::Error("Unit " + name + " does not have BuildingController.");
    // A unit of the wrong kind goes back to the pool, and the caller gets none.
    units->ReturnUnit(unit);
  }
  return building;
}

// Each cell needs a tile with no building on it. ignoreRules only lifts the zone check; with the
// rules on, a building without allowed zones fits nowhere.
bool BuildingManager::CanPlaceFootprint(const BuildingController& building,
                                        const std::vector<HexCoord>& footprint, bool ignoreRules) const {
  return std::all_of(footprint.begin(), footprint.end(), [&](HexCoord cell) {
    const HexTile* tile = TryGetTile(cell);
    if (!tile || TryGetBuildingAt(cell)) return false;
    return ignoreRules || (!building.AllowedZones().empty() && building.CanPlaceOn(tile->Area));
  });
}

bool BuildingManager::TryPlaceAtCoord(BuildingController* building, HexCoord coord, bool ignoreRules) {
  if (!building) return false;
  std::vector<HexCoord> footprint;
  building->GetFootprintCoords(coord, footprint);
  if (!CanPlaceFootprint(*building, footprint, ignoreRules)) return false;
  PlaceAtCoord(*building, coord);
  return true;
}

// Checks nothing itself; callers have to know that the cells are free. A building that is moved
// goes to the end of _buildings, which changes the order of placing.
void BuildingManager::PlaceAtCoord(BuildingController& building, HexCoord coord) {
  // Frees the old cells while the building still knows them, and keeps it from being listed or
  // subscribed twice.
  TakeFromBoard(building);
  if (const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr) {
    building.Owner()->SetPosition({layout->HexToWorld(coord), building.Owner()->Position().z});
  }
  // Has to come before the loop, which marks the cells of the new place.
  building.SetCoord(coord);
  for (HexCoord cell : building.OccupiedCoords()) _occupied.Set(cell, &building);
  _buildings.push_back(&building);
  building.OnStarChanged.Add(this, &BuildingManager::NoteChange);
  NoteChange();
  TD::Unit* unit = building.Unit();
  // Only now does the unit start, when the board already knows its building.
  if (unit && !unit->IsRunning()) unit->Play();
}

void BuildingManager::TakeFromBoard(BuildingController& building) {
  auto found = std::find(_buildings.begin(), _buildings.end(), &building);
  // Does nothing for a building that isn't on the board, so it can be called for new ones too.
  if (found == _buildings.end()) return;
  _buildings.erase(found);
  for (HexCoord cell : building.OccupiedCoords()) {
    // Clears only cells that still point to this building, never those of another.
    if (TryGetBuildingAt(cell) == &building) _occupied.Set(cell, nullptr);
  }
  building.OnStarChanged.Remove(this, &BuildingManager::NoteChange);
  // Has to follow the loop, which needs the occupied cells.
  building.ClearCoord();
  NoteChange();
}

void BuildingManager::RemoveBuilding(BuildingController* building) {
  if (building) TakeFromBoard(*building);
}

// On success the building is off the board and its tiles are free, so the caller must end the drag
// with TryDrop or RestoreToOrigin. One under construction can't be lifted.
bool BuildingManager::TryBeginDrag(BuildingController* building, std::optional<HexCoord>& origin) {
  origin.reset();
  if (!building || building->IsUnderConstruction()) return false;
  if (building->HasCoord()) origin = building->Coord();
  TakeFromBoard(*building);
  return true;
}

bool BuildingManager::CanDrop(const BuildingController& building, HexCoord anchor) const {
  std::vector<HexCoord> footprint;
  building.GetFootprintCoords(anchor, footprint);
  // Cells that only it stands on are free for it.
  if (std::all_of(footprint.begin(), footprint.end(),
                  [&](HexCoord cell) { return TryGetBuildingAt(cell) == &building; })) {
    return true;
  }
  // While a single place is set, any other anchor is refused, even if the building would fit
  // there.
  const bool isWanted = !_onlyPlace || anchor == *_onlyPlace;
  return isWanted && TryGetTile(anchor) && CanPlaceFootprint(building, footprint, false);
}

// Tries each cell of the footprint under the finger and takes the fitting anchor whose center is
// nearest. With cells {0, 0} and {1, 0} and the finger on {3, 2}, the anchors are {3, 2} and {2,
// 2}. If none fits, the finger's own position comes back and TryDrop refuses it.
Vector2 BuildingManager::FindPlaceUnder(const BuildingController& building, Vector2 finger) const {
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!layout || CanDrop(building, layout->WorldToHex(finger))) return finger;
  std::vector<HexCoord> cells;
  building.GetFootprintCoords({}, cells);
  Vector2 place = finger;
  float least = std::numeric_limits<float>::max();
  for (HexCoord cell : cells) {
    const HexCoord touched = layout->WorldToHex(finger), anchor = touched - cell;
    const Vector2 center = layout->HexToWorld(anchor);
    const float distance = (center - finger).Length();
    if (distance >= least || !CanDrop(building, anchor)) continue;
    // Shifts the finger by whole tiles, so its offset within the tile is kept and the result falls
    // on the chosen anchor.
    place = finger + center - layout->HexToWorld(touched);
    least = distance;
  }
  return place;
}

DropResult BuildingManager::TryDrop(BuildingController* building, Vector2 worldPosition) {
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!building || !layout) return DropResult::Invalid;
  HexCoord anchor = layout->WorldToHex(worldPosition);
  // A refused building is left as it was; bringing it back is up to the caller.
  if (!CanDrop(*building, anchor)) return DropResult::Invalid;
  PlaceAtCoord(*building, anchor);
  return DropResult::Placed;
}

void BuildingManager::RestoreToOrigin(BuildingController* building, std::optional<HexCoord> origin,
                                      Vector3 originPosition) {
  if (!building) return;
  if (origin) {
    // Placed without a check, counting on the tiles that TryBeginDrag freed still being free.
    PlaceAtCoord(*building, *origin);
  } else if (_returnTweenDuration <= 0.01f) {
    building->Owner()->SetPosition(originPosition);
  } else {
    // Without a tile of origin it only glides back to where it was picked up; a duration of 0.01
    // or less sets it there at once.
    MoveTo(building->Owner(), originPosition, _returnTweenDuration).SetEase(_returnTweenEase);
  }
}

// Highlights -----------------------------------------------------------------------------------------------

void BuildingManager::UpdateDragHighlight(BuildingController* building, Vector2 worldPosition) {
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  HexGridSpriteRenderer* tiles = GridRenderer();
  if (!building || !layout || !tiles) return ClearDragHighlight();
  HexCoord anchor = layout->WorldToHex(worldPosition);
  // With the finger off the board nothing stays marked.
  if (!TryGetTile(anchor)) return ClearDragHighlight();

  std::vector<HexCoord> footprint;
  building->GetFootprintCoords(anchor, footprint);
  if (const engine::Sprite* sprite = building->AdjacentHighlightSprite()) {
    _highlights.ShowAdjacent(*tiles, FindAdjacentCells(footprint), sprite);
  }

  const bool canDrop = CanDrop(*building, anchor);
  if (canDrop) {
    _dropPreview.Show(*this, *building, footprint);
  } else {
    _dropPreview.Clear();
  }
  // Has to be last, because the footprint is moved away here and the steps above still read it.
  _highlights.ShowFootprint(*tiles, std::move(footprint), canDrop);
}

void BuildingManager::ClearDragHighlight() {
  // Comes before the check for tiles, so the preview goes even if there is no renderer.
  _dropPreview.Clear();
  HexGridSpriteRenderer* tiles = GridRenderer();
  if (!tiles) return;
  _highlights.ShowAdjacent(*tiles, {}, nullptr);
  _highlights.ShowFootprint(*tiles, {}, false);
}

// Lists each tile around the footprint once, without the footprint itself. On open board one cell
// has 6 such neighbors, and two cells side by side have 8, since they share 2.
std::vector<HexCoord> BuildingManager::FindAdjacentCells(const std::vector<HexCoord>& footprint) const {
  std::vector<HexCoord> cells;
  for (HexCoord cell : footprint) {
    for (HexCoord near : cell.GetNeighbors()) {
      if (TryGetTile(near) && !near.IsIn(footprint) && !near.IsIn(cells)) cells.push_back(near);
    }
  }
  return cells;
}

// Beside whom a dragged workshop would do good.
void BuildingManager::UpdateWorkshopFade(const BuildingController* dragged) {
  HexGridSpriteRenderer* tiles = GridRenderer();
  if (!tiles) return;
  std::vector<HexCoord> fade, near, footprint;
  if (dragged && dragged->Config() && dragged->Config()->Type == BuildingType::Workshop) {
    for (const BuildingController* building : _buildings) {
      if (!dragged->HelpsNextDoor(*building)) continue;
      building->GetNeighborCoords(near);
      for (HexCoord cell : near) {
        dragged->GetFootprintCoords(cell, footprint);
        // A cell is offered only if the whole footprint fits with its anchor there; one that
        // borders several helped buildings is added once.
        if (!cell.IsIn(fade) && CanPlaceFootprint(*dragged, footprint, false)) fade.push_back(cell);
      }
    }
  }
  // Also runs with an empty list, which takes the fade away when no workshop is dragged.
  _highlights.ShowFade(*tiles, std::move(fade));
}

}  // namespace Tarnholm
