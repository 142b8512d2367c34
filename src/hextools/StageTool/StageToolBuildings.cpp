// Buildings on the stage editor's board, and trying the stage with them.

#include <fmt/format.h>

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Text.h"
#include "engine/data/Store.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Rig.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Pointer.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Battle/RunningBattle.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hextools/StageTool/StageToolController.h"

namespace Tarnholm {

using engine::Vector2;
using Orvo::Format;

// Row isn't listed, as it only holds for the tables loaded now: TrySpawnBuilding sets it each
// time.
DESCRIBE(StageToolBuildingMarker) {
  FIELDS(StageId, GateIndex, Locked);
}
DESCRIBE(StageToolTrial) {
  METHODS(Back);
}

namespace {

// Kept outside the component, because the trial destroys itself on the way back, and the editor
// asks for the stage when it starts again.
std::optional<int> triedStage;
const engine::ProcessState forgetStageToolTrial([] { triedStage.reset(); });

// A new stage has no hordes or shop of its own yet: until it has, it is tried with those of the one before
// it.
void BorrowRows(Orvo::ConfigTable& table, const char* name, int stageId) {
  const Orvo::TextAsset* asset = Orvo::TextAsset::FindAsset(name);
  if (!asset) return;
  int lender = 0;
  std::string rows;
  // Goes through the table once and keeps the rows of the nearest earlier stage. For stage 7 with
  // rows of 3, 5, 5 and 9, that of 3 is taken and dropped again at the first 5, both of 5 are kept
  // and 9 is passed over.
  for (std::string_view line : engine::Split(asset->Text, '\n')) {
    // Without a tab find gives npos; the limit then takes the whole line as the first column.
    std::size_t end = std::min(line.find('\t'), line.size());
    int stage = engine::ParseInt(line.substr(0, end)).value_or(0);
    // The stage has rows of its own, so the table stays as it is loaded.
    if (stage == stageId) return;
    // Text that isn't a number, such as a heading, was read as 0 and falls out here, since the
    // least that passes is 1.
    if (stage < std::max(lender, 1) || stage > stageId) continue;
    if (stage > lender) rows.clear();
    lender = stage;
    // Only the stage number is replaced. The rest begins with its tab, so the other columns stay
    // in place.
    rows += fmt::format("\n{}{}", stageId, line.substr(end));
  }
  table.LoadFromString(rows);
}

}  // namespace

BuildingController* StageToolBuildingMarker::Building() const {
  return GetComponent<BuildingController>();
}

// The stage editor's buildings.

namespace {

// Nothing moves in the editor but what is taken in hand, else its landing would never end.
void SetStill(const BuildingController& building, bool isStill) {
  for (auto* rig : building.Owner()->GetComponentsInChildren<engine::RigRenderer>(true))
    rig->SetPaused(isStill);
}

}  // namespace

// Gives a copy, so callers may remove buildings while they go through it, though that changes
// Instances. The order is reversed: the marker enabled last comes first.
std::vector<StageToolBuildingMarker*> StageToolController::ActiveMarkers() const {
  std::vector<StageToolBuildingMarker*> active;
  for (StageToolBuildingMarker* marker : StageToolBuildingMarker::Instances()) {
    if (marker->StageId == _selectedStageId) active.insert(active.begin(), marker);
  }
  return active;
}

// Clears the board of all marked buildings, also those of another stage, and builds the selected
// stage from the loaded table. Edits that haven't been saved into _files are lost by this.
void StageToolController::LoadStageBuildings() {
  ConfigManager::Init();
  // Has to be there before the first unit is created below.
  if (_tdObjectManager && !_tdObjectManager->TdResourceManager()) {
    _tdObjectManager->SetTdResourceManager(_resourceManager);
  }
  // Ends only because RemoveBuilding disables the marker, which takes it out of Instances at once.
  while (!StageToolBuildingMarker::Instances().empty()) {
    RemoveBuilding(StageToolBuildingMarker::Instances().back());
  }
  _unspawnedRows.clear();
  for (const auto& row : _files.StageBuildingRecords().Rows()) {
    if (!row.IsRead || row.Value.Stage != _selectedStageId) continue;
    // A row that can't be shown is remembered by its number. SaveStageBuildings would otherwise
    // take its missing building for a removed one and delete the row.
    if (!TrySpawnBuilding(row.Value, row.Number, false)) _unspawnedRows.insert(row.Number);
  }
}

void StageToolController::SpawnNewBuilding() {
  if (_buildingIdNames.empty()) return;
  const std::string& name = _buildingIdNames[static_cast<std::size_t>(_buildingIdIndex)];
  // The name can be parsed without a check, as RebuildBuildingFilter takes the names from the enum
  // itself. Row 0 marks the building as new, so that saving adds a row for it.
  TrySpawnBuilding({.Stage = _selectedStageId,
                    .Id = *engine::ParseEnum<BuildingId>(name),
                    .Star = std::max(_newStar, 1),
                    .GateIndex = _newGateIndex,
                    .Locked = _newLocked},
                   0, true);
  // Only said if there is no other message, so that the reason for a failed spawn isn't covered by
  // it.
  if (name == "EnemySpawnGate1" && _newGateIndex < 0 && _message.empty()) {
    _message = "This gate needs a Gate Index: 0 for the stage's first horde, 1 for the next.";
  }
}

// Takes the rows that couldn't be shown along: once forgotten here, they are deleted from the
// table at the next saving like those of the removed buildings.
void StageToolController::ClearStageBuildings() {
  for (StageToolBuildingMarker* marker : ActiveMarkers()) RemoveBuilding(marker);
  _unspawnedRows.clear();
}

// Takes the building off the board's books before its object goes, and drops the selection if it
// points here, so that neither keeps a pointer to something deleted.
void StageToolController::RemoveBuilding(StageToolBuildingMarker* marker) {
  BuildingController* building = marker->Building();
  if (_buildingManager) _buildingManager->RemoveBuilding(building);
  if (_selectedMarker == marker) _selectedMarker = nullptr;
  // A unit is removed by its own Delete; an object without one, or without the manager, is
  // destroyed directly.
  if (building && building->Unit() && _tdObjectManager) {
    building->Unit()->Delete();
  } else {
    engine::Destroy(marker->Owner());
  }
  // Takes the marker out of Instances now, whenever the object itself may go. LoadStageBuildings
  // waits for that in its loop.
  marker->SetEnabled(false);
}

// Spawning -------------------------------------------------------------------------------------------------

bool StageToolController::TrySpawnBuilding(const ConfigStageBuildingRecord& record, int row,
                                           bool useCenterFallback) {
  // The limit itself still passes: 1000 is shown, 1001 is refused. The row then counts as one that
  // couldn't be shown and survives saving.
  constexpr int Farthest = 1000;  // where no board reaches
  auto isFar = [](int cell) { return cell < -Farthest || cell > Farthest; };
  if (isFar(record.Q) || isFar(record.R)) {
    Tell(Format("{0} at {1},{2} is too far away to be shown. It stays in the table.", record.Id, record.Q,
                record.R));
    return false;
  }
  BuildingController* building = CreateBuilding(record);
  if (!building) return false;
  if (building->Drag()) building->Drag()->SetFixed(false);  // here everything can be moved
  // The lock is only lifted on the board. The marker below keeps the value from the table, and
  // that one is saved.
  building->SetLocked(false);
  SetStill(*building, true);
  if (useCenterFallback) {
    PlaceNearCenter(*building);
  } else {
    PlaceAt(*building, {record.Q, record.R});
  }

  // The object may already carry a marker, and one that went through RemoveBuilding is disabled:
  // it has to be enabled to be listed again.
  auto* marker = building->Owner()->GetOrAddComponent<StageToolBuildingMarker>();
  marker->SetEnabled(true);
  marker->StageId = record.Stage;
  marker->GateIndex = record.GateIndex;
  marker->Locked = record.Locked;
  marker->Row = row;
  // Only a building added by hand becomes the selected one; loading a stage selects nothing.
  if (useCenterFallback) _selectedMarker = marker;
  return true;
}

BuildingController* StageToolController::CreateBuilding(const ConfigStageBuildingRecord& record) {
  std::string id = engine::EnumName(record.Id);
  if (!_tdObjectManager) return Tell("StageTool: TDObjectManager not assigned."), nullptr;
  // A star of 0 in the table is looked up as 1. SaveStageBuildings writes the 0 back, so that
  // merely loading doesn't change the row.
  const ConfigBuildingRecord* config = ConfigManager::Building->GetByIdAndStar(id, std::max(record.Star, 1));
  if (!config) {
    Tell(Format("StageTool: ConfigBuildingRecord not found for {0} star {1}.", id, record.Star));
    return nullptr;
  }

  TD::Unit* unit = _tdObjectManager->CreateUnit(id);
  if (!unit) return Tell(Format("StageTool: Unit prefab not found for {0}.", id)), nullptr;
  auto* building = dynamic_cast<BuildingController*>(unit->Controller());
  // If the unit has another controller, it is deleted again and null is returned, so no stray
  // object stays on the board.
  if (building) {
    building->Setup(config, config->Team, record.Star);
  } else {
    unit->Delete();
    Tell(Format("StageTool: Unit {0} does not have BuildingController.", id));
  }
  return building;
}

// Where there is no free tile it is shown all the same, but the board doesn't know of it.
void StageToolController::PlaceAt(BuildingController& building, HexCoord coord) {
  if (_buildingManager && _buildingManager->TryPlaceAtCoord(&building, coord, true)) return;
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!layout) return;
  // Setting the coordinate by hand keeps the row's place: SaveStageBuildings passes over buildings
  // without one and would not take up changes to it.
  building.Owner()->SetPosition({layout->HexToWorld(coord), building.Owner()->Position().z});
  building.SetCoord(coord);
}

