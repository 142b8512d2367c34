/*
 * Runs the main battle screen from its showing to its hiding: OnShowing subscribes to the battle
 * and begins the crafting, OnHidden ends both. In between, OnUpdate decides what the player gets
 * to see next, while the battle's events lead to covers, sounds and drop effects. News of a new
 * land that a window hides waits in _belatedNews until TellGreatNews finds the screen free; advice
 * after a defeat or word of a king can follow through SayAfterCover. These paths share flags such
 * as _hasWonAll, so the order in which they are read and cleared matters.
 */
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/UI/Gameplay/VelmoraAutoCraftPump.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayCraft.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/Progress/VelmoraIdleRewardPopup.h"
#include "game/Runtime/UI/Spells/VelmoraCraftChoicePopup.h"
#include "game/Runtime/UI/UIGlobal/VelmoraFeatureLocking.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::VisibilityState;
using Sorvani::Tutorial::TutorialManager;

DESCRIBE(VelmoraGameplayPopup) {
  BASE(BattleScreen);
  PARTS(_status);
  FIELDS(_enemyKillGoldDropEffect);
  METHODS(OnBtnCraftClick, OnBtnAutoCraftClick, OnBtnProbabilityUpgradeClick, OnBtnSpeedUpProbabilityClick,
          OnBtnClaimIdleClick, OnBtnOpenDungeonPopupClick);
}

namespace {

constexpr float SPELL_COOLDOWN_REFRESH_INTERVAL = 0.1f;
constexpr float PROBABILITY_COOLDOWN_TEXT_REFRESH_INTERVAL = 1;
// Seconds that CoverOnceInSight waits for open windows before it covers the screen anyway.
constexpr float PatienceWithWindows = 12;
// With SecondsOfCall this makes 5 * 3 = 15 seconds of calling at most.
constexpr int CallsForAuto = 5;
constexpr float SecondsOfCall = 3;
constexpr double SecondsToSeeHimFall = 1.5;
constexpr double SecondsForKing = 15;   // without a question over his fight
constexpr double SecondsToAnswer = 20;  // then a king waits no longer: the player may be away

std::string BuildMainBattleLoadingText(int chapter, int stage) {
  // Numbers below 1 are raised to 1, so 0 and 0 read "Battle 1-1".
  return Orvo::Format("Battle {0}-{1}", std::max(1, chapter), std::max(1, stage));
}

}  // namespace

// Coming and going -----------------------------------------------------------------------------------------

void VelmoraGameplayPopup::OnInit() {
  BattleScreen::OnInit();
  _craft = GetComponent<VelmoraGameplayCraft>();
  _questions = GetComponent<CraftQuestions>();
  _autoCraft = GetComponent<VelmoraAutoCraftPump>();
  _status.FindParts();
  if (!_status.HasReferences() || !HasSlotsAndCover()) {
    Log::Error(
        "VelmoraGameplayPopup is missing references: assign the stage text, the wave bar, eight spell "
        "slots and the loading overlay.",
        this);
  }
  if (!_craft || !_craft->HasReferences() || !_enemyKillGoldDropEffect) {
    Log::Error(
        "VelmoraGameplayPopup is missing craft references: assign the craft button, its result line, the "
        "pending craft item and the gold effects.",
        this);
  }
}

void VelmoraGameplayPopup::OnShowing() {
  BattleScreen::OnShowing();
  _status.HideNotifications();
  if (_game) {
    BindBattle();
    if (_craft) _craft->Begin(*_game, _slots);
  }
  _cooldownTicks = StartRoutine(TickProbabilityCooldown());
  _nextCooldownRefreshAt = Time::RealNow() + SPELL_COOLDOWN_REFRESH_INTERVAL;
  _firstCraftTutorialTriggered = false;
  RefreshNow();
  // The exchange clears the note, so the calls start once for each time that auto-craft was
  // interrupted by hiding.
  if (std::exchange(_missesAuto, false)) _callsForAuto = StartRoutine(CallForAuto());
}

