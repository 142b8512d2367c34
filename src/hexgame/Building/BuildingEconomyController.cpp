/*
 * Turns the work cycles of BuildingController into gold, in three ways. Economy buildings pay the
 * player at the end of each cycle, the bank hoards its yield until it is sold, and the resource
 * mine pays only while the player's troops were the last to hold its cells. Each overrides Work()
 * and leaves the timing to the base class. Bank and mine also keep state of their own, which
 * ForgetWork clears and ShowSigns puts on display.
 */
#include "hexgame/Building/BuildingEconomyController.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "engine/graphics/SpriteRenderer.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/BoardEffects.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Building/BuildingRenderer.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(BuildingEconomyController) {
  BASE(BuildingController);
  FIELDS(_coinSprite, _goldTextColor, _goldTextDuration);
}
DESCRIBE(BuildingFarmlandController) {
  BASE(BuildingEconomyController);
}
DESCRIBE(BuildingMineController) {
  BASE(BuildingEconomyController);
}
DESCRIBE(BuildingWindmillController) {
  BASE(BuildingController);
}
DESCRIBE(BuildingBankController) {
  BASE(BuildingController);
  FIELDS(_storedGoldText, _maxStoredIndicator, _skeletonRenderer);
}
DESCRIBE(BuildingResourceMineController) {
  BASE(BuildingController);
  FIELDS(_blueTeamId, _redTeamId, _scanInterval, _neutralSprite, _takenSprite, _coinSprite, _coinPrefab,
         _coinFlySpeed, _coinArcHeight, _coinStartOffset, _coinTargetOffset, _coinSortingLayer,
         _coinSortingOrder, _goldTextColor, _goldTextDuration, _goldTextOffset);
}

bool BuildingEconomyController::Work() {
  const int gold = GetGoldPerCycle();
  // A cycle without yield still counts as done. Returning false would keep the timer full and call
  // this again in each update.
  if (gold <= 0) return true;
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(gold);
  ShowGoldText(gold);
  return true;
}

void BuildingEconomyController::ShowGoldText(int gold) {
  // The text rises from the unit's picture if it has one, else from the building's own object.
  const engine::Component* shown =
      Unit() && Unit()->Renderer() ? static_cast<engine::Component*>(Unit()->Renderer()) : this;
  ShowFloatingText(shown->Owner()->Position(), "+" + std::to_string(gold),
                   {.TextColor = _goldTextColor, .Icon = _coinSprite, .Duration = _goldTextDuration});
}

void BuildingBankController::OnWake() {
  BuildingController::OnWake();
  if (!_skeletonRenderer) _skeletonRenderer = Owner()->GetComponentInChildren<BuildingSkeletonRenderer>(true);
}

void BuildingBankController::OnEnable() {
  BuildingController::OnEnable();
  // Writes the present amount once more, to bring text and skin in line with it.
  Store(_bankStored);
  ShowFull(false);
}

void BuildingBankController::OnDisable() {
  BuildingController::OnDisable();
  ShowFull(false);
}

// A maximum of 0 or less means no limit, so such a bank is never full.
bool BuildingBankController::IsFull() const {
  return Config() && Config()->BankMaxStored > 0 && _bankStored >= Config()->BankMaxStored;
}

// The signs come after the base update, so a yield from this frame is already in them.
void BuildingBankController::UpdateDT(float dt) {
  BuildingController::UpdateDT(dt);
  ShowSigns();
}

void BuildingBankController::ShowSigns() {
  const bool isOpen = CanProduce() && !IsUnderConstruction();
  if (_storedGoldText) _storedGoldText->Owner()->SetActive(isOpen);
  ShowFull(isOpen && IsFull());
}

// Caps the sum at the maximum: 95 stored and 10 more make 100 if that is the limit. A full bank
// goes on with its cycles but gains nothing. The base class calls this only with a row present, so
// Config() can be read directly.
bool BuildingBankController::Work() {
  const bool wasFull = IsFull();
  const int stored = _bankStored + GetGoldPerCycle();
  Store(Config()->BankMaxStored > 0 ? std::min(stored, Config()->BankMaxStored) : stored);
  if (!IsFull()) return true;
  // Drops the backlog of a long frame. With a cycle of 2 seconds and 5 on the timer it is cut to
  // 2, and the caller then subtracts the cycle and ends at 0.
  ForgetDelay();
  // The hint appears only in the cycle that fills the bank, not in the idle ones after it.
  if (!wasFull) {
    ShowFloatingText(Owner()->Position(), Orvo::Format("Sell it for {0} gold!", _bankStored),
                     {.Duration = 3});
  }
  return true;
}

void BuildingBankController::Store(int gold) {
  // Has to be set before the skin, whose name depends on it.
  _bankStored = gold;
  if (_storedGoldText) _storedGoldText->SetText(std::to_string(gold));
  if (_skeletonRenderer) _skeletonRenderer->TrySetSkin(GetSkinName());
}

// The skin follows the filling, not the star. With a maximum of 100, 49 gives Bank_1, 50 gives
// Bank_2 and 100 gives Bank_3; without a limit it stays Bank_1.
std::string BuildingBankController::GetSkinName() const {
  int max = Config() ? Config()->BankMaxStored : 0;
  if (max <= 0 || 2 * _bankStored < max) return "Bank_1";
  return IsFull() ? "Bank_3" : "Bank_2";
}