HexCoord StageToolController::DefaultSpawnCoord() const {
  HexCoord coord;
  if (_gridBehaviour) _gridBehaviour->TryGetCenterCoordOfRowFromBottom(0, coord);
  return coord;
}

// Tries the tiles from the middle of the view outwards until the building manager accepts one.
// Without a camera it starts from the middle of the bottom row.
void StageToolController::PlaceNearCenter(BuildingController& building) {
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!layout) return;
  std::optional<Vector2> view;
  if (_camera) view = _camera->ViewportToWorld({0.5f, 0.5f}).XY();
  HexCoord center = view ? layout->WorldToHex(*view) : DefaultSpawnCoord();

  std::vector<HexCoord> coords;
  for (const HexTile& tile : _gridBehaviour->Grid()->Tiles()) coords.push_back(tile.Coord);
  std::sort(coords.begin(), coords.end(), [&](HexCoord a, HexCoord b) {
    // Tiles at the same distance are ordered by Q and then R, so the same view and board always
    // give the same order.
    return std::tuple(a.DistanceTo(center), a.Q, a.R) < std::tuple(b.DistanceTo(center), b.Q, b.R);
  });
  for (HexCoord coord : coords) {
    if (_buildingManager && _buildingManager->TryPlaceAtCoord(&building, coord, false)) return;
  }

  Vector2 place = view.value_or(layout->HexToWorld(DefaultSpawnCoord()));
  building.Owner()->SetPosition({place, building.Owner()->Position().z});
  // Without a coordinate it is left out when saving, as the message says, until it is dragged onto
  // a tile.
  building.ClearCoord();
  _message = Format("There is no free tile where a {0} may stand. Drag it onto one, or it isn't saved.",
                    building.ID());
}

