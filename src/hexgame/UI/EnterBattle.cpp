/*
 * Selects a stage in the profile, checks that it is configured, reports the start and loads the
 * battle scene, in that order.
 */
#include "hexgame/UI/EnterBattle.h"

#include "frameworks/ui/SceneManager/Transition.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigStage.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/TholmAnalyticsManager.h"

namespace Tarnholm {

bool EnterBattle(int stage) {
  if (Orvo::UI::Transition::IsRunning()) return false;
  PlayerProfile& profile = *PlayerDataManager::Instance()->Profile();
  profile.SelectStage(stage);
  // Looks up what the profile has selected, since the argument may be just the default.
  if (!ConfigManager::Stage->GetStage(profile.GetCurrentStage())) return false;
  TholmAnalyticsManager::LevelStarted(profile.GetCurrentStage());
  Orvo::UI::Transition::Load("scene_gameplay");
  return true;
}

}  // namespace Tarnholm
