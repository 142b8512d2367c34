#include "game/Runtime/UI/Gameplay/GameplayStatus.h"

#include <algorithm>
#include <cmath>

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/ConfigProbabilityLevel.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(GameplayStatus) {
  FIELDS(_txtStageWave, _waveStageProgressUI, _txtProbability, _txtProbabilityCooldown,
         _btnProbabilityUpgrade, _objProbabilityUpgradeNotification, _btnClaimIdle,
         _objIdleRewardNotification, _txtIdleTime, _btnAutoCraft, _objAutoCraftWaitUnlockStage,
         _objAutoCraftStateOff, _objAutoCraftStateOn, _objAutoCraftUnlockNotification);
}

namespace {

void SetShown(SceneObject* object, bool shown) {
  if (object) object->SetActive(shown);
}
void SetShown(const Component* component, bool shown) {
  if (component) component->Owner()->SetActive(shown);
}

}  // namespace

void GameplayStatus::FindParts() {
  auto find = [](Ref<SceneObject>& part, const Component* button, std::string_view path) {
    if (!part && button) part = button->Owner()->Find(path);
  };
  if (!_btnClaimIdle && _objIdleRewardNotification) {
    _btnClaimIdle = _objIdleRewardNotification->GetComponentInParent<Button>();
  }
  find(_objProbabilityUpgradeNotification, _btnProbabilityUpgrade, "Image_Noti");
  find(_objAutoCraftWaitUnlockStage, _btnAutoCraft, "WaitUnlockStage");
  if (!_objAutoCraftUnlockNotification && _objAutoCraftStateOff) {
    _objAutoCraftUnlockNotification = _objAutoCraftStateOff->Find("Image_Noti");
  }
  find(_objAutoCraftUnlockNotification, _btnAutoCraft, "AutoStateOff/Image_Noti");
  find(_objAutoCraftUnlockNotification, _btnAutoCraft, "Image_Noti");
}

bool GameplayStatus::IsFeatureReached(const VelmoraPrototypeGame* game, GameplayFeatureType feature) {
  auto gate = VelmoraDefine::GameplayFeatureUnlock.find(feature);
  if (gate == VelmoraDefine::GameplayFeatureUnlock.end()) return true;
  const VelmoraBattleManager* battle = game ? game->BattleManager() : nullptr;
  return gate->second.IsReachedAt(battle ? battle->Chapter() : 1, battle ? battle->Stage() : 1);
}

bool GameplayStatus::CanOpenAutoCraftSetting(const VelmoraPrototypeGame* game) {
  return game &&
         (game->IsAutoCraftFeatureUnlocked() || IsFeatureReached(game, GameplayFeatureType::AutoCraft));
}

void GameplayStatus::ShowBattle(const std::string& name) {
  if (_txtStageWave) _txtStageWave->SetText(name);
}

void GameplayStatus::Refresh(VelmoraPrototypeGame& game) {
  const bool hasProbability = IsFeatureReached(&game, GameplayFeatureType::Probability);
  const bool hasIdleReward = IsFeatureReached(&game, GameplayFeatureType::IdleReward);

  const VelmoraBattleManager* battle = game.BattleManager();
  const BattleProgress progress = battle ? battle->GetProgress() : BattleProgress{1, 1, 1};
  ShowBattle(Orvo::Format("Battle {0}-{1}", progress.Chapter, progress.Stage));
  if (_waveStageProgressUI) {
    _waveStageProgressUI->SetProgress(progress.Wave, std::max(1, battle ? battle->GetMaxWaveInStage() : 1));
  }

  if (_btnProbabilityUpgrade) {
    SetShown(_btnProbabilityUpgrade, hasProbability);
  } else if (_txtProbability) {
    SetShown(_txtProbability->Owner()->Parent(), hasProbability);
  }
  if (_txtProbability)
    _txtProbability->SetText(Orvo::Format("Level {0}", game.Probability()->CurrentLevel()));
  SetShown(_objProbabilityUpgradeNotification,
           hasProbability && ShouldShowProbabilityUpgradeNotification(game));
  RefreshProbabilityCooldownText(&game);

  const IdleRewardSystem& idle = *game.IdleReward();
  SetShown(_btnClaimIdle, hasIdleReward);
  SetShown(_objIdleRewardNotification, hasIdleReward && idle.CanClaim());
  if (_txtIdleTime) _txtIdleTime->SetText(VelmoraUtils::FormatDuration(idle.PendingCollectionSeconds()));

  // It comes with the probability level; its own gate only changes its look.
  SetShown(_btnAutoCraft, hasProbability);
  const bool canAutoCraft = hasProbability && CanOpenAutoCraftSetting(&game);
  RefreshAutoCraftButtonState(canAutoCraft && game.IsAutoCraftEnabled(), canAutoCraft);
  SetShown(_objAutoCraftUnlockNotification, hasProbability && ShouldShowAutoCraftUnlockNotification(game));
}

bool GameplayStatus::ShouldShowProbabilityUpgradeNotification(const VelmoraPrototypeGame& game) const {
  const VelmoraProbabilitySystem& probability = *game.Probability();
  if (probability.IsUpgradeCompleted()) return true;
  const ConfigProbabilityLevelRecord* level = probability.CurrentConfig();
  if (probability.IsUpgrading() || !level) return false;
  return VelmoraConfigManager::ProbabilityLevel->Get(probability.CurrentLevel() + 1) &&
         game.Wallet()->Get(CurrencyType::Gold) >= level->UpgradeGoldCost;
}

bool GameplayStatus::ShouldShowAutoCraftUnlockNotification(VelmoraPrototypeGame& game) const {
  if (!_objAutoCraftUnlockNotification) return false;
  if (game.IsGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft)) return false;
  if (!game.IsAutoCraftEnabled()) return true;
  game.MarkGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft);
  return false;
}

void GameplayStatus::RefreshAutoCraftButtonState(bool isOn, bool canOpen) {
  const bool isShown = !_btnAutoCraft || _btnAutoCraft->Owner()->IsActive();
  if (_btnAutoCraft) _btnAutoCraft->SetInteractable(isShown);
  SetShown(_objAutoCraftWaitUnlockStage, isShown && !canOpen);
  SetShown(_objAutoCraftStateOff, isShown && canOpen && !isOn);
  SetShown(_objAutoCraftStateOn, isShown && canOpen && isOn);
}

void GameplayStatus::RefreshProbabilityCooldownText(const VelmoraPrototypeGame* game) {
  if (!_txtProbabilityCooldown) return;
  const VelmoraProbabilitySystem* probability = game ? game->Probability() : nullptr;
  const bool runs = probability && probability->IsUpgrading() && probability->UpgradeRemainSeconds() > 0;
  if (runs) _txtProbabilityCooldown->SetText(FormatDurationShort(probability->UpgradeRemainSeconds()));
  SetShown(_txtProbabilityCooldown, runs);
}

void GameplayStatus::HideNotifications() {
  SetShown(_txtProbabilityCooldown, false);
  SetShown(_objProbabilityUpgradeNotification, false);
  SetShown(_objAutoCraftUnlockNotification, false);
}

std::string GameplayStatus::FormatDurationShort(float seconds) {
  return VelmoraUtils::FormatDuration(std::isfinite(seconds) ? std::ceil(seconds) : 0);
}

}  // namespace Quillora::UI