// Choosing -------------------------------------------------------------------------------------------------

void StageToolController::RebuildBuildingFilter() {
  // The teams of the loaded files come first. The game's own table is only asked if the files name
  // none at all; an id missing from a filled list has no team.
  const StageToolFiles::Teams& teams = _files.BuildingTeams();
  auto teamOf = [&](const std::string& id) -> std::optional<BuildingTeam> {
    if (auto known = teams.find(id); known != teams.end()) return known->second;
    if (!teams.empty()) return {};
    for (const ConfigBuildingRecord& row : ConfigManager::Building->Records()) {
      if (engine::SameIgnoringCase(row.Id, id)) return row.Team;
    }
    return {};
  };

  std::vector<std::string> all, filtered;
  for (const engine::Enumerator& id : engine::TypeOf<BuildingId>().Enumerators) {
    all.emplace_back(id.Name);
    std::optional<BuildingTeam> team = teamOf(all.back());
    // Index 0 shows everything, index 1 stands for the team with the value 0, and so on. A
    // building without a team only fits index 0.
    bool fits = _teamFilterIndex == 0 || (team && static_cast<int>(*team) == _teamFilterIndex - 1);
    if (fits) filtered.push_back(all.back());
  }
  // If no name fits the filter, all are offered. An empty list would give the clamp below an upper
  // limit of -1.
  _buildingIdNames = filtered.empty() ? all : filtered;
  _buildingIdIndex = std::clamp(_buildingIdIndex, 0, static_cast<int>(_buildingIdNames.size()) - 1);
}

