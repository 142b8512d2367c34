/*
 * Pays gold at intervals while the blue team holds the mine. Each update scans the footprint for
 * units when a scan is due, repaints the tiles if needed, advances the cooldown and pays for each
 * full one. Holding is remembered in _isActive, which drives both the payment and the ground
 * sprite. The gold is credited at once; the flying coin and the text only show it.
 */
#include "hexgame/Building/BuildingResourceMineController.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "frameworks/ui/UIAnimation/UIAction.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Visual/ArcFlySprite.h"
#include "hexgame/Visual/FloatingText.h"
#include "hexgame/Visual/ObjectPoolManager.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(BuildingResourceMineController) {
  BASE(BuildingController);
  FIELDS(_blueTeamId, _redTeamId, _scanInterval, _neutralSprite, _takenSprite, _coinSprite, _coinPrefab,
         _coinFlySpeed, _coinArcHeight, _coinStartOffset, _coinTargetOffset, _coinSortingLayer,
         _coinSortingOrder, _goldTextColor, _goldTextDuration, _goldTextOffset);
}

void BuildingResourceMineController::UpdateDT(float dt) {
  if (UpdateConstruction(dt)) return;
  if (!CanProduce()) return HideCooldown();
  UpdateActivation(dt);
  UpdateCaptureVisual();
  float cooldown = GetEffectiveCooldown(Config()->Cooldown);
  // Also protects the division and the loop below, which would not end with a cooldown of zero.
  if (cooldown <= 0 || Config()->SpawnValue <= 0) return HideCooldown();
  // While the mine is not held the timer stands still, but keeps what it has.
  if (_isActive) _cooldownTimer += dt;
  ShowCooldown(_cooldownTimer / cooldown);
  // A long frame can pay more than once, and the remainder is kept: with a cooldown of 2 and a
  // timer at 5 it pays twice and leaves 1.
  for (; _isActive && _cooldownTimer >= cooldown; _cooldownTimer -= cooldown) Pay(Config()->SpawnValue);
}

// Who stands there -----------------------------------------------------------------------------------------

void BuildingResourceMineController::UpdateActivation(float dt) {
  _scanTimer += dt;
  if (_scanTimer < _scanInterval) return;
  _scanTimer = 0;
  // Red is asked first, so a mine with both teams on it stops. With nobody there the state stays
  // as it was, so blue units may move on after taking it.
  if (HasUnitOnFootprint(_redTeamId)) {
    _isActive = false;
  } else if (HasUnitOnFootprint(_blueTeamId)) {
    _isActive = true;
  }
}

bool BuildingResourceMineController::HasUnitOnFootprint(const std::string& teamId) const {
  TD::TDObjectManager* units = TD::TDObjectManager::Instance();
  const HexLayout* layout = Manager() ? Manager()->GridBehaviour()->Layout() : nullptr;
  if (!units || !layout) return false;
  const TD::UnitList& team = units->GetUnitsByTeam(teamId);
  return std::any_of(team.begin(), team.end(), [&](const TD::Unit* unit) {
    // Buildings are units too; left in, one standing on these cells would count as a visitor.
    if (!unit || dynamic_cast<BuildingController*>(unit->Controller())) return false;
    return layout->WorldToHex(unit->Owner()->Position().XY()).IsIn(OccupiedCoords());
  });
}

// Its tiles ------------------------------------------------------------------------------------------------

void BuildingResourceMineController::UpdateCaptureVisual() {
  BuildingManager* manager = Manager();
  // Paints only when the board or the holder has changed since the last time.
  if (!manager || (_paintedVersion == manager->BoardVersion() && _paintedActive == _isActive)) return;
  _paintedVersion = manager->BoardVersion();
  _paintedActive = _isActive;
  // If the mine has moved, the old cells must lose its sprite before _paintedCells is overwritten,
  // because SetGround works on that list.
  if (_paintedCells != OccupiedCoords()) SetGround(nullptr);
  _paintedCells = OccupiedCoords();
  SetGround(_isActive ? _takenSprite : _neutralSprite);
}

void BuildingResourceMineController::SetGround(const engine::Sprite* sprite) {
  HexGridSpriteRenderer* tiles = Manager() ? Manager()->GridRenderer() : nullptr;
  for (HexCoord cell : _paintedCells) {
    // Cells without a tile are passed over.
    if (HexTileObject* tile = tiles ? tiles->TryGetTile(cell) : nullptr) tile->SetGround(sprite);
  }
}

// Gold -----------------------------------------------------------------------------------------------------

void BuildingResourceMineController::Pay(int gold) {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(gold);
  Vector2 top = GetWorldCenter() + Vector2(0, Unit() ? std::max(0.0f, Unit()->Height()) : 0);
  ArcFlySprite* coin =
      _coinSprite ? ObjectPoolManager::Instance()->Spawn("GoldArc", _coinPrefab.Get()) : nullptr;
  // Without a coin to wait for, the text appears right away; otherwise it comes with the sound
  // when the coin arrives.
  if (!coin) return ShowGoldText(gold, top + _goldTextOffset);
  Vector2 target = top + _coinTargetOffset;
  coin->OnCompleted.Add(this, [this, gold, target](ArcFlySprite*) {
    ShowGoldText(gold, target);
    Orvo::UI::PlaySFX("gold_income");
  });
  coin->Setup(_coinSprite, {.Start = GetWorldCenter() + _coinStartOffset,
                            .Target = target,
                            .Speed = _coinFlySpeed,
                            .ArcHeight = _coinArcHeight,
                            .SortingLayer = _coinSortingLayer,
                            .SortingOrder = _coinSortingOrder});
}

void BuildingResourceMineController::ShowGoldText(int gold, Vector2 position) {
  ShowFloatingText(position, "+" + std::to_string(gold),
                   {.TextColor = _goldTextColor, .Duration = _goldTextDuration});
}

Vector2 BuildingResourceMineController::GetWorldCenter() const {
  // The object's own position serves if there is no manager to ask for the centre.
  Vector2 center = Owner()->Position().XY();
  if (BuildingManager* manager = Manager()) manager->TryGetBuildingWorldCenter(this, center);
  return center;
}

// Life -----------------------------------------------------------------------------------------------------

void BuildingResourceMineController::ForgetWork() {
  _scanTimer = _cooldownTimer = 0;
  // Cleared before the repaint, so that the tiles go back to neutral. Blue has to take the mine
  // again.
  _isActive = false;
  UpdateCaptureVisual();
}

void BuildingResourceMineController::OnDisable() {
  // Needs _paintedCells to know which tiles to restore, so the list is cleared only afterwards.
  SetGround(nullptr);
  _paintedCells.clear();
  BuildingController::OnDisable();
}

}  // namespace Tarnholm
