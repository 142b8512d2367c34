#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/Effects/VelmoraEnemyKillGoldDropEffect.h"
#include "game/Runtime/UI/Gameplay/GameplaySlots.h"
#include "game/Runtime/UI/Gameplay/GameplayStatus.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayLoadingOverlay.h"
#include "game/Runtime/UI/UIFloatingTextManager.h"

namespace Quillora::UI {

class VelmoraAutoCraftPump;
class VelmoraGameplayCraft;

// The game's main screen, over the running battle: where the player stands, his spells, and the crafting,
// which is a component of its own beside this one.
class VelmoraGameplayPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraGameplayPopup)
public:
  VelmoraPrototypeGame* Game() const { return _game; }
  // Reads everything anew before this frame is drawn, however often it is called.
  void Refresh() { _isStale = true; }
  UISpellSlot* FindSlot(int index) const { return _slots.Find(index); }

  // What the buttons do.
  void OnBtnCraftClick();
  void OnBtnAutoCraftClick();
  void OnBtnProbabilityUpgradeClick();
  void OnBtnSpeedUpProbabilityClick();
  void OnBtnClaimIdleClick();
  void OnBtnOpenDungeonPopupClick();
  void OnBtnEquipSlot(std::string index);

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;
  void OnUpdate() override;
  void OnLateUpdate() override;

private:
  void RefreshNow();
  void BindBattle();
  void UnbindBattle();
  engine::Routine TickProbabilityCooldown();
  void TryPlayFirstCraftTutorial();

  void HandleMainModeEntryPreparing(int chapter, int stage);
  void HandleStageTransitionPreparing(int chapter, int stage, bool isDeathReturn);
  void HandleEnemyKillGoldAwarded(engine::Vector3 place, int64_t gold);
  void HandleWaveGemsAwarded(engine::Vector3 place, int64_t gems);
  void HandleCampaignWon();
  std::string DefeatTip() const;

  engine::Ref<VelmoraPrototypeGame> _game;  // none: the scene's
  GameplayStatus _status;
  GameplaySlots _slots;
  engine::Ref<VelmoraGameplayLoadingOverlay> _loadingOverlay;
  engine::Ref<VelmoraEnemyKillGoldDropEffect> _enemyKillGoldDropEffect;
  engine::Ref<UIFloatingTextManager> _healFloatingTextManager;

  engine::Ref<VelmoraGameplayCraft> _craft;
  engine::Ref<VelmoraAutoCraftPump> _autoCraft;
  engine::Ref<VelmoraBattleManager> _battle;  // that it listens to
  bool _isStale = false;
  double _nextCooldownRefreshAt = 0;
  engine::RoutineHandle _cooldownTicks;
  bool _firstCraftTutorialTriggered = false;
  bool _hasToldOfVictory = false;
};

}  // namespace Quillora::UI