void BuildingBankController::ShowFull(bool isFull) {
  if (_maxStoredIndicator) _maxStoredIndicator->SetActive(isFull);
}

// Sell() calls this before it pays the refund, so the player gets the hoard and the refund.
// Emptying the bank keeps the same gold from being paid twice.
void BuildingBankController::OnSold() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(_bankStored);
  Store(0);
}

void BuildingBankController::ForgetWork() {
  BuildingController::ForgetWork();
  Store(0);
  ShowFull(false);
}

// Looks for troops before the base update, so a mine taken in this frame starts to count at once.
// A site gets its time whoever stands there, or it would never be finished.
void BuildingResourceMineController::UpdateDT(float dt) {
  if (CanProduce() && !IsUnderConstruction()) {
    UpdateActivation(dt);
    ShowSigns();
  }
  // While it isn't the player's, its cycle stands still.
  BuildingController::UpdateDT(_isActive || IsUnderConstruction() ? dt : 0);
}

// Can be called while the mine is lost, for example if 9 of 10 seconds had passed and a perk cuts
// the cycle to 8. Returning false keeps that full cycle, which is paid when the mine is retaken.
// It pays the bare value of the row, without the help of neighbours.
bool BuildingResourceMineController::Work() {
  if (_isActive) Pay(Config()->SpawnValue);
  return _isActive;
}

// Who stands there -----------------------------------------------------------------------------------------

void BuildingResourceMineController::UpdateActivation(float dt) {
  _scanTimer += dt;
  if (_scanTimer < _scanInterval) return;
  _scanTimer = 0;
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
    // Buildings are units too and don't count, or one standing on these cells could hold the mine
    // by itself.
    if (!unit || dynamic_cast<BuildingController*>(unit->Controller())) return false;
    return layout->WorldToHex(unit->Owner()->Position().XY()).IsIn(OccupiedCoords());
  });
}

// Its tiles ------------------------------------------------------------------------------------------------

void BuildingResourceMineController::ShowSigns() {
  BuildingManager* manager = Manager();
  // Called in each update, so it paints only after a change of the board or of the holder.
  if (!manager || (_paintedVersion == manager->BoardVersion() && _paintedActive == _isActive)) return;
  _paintedVersion = manager->BoardVersion();
  _paintedActive = _isActive;
  // SetGround works on _paintedCells, so the old cells must lose their sprite before the list is
  // replaced.
  if (_paintedCells != OccupiedCoords()) SetGround(nullptr);
  _paintedCells = OccupiedCoords();
  SetGround(manager->GridBehaviour()->InLand(_isActive ? _takenSprite : _neutralSprite));
}

void BuildingResourceMineController::SetGround(const engine::Sprite* sprite) {
  HexGridSpriteRenderer* tiles = Manager() ? Manager()->GridRenderer() : nullptr;
  for (HexCoord cell : _paintedCells) {
    if (HexTileObject* tile = tiles ? tiles->TryGetTile(cell) : nullptr) tile->SetGround(sprite);
  }
}

// Gold -----------------------------------------------------------------------------------------------------

void BuildingResourceMineController::Pay(int gold) {
  // The gold is credited at once. Coin and text are only for show, so nothing is lost if no coin
  // can be spawned.
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(gold);
  Vector2 top = GetWorldCenter() + Vector2(0, Unit() ? std::max(0.0f, Unit()->Height()) : 0);
  ArcFlySprite* coin =
      _coinSprite ? ObjectPoolManager::Instance()->Spawn("GoldArc", _coinPrefab.Get()) : nullptr;
  if (!coin) return ShowGoldText(gold, top + _goldTextOffset);

  Vector2 target = top + _coinTargetOffset;
  // Runs when the coin lands, long after Pay has returned, which is why amount and target are
  // captured by value. It is added before Setup sends the coin off.
  coin->OnCompleted.Add(this, [this, gold, target](ArcFlySprite*) {
    ShowGoldText(gold, target);
    TD::SoundEffectManager::Play("gold_income");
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

// Begins with the object's own position, which stands if there is no manager to ask.
Vector2 BuildingResourceMineController::GetWorldCenter() const {
  Vector2 center = Owner()->Position().XY();
  if (BuildingManager* manager = Manager()) manager->TryGetBuildingWorldCenter(this, center);
  return center;
}

// Life -----------------------------------------------------------------------------------------------------

void BuildingResourceMineController::ForgetWork() {
  BuildingController::ForgetWork();
  _scanTimer = 0;
  // Cleared before ShowSigns, so that the tiles turn neutral. After an upgrade with building time
  // the mine has to be taken anew.
  _isActive = false;
  ShowSigns();
}

void BuildingResourceMineController::OnDisable() {
  // The tiles belong to the board and outlast the mine, so its sprite is taken off them first. The
  // emptied list keeps later calls from touching cells that may by then belong to another
  // building.
  SetGround(nullptr);
  _paintedCells.clear();
  BuildingController::OnDisable();
}

}  // namespace Tarnholm
