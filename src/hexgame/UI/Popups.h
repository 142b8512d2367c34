#pragma once

#include <any>

namespace Orvo::UI {
class UIPopup;
}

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
  BuildingUpgrade,
  BattleReturn
};

// The parameter is the popup's own Param, if it has one. False if there is no such popup, or nothing that
// could show it.
bool ShowPopup(PopupName name, std::any param = {});
Orvo::UI::UIPopup* FindPopup(PopupName name);  // whatever it is doing, if it was ever shown
void PutAway(PopupName name);                  // at once, if it is there

}  // namespace Tarnholm
