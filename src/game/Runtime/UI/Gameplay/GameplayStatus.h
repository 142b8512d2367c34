#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/UI/Gameplay/BattleScreen.h"

namespace Quillora::UI {

// The part of the gameplay screen that tells where the player stands: the battle and its waves, and the
// buttons that appear as features open, with their red dots.
struct GameplayStatus {
  engine::Ref<engine::Label> _txtStageWave;
  engine::Ref<VelmoraWaveMilestoneProgressUI> _waveStageProgressUI;
  engine::Ref<engine::Label> _txtProbability, _txtProbabilityCooldown;
  engine::Ref<engine::Button> _btnProbabilityUpgrade;
  engine::Ref<engine::SceneObject> _objProbabilityUpgradeNotification;
  engine::Ref<engine::Button> _btnClaimIdle;
  engine::Ref<engine::SceneObject> _objIdleRewardNotification;
  engine::Ref<engine::Label> _txtIdleTime;
  engine::Ref<engine::Button> _btnAutoCraft;
  engine::Ref<engine::SceneObject> _objAutoCraftWaitUnlockStage, _objAutoCraftStateOff, _objAutoCraftStateOn,
      _objAutoCraftUnlockNotification;
  DESCRIBED(GameplayStatus)

  void FindParts();
  bool HasReferences() const { return _txtStageWave && _waveStageProgressUI; }
  void Refresh(VelmoraPrototypeGame& game);
  void RefreshProbabilityCooldownText(const VelmoraPrototypeGame* game);
  void HideNotifications();
  void PointAt(AdvicePlace place) const;  // it jumps a few times

private:
  void RefreshAutoCraftButtonState(bool isOn, bool canOpen);
  bool ShouldShowAutoCraftUnlockNotification(VelmoraPrototypeGame& game) const;
};

}  // namespace Quillora::UI
