/*
 * Makes a new building at the start of each drag and passes the pointer's moves on to that
 * building's own drag. The _building field is set only while a drag runs, and the callback given
 * to BeginDragFromShop decides the end: build or delete.
 */
#include "hexgame/Sandbox/BoardSandboxOffer.h"

#include "TDFramework/Units/Unit.h"
#include "hexgame/Building/BuildingTouchDrag.h"

namespace Tarnholm {

DESCRIBE(BoardSandboxOffer) {
  FIELDS(_id, _star);
}

void BoardSandboxOffer::OnBeginDrag(const engine::PointerEvent& event) {
  _building = BuildingManager::CreateBuilding(_id, _star);
  if (!_building) return;
  bool begins = _building->Drag()->BeginDragFromShop(event.Position, {this, [this](DropResult result) {
                                                                        // The field is emptied before the result is dealt
                                                                        // with, so this offer no longer holds the building
                                                                        // and the next drag can start with another.
                                                                        BuildingController* building =
                                                                            std::exchange(_building, nullptr);
                                                                        if (result == DropResult::Invalid) {
                                                                          building->Unit()->Delete();
                                                                        } else {
                                                                          building->BeginBuild();
                                                                        }
                                                                      }});
  // If the drag doesn't begin, the building just made is deleted here, and OnDrag and OnEndDrag
  // then find nothing to do.
  if (!begins) std::exchange(_building, nullptr)->Unit()->Delete();
}

void BoardSandboxOffer::OnDrag(const engine::PointerEvent& event) {
  if (_building) _building->Drag()->SetExternalScreenPosition(event.Position);
}

void BoardSandboxOffer::OnEndDrag(const engine::PointerEvent& event) {
  if (_building) _building->Drag()->EndDragFromExternalScreen(event.Position);
}

}  // namespace Tarnholm
