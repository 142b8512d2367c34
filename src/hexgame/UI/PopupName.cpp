#include "hexgame/UI/PopupName.h"

#include "frameworks/ui/UIPopup/UIManager.h"

namespace Tarnholm {

DESCRIBE_ENUM(PopupName, None, GamePlay, BattleWin, BattleLose, Adventure, Troops, SkillTree, BattleSetting,
              Reward, Blessing, RogueliteChoice, RogueliteInfo, StageInfo, FeatureReward, WinstreakInfo,
              DailyRewards, Gacha, UnitInfo, DeskUnit, EvolveTroop, GachaInfo, ItemInfo, PowerupInfo,
              DeskPowerup, NewTroopCardPopup, NewPowerUpCardPopup, RewardGacha, ClassInfo, UnitStatInfo,
              UnitEquipmentInfo, NewSpecialUnlock, Quest, EquipFullSet, BossWarning, NoSpawnerWarning,
              BuildingUpgrade)

void ShowPopup(PopupName name, std::any param) {
  if (!Orvo::UI::UIManager::IsInstanceValid()) return;
  Orvo::UI::UIManager::ShowPopup(engine::EnumName(name), std::move(param));
}

}  // namespace Tarnholm