void StageToolController::SelectTouchedBuilding() {
  if (!_camera || !_buildingManager || !engine::Input::WasMousePressed() || engine::Pointers::IsOverUI())
    return;
  const HexLayout* layout = _gridBehaviour ? _gridBehaviour->Layout() : nullptr;
  if (!layout) return;
  HexCoord coord = layout->WorldToHex(_camera->ScreenToWorld(engine::Input::MousePosition()).XY());
  for (StageToolBuildingMarker* marker : ActiveMarkers()) {
    const BuildingController* building = marker->Building();
    // Compares with all cells a building covers, so a large one can be taken at any of them.
    if (!building || !building->HasCoord() || !coord.IsIn(building->OccupiedCoords())) continue;
    _selectedMarker = marker;
    // The chosen one may move again, so that its landing can end after a drag.
    SetStill(*building, false);
  }
}

// StageToolTrial -------------------------------------------------------------------------------------------

void StageToolTrial::Begin(int stageId) {
  // All that can fail comes before BeginTrial. If the player or the template is missing, nothing
  // has been changed in the store or the tables.
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (!engine::Expect(player)) return;
  player->Setup();
  auto* trial = engine::Clone(engine::Templates::Find<StageToolTrial>("StageToolTrial"));
  if (!engine::Expect(trial)) return;
  // The object has to outlive the change to the battle's scene, or nobody would notice the end of
  // the battle and lead back.
  engine::World::KeepAcrossScenes(trial->Owner());
  // Has to come before the running battle is forgotten and the stage selected, so that neither
  // reaches the player's own saved game.
  engine::Store::BeginTrial();
  RunningBattle::Forget();  // the player's own would go on in its place
  BorrowRows(*ConfigManager::StageGateSpawn, "ConfigStageGateSpawn", stageId);
  BorrowRows(*ConfigManager::StageGateSpawnLoop, "ConfigStageGateSpawnLoop", stageId);
  BorrowRows(*ConfigManager::StageShopPool, "ConfigStageShopPool", stageId);
  triedStage = stageId;
  player->Profile()->SelectStage(stageId);
  engine::Scenes::Load("scene_gameplay");
}

std::optional<int> StageToolTrial::TakeStage() {
  // Empties it while reading, so a later start of the editor falls back to its initial stage.
  return std::exchange(triedStage, std::nullopt);
}

void StageToolTrial::OnUpdate() {
  // Whichever way the battle is left for the main scene, it leads on to the editor.
  if (engine::Scenes::ActiveName() == "scene_main") Back();
}

void StageToolTrial::Back() {
  // Has to end before Setup, which is to take up the player's own data again and not those of the
  // trial.
  engine::Store::EndTrial();
  if (PlayerDataManager* player = PlayerDataManager::Instance()) {
    player->Setup(true);
    player->Profile()->SelectStage(0);
  }
  engine::Scenes::Load("scene_tool");
  // Kept across scenes, it wouldn't go by itself and would lead away from the main scene at any
  // later visit.
  engine::Destroy(Owner());
}

}  // namespace Tarnholm
