#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"
#include "game/Runtime/UI/Gameplay/GameplayStatus.h"
#include "game/Runtime/UI/Gameplay/UISpellSlots.h"

namespace Quillora::UI {

class VelmoraAutoCraftPump;
class VelmoraGameplayCraft;

// Covers the screen with black and one line of text while the battle moves elsewhere, and goes by itself. It
// only catches taps while it is fully shown. Counts real time.
class VelmoraGameplayLoadingOverlay : public engine::Component {
  COMPONENT(VelmoraGameplayLoadingOverlay)
public:
  bool HasValidReferences() const { return _fadeGroup && _imgLoadingBlackLayer && _txtLoadingInfo; }
  float TotalDisplayDuration() const;  // seconds from the show to the end of the fade
  // Again while it is shown: it stays, with the new text. `fromDark`: there was nothing to be seen before.
  // With a tip below it stays longer.
  void Show(std::string_view loadingText, bool fromDark = false, const std::string& tip = {});
  bool IsShown() const { return _running.IsRunning(); }
  void HideImmediate();

protected:
  void OnDisable() override { HideImmediate(); }

private:
  engine::Routine ShowThenHide();
  engine::Routine Fade(bool show);
  void SetBlocking(bool blocks);

  engine::Ref<engine::CanvasGroup> _fadeGroup;
  engine::Ref<engine::Image> _imgLoadingBlackLayer;
  engine::Ref<engine::Label> _txtLoadingInfo, _txtTip;
  float _loadingFadeDuration = 0.2f;
  float _loadingAutoHideDelay = 1, _tipSeconds = 1.5f;

  engine::RoutineHandle _running;
};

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
