/*
 * Runs the beat and the crafting of mode 4 on the script in _config. TickRun counts time and moves
 * a cursor through four steps, the source and then slots 1 to 3; TryTriggerCurrentSlot hands each
 * step to _projectileRuntime, which does the firing. Crafting takes two calls: TryBeginCraft takes
 * the script's next token into _pendingCraftToken, and TryAttachPendingCraftToken puts it into an
 * empty slot. TryLoadScript comes before all this, since slots, beat and shots read what it loads.
 */
#include "game/CPI_Mode4/CpiMode4ModeController.h"

#include <algorithm>
#include <utility>

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Weapons/Weapon.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/CPI_Mode4/CpiMode4Config.h"
#include "game/CPI_Mode4/CpiMode4SlotBarPresenter.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora::CpiMode4 {

DESCRIBE(CpiMode4ModeController) {
  BASE(CpiModeController);
  FIELDS(_slotBarPresenter, _stageConfigCsv, _waveConfigCsv, _slotConfigCsv, _craftResultConfigCsv,
         _combineConfigCsv, _noTargetArcDistanceOverride, _projectileSpawnDelaySeconds);
}

bool CpiMode4ModeController::TryLoadScript(Cpi::CpiStageConfig& stage, std::string& error) {
  const CpiMode4CsvConfigLoader::Scripts scripts{_stageConfigCsv, _waveConfigCsv, _slotConfigCsv,
                                                 _craftResultConfigCsv, _combineConfigCsv};
  if (!CpiMode4CsvConfigLoader::TryLoad(scripts, _config, error)) return false;
  stage = _config.Stage;
  _waves.SetRows(_config.Waves);
  // The runtime keeps a pointer to the configuration, so it gets the member and not the copy in
  // stage. Prewarm reads through that pointer and must come second.
  _projectileRuntime.Configure(_config, _noTargetArcDistanceOverride, _projectileSpawnDelaySeconds);
  _projectileRuntime.Prewarm(_config.Elements());
  return true;
}

void CpiMode4ModeController::OnInitialized() {
  // The slots are filled first, so that the presenter finds the script's tokens when it starts.
  ResetSlotsAndCraft();
  if (_slotBarPresenter) _slotBarPresenter->Initialize(this);
}

void CpiMode4ModeController::ResetSlotsAndCraft() {
  for (int slot = 1; slot <= SlotCount; ++slot) Slot(slot) = _config.SlotBar.GetSlotToken(slot - 1);
  _craftPressCount = 0;
  _pendingCraftToken = CpiMode4SlotToken::Empty;
  OnSlotBarChanged();
  OnCraftStateChanged();
}

// A run ----------------------------------------------------------------------------------------------------

void CpiMode4ModeController::ResetRun() {
  EmptyLoadout();
  ResetSlotsAndCraft();
}

// The wizard fights with the slot bar alone.
void CpiMode4ModeController::EmptyLoadout() {
  VelmoraInventorySystem* book = Game()->Inventory();
  if (!book) return;
  book->ApplyPresetSlots(VelmoraItems(VelmoraInventorySystem::SLOT_COUNT), -1, true);
  Battle()->ApplyPlayerLoadout(nullptr, true);
}

bool CpiMode4ModeController::BeginRun() {
  // The anchor comes before the first step, which already looks up the wizard's weapon. Cursor 0
  // makes that step the source's, taken at once and not after an interval.
  ConfigureMainUnitCombatAnchorWeapons();
  _triggerTimer = 0;
  _triggerSlotCursor = 0;
  _projectileRuntime.ResetCycleState();
  return TryTriggerCurrentSlot();
}

// A weapon that never fires: its range tells the wizard where to stand, and its radar whom his shots hit.
void CpiMode4ModeController::ConfigureMainUnitCombatAnchorWeapons() {
  TD::Unit* wizard = Battle()->MainUnit();
  if (!wizard) return;
  wizard->RemoveAllWeapon();
  TD::Weapon* anchor = wizard->Equip(_config.Stage.AnchorWeaponId);
  // If this fails too, the wizard has no anchor, and without a weapon his shots start from his own
  // position.
  if (!anchor) anchor = wizard->Equip("None");
  if (!anchor)
    return LogWarning("Failed to attach anchor weapon. Movement stop behavior may not match combat range.");
  anchor->Reset();
  anchor->Pause = true;
  if (!anchor->Radar()) return;
  anchor->Radar()->Setup({_config.Stage.TargetTeamId});
  anchor->ApplyAttackRange();
}

bool CpiMode4ModeController::TickRun(float dt) {
  // Waiting shots go first, so that one now due is in the last volley before a Multiply3 step
  // tries to split it.
  _projectileRuntime.Tick(dt);
  _triggerTimer += std::max(dt, 0.0f);
  // A long frame catches up on several steps: at 0.45 s, a dt of 1 takes two steps from a timer of
  // 0 and leaves 0.1.
  while (_triggerTimer >= _config.Stage.TriggerIntervalSeconds) {
    _triggerTimer -= _config.Stage.TriggerIntervalSeconds;
    _triggerSlotCursor = (_triggerSlotCursor + 1) % (SlotCount + 1);
    if (!TryTriggerCurrentSlot()) return false;
  }
  return true;
}

