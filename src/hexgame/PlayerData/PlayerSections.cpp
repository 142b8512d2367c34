/*
 * Keeps the profile, the troops and the skill tree, and saves a model in the method that changes
 * it; the selected stage and the run of defeats live only in memory. Troops and skill tree refer
 * to the profile and the coins, which must outlive them, and compare stage and price from the
 * config with these. The result sets the red notices, worked out anew when the coins, a troop or
 * the number of nodes change.
 */
#include "hexgame/PlayerData/PlayerSections.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UINotice.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/FeatureLockingManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"

namespace Tarnholm {

DESCRIBE(ProfileModel) {
  BASE(LocalBaseModel);
  FIELDS(FirstTimeLogin, Stage, ListFeatureRewardClaimed, WinStreak, IsRested, LastLoginDay, LastVisit,
         NewRewards);
}
DESCRIBE(TroopData) {
  FIELDS(Id, Level, EvolveLevel);
}
DESCRIBE(TroopsModel) {
  BASE(LocalBaseModel);
  FIELDS(TroopData, CastleLevel, CastleHPLevel, IsShowEquipFullSet);
}
DESCRIBE(SkillTreeModel) {
  BASE(LocalBaseModel);
  FIELDS(UnlockedSkillNumber);
}
DESCRIBE(TutorialModel) {
  BASE(LocalBaseModel);
  FIELDS(Troops, SkillTree);
}

void PlayerProfile::Load() {
  PlayerBase::Load();
  // Needs the loaded model, so it comes after the base's Load. A new player with stage 0 gets 1.
  FeatureLockingManager::SetCurrentMaxStage(_model.Stage + 1);
}

int PlayerProfile::GetCurrentStage() const {
  // With 4 completed and nothing selected this is 5; after the last stage the cap keeps it at
  // MaxStage. A selected stage is returned as it is.
  return _selectedStage > 0 ? _selectedStage : std::min(_model.Stage + 1, ConfigStage::MaxStage);
}

void PlayerProfile::CompleteStage(int stage) {
  // Playing an older stage again neither lowers the progress nor saves.
  if (stage <= _model.Stage) return;
  _model.Stage = stage;
  FeatureLockingManager::SetCurrentMaxStage(stage + 1);
  Save();
}

void PlayerProfile::SetNewRewards(std::vector<TholmItemInfo> rewards) {
  _model.NewRewards = std::move(rewards);
  Save();
}

void PlayerProfile::NoteBattle(bool isWon) {
  _defeatsInARow = isWon ? 0 : _defeatsInARow + 1;
}

void PlayerProfile::SetWinStreak(int winStreak) {
  // An equal streak still has to be written while the rested flag is set, or the flag would stay:
  // after Rest(3), SetWinStreak(3) clears it.
  if (winStreak == _model.WinStreak && !_model.IsRested) return;
  _model.WinStreak = winStreak;
  _model.IsRested = false;
  Save();
}

void PlayerProfile::Rest(int winStreak) {
  _model.WinStreak = winStreak;
  _model.IsRested = true;
  Save();
}

void PlayerProfile::SetFirstTimeLogin(bool firstTimeLogin) {
  _model.FirstTimeLogin = firstTimeLogin;
  Save();
}

void PlayerProfile::Login() {
  int today = Orvo::DateUtils::UtcDayNow();
  // Days change at midnight UTC, not by local time; another login on the same day writes nothing.
  if (_model.LastLoginDay == today) return;
  _model.LastLoginDay = today;
  Save();
}

double PlayerProfile::Visit() {
  // The exchange stores the new time and hands back the old one: visits at 1000 and 1600 return
  // 600.
  const int64_t now = Orvo::DateUtils::UtcSecondNow(), last = std::exchange(_model.LastVisit, now);
  Save();
  return last > 0 ? static_cast<double>(now - last) : 0;
}

engine::Task<> PlayerProfile::FireFeatureRewardSequence() {
  std::vector<std::string>& claimed = _model.ListFeatureRewardClaimed;
  bool isNew = false;
  for (const ConfigFeatureRewardRecord* reward :
       ConfigManager::FeatureReward->GetByStage(GetCurrentStage())) {
    if (std::find(claimed.begin(), claimed.end(), reward->Id) != claimed.end()) continue;
    // Noted even when no window is set, so such a reward isn't shown by a later call either.
    claimed.push_back(reward->Id);
    isNew = true;
    if (RewardWindows::ShowFeature) co_await RewardWindows::ShowFeature(*reward);
  }
  // One save for all of them, after the last window has closed.
  if (isNew) Save();
}

PlayerTroops::PlayerTroops(const PlayerProfile& profile, TholmCurrency& coin)
    : PlayerBase("Troops"), _profile(profile), _coin(coin) {
  _coin.OnChangeValue.Add(this, [this](double, double) { UpdateNotiTroop(); });
}

void PlayerTroops::Load() {
  PlayerBase::Load();
  // Only an empty map means a new player. The soldier then gets the defaults of TroopData: level
  // 1, evolve level 0.
  if (!_model.TroopData.empty()) return;
  _model.TroopData[TroopId::Soldier].Id = TroopId::Soldier;
  Save();
}

const TroopData* PlayerTroops::GetTroopData(TroopId id) const {
  auto found = _model.TroopData.find(id);
  // Points into the saved map, so it shows later changes of this record; adding other troops
  // doesn't invalidate it.
  return found == _model.TroopData.end() ? nullptr : &found->second;
}

std::vector<TroopData> PlayerTroops::GetAllTroopData() const {
  std::vector<TroopData> all;
  for (auto& [id, troop] : _model.TroopData) all.push_back(troop);
  return all;
}

std::vector<TroopData> PlayerTroops::GetListTroopUnlocked() const {
  std::vector<TroopData> unlocked = GetAllTroopData();
  // A record with level 0 or below counts as locked. A troop without a record isn't listed,
  // although GetTroopLevel answers 1 for it.
  std::erase_if(unlocked, [](const TroopData& troop) { return troop.Level <= 0; });
  return unlocked;
}

int PlayerTroops::GetTroopLevel(TroopId id) const {
  const TroopData* troop = GetTroopData(id);
  return troop ? troop->Level : 1;
}

int PlayerTroops::GetBestLevel() const {
  int best = 1;
  for (const auto& [id, troop] : _model.TroopData) best = std::max(best, troop.Level);
  return best;
}

bool PlayerTroops::IsFarBehind(TroopId id) const {
  constexpr int Levels = 3;
  const TroopData* troop = GetTroopData(id);  // some fight for him before they can be upgraded
  // With a best level of 6, a troop at 3 is far behind and one at 4 is not.
  return troop && troop->Level + Levels <= GetBestLevel();
}

bool PlayerTroops::AreWeakFor(int stage) const {
  const auto& levels = ConfigManager::TroopLevel->Records();
  const auto open =
      std::ranges::count_if(levels, [stage](const auto& level) { return level.Stage <= stage; });
  constexpr int Spare = 3;  // nobody can pay for the first ones at once
  // Doubling the level avoids halving an odd count. With 12 levels open, a best level of 4 is
  // weak, as 2 * 4 + 3 = 11, while 5 gives 13 and is not.
  return 2 * GetBestLevel() + Spare < open;
}

void PlayerTroops::SetTroopLevel(TroopId id, int level) {
  Change(id, &TroopData::Level, level);
}

int PlayerTroops::GetTroopEvolveLevel(TroopId id) const {
  const TroopData* troop = GetTroopData(id);
  return troop ? troop->EvolveLevel : 0;
}

void PlayerTroops::SetTroopEvolveLevel(TroopId id, int evolveLevel) {
  Change(id, &TroopData::EvolveLevel, evolveLevel);
}

// Writes the field that `what` points to, for both level setters. A troop without a record gets
// one with the defaults, so setting only its evolve level also gives it level 1.
void PlayerTroops::Change(TroopId id, int TroopData::* what, int value) {
  TroopData& troop = _model.TroopData[id];
  troop.Id = id;
  troop.*what = value;
  Save();
  // Listeners run after the save and see the new value. The notice follows, since a new level
  // changes which price comes next.
  OnTroopDataChange(id, troop);
  UpdateNotiTroop();
}

bool PlayerTroops::IsShowEquipFullSet(TroopId id) const {
  auto found = _model.IsShowEquipFullSet.find(id);
  return found != _model.IsShowEquipFullSet.end() && found->second;
}

void PlayerTroops::SetShowEquipFullSet(TroopId id) {
  _model.IsShowEquipFullSet[id] = true;
  Save();
}

// Looks up the record of the next level; if there is none, the troop can't go higher. The stage
// test uses the completed stage plus one, so a selection on the map doesn't matter. `more` lowers
// the price: at a cost of 100 and 30 more, 70 coins are enough.
bool PlayerTroops::CanUpgradeTroop(TroopId id, double more) const {
  int level = GetTroopLevel(id);
  const ConfigTroopLevelRecord* next = ConfigManager::TroopLevel->GetTroopLevel(level + 1);
  return level > 0 && next && _profile.GetCompletedStage() + 1 >= next->Stage &&
         _coin.IsEnough(next->CostCoin - more);
}

void PlayerTroops::MeetOpened() {
  for (const ConfigTroopUnlockRecord& record : ConfigManager::TroopUnlock->Records()) {
    // A troop with a record is left alone whatever its level, so calling this again resets
    // nothing. Each new one goes through Change, which saves and tells the listeners. The stage
    // here may be one selected on the map.
    if (_profile.GetCurrentStage() >= record.Stage && !GetTroopData(record.Id)) SetTroopLevel(record.Id, 1);
  }
}

bool PlayerTroops::HasUpgrade(double more) const {
  return std::any_of(_model.TroopData.begin(), _model.TroopData.end(), [=, this](const auto& entry) {
    // Only troops with a record are looked at, so a newly opened one counts once MeetOpened has
    // given it its level.
    return entry.first != TroopId::None && entry.second.Level > 0 && CanUpgradeTroop(entry.first, more);
  });
}

void PlayerTroops::UpdateNotiTroop() {
  using Sorvani::UI::NoticeStatus;
  Sorvani::UI::UINoticeManager<std::string>::Instance().UpdateInfo(
      "UpgradeTroops", HasUpgrade() ? NoticeStatus::Red : NoticeStatus::None, 0);
}

PlayerSkillTree::PlayerSkillTree(const PlayerProfile& profile, TholmCurrency& coin)
    : PlayerBase("SkillTree"), _profile(profile), _coin(coin) {
  _coin.OnChangeValue.Add(this, [this](double, double) { UpdateNoti(); });
}

void PlayerSkillTree::SetUnlockedSkillNumber(int number) {
  // Must follow the assignment, because the next node is looked up by the new number.
  _model.UnlockedSkillNumber = number;
  UpdateNoti();
  Save();
}

const ConfigSkillTreeUnlockRecord* PlayerSkillTree::NextNode() const {
  // Nodes are bought in order and their indexes start at 1: with 4 bought, the next has index 5.
  return ConfigManager::SkillTreeUnlock->GetSkillRecordByIndex(_model.UnlockedSkillNumber + 1);
}

bool PlayerSkillTree::IsBuyable() const {
  const ConfigSkillTreeUnlockRecord* next = NextNode();
  // Unlike troop upgrades, this goes by the current stage, and so by one selected on the map.
  return next && _profile.GetCurrentStage() >= next->Stage;
}

bool PlayerSkillTree::CanBuyNext(double more) const {
  const ConfigSkillTreeUnlockRecord* next = NextNode();
  // With a cost of 50 and 20 more, 30 coins are enough, provided the stage is reached as well.
  return next && _coin.IsEnough(next->Cost - more) && IsBuyable();
}

// The last bought node of the skill sets the value; values replace each other and aren't summed.
// Stopping at the first unbought node relies on records in rising order of index. With nodes 2, 5
// and 9 and 6 bought, the value of node 5 is returned.
float PlayerSkillTree::GetSkillStat(SkillId skill) const {
  float value = 0;
  for (const ConfigSkillTreeUnlockRecord& node :
       ConfigManager::SkillTreeUnlock->GetSkillRecordsBySkillId(skill)) {
    if (node.Index > _model.UnlockedSkillNumber) break;
    value = node.Value;
  }
  return value;
}

void PlayerSkillTree::UpdateNoti() {
  using Sorvani::UI::NoticeStatus;
  Sorvani::UI::UINoticeManager<std::string>::Instance().UpdateInfo(
      "UpgradeSkillTree", CanBuyNext() ? NoticeStatus::Red : NoticeStatus::None, 0);
  if (const ConfigSkillTreeUnlockRecord* next = NextNode()) {
    engine::Log::Info(Orvo::Format("require {0} to unlock, is enough: {1}, current coin: {2}", next->Cost,
                                   _coin.IsEnough(next->Cost), _coin.Value()));
  }
}

}  // namespace Tarnholm
