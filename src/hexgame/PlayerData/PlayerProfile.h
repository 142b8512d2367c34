#pragma once

#include "engine/time/Task.h"
#include "frameworks/core/LocalPlayerData/PlayerBase.h"
#include "hexgame/PlayerData/PlayerModels.h"

namespace Tarnholm {

// How far the player has come.
class PlayerProfile : public Orvo::PlayerBase<ProfileModel> {
public:
  PlayerProfile() : PlayerBase("Profile") {}
  void Load() override;

  int GetCompletedStage() const { return _model.Stage; }
  // The one to play: what was selected on the map, else the next.
  int GetCurrentStage() const;
  void SelectStage(int stage) { _selectedStage = stage; }  // 0: the next; never saved
  void CompleteStage(int stage);
  // True as long as its reward for the first completion hasn't been paid.
  bool ClaimStageFirstReward(int stage) const { return stage > _model.Stage; }

  int WinStreak() const { return _model.WinStreak; }
  void SetWinStreak(int winStreak);

  bool FirstTimeLogin() const { return _model.FirstTimeLogin; }
  void SetFirstTimeLogin(bool firstTimeLogin);
  int LastLoginDay() const { return _model.LastLoginDay; }
  void Login();

  // Tells of each feature that has opened, one popup after the other.
  engine::Task<> FireFeatureRewardSequence();

private:
  int _selectedStage = 0;
};

}  // namespace Tarnholm
