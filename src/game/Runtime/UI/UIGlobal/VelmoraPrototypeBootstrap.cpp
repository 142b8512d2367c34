/*
 * Brings the game up with its scene: the title that covers the start, the runtimes, the first
 * popup and the greeting after a long absence. OnStart initializes the game and the dungeons,
 * follows the battle's progress, and brings the frame and the feature locks up to date before it
 * shows a popup. From then on each progress change passes through HandleBattleProgressChanged,
 * which queues what has just opened and then updates the locks. Announce and Greet run as routines
 * beside this, each kept to one run at a time by its handle.
 */
#include "game/Runtime/UI/UIGlobal/VelmoraPrototypeBootstrap.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(GameTitle) {
  FIELDS(_group, _picture, _staySeconds, _fadeSeconds);
}

void GameTitle::OnStart() {
  StartRoutine(ShowThenGo());
}

Routine GameTitle::ShowThenGo() {
  // With the defaults the title stays 1.3 seconds, the picture fades in 0.15 and the group behind
  // it in another 0.15, so the object goes after 1.6.
  co_await RealSeconds(_staySeconds);
  // Taps reach the screen below as soon as the fading begins.
  if (_group) _group->SetBlocksRaycasts(false);
  for (CanvasGroup* part : {_picture.Get(), _group.Get()}) {
    if (part) FadeTo(part, 0, _fadeSeconds / 2).SetUnscaled();
    // Waits for a missing part too, so the length stays the same.
    co_await RealSeconds(_fadeSeconds / 2);
  }
  Destroy(Owner());
}

}  // namespace Quillora::UI

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

namespace {
// Seconds, for the idle reward at a start as well as for the time between pause and return.
constexpr int LongAbsence = 3600;
constexpr float SecondsUntilGreeting = 1.5f, LatestGreeting = 30;
}  // namespace

DESCRIBE(FeatureOpening) {
  FIELDS(Feature, PetPlace, Text, Icon);
}
DESCRIBE(VelmoraPrototypeBootstrap) {
  FIELDS(_game, _gameplayPopup, _autoShowPopup, _popupName, _preferUIManager, _syncUIGlobalWithChapter,
         _dungeonRuntimeService, _openings);
}

void VelmoraPrototypeBootstrap::OnStart() {
  // The battle manager is asked for in the steps below, so the game is set up before them.
  if (_game) _game->InitializeRuntime();
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  if (_dungeonRuntimeService) _dungeonRuntimeService->InitializeRuntime();
  BindBattleProgress();
  SyncUIGlobalState();
  if (_autoShowPopup) ShowFirstPopup();
  // No pause has been noted at a start, so the seconds of idle reward still to collect stand for
  // the absence.
  if (_game && _game->IdleReward() && _game->IdleReward()->PendingCollectionSeconds() >= LongAbsence)
    _greeting = StartRoutine(Greet());
}

// Phones keep the game in the background for days.
void VelmoraPrototypeBootstrap::OnPause(bool paused) {
  const int64_t now = Orvo::DateUtils::UtcSecondNow();
  // Leaving only notes the time. Left at 1000 and back at 4600 makes 3600 seconds and greets; back
  // at 4599 does not.
  if (paused) {
    _leftAt = now;
  } else if (_leftAt > 0 && now - _leftAt >= LongAbsence && !_greeting.IsRunning()) {
    _greeting = StartRoutine(Greet());
  }
}

// Also beside the question with which auto-craft has waited for him.
bool VelmoraPrototypeBootstrap::CanBeGreeted() {
  const Orvo::UI::UIPopup* top = UIManager::GetTopVisiblePopup();
  return VelmoraUIGlobal::IsBattleInSight() || (top && top == UI::FindPopup(PopupName::VelmoraCraftChoice));
}

Routine VelmoraPrototypeBootstrap::Greet() {
  co_await RealSeconds(SecondsUntilGreeting);
  const double latest = Time::RealNow() + LatestGreeting;
  co_await Until(this, [latest] { return CanBeGreeted() || Time::RealNow() > latest; });
  const Ref<VelmoraUIGlobal> frame = VelmoraUIGlobal::Instance();
  // The wait also ends when its 30 seconds are over, so the question is asked again: a late
  // greeting is dropped rather than put over another screen.
  if (!frame || !CanBeGreeted()) co_return;
  const VelmoraBattleManager* battle = _game->BattleManager();
  const std::string goal = battle ? Advice::WhatIsNear(*_game, battle->Chapter(), battle->Stage()) : "";
  const std::string ready = Advice::WhatIsReady(*_game);
  // What is ready goes with the welcome, and the goal takes its place when nothing is. With both,
  // the goal follows as a line of its own that lapses when the battle moves on.
  frame->Say("Welcome back!\n" + (ready.empty() ? goal : ready));
  if (!ready.empty() && !goal.empty()) frame->SayOfBattle(goal);
}

