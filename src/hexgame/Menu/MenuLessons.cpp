/*
 * Carries out what a highlighted menu button stands for while a lesson runs, then moves the lesson
 * on. Each click handler switches a tab or presses the matching button of a visible popup, and
 * then calls Next on the shared base. The two lessons that buy something also override Cost, which
 * the base writes into its label, and mark their lesson as complete after the step.
 */
#include "hexgame/Menu/MenuLessons.h"

#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/Menu/TabBarGlobalManager.h"
#include "hexgame/Menu/UIAdventurePopup.h"
#include "hexgame/Menu/UISkillTreePopup.h"
#include "hexgame/Menu/UITroopsPopup.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

using Orvo::UI::UIManager;

DESCRIBE(MenuLesson) {
  FIELDS(_tutorialStep, _txtCost);
}
DESCRIBE(TutTapBattle) {
  BASE(MenuLesson);
  METHODS(OnBtnBattleClick);
}
DESCRIBE(TutTroopTabMenu) {
  BASE(MenuLesson);
  METHODS(OnBtnMenuClick);
}
DESCRIBE(TutTroopTapItem) {
  BASE(MenuLesson);
  METHODS(OnBtnItemClick);
}
DESCRIBE(TutTroopTabAdventure) {
  BASE(MenuLesson);
  METHODS(OnBtnAdventureClick);
}
DESCRIBE(TutSkillTreeTabMenu) {
  BASE(MenuLesson);
  METHODS(OnBtnMenuClick);
}
DESCRIBE(TutSkillTreeTapItem) {
  BASE(MenuLesson);
  METHODS(OnBtnItemClick);
}

namespace {

// Without a global frame the tab stays as it is, but the handlers still go on to the next step.
void GoToTab(TabBarState tab) {
  if (UITholmGlobal* frame = UITholmGlobal::Instance()) frame->MainMenu()->OnTabChange(tab);
}

}  // namespace

void MenuLesson::OnEnable() {
  // Written only when the component is enabled, so a price that changes while it is shown doesn't
  // appear until the next time. Lessons that don't override Cost show 0 if they have a label.
  if (_txtCost) _txtCost->SetText(std::to_string(Cost()));
}

void MenuLesson::Next() {
  if (_tutorialStep) _tutorialStep->Next();
}

void TutTapBattle::OnBtnBattleClick() {
  // Gives null if the popup isn't visible or has another type; the lesson then goes on without a
  // start.
  auto* adventure = dynamic_cast<UIAdventurePopup*>(UIManager::GetVisiblePopup("Adventure"));
  if (adventure) adventure->OnBtnStartClick();
  Next();
}

void TutTroopTabMenu::OnBtnMenuClick() {
  GoToTab(TabBarState::Troop);
  Next();
}

void TutTroopTapItem::OnBtnItemClick() {
  auto* troops = dynamic_cast<UITroopsPopup*>(UIManager::GetVisiblePopup("Troops"));
  if (troops) troops->OnBtnUpgrade();
  Next();
  PlayerDataManager::Instance()->Tutorial()->SetTroopsComplete(true);
}

int TutTroopTapItem::Cost() const {
  const int level = PlayerDataManager::Instance()->Troops()->GetTroopLevel(TroopId::Soldier);
  // The price belongs to the level to be reached: a Soldier at level 3 shows the CostCoin of level
  // 4. Without such a record it is 0.
  const ConfigTroopLevelRecord* next = ConfigManager::TroopLevel->GetTroopLevel(level + 1);
  return next ? next->CostCoin : 0;
}

void TutTroopTabAdventure::OnBtnAdventureClick() {
  GoToTab(TabBarState::Adventure);
  Next();
}

void TutSkillTreeTabMenu::OnBtnMenuClick() {
  GoToTab(TabBarState::SkillTree);
  Next();
}

void TutSkillTreeTapItem::OnBtnItemClick() {
  auto* skills = dynamic_cast<UISkillTreePopup*>(UIManager::GetVisiblePopup("SkillTree"));
  if (skills) skills->OnBtnBuy();
  Next();
  PlayerDataManager::Instance()->Tutorial()->SetSkillTreeComplete(true);
}

int TutSkillTreeTapItem::Cost() const {
  const int bought = PlayerDataManager::Instance()->SkillTree()->GetUnlockedSkillNumber();
  // Counted from the skills already unlocked: after 2 of them, record 3 gives the price.
  const ConfigSkillTreeUnlockRecord* next = ConfigManager::SkillTreeUnlock->GetSkillRecordByIndex(bought + 1);
  return next ? next->Cost : 0;
}

}  // namespace Tarnholm