void VelmoraGameplayPopup::OnHidden() {
  BattleScreen::OnHidden();
  // Has to be read before the lines below stop auto-craft and the calls. Calls still running count
  // too: a player who left before answering them is called again next time.
  _missesAuto = _callsForAuto.IsRunning() || (_game && _game->IsAutoCraftEnabled());
  if (_craft) _craft->End();
  if (_autoCraft) _autoCraft->StopAutoCraft("");
  UnbindBattle();
  for (RoutineHandle* routine : {&_cooldownTicks, &_waitingCover, &_callsForAuto}) StopRoutine(*routine);
  if (_enemyKillGoldDropEffect) _enemyKillGoldDropEffect->StopAndReset();
}

void VelmoraGameplayPopup::BindBattle() {
  // Drops earlier subscriptions first, so that showing the screen again does not add each handler
  // twice.
  UnbindBattle();
  _battle = _game->BattleManager();
  if (!_battle) return;
  _battle->OnMainModeEnemyKillGoldAwarded.Add(this, &VelmoraGameplayPopup::HandleEnemyKillGoldAwarded);
  _battle->OnWaveGemsAwarded.Add(this, &VelmoraGameplayPopup::HandleWaveGemsAwarded);
  _battle->OnCampaignWon.Add(this, &VelmoraGameplayPopup::HandleCampaignWon);
  _battle->OnMainModeEntryPreparing.Add(this, &VelmoraGameplayPopup::HandleMainModeEntryPreparing);
  _battle->OnStageTransitionPreparing.Add(this, &VelmoraGameplayPopup::HandleStageTransitionPreparing);
  if (_enemyKillGoldDropEffect) _enemyKillGoldDropEffect->SetWorldCamera(_battle->BattleCamera());
  int chapter, stage;
  // An entry may have been announced while this screen was not listening. It is then caught up
  // here, starting from full black. The overlay is tested first, so without one the entry is not
  // consumed.
  if (_loadingOverlay && _battle->TryConsumePendingMainModeEntryPreparing(chapter, stage)) {
    _loadingOverlay->Show(BuildMainBattleLoadingText(chapter, stage), true);
  }
  NoticeWhatHappened();
}

// The battle goes on behind other screens. Tells what the player has missed there, or which king waits for
// him.
void VelmoraGameplayPopup::NoticeWhatHappened() {
  if (_battle->IsWaitingForPlayer())
    StartRoutine(SayAfterCover("", Advice::WhatAwaits(*_game, _battle->Chapter(), _battle->Stage())));
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  if (!saved || !saved->Profile()) return;
  const int furthest = saved->Profile()->Model().HighestChapter;
  // Remembers the new value and compares it with the old one. With 3 known and 4 now, and the
  // battle in chapter 4, the news of the freed land is kept for later. A known value of 0 means
  // nothing to compare with, so nothing is told.
  const int known = std::exchange(_furthestLand, furthest);
  if (known > 0 && furthest > known && _battle->Chapter() == furthest)
    _belatedNews = TellOfFreedLand(furthest);
}

void VelmoraGameplayPopup::UnbindBattle() {
  if (!_battle) return;
  // Must come while _battle is still set: HoldBattle does nothing without it, and a pause made by
  // this screen would stay.
  HoldBattle(false);
  _battle->SetWatched(false);
  _hasWonAll = false;
  _battle->OnMainModeEnemyKillGoldAwarded.Remove(this, &VelmoraGameplayPopup::HandleEnemyKillGoldAwarded);
  _battle->OnWaveGemsAwarded.Remove(this, &VelmoraGameplayPopup::HandleWaveGemsAwarded);
  _battle->OnCampaignWon.Remove(this, &VelmoraGameplayPopup::HandleCampaignWon);
  _battle->OnMainModeEntryPreparing.Remove(this, &VelmoraGameplayPopup::HandleMainModeEntryPreparing);
  _battle->OnStageTransitionPreparing.Remove(this, &VelmoraGameplayPopup::HandleStageTransitionPreparing);
  _battle = nullptr;
}

