#include "game/Runtime/UI/UIGlobal/VelmoraPrototypeBootstrap.h"

#include <algorithm>

#include "engine/ui/Fades.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(GameTitle) {
  FIELDS(_group, _staySeconds, _fadeSeconds);
}

void GameTitle::OnStart() {
  StartRoutine(ShowThenGo());
}

Routine GameTitle::ShowThenGo() {
  co_await RealSeconds(_staySeconds);
  if (_group) {
    _group->SetBlocksRaycasts(false);
    FadeTo(_group, 0, _fadeSeconds).SetUnscaled();
  }
  co_await RealSeconds(_fadeSeconds);
  Destroy(Owner());
}

}  // namespace Quillora::UI

namespace Quillora {

using namespace engine;
using Orvo::UI::UIManager;

DESCRIBE(VelmoraUIGlobal) {
  FIELDS(CurrencyBurstFlyEffect, ObjCurrencyContainer, ObjCurrencyGold, ObjCurrencyGem, _uiMainMenu);
}
DESCRIBE(FeatureOpening) {
  FIELDS(Feature, PetPlace, Text, Icon);
}
DESCRIBE(VelmoraPrototypeBootstrap) {
  FIELDS(_game, _gameplayPopup, _autoShowPopup, _popupName, _preferUIManager, _syncUIGlobalWithChapter,
         _dungeonRuntimeService, _openings);
}

void VelmoraUIGlobal::OnInstanceWake() {
  if (ObjCurrencyContainer) ObjCurrencyContainer->SetActive(false);
}

void VelmoraPrototypeBootstrap::OnStart() {
  if (_game) _game->InitializeRuntime();
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  if (_dungeonRuntimeService) _dungeonRuntimeService->InitializeRuntime();
  BindBattleProgress();
  SyncUIGlobalState();
  if (_autoShowPopup) ShowFirstPopup();
}

void VelmoraPrototypeBootstrap::BindBattleProgress() {
  UnbindBattleProgress();
  if (!_syncUIGlobalWithChapter || !_game || !_game->BattleManager()) return;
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
    if (opening.PetPlace > 0 && opening.PetPlace >= pets) continue;  // nobody to take it
    const UnlockPoint& point = opening.PetPlace > 0
                                   ? VelmoraDefine::PetSlotUnlock.at(opening.PetPlace)
                                   : VelmoraDefine::GameplayFeatureUnlock.at(opening.Feature);
    const bool isHere = progress.Chapter == point.Chapter && progress.Stage == point.Stage;
    if (isHere && !VelmoraFeatureLockingManager::IsReached(point)) _newOpenings.push_back(&opening);
  }
  VelmoraFeatureLockingManager::SetCurrentProgress(progress.Chapter, progress.Stage);
  if (!_newOpenings.empty() && !_announcing.IsRunning()) _announcing = StartRoutine(Announce());
}

// Once the next battle can be seen, and one after the other.
Routine VelmoraPrototypeBootstrap::Announce() {
  co_await Seconds(1.6f);
  while (!_newOpenings.empty()) {
    co_await Until(this, [] { return UIManager::CanShowAlert(); });
    const FeatureOpening& opening = *_newOpenings.front();
    _newOpenings.erase(_newOpenings.begin());
    UIManager::ShowAlert(opening.Text, Orvo::UI::AlertType::Normal, opening.Icon);
    Orvo::UI::PlaySFX("upgrade_done");
    co_await Seconds(2);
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
    VelmoraFeatureLockingManager::SetHighestProgress(profile.HighestChapter, profile.HighestStage);
  }
  const VelmoraBattleManager* battle = _game ? _game->BattleManager() : nullptr;
  VelmoraFeatureLockingManager::SetCurrentProgress(battle ? battle->Chapter() : 1,
                                                   battle ? battle->Stage() : 1);
}

void VelmoraPrototypeBootstrap::ShowFirstPopup() {
  if (_preferUIManager && UIManager::Instance() && _popupName != PopupName::None) {
    return UI::ShowPopup(_popupName);
  }
  if (!_gameplayPopup) return;
  _gameplayPopup->Initialize({});
  _gameplayPopup->Show({});
}

}  // namespace Quillora
