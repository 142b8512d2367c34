/*
 * Sets up the board of a chosen stage and lets buildings be put on it by text command. OnStart
 * loads the tables, gives gold and shows the first board; Next and Previous come back to Show with
 * a neighbouring number. Show and Put both get their buildings from Create, which ties a new unit
 * to its table row, and then place them through the BuildingManager.
 */
#include "hexgame/Sandbox/BoardSandbox.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Text.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigStage.h"
#include "hexgame/Config/ConfigStageBuilding.h"

namespace Tarnholm {

DESCRIBE(BoardSandbox) {
  FIELDS(_buildings, _caption, _stage);
  METHODS(Show, Next, Previous, Put, Pay);
}

void BoardSandbox::OnStart() {
  // Has to come first, since Show reads the tables.
  ConfigManager::Init();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->InitCamera();
  Pay();
  Show(std::to_string(_stage));
}

void BoardSandbox::Pay() const {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(1000);
}

void BoardSandbox::Show(std::string stage) {
  // Text that is no number keeps the current stage, and numbers outside the range go to its
  // nearest end: "0" shows stage 1, and Next on the last stage shows that one again.
  _stage = std::clamp(engine::ParseInt(stage).value_or(_stage), 1, ConfigStage::MaxStage);
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(_stage);
  if (!row) return;
  // A copy, so the loop doesn't depend on what deleting does to the manager's own list.
  std::vector<BuildingController*> before = _buildings->Buildings();
  for (BuildingController* building : before) building->Unit()->Delete();
  _buildings->GridBehaviour()->Setup(row->TotalRows, row->BlueZoneRows, row->RedZoneRows, row->MaxTilesPerRow,
                                     row->ClampToBottomRowBounds);
  for (const ConfigStageBuildingRecord& place : ConfigManager::StageBuilding->GetStageBuildings(_stage)) {
    // A star of 0 in the table counts as 1.
    BuildingController* building = Create(place.Id, std::max(1, place.Star));
    if (!building) continue;
    // Whatever isn't blue is locked, no matter what the table says.
    building->SetLocked(place.Locked || building->Team() != BuildingTeam::Blue);
    _buildings->TryPlaceAtCoord(building, {place.Q, place.R}, true);
    // The stage's own buildings are finished at once, while those from Put begin to build.
    building->CompleteConstruction(true);
  }
  if (_caption) _caption->SetText(row->StageName);
}

BuildingController* BoardSandbox::Create(BuildingId id, int star) const {
  std::string name = engine::EnumName(id);
  // The row is looked up before a unit is made, so an unknown kind or star creates nothing.
  const ConfigBuildingRecord* row = ConfigManager::Building->GetByIdAndStar(name, star);
  TD::TDObjectManager* units = TD::TDObjectManager::Instance();
  TD::Unit* unit = row && units ? units->CreateUnit(name) : nullptr;
  auto* building = unit ? dynamic_cast<BuildingController*>(unit->Controller()) : nullptr;
  if (building) building->Setup(row, row->Team, star);
  return building;
}

void BoardSandbox::Put(std::string what) {
  // Expects kind, star, q and r, as in "Farmland 1 2 3". With another number of words, or one that
  // can't be read, nothing happens.
  std::vector<std::string_view> words = engine::Split(what, ' ');
  if (words.size() != 4) return;
  auto id = engine::ParseEnum<BuildingId>(words[0]);
  auto star = engine::ParseInt(words[1]), q = engine::ParseInt(words[2]), r = engine::ParseInt(words[3]);
  BuildingController* building = id && star && q && r ? Create(*id, *star) : nullptr;
  if (!building) return;
  if (_buildings->TryPlaceAtCoord(building, {*q, *r}, true)) {
    building->BeginBuild();
  } else {
    // A building the board refuses has no place to stand, so its unit goes as well.
    building->Unit()->Delete();
  }
}

}  // namespace Tarnholm
