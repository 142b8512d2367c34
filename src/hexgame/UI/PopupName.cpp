/*
 * Opens popups by turning an enum value into its name and passing that to the UI manager, with
 * failures reported as false.
 */
#include "hexgame/UI/PopupName.h"

#include <exception>

#include "engine/base/Log.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Tarnholm {

// These names are what ShowPopup asks for, so renaming an entry asks for another popup.
DESCRIBE_ENUM(PopupName, None, GamePlay, BattleWin, BattleLose, Adventure, Troops, SkillTree, BattleSetting,
              Reward, Blessing, RogueliteChoice, RogueliteInfo, StageInfo, FeatureReward, WinstreakInfo,
              DailyRewards, Gacha, UnitInfo, DeskUnit, EvolveTroop, GachaInfo, ItemInfo, PowerupInfo,
              DeskPowerup, NewTroopCardPopup, NewPowerUpCardPopup, RewardGacha, ClassInfo, UnitStatInfo,
              UnitEquipmentInfo, NewSpecialUnlock, Quest, EquipFullSet, BossWarning, NoSpawnerWarning,
              BuildingUpgrade)

bool ShowPopup(PopupName name, std::any param) {
  // Without a manager it fails quietly; an exception, in contrast, is logged.
  if (!Orvo::UI::UIManager::IsInstanceValid()) return false;
  try {
    Orvo::UI::UIManager::ShowPopup(engine::EnumName(name), std::move(param));
    return true;
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("Cannot get or create popup: ") + error.what());
    return false;
  }
}

}  // namespace Tarnholm
