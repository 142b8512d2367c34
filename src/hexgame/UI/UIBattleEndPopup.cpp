/*
 * Fills the popups that end or interrupt a battle. The win and lose popups share a base that plays
 * the sound, lists the rewards and starts the entrance; each then adds its own texts from the same
 * Param. The settings popup holds the battle paused while it is open and can give it up. Showing
 * must run through the base class first, and a missing Param leads to empty or hidden parts.
 */
#include "hexgame/UI/UIBattleEndPopup.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/StageRewards.h"
#include "hexgame/UI/BuildingInfo.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/UIRewardPopup.h"

namespace Tarnholm {

using Orvo::UI::UIMessageBox;

DESCRIBE(UIBattleEndPopup) {
  BASE(UIPopup);
  FIELDS(_lstItemGen, _popupStaggerScaleDynamic, _sound);
}
DESCRIBE(UIWinPopup) {
  BASE(UIBattleEndPopup);
  FIELDS(_txtWhy, _gatesFell, _gatesCrumbled, _objAllWon, _txtStreak, _next, _imgNext, _txtNext);
}
DESCRIBE(UILosePopup) {
  BASE(UIBattleEndPopup);
  FIELDS(_txtNews, _streakIsOver, _streakWaits, _better, _objNoCoins, _txtHint, _lessons, _helpers, _victor,
         _imgVictor, _txtVictor, _txtHelp, _coins, _txtCoins, _troopsHint, _skillHint, _coinsHint);
  METHODS(OnReplayClick);
}
DESCRIBE(UIBattleSettingPopup) {
  BASE(UIPopup);
  FIELDS(_objStreak);
  METHODS(OnBtnHomeClick);
}

void UIBattleEndPopup::OnShowing() {
  UIPopup::OnShowing();
  PlaySound(_sound);
  // The rewards are filled in before the entrance starts below.
  SetupReward();
  if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->Play();
}

void UIBattleEndPopup::SetupReward() {
  if (!_lstItemGen) return;
  const Param* param = ParameterAs<Param>();
  const std::vector<TholmItemInfo> rewards = param ? param->Rewards : std::vector<TholmItemInfo>();
  _lstItemGen->Owner()->SetActive(!rewards.empty());
  auto reward = rewards.begin();
  // The iterator advances with the items, so Setup must not return more of them than there are
  // rewards.
  for (auto* item : _lstItemGen->Setup<UITholmItem>(static_cast<int>(rewards.size()))) item->Setup(*reward++);
}

// It stays until the way back has covered it; the other popups go with their scene.
void UIBattleEndPopup::OnCloseClick() {
  Orvo::UI::Transition::Load("scene_main");
}

// The key counts as handled even while taps are refused, so nothing else reacts to it.
bool UIBattleEndPopup::OnBackClick() {
  if (TakesTaps()) OnCloseClick();
  return true;
}

void UIWinPopup::OnShowing() {
  UIBattleEndPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  _txtWhy->SetText(param && param->HaveGatesCrumbled ? _gatesCrumbled : _gatesFell);
  const bool isAllWon = param && param->Stage == ConfigStage::MaxStage;
  _objAllWon->SetActive(isAllWon);
  // After the last stage the streak gives way to the message that all is won. An empty text also
  // hides the frame around it.
  const std::string streak = param && !isAllWon ? GetStreakText(param->Streak) : "";
  _txtStreak->SetText(streak);
  _txtStreak->Owner()->Parent()->SetActive(!streak.empty());
  const bool isForFirstTime = param && param->Streak > 0;
  // A win without a streak count asks for news from the last stage on, not from its own.
  ShowNextNews(isForFirstTime ? param->Stage : ConfigStage::MaxStage);
}

void UIWinPopup::ShowNextNews(int stage) {
  const auto [next, id] = TholmUtils::GetNextNews(stage);
  // An id without a picture hides the news too. The picture is set by this very check.
  _next->SetActive(!id.empty() && ShowBuildingOrFace(_imgNext, id));
  if (!_next->IsActive()) return;
  // After stage 4, news in 5 is in "the next stage", but news in 7 is in "stage 7".
  const std::string where = next == stage + 1 ? "the next stage" : Orvo::Format("stage {0}", next);
  _txtNext->SetText(
      Orvo::Format("New {0} in {1}:\n{2}", BuildingInfo::GetKind(id), where, BuildingInfo::GetName(id)));
}

std::string UIWinPopup::GetStreakText(int streak) {
  const ConfigWinstreakRecord* step = ConfigManager::Winstreak->GetRecordByWinstreakCount(streak);
  if (!step) return "";
  // A streak as long as the table is a full one. With 5 records, 5 wins get this text, 3 get "3
  // wins in a row" and 1 gets "a new winning streak".
  if (streak == ConfigManager::Winstreak->Records().Count())
    return Orvo::Format("Includes {0} coins for a full winning streak!\nYour next win starts a new one.",
                        step->Reward);
  const std::string reason = streak == 1 ? "a new winning streak" : Orvo::Format("{0} wins in a row", streak);
  return Orvo::Format("Includes {0} coins for {1}", step->Reward, reason);
}

void UILosePopup::OnShowing() {
  UIBattleEndPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  const std::string news = param ? GetNews(*param) : "";
  _txtNews->SetText(news);
  _txtNews->Owner()->Parent()->SetActive(!news.empty());
  _objNoCoins->SetActive(!param || param->Rewards.empty());
  ShowVictor(param && !param->Rewards.empty() ? param->Victor : "");  // else there was no fight
  _txtHint->SetText(param ? GetLessonText(*param) : "");
  const std::string use = FindUseForCoins();
  _coins->SetActive(!use.empty());
  _txtCoins->SetText(use);
}

// Only one piece of news is shown, the most important first: the end of a streak, then _better,
// then a streak that waits. The last needs a stage that counts for streaks and a rested player.
std::string UILosePopup::GetNews(const Param& param) const {
  if (param.EndsStreak) return _streakIsOver;
  if (param.HasFollowedLast) return _better;
  const bool isKept = IsForStreak(param.Stage) && PlayerDataManager::Instance()->Profile()->IsRested();
  return isKept ? Orvo::Format(_streakWaits, GetCoinsOfNextWin()) : "";
}

std::string UILosePopup::GetLessonText(const Param& param) const {
  const auto text = _lessons.find(param.Lesson.Lesson);
  if (text == _lessons.end()) return "";
  // The texts can use {0} for the number and {1} for the name of the untrained one.
  return Orvo::Format(text->second, param.Lesson.Number,
                      BuildingInfo::GetName(engine::EnumName(param.Untrained)));
}

void UILosePopup::ShowVictor(const std::string& id) {
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(id);
  // The panel is active only with a row and a picture, so row can be dereferenced after the next
  // check.
  _victor->SetActive(row && ShowBuildingOrFace(_imgVictor, id));
  if (!_victor->IsActive()) return;
  _txtVictor->SetText(Orvo::Format("Beaten by: {0}", row->Name));
  _txtHelp->SetText(LeaveOutWhoIsNotThere(row->Description));
}

// The last sentence says who helps against him. Not each stage's shop has them.
std::string UILosePopup::LeaveOutWhoIsNotThere(const std::string& text) const {
  // Starts before the last character, so that the closing mark isn't found. In "Strong. Use
  // archers!" it finds the one at 6, and cutting there leaves "Strong.". A single sentence has no
  // such mark and stays whole.
  const size_t end = text.find_last_of(".!", text.size() - 2);
  if (end == text.npos) return text;
  // Needs a running battle with DefeatLessons on its stage manager.
  const auto* battle = StageManager::InBattle()->GetComponent<DefeatLessons>();
  const auto isOffered = [battle](BuildingId id) { return battle->IsOffered(id); };
  for (const auto& [word, helpers] : _helpers) {
    const bool isMeant = text.find(word, end) != text.npos;
    // One word whose helpers are all absent is enough to drop the sentence; a single helper on
    // offer keeps that word.
    if (isMeant && std::ranges::none_of(helpers, isOffered)) return text.substr(0, end + 1);
  }
  return text;
}

// The first use that applies wins: troops, then skills. The general hint comes only from the
// second defeat in a row on.
std::string UILosePopup::FindUseForCoins() const {
  const PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Profile()) return "";
  if (player->Troops()->HasUpgrade()) return _troopsHint;
  if (player->SkillTree()->CanBuyNext()) return _skillHint;
  return player->Profile()->DefeatsInARow() > 1 ? _coinsHint : "";
}

