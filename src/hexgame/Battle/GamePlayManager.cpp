/*
 * Keeps the gold, the tracked troops and the reasons for a pause of one battle, and holds the
 * references through which its parts find each other. Changes of gold run through SetGold, which
 * keeps the amount at zero or above and announces it. A troop enters the map with RegisterTroop,
 * and its own die and delete events lead back to UnregisterTroop. The size of that map is what the
 * free troop capacity is counted from.
 */
#include "hexgame/Battle/GamePlayManager.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

DESCRIBE(GamePlayManager) {
  FIELDS(_buildingManager, _stageManager, _camera, _draggingCamera, _trashCan, _floatingTextManager,
         _buffManager, _troopDeck, _isCPI);
}

void GamePlayManager::AddGold(int amount) {
  // Added as double, since the sum of two large ints could overflow before ToInt32 gets it.
  if (amount > 0) SetGold(engine::ToInt32(static_cast<double>(_gold) + amount));
}

void GamePlayManager::SetGold(int amount) {
  _gold = std::max(0, amount);
  OnGoldChanged(_gold);
}

bool GamePlayManager::TrySpendGold(int amount) {
  // An amount of zero or less passes this test, as the gold is never negative: the call then
  // succeeds and spends nothing.
  if (amount > _gold) return false;
  if (amount > 0) SetGold(_gold - amount);
  return true;
}

bool GamePlayManager::RegisterTroop(TD::Unit* unit) {
  if (!unit || _activeTroops.contains(unit)) return false;
  auto forget = [this, unit] { UnregisterTroop(unit); };
  _activeTroops[unit] = {unit->OnDie.Add(this, forget), unit->OnDelete.Add(this, forget)};
  return true;
}

void GamePlayManager::UnregisterTroop(TD::Unit* unit) {
  // Looked up by address before the unit is touched, so a null or untracked unit ends here.
  auto found = _activeTroops.find(unit);
  if (found == _activeTroops.end()) return;
  unit->OnDie.Remove(found->second.die);
  unit->OnDelete.Remove(found->second.remove);
  _activeTroops.erase(found);
}

// Starts from the front again each time, because UnregisterTroop erases the entry and an iterator
// to it would be invalid.
void GamePlayManager::ClearTroopTracking() {
  while (!_activeTroops.empty()) UnregisterTroop(_activeTroops.begin()->first);
}

int GamePlayManager::GetTotalTroopLimit() const {
  return _buildingManager ? std::max(0, _buildingManager->GetTotalTroopLimit()) : 0;
}

int GamePlayManager::GetAvailableTroopCapacity() const {
  // The limit can drop below the number of living troops: with a limit of 5 and 7 troops this
  // gives 0, not -2.
  return std::max(0, GetTotalTroopLimit() - ActiveTroopCount());
}

template <class Action>
void GamePlayManager::ForEachTroop(Action action) {
  // Goes through a copy of the map, so that an action that makes a troop register or unregister
  // doesn't upset the loop.
  for (auto& [unit, handlers] : std::map(_activeTroops)) {
    if (auto* troop = dynamic_cast<TroopController*>(unit->Controller())) action(*troop);
  }
}

void GamePlayManager::RefreshActiveTroopStats() {
  ForEachTroop([](TroopController& troop) { troop.RefreshRogueliteBonus(); });
}

void GamePlayManager::CelebrateTroops() {
  ForEachTroop([](TroopController& troop) { troop.Celebrate(); });
}

void GamePlayManager::RefreshActiveBuildingStats() {
  if (_buildingManager) _buildingManager->RefreshActiveBuildingStats();
}

UnitClass GamePlayManager::GetTroopClass(const ConfigTroop& table, TroopId id) {
  // Tries the row for 1 first. If the table has none, the first row with this id decides, and an
  // id without rows gives None.
  if (const ConfigTroopRecord* troop = table.GetTroop(id, 1)) return troop->Class;
  for (const ConfigTroopRecord& troop : table.Records()) {
    if (troop.Id == id) return troop.Class;
  }
  return UnitClass::None;
}

void GamePlayManager::SetPaused(PauseReason reason, bool paused) {
  // Each reason has its own bit, so they don't cancel each other. Intro and Settings together make
  // 3; taking Intro away leaves 2, and the battle still stands.
  _pauseReasons =
      paused ? _pauseReasons | static_cast<int>(reason) : _pauseReasons & ~static_cast<int>(reason);
  if (auto* combat = TD::TDObjectManager::Instance()) combat->IsPause = _pauseReasons != 0;
}

void GamePlayManager::SetCurrentStage(int stageId) {
  _currentStageId = std::max(0, stageId);
  // Troops of the stage before would otherwise still count against the capacity of this one.
  ClearTroopTracking();
}

void GamePlayManager::InitCamera() {
  if (!engine::Expect(_camera)) return;
  // Cleared first, so that a second call doesn't stack the same overlays again.
  _camera->ClearOverlays();
  auto* ui = Orvo::UI::UIManager::Instance();
  if (ui && ui->UICamera) _camera->AddOverlay(ui->UICamera);
  if (_draggingCamera) _camera->AddOverlay(_draggingCamera);
}

void GamePlayManager::RegisterStageManager(Tarnholm::StageManager* stageManager) {
  if (stageManager) _stageManager = stageManager;
}

void GamePlayManager::UnregisterStageManager(Tarnholm::StageManager* stageManager) {
  // A manager can take away only itself. If the next one has registered already, the old one's
  // leaving changes nothing.
  if (_stageManager == stageManager) _stageManager = nullptr;
}

void GamePlayManager::RegisterTrashCan(BuildingTrashCan* trashCan) {
  if (!_trashCan) _trashCan = trashCan;
}

}  // namespace Tarnholm
