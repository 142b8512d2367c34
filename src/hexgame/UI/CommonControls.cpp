#include "hexgame/UI/CommonControls.h"

#include <exception>

#include "engine/base/Log.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/TholmAnalyticsManager.h"

namespace Tarnholm {

DESCRIBE_ENUM(PopupName, None, GamePlay, BattleWin, BattleLose, Adventure, Troops, SkillTree, BattleSetting,
              Reward, Blessing, RogueliteChoice, RogueliteInfo, StageInfo, FeatureReward, WinstreakInfo,
              DailyRewards, Gacha, UnitInfo, DeskUnit, EvolveTroop, GachaInfo, ItemInfo, PowerupInfo,
              DeskPowerup, NewTroopCardPopup, NewPowerUpCardPopup, RewardGacha, ClassInfo, UnitStatInfo,
              UnitEquipmentInfo, NewSpecialUnlock, Quest, EquipFullSet, BossWarning, NoSpawnerWarning,
              BuildingUpgrade)

DESCRIBE(ExpSliderUI) {
  BASE(ExpSlider);
}
DESCRIBE(LevelProgressor) {
  BASE(LevelBar);
}
DESCRIBE(UIFloatingText) {
  BASE(FloatingText);
}
DESCRIBE(UIFloatingTextManager) {
  BASE(FloatingTextManager);
}

bool ShowPopup(PopupName name, std::any param) {
  if (!Orvo::UI::UIManager::IsInstanceValid()) return false;
  try {
    Orvo::UI::UIManager::ShowPopup(engine::EnumName(name), std::move(param));
    return true;
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("Cannot get or create popup: ") + error.what());
    return false;
  }
}

const engine::Sprite* FindIcon(std::string_view name) {
  return !name.empty() && engine::Sprite::Exists(name) ? engine::Sprite::FindAsset(name) : nullptr;
}

bool ShowIcon(engine::Image* image, std::string_view name) {
  const engine::Sprite* icon = FindIcon(name);
  if (!image) return icon != nullptr;
  image->SetSprite(icon);
  image->SetEnabled(icon != nullptr);
  return icon != nullptr;
}

bool EnterBattle(int stage) {
  if (Orvo::UI::Transition::IsRunning()) return false;
  PlayerProfile& profile = *PlayerDataManager::Instance()->Profile();
  profile.SelectStage(stage);
  if (!ConfigManager::Stage->GetStage(profile.GetCurrentStage())) return false;
  TholmAnalyticsManager::LevelStarted(profile.GetCurrentStage());
  Orvo::UI::Transition::Load("scene_gameplay");
  return true;
}

void ExpSliderUI::OnWake() {
  if (!_slider) _slider = GetComponentInChildren<engine::Slider>(true);
  ExpSlider::OnWake();
}

}  // namespace Tarnholm
