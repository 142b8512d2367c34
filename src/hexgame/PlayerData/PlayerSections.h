#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/time/Task.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/PlayerData/TholmUtils.h"

// What is saved of the player, section by section.

namespace Tarnholm {

class TholmCurrency;

struct ProfileModel : Orvo::LocalBaseModel {
  bool FirstTimeLogin = false;
  int Stage = 0;  // the highest that was completed
  std::vector<std::string> ListFeatureRewardClaimed;
  int WinStreak = 0;
  bool IsRested = false;  // rest has filled the streak, and he hasn't won since
  int LastLoginDay = 0;   // days since 1970
  int64_t LastVisit = 0;  // to the map, in seconds since then
  std::vector<TholmItemInfo> NewRewards;
  DESCRIBED(ProfileModel)
};

struct TroopData {
  TroopId Id = TroopId::None;
  int Level = 1;
  int EvolveLevel = 0;
  DESCRIBED(TroopData)
};

struct TroopsModel : Orvo::LocalBaseModel {
  std::map<TroopId, Tarnholm::TroopData> TroopData;
  int CastleLevel = 1;
  int CastleHPLevel = 1;
  std::map<TroopId, bool> IsShowEquipFullSet;
  DESCRIBED(TroopsModel)
};

struct SkillTreeModel : Orvo::LocalBaseModel {
  int UnlockedSkillNumber = 0;
  DESCRIBED(SkillTreeModel)
};

struct TutorialModel : Orvo::LocalBaseModel {
  bool Troops = false;  // that lesson is over
  bool SkillTree = false;
  DESCRIBED(TutorialModel)
};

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
  // Paid already; the menu shows them when it opens, also after a kill.
  const std::vector<TholmItemInfo>& NewRewards() const { return _model.NewRewards; }
  void SetNewRewards(std::vector<TholmItemInfo> rewards);

  int WinStreak() const { return _model.WinStreak; }
  void SetWinStreak(int winStreak);
  bool IsRested() const { return _model.IsRested; }  // then no defeat costs him his streak
  void Rest(int winStreak);
  int DefeatsInARow() const { return _defeatsInARow; }  // never saved
  void NoteBattle(bool isWon);

  bool FirstTimeLogin() const { return _model.FirstTimeLogin; }
  void SetFirstTimeLogin(bool firstTimeLogin);
  int LastLoginDay() const { return _model.LastLoginDay; }
  void Login();
  double Visit();  // to the map; returns the seconds since the last one, 0 for the first

  // Tells of each feature that has opened, one popup after the other.
  engine::Task<> FireFeatureRewardSequence();

private:
  int _selectedStage = 0, _defeatsInARow = 0;
};

// The levels of the player's troops.
class PlayerTroops : public Orvo::PlayerBase<TroopsModel> {
public:
  engine::Event<TroopId, const TroopData&> OnTroopDataChange;
  engine::Event<TroopId, int> OnTroopDeskChange;

  PlayerTroops(const PlayerProfile& profile, TholmCurrency& coin);
  // A new player has the soldier.
  void Load() override;

  const TroopData* GetTroopData(TroopId id) const;
  std::vector<TroopData> GetAllTroopData() const;
  std::vector<TroopData> GetListTroopUnlocked() const;
  int GetTroopLevel(TroopId id) const;  // 1 for one without a record
  int GetBestLevel() const;
  bool IsFarBehind(TroopId id) const;  // behind the best of the others
  bool AreWeakFor(int stage) const;    // clearly below half of the levels that are open there
  void SetTroopLevel(TroopId id, int level);
  int GetTroopEvolveLevel(TroopId id) const;
  void SetTroopEvolveLevel(TroopId id, int evolveLevel);
  bool IsShowEquipFullSet(TroopId id) const;
  void SetShowEquipFullSet(TroopId id);

  // Whether the stage is reached and the coins suffice, with `more` on top of them.
  bool CanUpgradeTroop(TroopId id, double more = 0) const;
  void MeetOpened();  // gives troops whose stage is reached their first level, so that their upgrades count
  bool HasUpgrade(double more = 0) const;
  void UpdateNotiTroop();

private:
  void Change(TroopId id, int TroopData::* what, int value);

  const PlayerProfile& _profile;
  TholmCurrency& _coin;
};

// How many nodes of the skill tree the player has bought.
class PlayerSkillTree : public Orvo::PlayerBase<SkillTreeModel> {
public:
  PlayerSkillTree(const PlayerProfile& profile, TholmCurrency& coin);

  int GetUnlockedSkillNumber() const { return _model.UnlockedSkillNumber; }
  void SetUnlockedSkillNumber(int number);
  bool IsBuyable() const;                   // the next node's stage is reached; coins don't count
  bool CanBuyNext(double more = 0) const;   // with his coins and `more` on top
  float GetSkillStat(SkillId skill) const;  // 0 without a node of it
  void UpdateNoti();

private:
  const ConfigSkillTreeUnlockRecord* NextNode() const;  // or none

  const PlayerProfile& _profile;
  TholmCurrency& _coin;
};

// Which lessons of the menu are over.
class PlayerTutorial : public Orvo::PlayerBase<TutorialModel> {
public:
  PlayerTutorial() : PlayerBase("Tutorial") {}

  bool IsCompleteTroops() const { return _model.Troops; }
  bool IsCompleteSkillTree() const { return _model.SkillTree; }
  void SetTroopsComplete(bool complete) {
    _model.Troops = complete;
    Save();
  }
  void SetSkillTreeComplete(bool complete) {
    _model.SkillTree = complete;
    Save();
  }
};

}  // namespace Tarnholm
