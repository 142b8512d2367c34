#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Data/VelmoraItem.h"
#include "game/Runtime/Systems/VelmoraCpiSetup.h"
#include "game/Runtime/Systems/VelmoraGameSaves.h"
#include "game/Runtime/Systems/VelmoraPowerSystem.h"

namespace engine {
struct Sprite;
}

namespace Quillora {

class VelmoraBattleManager;

// The main game object. It starts the game, steps it every frame, saves the player's progress and carries out
// what the player asks for.
//
// Screens call InitializeRuntime before they use it, subscribe to OnStateChanged while they are shown, and
// read everything anew when it is raised. Commands answer false when they can't be carried out, and then have
// changed nothing.
class VelmoraPrototypeGame : public engine::Component {
  COMPONENT(VelmoraPrototypeGame)
public:
  using Item = std::shared_ptr<VelmoraItem>;

  // Raised inside whatever changed the state, at times more than once a frame: mark what you show as out of
  // date, and refresh it in your next update.
  engine::Event<> OnStateChanged;

  static VelmoraPrototypeGame* Instance();  // none before one has woken
  // Only the first call does anything; if it fails, it says so and the next one tries again.
  void InitializeRuntime();

  // None before the start.
  CurrencyWallet* Wallet() const { return _state ? &_state->Wallet : nullptr; }
  VelmoraInventorySystem* Inventory() const { return _state ? &_state->Inventory : nullptr; }
  VelmoraProbabilitySystem* Probability() const { return _state ? &_state->Probability : nullptr; }
  IdleRewardSystem* IdleReward() const { return _state ? &_state->IdleReward : nullptr; }
  VelmoraBattleManager* BattleManager() const { return _battleManager; }  // none in a scene without a battle
  int Power() const { return _power; }                                    // how strong the player is
  int PowerWith(int slot, const std::shared_ptr<VelmoraItem>& spell) const;  // if it were in that slot
  int PowerWith(const std::vector<std::shared_ptr<PetData>>& team) const;
  VelmoraStrength Strength() const { return StrengthWith(Team()); }
  VelmoraStrength StrengthWith(int slot, const std::shared_ptr<VelmoraItem>& spell) const;
  VelmoraStrength StrengthWith(const std::vector<std::shared_ptr<PetData>>& team) const;
  bool IsCPI() const { return _cpi.IsCPI(); }  // a scene for advertising: nothing is loaded or saved

  // Crafting. A craft costs 1 Essence. Its spell is in no slot yet: play your animation, then apply the
  // result, or park it for the player to equip by hand. While a craft is pending there is no other.
  bool CraftVelmora(VelmoraCraftResult& result);
  int CraftVelmoraBatch(int requestedCount, std::vector<VelmoraCraftResult>& outputResults);
  int GetAutoCraftBatchSize() const;
  // Crafts that are paid for and not yet applied. Those of a batch are shown one by one; unseen ones can be
  // taken back as if they had never been made.
  VelmoraCraftResult GetShownCraft() const;  // Failed for none
  bool HasUnseenCrafts() const { return _state && _state->PendingCrafts.UnseenCount() > 0; }
  bool ShowNextCraft();
  void TakeBackUnseenCrafts();
  // Puts the spell into its slot; if that is taken by now, it becomes a conflict.
  bool ApplyCraftResult(const VelmoraCraftResult& result);

  // Crafts that wait for the player, also across restarts.
  enum class PendingCraftType { None, ConflictChoice, ManualEquip };
  PendingCraftType GetPendingCraftType() const;
  bool HasPendingCraft() const { return GetPendingCraftType() != PendingCraftType::None; }
  bool HasPendingCraftConflict() const { return GetPendingCraftType() == PendingCraftType::ConflictChoice; }
  bool HasPendingManualEquipCraft() const;
  bool TryGetPendingCraft(VelmoraCraftResult& result, PendingCraftType& type) const;
  VelmoraCraftResult GetPendingCraftConflict() const;  // Failed for none
  VelmoraCraftResult GetPendingManualEquipCraft() const;
  bool SetPendingManualEquipCraft(const VelmoraCraftResult& result);
  void ClearPendingManualEquipCraft();
  void ClearPendingCraft();
  void LeavePendingCraftToPlayer();  // he is asked about it: no later start sells it