// What it shows --------------------------------------------------------------------------------------------

void VelmoraGameplayPopup::RefreshNow() {
  // Slots, status and crafting are only refreshed when all these systems exist; until then the
  // notifications stay hidden.
  if (!_game || !_game->Wallet() || !_game->Inventory() || !_game->Probability() || !_game->IdleReward()) {
    return _status.HideNotifications();
  }
  _status.Refresh(*_game);
  _slots.Refresh(*_game);
  if (_craft) _craft->Refresh();
}

void VelmoraGameplayPopup::OnUpdate() {
  if (VisibilityState() != VisibilityState::Shown) return;
  TryPlayFirstCraftTutorial();
  if (_game) TellGreatNews();
  // Moves along with the clock until a fight with a new king begins, then stands still. HasNews
  // measures the time since the meeting from it.
  if (!IsFightingNewKing()) _kingMetAt = Time::RealNow();
  if (_questions && _game) _questions->Update(IsWindowOpen(), HasNews());
  // A question that nobody answers means that the player is away.
  const bool isAsked = _questions && _questions->IsAsking();
  // The same trick: the time stops moving when a question appears. One asked at second 100 makes
  // the player count as away after second 120.
  if (!isAsked) _askedAt = Time::RealNow();
  const bool isAway = isAsked && Time::RealNow() > _askedAt + SecondsToAnswer;
  // Watched means here that no window is open, or that a question has gone unanswered for too
  // long.
  if (_battle) _battle->SetWatched(!IsWindowOpen() || isAway);
  if (_autoCraft) _autoCraft->TryProgressAutoCraft();
  // The slots' cooldowns are redrawn about ten times a second; everything above runs each frame.
  if (!_game || Time::RealNow() < _nextCooldownRefreshAt) return;
  _nextCooldownRefreshAt = Time::RealNow() + SPELL_COOLDOWN_REFRESH_INTERVAL;
  _slots.RefreshSpellCooldownStatuses(*_game);
}

// After a look at other screens the player may not notice for minutes that auto-craft has stopped. So its
// button calls him, and one tap is enough.
Routine VelmoraGameplayPopup::CallForAuto() {
  // Calling earlier would be lost behind a window or a cover, or would compete with news.
  co_await Until(this, [this] { return !IsWindowOpen() && !IsCovered() && !HasNews(); });
  if (_craft && Chances(*_game).CanStartAuto()) _craft->ShowResultText("Tap Auto to go on!");
  // The condition is checked again before each call, so the calling ends early once auto-craft can
  // no longer be started, for instance because it has been.
  for (int calls = 0; calls < CallsForAuto && Chances(*_game).CanStartAuto(); ++calls) {
    _status.PointAt(AdvicePlace::Auto);
    co_await RealSeconds(SecondsOfCall);
  }
}

Routine VelmoraGameplayPopup::TickProbabilityCooldown() {
  // Has no end of its own; OnHidden stops it. The text is refreshed at once and then every second.
  while (true) {
    _status.RefreshProbabilityCooldownText(_game);
    co_await RealSeconds(PROBABILITY_COOLDOWN_TEXT_REFRESH_INTERVAL);
  }
}

void VelmoraGameplayPopup::TryPlayFirstCraftTutorial() {
  if (_firstCraftTutorialTriggered || !_game || !_game->Inventory()) return;
  // Someone who has crafted before needs no lesson, so the flag is set without playing anything.
  // The returns below leave it unset, and the next frame tries again.
  if (_game->Inventory()->TotalCraftCount() > 0) {
    _firstCraftTutorialTriggered = true;
    return;
  }
  TutorialManager* tutorial = TutorialManager::Instance();
  if (!tutorial || tutorial->CurrentStep() || !_craft || !_craft->CanBePressed()) return;
  if (_loadingOverlay && _loadingOverlay->IsShown()) return;  // he should see what it is all about
  if (IsWindowOpen()) return;                                 // and read messages first
  // Set before the step is looked up, so a step that does not exist is not searched for in every
  // frame.
  _firstCraftTutorialTriggered = true;
  const std::string step = EnumName(TutorialStepId::Craft_TapButton);
  if (tutorial->GetStep(step)) tutorial->Play(step);
}

