/*
 * Leads the player through the screens of a dungeon run, driven by the events of the runtime
 * service once Bind has subscribed to them. Entering swaps the main screen for the dungeon's. The
 * end of a run starts a routine that goes through the reward window after a win, or straight on
 * otherwise, to the dungeon list; closing the list resumes the main game. A pending reward is
 * claimed when its window closes or when the game is paused, whichever comes first.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonFlowCoordinator.h"

#include <utility>

#include "engine/time/Wait.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonGameplayPopup.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonPopup.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonRunPopup.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/Spells/VelmoraSpellInfoPopup.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::UIPopup;

DESCRIBE(VelmoraDungeonFlowCoordinator) {
  FIELDS(_dungeonRuntimeService, _mainGameplayPopup, _dungeonGameplayPopup, _dungeonListPopup,
         _dungeonRewardPopup, _dungeonTabState, _mainGameplayTabState);
}

namespace {

constexpr float SecondsUntilNews = 2;

void HidePopup(PopupName name) {
  if (Orvo::UI::UIPopup* popup = FindVisiblePopup(name)) popup->Hide(true);
}

void ShowCurrencies(bool shown) {
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  if (frame && frame->ObjCurrencyContainer) frame->ObjCurrencyContainer->SetActive(shown);
}

// Those that can be opened over the dungeon's screen would hide how the run ends.
void CloseWindows() {
  for (const char* name : {VelmoraSpellInfoPopup::PopupName, "MessageBox"}) {
    UIManager* manager = UIManager::Instance();
    if (UIPopup* window = manager ? manager->GetPopup(name) : nullptr) window->HideNow();
  }
}

VelmoraTabBarGlobalManager* Tabs() {
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  return frame ? frame->MainMenu() : nullptr;
}

}  // namespace

// May be called repeatedly: without a service it leaves everything open for a later call, and once
// bound it doesn't subscribe again, which would run each handler twice.
void VelmoraDungeonFlowCoordinator::Bind() {
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  if (_isBound || !_dungeonRuntimeService) return;
  _isBound = true;
  _dungeonRuntimeService->OnDungeonEntered.Add(this, &VelmoraDungeonFlowCoordinator::HandleDungeonEntered);
  _dungeonRuntimeService->OnRunEnded.Add(this, &VelmoraDungeonFlowCoordinator::HandleRunEnded);
  _dungeonRuntimeService->OnDungeonExited.Add(this, &VelmoraDungeonFlowCoordinator::HandleDungeonExited);
}

void VelmoraDungeonFlowCoordinator::HandleDungeonEntered() {
  ShowCurrencies(false);
  HidePopup(_mainGameplayPopup);
  ShowPopup(_dungeonGameplayPopup);
}

// A second report is dropped while the first is still being shown, be it in the routine or in the
// reward window. Otherwise two endings would run side by side.
void VelmoraDungeonFlowCoordinator::HandleRunEnded(const RunResult& result) {
  if (!_ending.IsRunning() && !FindVisiblePopup(_dungeonRewardPopup)) _ending = StartRoutine(EndRun(result));
}

// Takes the result by value: the routine goes on after the event has returned, when a reference to
// the event's argument might no longer be valid.
Routine VelmoraDungeonFlowCoordinator::EndRun(RunResult result) {
  auto* screen = dynamic_cast<VelmoraDungeonGameplayPopup*>(FindVisiblePopup(_dungeonGameplayPopup));
  CloseWindows();
  const float seconds = screen ? screen->ShowRunEndLoading(result) : 0;
  co_await NextFrame();  // until then he still counts as in the dungeon
  if (seconds > 0) co_await RealSeconds(seconds);
  // A win without a UI manager takes this way too. No reward window could be closed then, so the
  // claim and the return to the list happen directly.
  if (!result.IsSuccess || !UIManager::Instance()) {
    HandleRewardClosed();
    // Comes after HandleRewardClosed, which brings up the list. Runs that end for any other reason
    // go back without advice.
    if (result.EndReason == Dungeon::Core::DungeonEndReason::PlayerDefeated) TellWhatHelps(result.ModeId);
    co_return;
  }
  ShowPopup(_dungeonRewardPopup,
            VelmoraDungeonRunPopupParam{result, {this, [this] { HandleRewardClosed(); }}});
}

// Said back at the list, where the player has time to read it.
void VelmoraDungeonFlowCoordinator::TellWhatHelps(const std::string& modeId) {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  if (!game || !frame) return;
  std::vector<Advice> all = Advice::AfterDefeat(*game);
  // The player is already at the dungeon list, so advice to go there would be of no use.
  std::erase_if(all, [](const Advice& advice) { return advice.Place == AdvicePlace::Dungeons; });
  const bool canSweep = _dungeonRuntimeService->GetLastCompletedStage(modeId) > 0;
  // Added last, and only the first entry is said. The sweep is therefore offered only if no other
  // advice is left, and the general words only if there is no stage to sweep either.
  if (canSweep) all.push_back({"Sweep the last battle that you have won here!"});
  frame->Say("You keep your key.\n" + (all.empty() ? "Come back stronger!" : all.front().Text));
}

// Called from several places, so it returns quietly when no result is pending.
void VelmoraDungeonFlowCoordinator::Claim() {
  if (!_dungeonRuntimeService || !_dungeonRuntimeService->HasPendingRunResult()) return;
  RunResult claimed;
  std::string reason;
  // The claim stands first in the condition, so it is tried even without a UI manager; only the
  // message about a failure needs one.
  if (!_dungeonRuntimeService->TryClaimPendingRunRewards(claimed, reason) && UIManager::Instance()) {
    UIManager::ShowAlert(reason, Orvo::UI::AlertType::Error);
  }
}

// Pays the reward before the game goes to the background: it may never come back to close the window.
void VelmoraDungeonFlowCoordinator::OnPause(bool paused) {
  if (paused) Claim();
}

// Runs when the reward window closes, and directly from EndRun when there is none. Claiming comes
// before the change of screens, so the reward is handled before the player can go on from the
// list.
void VelmoraDungeonFlowCoordinator::HandleRewardClosed() {
  Claim();
  ShowCurrencies(true);
  if (VelmoraTabBarGlobalManager* tabs = Tabs()) {
    auto* run = dynamic_cast<VelmoraDungeonGameplayPopup*>(FindVisiblePopup(_dungeonGameplayPopup));
    // Has to come before the tab change, as that takes the run's screen away.
    if (run) run->GoDark();
    tabs->OnTabChange(_dungeonTabState);  // hides the run's screen once the list is there
  } else {
    HidePopup(_dungeonGameplayPopup);
  }
  // Without a UI manager there is no list whose closing could call back, so the main game is
  // resumed at once.
  if (!UIManager::Instance()) return HandleListClosed();
  ShowPopup(_dungeonListPopup, VelmoraDungeonListPopupParam{{this, [this] { HandleListClosed(); }}});
}

void VelmoraDungeonFlowCoordinator::HandleListClosed() {
  // Refused if he has entered another dungeon.
  std::string reason;
  if (!_dungeonRuntimeService || !_dungeonRuntimeService->TryResumeMainGameplayAfterRun(reason)) return;
  VelmoraTabBarGlobalManager* tabs = Tabs();
  // Without a tab bar the main screen is shown directly, and the news about keys is left out.
  if (!tabs) return ShowPopup(_mainGameplayPopup);
  // Unless it was another tab that has closed the list.
  if (tabs->CurrentTab() == tabs->GetTab(_dungeonTabState)) tabs->OnTabChange(_mainGameplayTabState);
  // Started whichever tab closed the list; the routine itself decides whether there is anything to
  // tell.
  StartRoutine(TellOfLastKey());
}

// Tells what comes next, once the day's keys are used up.
Routine VelmoraDungeonFlowCoordinator::TellOfLastKey() {
  co_await RealSeconds(SecondsUntilNews);
  // Looked up only after the wait, since the game, the battle or the frame may have gone in the
  // meantime. While a key is left, nothing is said.
  const VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  const VelmoraBattleManager* battle = game ? game->BattleManager() : nullptr;
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  if (!battle || !frame || _dungeonRuntimeService->CountKeys() > 0) co_return;
  // Converts the difference to seconds as a float, so an hour and a half gives a count of 5400.
  const std::chrono::duration<float> untilKeys =
      _dungeonRuntimeService->GetNextKeyRefreshUtc() - Orvo::DateUtils::UTCNow();
  const std::string keys = VelmoraUtils::FormatDurationShort(untilKeys.count());
  const std::string king = Advice::WhatAwaits(*game, battle->Chapter(), battle->Stage());
  frame->Say("New keys come in " + keys + ".\n" + king);
}

// Brings back the currencies but not the main screen that HandleDungeonEntered has hidden;
// HandleListClosed sees to that. After HandleRewardClosed both steps may already be done, and
// repeating them does no harm.
void VelmoraDungeonFlowCoordinator::HandleDungeonExited() {
  HidePopup(_dungeonGameplayPopup);
  ShowCurrencies(true);
}

}  // namespace Quillora::UI
