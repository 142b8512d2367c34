#include "game/Runtime/UI/Gameplay/BattleScreen.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::VisibilityState;

DESCRIBE(VelmoraGameplayLoadingOverlay) {
  FIELDS(_fadeGroup, _imgLoadingBlackLayer, _txtLoadingInfo, _txtTip, _objCelebration, _loadingFadeDuration,
         _loadingAutoHideDelay, _tipSeconds);
}
DESCRIBE(BattleScreen) {
  BASE(UIPopup);
  PARTS(_slots);
  FIELDS(_game, _loadingOverlay, _healFloatingTextManager);
  METHODS(OnBtnEquipSlot0, OnBtnEquipSlot1, OnBtnEquipSlot2, OnBtnEquipSlot3, OnBtnEquipSlot4,
          OnBtnEquipSlot5, OnBtnEquipSlot6, OnBtnEquipSlot7);
}

float VelmoraGameplayLoadingOverlay::TotalDisplayDuration() const {
  return 2 * std::max(0.0f, _loadingFadeDuration) + std::max(0.0f, _loadingAutoHideDelay) + SecondsForTip();
}

float VelmoraGameplayLoadingOverlay::SecondsForTip() const {
  return _isTipNew ? std::max(0.0f, _tipSeconds) : 0;
}

void VelmoraGameplayLoadingOverlay::Show(std::string_view loadingText, bool fromDark,
                                         const std::string& tip) {
  if (!HasValidReferences()) return;
  Owner()->SetActive(true);
  SetEnabled(true);
  for (SceneObject* part : {_fadeGroup->Owner(), _imgLoadingBlackLayer->Owner(), _txtLoadingInfo->Owner()}) {
    part->SetActive(true);
  }
  _txtLoadingInfo->SetText(IsBlank(loadingText) ? "Loading..." : Trim(loadingText));
  if (_txtTip) _txtTip->SetText(tip);
  if (_objCelebration) _objCelebration->SetActive(false);
  _isTipNew = _txtTip && !tip.empty() && _readTips.insert(tip).second;
  StopRoutine(_running);
  if (fromDark) _fadeGroup->SetAlpha(1);
  _running = StartRoutine(ShowThenHide());
}

void VelmoraGameplayLoadingOverlay::Celebrate() {
  if (_objCelebration) _objCelebration->SetActive(true);
  Orvo::UI::PlaySFX("sfx_victory");
}

Routine VelmoraGameplayLoadingOverlay::ShowThenHide() {
  co_await Fade(true);
  co_await RealSeconds(std::max(0.0f, _loadingAutoHideDelay) + SecondsForTip());
  co_await Fade(false);
}

Routine VelmoraGameplayLoadingOverlay::Fade(bool show) {
  const float start = _fadeGroup->Alpha(), end = show ? 1 : 0;
  for (float elapsed = 0; elapsed < _loadingFadeDuration;) {
    elapsed += Time::RealDelta();
    _fadeGroup->SetAlpha(Lerp(start, end, std::min(1.0f, elapsed / _loadingFadeDuration)));
    co_await NextFrame();
  }
  _fadeGroup->SetAlpha(end);
  SetBlocking(show);
}

void VelmoraGameplayLoadingOverlay::SetBlocking(bool blocks) {
  _fadeGroup->SetInteractable(blocks);
  _fadeGroup->SetBlocksRaycasts(blocks);
}

void VelmoraGameplayLoadingOverlay::HideImmediate() {
  StopRoutine(_running);
  if (!_fadeGroup) return;
  _fadeGroup->SetAlpha(0);
  SetBlocking(false);
}

// BattleScreen ---------------------------------------------------------------------------------------------

bool BattleScreen::HasSlotsAndCover() {
  return _slots.HasReferences() && _loadingOverlay && _loadingOverlay->HasValidReferences();
}

void BattleScreen::OnShowing() {
  UIPopup::OnShowing();
  if (_loadingOverlay) _loadingOverlay->HideImmediate();
  if (!_game) _game = VelmoraPrototypeGame::Instance();
  if (!_game) return;
  _game->InitializeRuntime();
  _game->OnStateChanged.Add(this, &BattleScreen::Refresh);
  _slots.Begin(*_game);
  if (VelmoraBattleManager* battle = _game->BattleManager()) {
    battle->SetFloatingTextManager(_healFloatingTextManager);
  }
}

void BattleScreen::OnHidden() {
  UIPopup::OnHidden();
  _slots.End();
  if (_loadingOverlay) _loadingOverlay->HideImmediate();
  if (!_game) return;
  _game->OnStateChanged.Remove(this, &BattleScreen::Refresh);
  if (VelmoraBattleManager* battle = _game->BattleManager()) battle->SetFloatingTextManager(nullptr);
}

void BattleScreen::OnLateUpdate() {
  const auto state = VisibilityState();
  if (state != VisibilityState::Shown && state != VisibilityState::Showing) return;
  if (std::exchange(_isStale, false)) RefreshNow();
}

}  // namespace Quillora::UI