// The battle -----------------------------------------------------------------------------------------------

void VelmoraGameplayPopup::HandleMainModeEntryPreparing(int chapter, int stage) {
  // The entry is consumed afterwards even without an overlay; otherwise BindBattle could find it
  // still pending and show the cover a second time.
  if (_loadingOverlay) _loadingOverlay->Show(BuildMainBattleLoadingText(chapter, stage));
  _battle->TryConsumePendingMainModeEntryPreparing(chapter, stage);  // it has been told now
}

void VelmoraGameplayPopup::HandleStageTransitionPreparing(int chapter, int stage, bool isDeathReturn) {
  if (!Expect(_loadingOverlay)) return Refresh();
  // Defeats and stages seen before are covered at once. Only the first step into a new land waits
  // for a clear view.
  if (isDeathReturn || !IsNewLand(chapter, stage)) return Cover(chapter, stage, isDeathReturn);
  _waitingCover = StartRoutine(CoverOnceInSight(chapter, stage));
}

// Waits until no window hides what happens only once. Not for ever, since the player may be away.
Routine VelmoraGameplayPopup::CoverOnceInSight(int chapter, int stage) {
  float patience = PatienceWithWindows;
  while (IsWindowOpen() && patience > 0) {
    patience -= Time::Delta();
    // The transition is prolonged by just the time that passes here, so that it does not run out
    // while the cover is waiting.
    _battle->ProlongStageTransition(Time::Delta());
    co_await NextFrame();
  }
  Cover(chapter, stage, false);
  if (_autoCraft) _autoCraft->Rest(_loadingOverlay->TotalDisplayDuration());
}

void VelmoraGameplayPopup::Cover(int chapter, int stage, bool isDeathReturn) {
  const std::string battle = BuildMainBattleLoadingText(chapter, stage);
  // TellOfLand reads _hasWonAll, so the news has to be built before the next line clears the flag.
  const std::string news = isDeathReturn ? AdviseAfterDefeat() : TellOfLand(chapter, stage);
  const bool isHidden = IsWindowOpen(), hasWonAll = std::exchange(_hasWonAll, false);
  if (!isDeathReturn && !hasWonAll) PlaySound("wave_clear");
  _loadingOverlay->Show(isDeathReturn ? "<color=#ff1919>You Died</color>\nReturn " + battle : battle, false,
                        isHidden ? "" : news);
  StartRoutine(RefreshOnceCovered());
  if (isDeathReturn) _loadingOverlay->Mourn();
  // A tip keeps the cover up longer, and the transition has to last as much longer.
  _battle->ProlongStageTransition(_loadingOverlay->SecondsForTip());
  if (hasWonAll) return _loadingOverlay->Celebrate("wave_clear");
  if (!isDeathReturn && IsNewLand(chapter, stage)) {
    // Behind a window the news was left off the cover above. It is kept for TellGreatNews, which
    // shows a cover of its own.
    if (isHidden) {
      _belatedNews = news;
    } else {
      _loadingOverlay->Celebrate();
    }
    return;
  }
  // On a visible cover the player has already read the news, so a message is only needed when a
  // window was in the way.
  if (!isHidden || news.empty()) return;
  StartRoutine(SayAfterCover(isDeathReturn ? "You were beaten. Back to " + battle + "!\n" : "", news));
}

// The old land keeps its name as long as it can be seen.
Routine VelmoraGameplayPopup::RefreshOnceCovered() {
  co_await RealSeconds(_loadingOverlay->SecondsUntilCovered());
  Refresh();
}

// Says it when the cover has gone. If no window hid the cover, the player has read on it what happened, and
// only the news are left.
Routine VelmoraGameplayPopup::SayAfterCover(std::string whatHappened, std::string news) {
  for (; _loadingOverlay->IsShown(); co_await NextFrame()) {
    // One frame of the cover without a window is enough to drop the first part; the news is said
    // in either case.
    if (!IsWindowOpen()) whatHappened.clear();
  }
  if (VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance()) frame->SayOfBattle(whatHappened + news);
}

