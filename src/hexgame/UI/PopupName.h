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

// Nothing happens in a scene without popups. The parameter is the popup's own Param, if it has one.
void ShowPopup(PopupName name, std::any param = {});

}  // namespace Tarnholm
