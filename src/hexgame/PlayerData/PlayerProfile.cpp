/*
 * Keeps the player's progress, win streak and login day, and saves when they change. The highest
 * completed stage leads: from it follow the stage to play next and the limit given to
 * FeatureLockingManager, both after loading and after a completion.
 */
#include "hexgame/PlayerData/PlayerProfile.h"

#include <algorithm>

#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Config/ConfigFeatureReward.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigStage.h"
#include "hexgame/PlayerData/FeatureLockingManager.h"
#include "hexgame/UI/PopupName.h"
#include "hexgame/UI/UIFeatureRewardPopup.h"

namespace Tarnholm {

void PlayerProfile::Load() {
  PlayerBase::Load();
  FeatureLockingManager::SetCurrentMaxStage(_model.Stage + 1);
}

int PlayerProfile::GetCurrentStage() const {
  // With 4 completed and nothing selected this is 5; after the last stage it stays at MaxStage.
  // Only the derived stage is capped, not a selected one.
  return _selectedStage > 0 ? _selectedStage : std::min(_model.Stage + 1, ConfigStage::MaxStage);
}

void PlayerProfile::CompleteStage(int stage) {
  // Playing an older stage again must not lower the progress.
  if (stage <= _model.Stage) return;
  _model.Stage = stage;
  FeatureLockingManager::SetCurrentMaxStage(stage + 1);
  Save();
}

void PlayerProfile::SetWinStreak(int winStreak) {
  if (winStreak == _model.WinStreak) return;
  _model.WinStreak = winStreak;
  Save();
}

void PlayerProfile::SetFirstTimeLogin(bool firstTimeLogin) {
  _model.FirstTimeLogin = firstTimeLogin;
  Save();
}

void PlayerProfile::Login() {
  int today = Orvo::DateUtils::UtcDayNow();
  if (_model.LastLoginDay == today) return;
  _model.LastLoginDay = today;
  Save();
}

engine::Task<> PlayerProfile::FireFeatureRewardSequence() {
  std::vector<std::string>& claimed = _model.ListFeatureRewardClaimed;
  bool isNew = false;
  for (const ConfigFeatureRewardRecord* reward :
       ConfigManager::FeatureReward->GetByStage(GetCurrentStage())) {
    if (std::find(claimed.begin(), claimed.end(), reward->Id) != claimed.end()) continue;
    // Noted before the popup is awaited, but saved once, after the last one; the next call for
    // this stage skips it.
    claimed.push_back(reward->Id);
    isNew = true;
    co_await Orvo::UI::UIManager::ShowPopupWaitToHide(engine::EnumName(PopupName::FeatureReward),
                                                      UIFeatureRewardPopup::Param{reward});
  }
  if (isNew) Save();
}

}  // namespace Tarnholm
