#pragma once

#include <array>

#include "game/CPI/CpiModeController.h"
#include "game/CPI_Mode4/CpiMode4ProjectileRuntime.h"

namespace Quillora::CpiMode4 {

class CpiMode4SlotBarPresenter;

using CpiMode4RunState = Cpi::CpiRunState;

// Mode 4: the wizard fires to a fixed beat, first his own shot, then what lies in three slots. The player
// crafts tokens in a scripted order, drops them into empty slots and swaps them.
class CpiMode4ModeController : public Cpi::CpiModeController {
  COMPONENT(CpiMode4ModeController)
public:
  static constexpr int SlotCount = 3;

  engine::Event<> OnSlotBarChanged;
  engine::Event<> OnCraftStateChanged;  // how often was crafted, or what waits for its slot

  CpiMode4ModeController() : CpiModeController("CpiMode4") {}

  // Slots count from 1. Any other one, and one that has nothing, is Empty.
  CpiMode4SlotToken GetRuntimeSlotToken(int slotIndex) const;
  // The position of the beat, 0 to 4: the whole part is the last step (0 is the source), the fraction the way
  // to the next.
  float GetTriggerCycleCursor() const;
  std::string GetBaseSpellId(CpiMode4SlotToken token) const;

  // What the slots will hold when the script's next crafts have filled the empty ones, in order.
  using Slots = std::array<CpiMode4SlotToken, SlotCount>;
  Slots SlotsOnceCrafted() const;
  // The last shot that such slots fire; empty for none.
  std::string ResolveProjectileId(const Slots& slots) const;

  bool HasPendingCraftToken() const { return _pendingCraftToken != CpiMode4SlotToken::Empty; }
  CpiMode4SlotToken PendingCraftToken() const { return _pendingCraftToken; }
  // There is an empty slot, and the script goes on.
  bool CanStartCraft() const override;
  bool TryBeginCraft(CpiMode4SlotToken& craftToken);
  bool TryAttachPendingCraftToken(int slotIndex);  // only into an empty slot
  bool TrySwapRuntimeSlots(int fromSlotIndex, int toSlotIndex);

protected:
  bool TryLoadScript(Cpi::CpiStageConfig& stage, std::string& error) override;
  void OnInitialized() override;
  void ResetRun() override;
  bool BeginRun() override;
  bool TickRun(float dt) override;
  void PauseRun(CpiMode4RunState state) override;

private:
  CpiMode4SlotToken& Slot(int slotIndex) { return _runtimeSlots[static_cast<std::size_t>(slotIndex - 1)]; }
  static bool IsSlot(int slotIndex) { return slotIndex >= 1 && slotIndex <= SlotCount; }
  void ResetSlotsAndCraft();
  void EmptyLoadout();
  void ConfigureMainUnitCombatAnchorWeapons();
  bool TryTriggerCurrentSlot();

  engine::Ref<CpiMode4SlotBarPresenter> _slotBarPresenter;
  const Orvo::TextAsset *_stageConfigCsv = nullptr, *_waveConfigCsv = nullptr, *_slotConfigCsv = nullptr,
                        *_craftResultConfigCsv = nullptr, *_combineConfigCsv = nullptr;
  float _noTargetArcDistanceOverride = 0;  // how far arcs fly without a target; 0: as everything else
  float _projectileSpawnDelaySeconds = 0;

  CpiMode4ConfigSnapshot _config;
  CpiMode4ProjectileRuntime _projectileRuntime;
  Slots _runtimeSlots{};
  int _craftPressCount = 0;
  CpiMode4SlotToken _pendingCraftToken = CpiMode4SlotToken::Empty;
  float _triggerTimer = 0;     // since the last step
  int _triggerSlotCursor = 0;  // 0: the source
};

}  // namespace Quillora::CpiMode4