bool CpiMode4ModeController::TryTriggerCurrentSlot() {
  TD::Unit* wizard = Wizard();
  if (!wizard || !wizard->Owner()->IsActiveInHierarchy()) return false;
  _projectileRuntime.SetSourceUnit(wizard);
  if (_triggerSlotCursor == 0) {
    _projectileRuntime.TriggerSource();
  } else {
    _projectileRuntime.TriggerSlot(Slot(_triggerSlotCursor));
  }
  return true;
}

void CpiMode4ModeController::PauseRun(CpiMode4RunState state) {
  if (!IsRunning()) return;
  _pendingCraftToken = CpiMode4SlotToken::Empty;
  CpiModeController::PauseRun(state);
  OnCraftStateChanged();
}

float CpiMode4ModeController::GetTriggerCycleCursor() const {
  // With cursor 2 and 0.18 of 0.45 s gone this is 2.4. A full fraction at slot 3 would give 4,
  // which wraps to 0.
  float cursor = static_cast<float>(_triggerSlotCursor) +
                 engine::Clamp01(_triggerTimer / _config.Stage.TriggerIntervalSeconds);
  return cursor >= SlotCount + 1 ? cursor - (SlotCount + 1) : cursor;
}

// Slots and crafting ---------------------------------------------------------------------------------------

CpiMode4SlotToken CpiMode4ModeController::GetRuntimeSlotToken(int slotIndex) const {
  return IsSlot(slotIndex) ? _runtimeSlots[static_cast<std::size_t>(slotIndex - 1)]
                           : CpiMode4SlotToken::Empty;
}

std::string CpiMode4ModeController::GetBaseSpellId(CpiMode4SlotToken token) const {
  return _config.Stage.GetBaseSpellId(static_cast<CpiMode4Element>(token));
}

CpiMode4ModeController::Slots CpiMode4ModeController::SlotsOnceCrafted() const {
  Slots slots = _runtimeSlots;
  // A waiting token is counted already, so filling starts with its own press: after press 2 it
  // starts at 2 while the token waits, and at 3 once it is placed.
  int press = _craftPressCount + (HasPendingCraftToken() ? 0 : 1);
  for (CpiMode4SlotToken& slot : slots) {
    if (slot != CpiMode4SlotToken::Empty) continue;
    auto next = _config.CraftTokenByPress.find(press++);
    if (next != _config.CraftTokenByPress.end()) slot = next->second;
  }
  return slots;
}

std::string CpiMode4ModeController::ResolveProjectileId(const Slots& slots) const {
  std::string projectileId;
  std::optional<CpiMode4Element> before;
  for (CpiMode4SlotToken token : slots) {
    std::optional<CpiMode4Element> element;
    if (IsElement(token)) {
      element = static_cast<CpiMode4Element>(token);
      projectileId = _config.ResolveProjectileId(before, *element);
    }
    // An empty slot or Multiply3 breaks the pair, as in the runtime's TriggerSlot, but the id
    // found so far stays: Fire, Ice, Empty gives the shot of Ice after Fire.
    before = element;
  }
  return projectileId;
}

bool CpiMode4ModeController::CanStartCraft() const {
  return IsInitialized() && IsRunning() && !HasPendingCraftToken() &&
         std::ranges::count(_runtimeSlots, CpiMode4SlotToken::Empty) > 0 &&
         _config.CraftTokenByPress.contains(_craftPressCount + 1);
}

bool CpiMode4ModeController::TryBeginCraft(CpiMode4SlotToken& craftToken) {
  craftToken = CpiMode4SlotToken::Empty;
  if (!CanStartCraft()) return false;
  // CanStartCraft has checked that this press is in the map, so at() finds it.
  craftToken = _pendingCraftToken = _config.CraftTokenByPress.at(++_craftPressCount);
  OnCraftStateChanged();
  return true;
}

bool CpiMode4ModeController::TryAttachPendingCraftToken(int slotIndex) {
  if (!IsRunning() || !HasPendingCraftToken() || !IsSlot(slotIndex) ||
      Slot(slotIndex) != CpiMode4SlotToken::Empty)
    return false;
  // Taking the token empties the pending place too, so it can't be attached twice.
  Slot(slotIndex) = std::exchange(_pendingCraftToken, CpiMode4SlotToken::Empty);
  OnSlotBarChanged();
  OnCraftStateChanged();
  return true;
}

bool CpiMode4ModeController::TrySwapRuntimeSlots(int fromSlotIndex, int toSlotIndex) {
  if (!IsRunning() || !IsSlot(fromSlotIndex) || !IsSlot(toSlotIndex) || fromSlotIndex == toSlotIndex)
    return false;
  // One empty slot still lets a token move; two would change nothing and are refused without an
  // event.
  if (Slot(fromSlotIndex) == CpiMode4SlotToken::Empty && Slot(toSlotIndex) == CpiMode4SlotToken::Empty)
    return false;
  std::swap(Slot(fromSlotIndex), Slot(toSlotIndex));
  OnSlotBarChanged();
  return true;
}

}  // namespace Quillora::CpiMode4
