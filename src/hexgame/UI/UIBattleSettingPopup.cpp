/*
 * Keeps the battle paused while the settings window is up and lets the player abandon it after a
 * question. Showing sets a pause reason and hiding clears the same one. The home button leads
 * through a Yes/No box to GiveUp, which closes the windows before it ends the stage.
 */
#include "hexgame/UI/UIBattleSettingPopup.h"

#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Battle/StageRewards.h"

namespace Tarnholm {

using Orvo::UI::UIMessageBox;

DESCRIBE(UIBattleSettingPopup) {
  BASE(UIPopup);
  FIELDS(_objStreak);
  METHODS(OnBtnHomeClick);
}

void UIBattleSettingPopup::OnShowing() {
  UIPopup::OnShowing();
  GamePlayManager* battle = GamePlayManager::Instance();
  // Without a battle the streak object stays hidden, and no stage id is asked for.
  _objStreak->SetActive(battle && EndsStreak(battle->CurrentStageId()));
  if (battle) battle->SetPaused(PauseReason::Settings, true);
}

void UIBattleSettingPopup::OnHidden() {
  UIPopup::OnHidden();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->SetPaused(PauseReason::Settings, false);
}

void UIBattleSettingPopup::OnBtnHomeClick() {
  Orvo::UI::UIManager::ShowMessage("Confirm", "Are you sure to quit battle?",
                                   UIMessageBox::MessageBoxType::Yes_No,
                                   {this, [this](UIMessageBox::MessageBoxAction action) {
                                      if (action == UIMessageBox::MessageBoxAction::Accept) GiveUp();
                                      return true;
                                    }});
}

// Runs only after Accept. The parameter or its play window may be missing; this window still
// closes and the stage still ends.
void UIBattleSettingPopup::GiveUp() {
  const Param* param = ParameterAs<Param>();
  if (param && param->GamePlayPopup) param->GamePlayPopup->OnCloseClick();
  OnCloseClick();
  GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && battle->StageManager()) battle->StageManager()->EndStage(false);
}

}  // namespace Tarnholm