void UILosePopup::OnReplayClick() {
  // Plays the stage of this result again, not the default next one.
  if (const Param* param = ParameterAs<Param>()) EnterBattle(param->Stage);
}

void UIBattleSettingPopup::OnShowing() {
  UIPopup::OnShowing();
  // A building still held goes back to its place before the battle is paused.
  BuildingTouchDrag::PutBackHeld();
  GamePlayManager* battle = GamePlayManager::Instance();
  _objStreak->SetActive(battle && EndsStreak(battle->CurrentStageId()));
  if (battle) battle->SetPaused(PauseReason::Settings, true);
}

void UIBattleSettingPopup::OnHidden() {
  UIPopup::OnHidden();
  // Takes back the same reason that OnShowing set; without this the battle would stay paused for
  // it.
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->SetPaused(PauseReason::Settings, false);
}

// If the back key opened the popup, pressing it again leaves the app for the home screen. The
// popup isn't closed here, so the pause lasts. Otherwise the base class decides.
bool UIBattleSettingPopup::OnBackClick() {
  const Param* param = ParameterAs<Param>();
  if (!param || !param->IsOpenedByBackKey) return UIPopup::OnBackClick();
  engine::Device::LeaveToHomeScreen();
  return true;
}

void UIBattleSettingPopup::OnBtnHomeClick() {
  Orvo::UI::UIManager::ShowMessage("Confirm", "Are you sure to quit battle?",
                                   UIMessageBox::MessageBoxType::Yes_No,
                                   {this, [this](UIMessageBox::MessageBoxAction action) {
                                      if (action == UIMessageBox::MessageBoxAction::Accept) GiveUp();
                                      return true;
                                    }});
}

// Closes the battle's own popup, then this one, and ends the stage last, when both have been told
// to go.
void UIBattleSettingPopup::GiveUp() {
  const Param* param = ParameterAs<Param>();
  if (param && param->GamePlayPopup) param->GamePlayPopup->OnCloseClick();
  OnCloseClick();
  if (StageManager* stage = StageManager::InBattle()) stage->EndStage(false);
}

}  // namespace Tarnholm
