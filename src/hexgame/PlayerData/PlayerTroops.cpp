/*
 * Keeps a record of level and evolve level for each troop the player has, and tells whether one
 * can be upgraded. Both level setters go through Change, which saves, tells the listeners and
 * renews the red notice; a change of coins renews it too. The profile and the coins are held by
 * reference and must outlive this object.
 */
#include "hexgame/PlayerData/PlayerTroops.h"

#include <algorithm>

#include "frameworks/ui/UINotice/UINoticeManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigTroopLevel.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/TholmCurrency.h"

namespace Tarnholm {

PlayerTroops::PlayerTroops(const PlayerProfile& profile, TholmCurrency& coin)
    : PlayerBase("Troops"), _profile(profile), _coin(coin) {
  _coin.OnChangeValue.Add(this, [this](double, double) { UpdateNotiTroop(); });
}

void PlayerTroops::Load() {
  PlayerBase::Load();
  // Stored troops are left as they are; only an empty map gets the soldier, at the default level
  // 1.
  if (!_model.TroopData.empty()) return;
  _model.TroopData[TroopId::Soldier].Id = TroopId::Soldier;
  Save();
}

const TroopData* PlayerTroops::GetTroopData(TroopId id) const {
  auto found = _model.TroopData.find(id);
  return found == _model.TroopData.end() ? nullptr : &found->second;
}

std::vector<TroopData> PlayerTroops::GetAllTroopData() const {
  std::vector<TroopData> all;
  for (auto& [id, troop] : _model.TroopData) all.push_back(troop);
  return all;
}

std::vector<TroopData> PlayerTroops::GetListTroopUnlocked() const {
  std::vector<TroopData> unlocked = GetAllTroopData();
  // Level 0 or below means locked, even though there is a record.
  std::erase_if(unlocked, [](const TroopData& troop) { return troop.Level <= 0; });
  return unlocked;
}

int PlayerTroops::GetTroopLevel(TroopId id) const {
  const TroopData* troop = GetTroopData(id);
  return troop ? troop->Level : 1;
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

void PlayerTroops::Change(TroopId id, int TroopData::* what, int value) {
  // Adds a record with the defaults if there is none, so setting just an evolve level also gives
  // the troop level 1.
  TroopData& troop = _model.TroopData[id];
  troop.Id = id;
  troop.*what = value;
  Save();
  // Called after the save, with the record already changed.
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

bool PlayerTroops::CanUpgradeTroop(TroopId id) const {
  int level = GetTroopLevel(id);
  const ConfigTroopLevelRecord* next = ConfigManager::TroopLevel->GetTroopLevel(level + 1);
  // No record for the next level means the top is reached. With 4 stages completed, levels up to
  // stage 5 are open, whatever is selected on the map.
  return level > 0 && next && _profile.GetCompletedStage() + 1 >= next->Stage &&
         _coin.IsEnough(next->CostCoin);
}

bool PlayerTroops::HasUpgrade() const {
  return std::any_of(_model.TroopData.begin(), _model.TroopData.end(), [this](const auto& entry) {
    // Troops without a record never get here, though CanUpgradeTroop would treat them as level 1.
    return entry.first != TroopId::None && entry.second.Level > 0 && CanUpgradeTroop(entry.first);
  });
}

void PlayerTroops::UpdateNotiTroop() {
  using Sorvani::UI::NoticeStatus;
  Sorvani::UI::UINoticeManager<std::string>::Instance().UpdateInfo(
      "UpgradeTroops", HasUpgrade() ? NoticeStatus::Red : NoticeStatus::None, 0);
}

}  // namespace Tarnholm