bool VelmoraGameplayPopup::IsNewLand(int chapter, int stage) const {
  // Chapter 1 is left out since no land comes before it that could have been freed.
  return stage == 1 && chapter > 1 && !VelmoraFeatureLockingManager::IsReached({chapter, stage});
}

// Towards the end he hears how near it is.
std::string VelmoraGameplayPopup::TellOfFreedLand(int chapter) const {
  constexpr int FewLands = 12;
  // Counts the new land itself. With 20 chapters, entering 9 leaves 20 - 9 + 1 = 12 and the number
  // is told; entering 8 leaves 13, and entering 20 leaves 1, and both get the plain sentence.
  const int left = VelmoraConfigManager::BattleStageWave->GetMaxChapter() - chapter + 1;
  const std::string next = _battle->GetLandName(chapter);
  return Orvo::Format("You have freed {0}!\n", _battle->GetLandName(chapter - 1)) +
         (left > 1 && left <= FewLands ? Orvo::Format("{0} more to go. Now on to {1}!", left, next)
                                       : Orvo::Format("Now on to {0}!", next));
}

bool VelmoraGameplayPopup::IsLandFree(int chapter) const {
  // The last land has no next chapter to be reached, so there the won campaign has to tell.
  return _game->IsCampaignWon() || VelmoraFeatureLockingManager::IsReached({chapter + 1, 1});
}

bool VelmoraGameplayPopup::IsFightingNewKing() const {
  return _game && _battle && _battle->IsFightingKing() && !IsLandFree(_battle->Chapter());
}

// A land that he has freed, and the king of the next one, deserve a moment.
std::string VelmoraGameplayPopup::TellOfLand(int chapter, int stage) {
  if (IsNewLand(chapter, stage)) {
    // Noted here as well, or NoticeWhatHappened would tell of the same land again at the next
    // showing.
    _furthestLand = chapter;
    return TellOfFreedLand(chapter);
  }
  if (_hasWonAll) {
    const std::vector<Goal> left = Goal::AllOpen(*_game);
    // Each win shows the next open goal: with three of them the picks are 0, 1, 2, 0. The
    // remainder keeps the index in range when the list has become shorter, and an empty list is
    // ruled out first.
    return "The kingdom is safe!" + (left.empty() ? "" : "\n" + left[_timesWon++ % left.size()].Wish());
  }
  // The exchange stands last, so a chapter is only noted when its king is really about to be
  // announced. Returning to the same king then brings no second announcement.
  if (IsLandFree(chapter) || !VelmoraBattleManager::IsKingsBattle(chapter, stage) ||
      std::exchange(_announcedKing, chapter) == chapter)
    return {};
  PlaySound("boss_appear");
  return Advice::WhatAwaits(*_game, chapter, stage);
}

// Picks what helps against such a defeat and was told least often. The button that it is about jumps
// meanwhile.
std::string VelmoraGameplayPopup::AdviseAfterDefeat() {
  if (!_game || !_game->Wallet()) return {};
  const std::vector<Advice> all = Advice::AfterDefeat(*_game);
  // With counts of 2, 0 and 0 the second advice is taken, since the first of equals wins. The list
  // must hold at least one entry, as the result is dereferenced.
  const Advice& advice =
      *std::ranges::min_element(all, {}, [this](const Advice& each) { return _timesAdvised[each.Text]; });
  ++_timesAdvised[advice.Text];
  _status.PointAt(advice.Place);
  return advice.Text;
}

void VelmoraGameplayPopup::HandleEnemyKillGoldAwarded(Vector3 place, int64_t gold) {
  if (_enemyKillGoldDropEffect && gold > 0) _enemyKillGoldDropEffect->PlayDrop(place, gold);
}

