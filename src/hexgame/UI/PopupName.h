#pragma once

#include <any>

#include "engine/describe/Describe.h"

namespace Tarnholm {

// The popups, by the names of their templates. Not each of them exists.
enum class PopupName {
  None,
  GamePlay,
  BattleWin,
  BattleLose,
  Adventure,
  Troops,
  SkillTree,
  BattleSetting,
  Reward,
  Blessing,
  RogueliteChoice,
  RogueliteInfo,
  StageInfo,
  FeatureReward,
  WinstreakInfo,
  DailyRewards,
  Gacha,
  UnitInfo,
  DeskUnit,
  EvolveTroop,
  GachaInfo,
  ItemInfo,
  PowerupInfo,
  DeskPowerup,
  NewTroopCardPopup,
  NewPowerUpCardPopup,
  RewardGacha,
  ClassInfo,
  UnitStatInfo,
  UnitEquipmentInfo,
  NewSpecialUnlock,
  Quest,
  EquipFullSet,
  BossWarning,
  NoSpawnerWarning,
  BuildingUpgrade
};
DESCRIBED_ENUM(PopupName)

// The parameter is the popup's own Param, if it has one. False if there is no such popup, or nothing that
// could show it.
bool ShowPopup(PopupName name, std::any param = {});

}  // namespace Tarnholm
