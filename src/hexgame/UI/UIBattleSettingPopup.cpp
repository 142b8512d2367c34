#include "hexgame/UI/UIBattleSettingPopup.h"

#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"

namespace Tarnholm {

using Orvo::UI::UIMessageBox;

DESCRIBE(UIBattleSettingPopup) {
  BASE(UIPopup);
  FIELDS(_txtStreak);
  METHODS(OnBtnHomeClick);
}

void UIBattleSettingPopup::OnShowing() {
  UIPopup::OnShowing();
  ShowWhatIsAtStake();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->SetPaused(PauseReason::Settings, true);
}

void UIBattleSettingPopup::OnHidden() {
  UIPopup::OnHidden();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->SetPaused(PauseReason::Settings, false);
}

void UIBattleSettingPopup::ShowWhatIsAtStake() {
  const PlayerDataManager* player = PlayerDataManager::Instance();
  const int streak = player && player->Profile() ? player->Profile()->WinStreak() : 0;
  _txtStreak->SetText(streak > 1    ? Orvo::Format("Giving up ends your streak of {0} wins.", streak)
                      : streak == 1 ? "Giving up ends your winning streak."
                                    : "");
}

void UIBattleSettingPopup::OnBtnHomeClick() {
  Orvo::UI::UIManager::ShowMessage("Confirm", "Are you sure to quit battle?",
                                   UIMessageBox::MessageBoxType::Yes_No,
                                   {this, [this](UIMessageBox::MessageBoxAction action) {
                                      if (action == UIMessageBox::MessageBoxAction::Accept) GiveUp();
                                      return true;
                                    }});
}

void UIBattleSettingPopup::GiveUp() {
  const Param* param = ParameterAs<Param>();
  if (param && param->GamePlayPopup) param->GamePlayPopup->OnCloseClick();
  OnCloseClick();
  GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && battle->StageManager()) battle->StageManager()->EndStage(false);
}

}  // namespace Tarnholm