void VelmoraPrototypeBootstrap::BindBattleProgress() {
  // Taking off the old binding first keeps a second call from leaving two handlers.
  UnbindBattleProgress();
  if (!_syncUIGlobalWithChapter || !_game || !_game->BattleManager()) return;
  // Remembered so that the handler is later removed from the very manager it was added to.
  _boundBattleManager = _game->BattleManager();
  _boundBattleManager->OnProgressChanged.Add(this, &VelmoraPrototypeBootstrap::HandleBattleProgressChanged);
}

void VelmoraPrototypeBootstrap::UnbindBattleProgress() {
  if (!_boundBattleManager) return;
  _boundBattleManager->OnProgressChanged.Remove(this,
                                                &VelmoraPrototypeBootstrap::HandleBattleProgressChanged);
  _boundBattleManager = nullptr;
}

void VelmoraPrototypeBootstrap::HandleBattleProgressChanged(BattleProgress progress) {
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  const int pets = saved && saved->Pet() ? static_cast<int>(saved->Pet()->Model().PetsOwned.size()) : 0;
  for (const FeatureOpening& opening : _openings) {
    // Places count from 0, so place 1 needs a second pet: with one pet owned, 1 >= 1 skips it.
    if (opening.PetPlace > 0 && opening.PetPlace >= pets) continue;  // nobody to take it
    const UnlockPoint& point = opening.PetPlace > 0
                                   ? VelmoraDefine::PetSlotUnlock.at(opening.PetPlace)
                                   : VelmoraDefine::GameplayFeatureUnlock.at(opening.Feature);
    const bool isHere = progress.Chapter == point.Chapter && progress.Stage == point.Stage;
    // Queued only on the first arrival. With a highest of 2-9, reaching 2-10 announces what opens
    // there; coming back to 2-10 after a fall does not. The pointers lead into _openings, which
    // must not change while any are queued.
    if (isHere && !VelmoraFeatureLockingManager::IsReached(point)) _newOpenings.push_back(&opening);
  }
  // Must follow the loop, since it raises the highest progress and IsReached would then already
  // hold for the point that has just opened.
  VelmoraFeatureLockingManager::SetCurrentProgress(progress.Chapter, progress.Stage);
  // A running Announce also takes what is added during its opening wait, so no second one is
  // started.
  if (!_newOpenings.empty() && !_announcing.IsRunning()) _announcing = StartRoutine(Announce());
}

// Once the next battle can be seen.
Routine VelmoraPrototypeBootstrap::Announce() {
  co_await Seconds(1.6f);
  while (!_newOpenings.empty()) {
    const FeatureOpening& opening = *_newOpenings.front();
    // Only the pointer leaves the queue; the opening itself lives in _openings, so the reference
    // stays good for the call below.
    _newOpenings.erase(_newOpenings.begin());
    UIManager::Tell({.Text = opening.Text, .Icon = opening.Icon, .Sound = "upgrade_done"});
  }
}

void VelmoraPrototypeBootstrap::SyncUIGlobalState() {
  if (VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance()) {
    if (frame->ObjCurrencyContainer) frame->ObjCurrencyContainer->SetActive(true);
    if (frame->MainMenu()) frame->MainMenu()->OnTabChange(TabBarState::MainGameplay);
  }
  if (!_syncUIGlobalWithChapter) return;
  VelmoraPlayerDataManager* data = VelmoraPlayerDataManager::Instance();
  if (data && data->Profile()) {
    const VelmoraProfileModel& profile = data->Profile()->Model();
    // The saved highest goes in before the current progress, so the elements see both when they
    // are told. Otherwise a player who fell back would find features locked that he had opened.
    VelmoraFeatureLockingManager::SetHighestProgress(profile.HighestChapter, profile.HighestStage);
  }
  const VelmoraBattleManager* battle = _game ? _game->BattleManager() : nullptr;
  VelmoraFeatureLockingManager::SetCurrentProgress(battle ? battle->Chapter() : 1,
                                                   battle ? battle->Stage() : 1);
}

void VelmoraPrototypeBootstrap::ShowFirstPopup() {
  // The popup is opened by name if there is a manager and a name; in other cases the scene's own
  // gameplay popup is used, if it has one.
  if (_preferUIManager && UIManager::Instance() && _popupName != PopupName::None) {
    return UI::ShowPopup(_popupName);
  }
  if (!_gameplayPopup) return;
  _gameplayPopup->Initialize({});
  _gameplayPopup->Show({});
}

}  // namespace Quillora
