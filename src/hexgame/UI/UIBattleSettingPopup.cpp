#include "hexgame/UI/UIBattleSettingPopup.h"

#include "frameworks/core/Audio/AudioManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"

namespace Tarnholm {

using Orvo::AudioManager;
using Orvo::UI::UIMessageBox;

DESCRIBE(UIBattleSettingPopup) {
  BASE(UIPopup);
  FIELDS(_stgSoundOn, _stgSoundOff);
  METHODS(OnBtnSoundClick, OnBtnHomeClick);
}

void UIBattleSettingPopup::OnShowing() {
  UIPopup::OnShowing();
  RefreshSound();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->SetPaused(PauseReason::Settings, true);
}

void UIBattleSettingPopup::OnHidden() {
  UIPopup::OnHidden();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->SetPaused(PauseReason::Settings, false);
}

void UIBattleSettingPopup::OnBtnSoundClick() {
  if (AudioManager* audio = AudioManager::Instance()) {
    bool isMute = _stgSoundOn && _stgSoundOn->Visible();
    audio->MuteSfx(isMute);
    audio->MuteMusic(isMute);
  }
  RefreshSound();
}

void UIBattleSettingPopup::RefreshSound() {
  const AudioManager* audio = AudioManager::Instance();
  Orvo::Utils::QDToggle* look = audio && audio->IsMuteSfx() ? _stgSoundOff : _stgSoundOn;
  if (look) look->Show();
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
