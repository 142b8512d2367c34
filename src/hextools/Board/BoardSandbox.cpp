/*
 * Lays out a stage's board with the buildings its tables name, and lets new ones be dragged onto
 * it from a list of offers. The tables are loaded first, since both the offers and the stage are
 * read from them. A drag makes a fresh building, moves it through that building's own drag handler
 * and leaves its fate to a callback, so the same offer can be used again. Showing another stage
 * clears the old buildings before the grid is set up anew.
 */
#include "hextools/Board/BoardSandbox.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

DESCRIBE(BoardSandboxOffer) {
  FIELDS(_icon);
}
DESCRIBE(BoardSandbox) {
  FIELDS(_buildings, _offers, _caption, _gizmos, _stage);
  METHODS(Show, Next, Previous, Pay);
}

void BoardSandboxOffer::Setup(BuildingId id) {
  _id = id;
  Owner()->SetName(engine::EnumName(id));
  ShowBuildingOrFace(_icon, Owner()->Name());
}

void BoardSandboxOffer::OnBeginDrag(const engine::PointerEvent& event) {
  // The offer holds the building only until the drop is decided; a null here also makes the later
  // drag events do nothing.
  _building = BuildingManager::CreateBuilding(_id, 1);
  if (!_building) return;
  bool begins = _building->Drag()->BeginDragFromShop(event.Position, {this, [this](DropResult result) {
                                                                        // The reference is emptied before the building is
                                                                        // deleted or begun, so no later event reaches it
                                                                        // through this offer.
                                                                        BuildingController* building =
                                                                            std::exchange(_building, nullptr);
                                                                        if (result == DropResult::Invalid) {
                                                                          building->Unit()->Delete();
                                                                        } else {
                                                                          building->BeginBuild();
                                                                        }
                                                                      }});
  // A refused drag must not have run the callback, as the building is still expected here and has
  // to be removed.
  if (!begins) std::exchange(_building, nullptr)->Unit()->Delete();
}

void BoardSandboxOffer::OnDrag(const engine::PointerEvent& event) {
  if (_building) _building->Drag()->SetExternalScreenPosition(event.Position);
}

void BoardSandboxOffer::OnEndDrag(const engine::PointerEvent& event) {
  if (_building) _building->Drag()->EndDragFromExternalScreen(event.Position);
}

void BoardSandbox::OnStart() {
  ConfigManager::Init();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->InitCamera();
  Pay();
  ShowOffers();
  Show(std::to_string(_stage));
}

void BoardSandbox::ShowOffers() {
  std::vector<BuildingId> ids;
  for (const ConfigBuildingRecord& row : ConfigManager::Building->Records()) {
    const auto id = engine::ParseEnum<BuildingId>(row.Id);
    // One offer for each kind: only the first star of Blue's buildings counts, and rows whose id
    // is no BuildingId are passed over.
    if (id && row.Star == 1 && row.Team == BuildingTeam::Blue) ids.push_back(*id);
  }
  auto id = ids.begin();
  for (auto* offer : _offers->Setup<BoardSandboxOffer>(static_cast<int>(ids.size()))) offer->Setup(*id++);
}

void BoardSandbox::OnUpdate() {
  if (_gizmos && engine::Input::WasKeyPressed("G")) _gizmos->SetActive(!_gizmos->IsActive());
}

void BoardSandbox::Pay() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(1000);
}

void BoardSandbox::Show(std::string stage) {
  // Text that is no number keeps the present stage, and the ends hold: Previous on stage 1 asks
  // for 0 and gets 1.
  _stage = std::clamp(engine::ParseInt(stage).value_or(_stage), 1, ConfigStage::MaxStage);
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(_stage);
  if (!row) return;

  // Works on a copy, because deleting a building may change the manager's own list during the
  // loop.
  std::vector<BuildingController*> before = _buildings->Buildings();
  for (BuildingController* building : before) building->Unit()->Delete();
  _buildings->GridBehaviour()->ShowLand(row->Chapter, _stage);
  _buildings->GridBehaviour()->Setup(row->TotalRows, row->BlueZoneRows, row->RedZoneRows, row->MaxTilesPerRow,
                                     row->ClampToBottomRowBounds);

  for (const ConfigStageBuildingRecord& place : ConfigManager::StageBuilding->GetStageBuildings(_stage)) {
    BuildingController* building = BuildingManager::CreateBuilding(place.Id, std::max(1, place.Star));
    if (!building) continue;
    // Buildings of other teams are locked whatever their row says; Blue's only if the row asks for
    // it.
    building->SetLocked(place.Locked || building->Team() != BuildingTeam::Blue);
    _buildings->TryPlaceAtCoord(building, {place.Q, place.R}, true);
    building->CompleteConstruction(true);
  }
  if (_caption) _caption->SetText(row->StageName);
}

}  // namespace Tarnholm