void VelmoraGameplayPopup::HandleWaveGemsAwarded(Vector3 place, int64_t gems) {
  if (_enemyKillGoldDropEffect) _enemyKillGoldDropEffect->PlayGems(place, gems);
}

// The last stage can be won again and again.
void VelmoraGameplayPopup::HandleCampaignWon() {
  // Stays set until the next Cover, which then celebrates the win, or until the battle is unbound.
  _hasWonAll = true;
  _victoryAt = Time::RealNow() + SecondsToSeeHimFall;
}

// Nothing new is asked before he has seen it.
bool VelmoraGameplayPopup::HasNews() const {
  // Needs a _game. Besides a cover that waits or still tells something, and a victory not yet
  // seen, the first 15 seconds against a new king count as news.
  return _waitingCover.IsRunning() || _game->HasNewVictory() ||
         (_loadingOverlay && _loadingOverlay->IsTelling()) ||
         (IsFightingNewKing() && Time::RealNow() < _kingMetAt + SecondsForKing);
}

// The battle stands still until the player has seen that he has won the campaign.
void VelmoraGameplayPopup::HoldBattle(bool holds) {
  // Called in every frame, but only a change gets through, so each pause is matched by exactly one
  // resume.
  if (!_battle || std::exchange(_holdsBattle, holds) == holds) return;
  if (holds) {
    _battle->PauseByExternalSystem();
  } else {
    _battle->ResumeFromExternalSystem();
  }
}

void VelmoraGameplayPopup::TellGreatNews() {
  // Comes before the early return: the battle has to stand still even while a window or cover
  // delays the victory window.
  HoldBattle(_game->HasNewVictory());
  if (IsWindowOpen() || IsCovered()) return;
  // Belated news goes before the victory window. The exchange empties it, so it is shown once.
  if (!_belatedNews.empty() && _battle) {
    _loadingOverlay->Show(BuildMainBattleLoadingText(_battle->Chapter(), _battle->Stage()), false,
                          std::exchange(_belatedNews, ""));
    return _loadingOverlay->Celebrate();
  }
  // Its window is as high as the screen: what is being said would lie on its button.
  if (!_game->HasNewVictory() || Time::RealNow() < _victoryAt || !UIManager::IsQuiet()) return;
  UIManager::ShowPopup("Victory");
}

// Taps -----------------------------------------------------------------------------------------------------

void VelmoraGameplayPopup::OnBtnCraftClick() {
  if (_craft) _craft->OnBtnCraftClick();
}

void VelmoraGameplayPopup::OnBtnAutoCraftClick() {
  // While the button is calling, one tap switches auto-craft on directly. At other times the pump
  // decides what the tap does.
  if (_callsForAuto.IsRunning() && _game && Chances(*_game).CanStartAuto())
    return _game->SetAutoCraftEnabled(true);
  if (_autoCraft) _autoCraft->OnBtnAutoCraftClick();
}

void VelmoraGameplayPopup::OnBtnProbabilityUpgradeClick() {
  if (!_game || !_game->IsFeatureReached(GameplayFeatureType::Probability)) return;
  OpenFromScreen(PopupName::ProbabilityInfomation);
}

void VelmoraGameplayPopup::OnBtnSpeedUpProbabilityClick() {
  if (!Expect(_game)) return;
  // A failure is told on the crafting's result line; the screen is refreshed in both cases.
  if (!_game->SpeedUpProbabilityUpgrade() && _craft) _craft->ShowResultText("Speed up failed");
  Refresh();
}

void VelmoraGameplayPopup::OnBtnClaimIdleClick() {
  // Before the feature is reached, the tap explains the lock instead of opening the window.
  if (_game && _game->IsFeatureReached(GameplayFeatureType::IdleReward)) {
    return OpenFromScreen(PopupName::VelmoraIdleReward);
  }
  VelmoraIdleRewardPopup::ShowIdleRewardStageLockedAlert();
}

void VelmoraGameplayPopup::OnBtnOpenDungeonPopupClick() {
  OpenFromScreen(PopupName::VelmoraDungeonList);
}

}  // namespace Quillora::UI
