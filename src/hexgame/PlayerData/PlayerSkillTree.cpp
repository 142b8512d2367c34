/*
 * Keeps the number of bought nodes, which is enough to tell what is owned and what comes next,
 * since nodes are bought in order. The next node's price and stage are compared with the coins and
 * the profile to set the red notice, again after each change of the coins or the number. Both are
 * held by reference and must outlive this object.
 */
#include "hexgame/PlayerData/PlayerSkillTree.h"

#include "engine/base/Log.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UINotice/UINoticeManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigSkillTreeUnlock.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/TholmCurrency.h"

namespace Tarnholm {

PlayerSkillTree::PlayerSkillTree(const PlayerProfile& profile, TholmCurrency& coin)
    : PlayerBase("SkillTree"), _profile(profile), _coin(coin) {
  _coin.OnChangeValue.Add(this, [this](double, double) { UpdateNoti(); });
}

void PlayerSkillTree::SetUnlockedSkillNumber(int number) {
  _model.UnlockedSkillNumber = number;
  UpdateNoti();
  Save();
}

const ConfigSkillTreeUnlockRecord* PlayerSkillTree::NextNode() const {
  return ConfigManager::SkillTreeUnlock->GetSkillRecordByIndex(_model.UnlockedSkillNumber + 1);
}

bool PlayerSkillTree::IsBuyable() const {
  const ConfigSkillTreeUnlockRecord* next = NextNode();
  return next && _profile.GetCurrentStage() >= next->Stage;
}

float PlayerSkillTree::GetSkillStat(SkillId skill) const {
  float value = 0;
  for (const ConfigSkillTreeUnlockRecord& node :
       ConfigManager::SkillTreeUnlock->GetSkillRecordsBySkillId(skill)) {
    // Needs the records in rising order of index. With nodes 2, 5 and 9 and 6 bought, the value of
    // node 5 remains.
    if (node.Index > _model.UnlockedSkillNumber) break;
    value = node.Value;
  }
  return value;
}

void PlayerSkillTree::UpdateNoti() {
  using Sorvani::UI::NoticeStatus;
  const ConfigSkillTreeUnlockRecord* next = NextNode();
  // After the last node this is false, and the notice is cleared.
  bool isEnough = next && _coin.IsEnough(next->Cost);
  Sorvani::UI::UINoticeManager<std::string>::Instance().UpdateInfo(
      "UpgradeSkillTree", isEnough && IsBuyable() ? NoticeStatus::Red : NoticeStatus::None, 0);
  if (next) {
    engine::Log::Info(Orvo::Format("require {0} to unlock, is enough: {1}, current coin: {2}", next->Cost,
                                   isEnough, _coin.Value()));
  }
}

}  // namespace Tarnholm
