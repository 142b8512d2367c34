#pragma once

#include <map>
#include <string>

#include "game/Runtime/UI/Effects/UIFlyEffect.h"
#include "game/Runtime/UI/Gameplay/GameplayStatus.h"

namespace Quillora::UI {

class CraftQuestions;
class VelmoraAutoCraftPump;
class VelmoraGameplayCraft;

// The game's main screen, over the running battle: where the player stands, his spells, and the crafting,
// which is a component of its own beside this one.
class VelmoraGameplayPopup : public BattleScreen {
  COMPONENT(VelmoraGameplayPopup)
public:
  bool IsCovered() const { return _loadingOverlay && _loadingOverlay->IsShown(); }

  // What the buttons do.
  void OnBtnCraftClick();
  void OnBtnAutoCraftClick();
  void OnBtnProbabilityUpgradeClick();
  void OnBtnSpeedUpProbabilityClick();
  void OnBtnClaimIdleClick();
  void OnBtnOpenDungeonPopupClick();

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;
  void OnUpdate() override;
  void RefreshNow() override;

private:
  void BindBattle();
  void UnbindBattle();
  void NoticeWhatHappened();
  engine::Routine TickProbabilityCooldown();
  void TryPlayFirstCraftTutorial();
  engine::Routine CallForAuto();

  void HandleMainModeEntryPreparing(int chapter, int stage);
  void HandleStageTransitionPreparing(int chapter, int stage, bool isDeathReturn);
  void HandleEnemyKillGoldAwarded(engine::Vector3 place, int64_t gold);
  void HandleWaveGemsAwarded(engine::Vector3 place, int64_t gems);
  void HandleCampaignWon();
  void HoldBattle(bool holds);
  bool HasNews() const;
  bool IsLandFree(int chapter) const;
  bool IsFightingNewKing() const;
  void TellGreatNews();
  std::string AdviseAfterDefeat();
  void Cover(int chapter, int stage, bool isDeathReturn);
  engine::Routine RefreshOnceCovered();
  engine::Routine SayAfterCover(std::string whatHappened, std::string news);
  engine::Routine CoverOnceInSight(int chapter, int stage);
  bool IsNewLand(int chapter, int stage) const;
  std::string TellOfFreedLand(int chapter) const;
  std::string TellOfLand(int chapter, int stage);

  GameplayStatus _status;
  engine::Ref<VelmoraEnemyKillGoldDropEffect> _enemyKillGoldDropEffect;

  engine::Ref<VelmoraGameplayCraft> _craft;
  engine::Ref<CraftQuestions> _questions;
  engine::Ref<VelmoraAutoCraftPump> _autoCraft;
  engine::Ref<VelmoraBattleManager> _battle;  // that it listens to
  double _nextCooldownRefreshAt = 0;
  engine::RoutineHandle _cooldownTicks, _waitingCover, _callsForAuto;
  bool _firstCraftTutorialTriggered = false;
  bool _missesAuto = false;  // auto-craft was running when he left
  bool _hasWonAll = false;   // in the battle that has just ended
  size_t _timesWon = 0;
  bool _holdsBattle = false;
  double _victoryAt = 0;     // real time
  std::string _belatedNews;  // news of a freed land, for when no window hides them
  int _furthestLand = 0;     // that he was told of
  std::map<std::string, int> _timesAdvised;
  double _kingMetAt = 0, _askedAt = 0;
  int _announcedKing = 0;  // its chapter; a king isn't announced at each try
};

}  // namespace Quillora::UI