  // A conflict: the player tries one spell of the two in the slot, as often as he likes, then sells the
  // other.
  bool TryGetPendingCraftPreview(VelmoraCraftResult& conflict, Item& previewedItem, int& previewedSlot) const;
  bool SetPendingCraftEquipped(const Item& item);
  void ApplyPendingCraftPreview(const Item& item) { SetPendingCraftEquipped(item); }
  bool ResolvePendingCraftEquip();  // tries the crafted one
  bool ResolvePendingCraftSell(int& soldGold);
  bool ResolvePendingCraftSelection(bool keepCraftedEquipped, int& soldGold);
  void EquipSlot(int index);

  // Auto-craft. Its filter has a bit for each rarity; bit r - 1 keeps spells of rarity r.
  bool IsAutoCraftEnabled() const { return _isAutoCraftEnabled; }  // never after a start
  bool IsAutoCraftFeatureUnlocked() const { return _state && _state->AutoCraftFeatureUnlocked; }
  int AutoCraftRarityFilterMask() const;
  void SetAutoCraftEnabled(bool enabled);
  void MarkAutoCraftFeatureUnlocked();
  void SetAutoCraftRarityFilterMask(int mask);
  bool HasAutoCraftRarityFilter(VelmoraRarity rarity) const;
  bool WouldAutoSell() const;  // the crafted spell of a conflict
  void FillAutoCraftRarityFilters(std::vector<VelmoraRarity>& output) const;

  // It depends on where the battle is now, so a feature can close again when the player falls back.
  bool IsFeatureReached(GameplayFeatureType feature) const;
  bool CanAutoCraft() const;  // opened once, it stays open
  // The last king falls once in a game's life: the player is told once, and has his treasure then.
  bool IsCampaignWon() const { return _state && _state->IsCampaignWon; }
  bool HasNewVictory() const { return IsCampaignWon() && !_state->IsVictoryTold; }
  void ClaimVictory();
  // Whether the player was told that a feature has opened.
  bool IsGameplayFeatureUnlockNotified(GameplayFeatureType feature) const;
  void MarkGameplayFeatureUnlockNotified(GameplayFeatureType feature);

  bool StartProbabilityUpgrade();
  bool SpeedUpProbabilityUpgrade();
  bool ApplyProbabilityUpgrade();
  bool ClaimIdleReward();

  // Saves balances at once; usually that happens a moment after a change. For balances that must be saved
  // together with something else.
  void SaveCurrencies();

  // For developers: to any stage of the campaign.
  bool TryCheatMoveToChapterStage(int chapter, int stage, std::string& failReason);

protected:
  void OnWake() override;
  void OnStart() override { InitializeRuntime(); }
  void OnUpdate() override;
  void OnPause(bool paused) override;
  void OnQuit() override { PersistPlayerData(); }

private:
  void PersistPlayerData();
  void LoadStateFromPlayerData();
  void FollowSavedCurrencies();
  void SubscribeToState();

  void HandleCurrencyChanged();
  void HandleInventoryChanged();
  void HandleProbabilityChanged();
  void HandleIdleRewardChanged() { OnStateChanged(); }
  void HandleBattleProgressChanged(BattleProgress progress);
  void HandleStageTransitionPreparing(int chapter, int stage, bool isDeathReturn);
  void HandleCampaignWon();
  void HandlePetDataChanged();

  bool Craft(VelmoraCraftResult& result, const VelmoraItems* slots);
  void SaveSpellsAndTell();
  void SettleLoadout();  // after a change of spells: battle, saved data, power, screens
  void ApplyPlayerLoadout(bool resetHp);
  void RefreshPower(bool showAlert);
  VelmoraItems SpellsWith(int slot, const std::shared_ptr<VelmoraItem>& spell) const;
  std::vector<std::shared_ptr<PetData>> Team() const;
  void TellPower();
  bool TellIfRefused(bool succeeded);  // a refused command lets the screens draw their unchanged state

  engine::Ref<VelmoraBattleManager> _battleManager;
  std::optional<VelmoraCharacterDefaultsConfig> _characterDefaultsConfig;
  const engine::Sprite* _powerAlertIcon = nullptr;
  VelmoraCpiSetup _cpi;

  std::unique_ptr<VelmoraGameState> _state;
  bool _initialized = false;
  VelmoraGameSaves _saves;
  bool _isAutoCraftEnabled = false;
  int _power = 0, _toldPower = 0;
  double _pausedAt = 0;  // UTC seconds
};

}  // namespace Quillora
