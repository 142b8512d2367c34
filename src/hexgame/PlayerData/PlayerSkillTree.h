#pragma once

#include "frameworks/core/LocalPlayerData/PlayerBase.h"
#include "hexgame/Config/MenuIds.h"
#include "hexgame/PlayerData/PlayerModels.h"

namespace Tarnholm {

struct ConfigSkillTreeUnlockRecord;
class PlayerProfile;
class TholmCurrency;

// How many nodes of the skill tree the player has bought.
class PlayerSkillTree : public Orvo::PlayerBase<SkillTreeModel> {
public:
  PlayerSkillTree(const PlayerProfile& profile, TholmCurrency& coin);

  int GetUnlockedSkillNumber() const { return _model.UnlockedSkillNumber; }
  void SetUnlockedSkillNumber(int number);
  bool IsBuyable() const;                   // the next node's stage is reached; coins don't count
  float GetSkillStat(SkillId skill) const;  // 0 without a node of it
  void UpdateNoti();

private:
  const ConfigSkillTreeUnlockRecord* NextNode() const;  // or none

  const PlayerProfile& _profile;
  TholmCurrency& _coin;
};

}  // namespace Tarnholm
