/*
 * Shows what the idle chest holds and lets the player collect it. While the popup is open, a
 * routine calls Refresh ten times a second, and the game's state changes call it too; texts,
 * colors and the button are set there from the IdleRewardSystem. The two rings run on their own
 * tweens, which Refresh restarts if they have strayed. Collecting claims through the game, plays
 * the currency burst and hides the popup; OnHidden ends the routine, the tweens and the
 * subscription.
 */
#include "game/Runtime/UI/Progress/VelmoraIdleRewardPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Define = VelmoraDefine;

DESCRIBE(VelmoraIdleRewardPopup) {
  BASE(UIPopup);
  FIELDS(_txtCollecting, _txtCollectionTime, _txtEssenceRate, _txtGoldRate, _txtPendingEssence,
         _txtPendingGold, _imgEssenceProgress, _imgGoldProgress, _btnCollect, _essenceFxSource, _goldFxSource,
         _sleepZzzEffect, _rateActiveColor, _rateInactiveColor);
  METHODS(OnBtnCollectClick);
}

namespace {

constexpr float RefreshIntervalSeconds = 0.1f;
// As a part of the full circle: a fifth of it may lie between the ring and the real time before
// the tween is started anew.
constexpr float RingMayDrift = 0.2f;

// The unit follows from the interval's length and the amount is printed undivided: 5 with 60
// seconds reads "5/m".
std::string BuildRateLabel(int amountPerInterval, float intervalSeconds) {
  const char* unit = intervalSeconds >= 3600 ? "h" : intervalSeconds >= 60 ? "m" : "s";
  return VelmoraUtils::FormatNumber(amountPerInterval) + "/" + unit;
}

// The burst grows in steps rather than with the amount: 49 gives 8 pieces, 50 gives 12, 4999 gives
// 16, and from 5000 on it stays at 20.
int ResolveSpawnCount(int64_t amount) {
  if (amount <= 0) return 0;
  return amount < 50 ? 8 : amount < 500 ? 12 : amount < 5000 ? 16 : 20;
}

}  // namespace

// The references that Refresh uses unchecked. Those left out here, such as _txtCollecting and
// _sleepZzzEffect, are optional and tested where they are used.
bool VelmoraIdleRewardPopup::HasReferences() const {
  return _txtCollectionTime && _txtEssenceRate && _txtGoldRate && _txtPendingEssence && _txtPendingGold &&
         _imgEssenceProgress && _imgGoldProgress && _btnCollect;
}

void VelmoraIdleRewardPopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) return Log::Error("VelmoraIdleRewardPopup is missing UI references.", this);
  for (Image* ring : {_imgEssenceProgress.Get(), _imgGoldProgress.Get()}) {
    ring->SetImageType(ImageType::Filled);
    ring->SetFill(FillMethod::Radial360, true);
  }
}

bool VelmoraIdleRewardPopup::IsIdleRewardFeatureUnlocked() const {
  return _game && _game->IsFeatureReached(GameplayFeatureType::IdleReward);
}

void VelmoraIdleRewardPopup::ShowIdleRewardStageLockedAlert() {
  const UnlockPoint& gate = Define::GameplayFeatureUnlock.at(GameplayFeatureType::IdleReward);
  UIManager::ShowAlert(
      Orvo::Format("Unlock at Battle {0}-{1} to open Idle Reward.", gate.Chapter, gate.Stage),
      Orvo::UI::AlertType::Normal);
}

void VelmoraIdleRewardPopup::OnShowing() {
  UIPopup::OnShowing();
  if (!_game) _game = VelmoraPrototypeGame::Instance();
  if (!HasReferences() || !_game) return Hide(true);
  // The runtime is set up before the unlock is asked for, as that answer comes from the game.
  _game->InitializeRuntime();
  if (!IsIdleRewardFeatureUnlocked()) {
    ShowIdleRewardStageLockedAlert();
    return Hide(false);
  }
  // Removing first leaves one subscription, however often the popup is shown; the routine below is
  // stopped before its start for the same reason.
  _game->OnStateChanged.Remove(this, &VelmoraIdleRewardPopup::Refresh);
  _game->OnStateChanged.Add(this, &VelmoraIdleRewardPopup::Refresh);
  StopRoutine(_refreshRoutine);
  _refreshRoutine = StartRoutine(CoRefresh());
}

void VelmoraIdleRewardPopup::OnHidden() {
  UIPopup::OnHidden();
  if (_game) _game->OnStateChanged.Remove(this, &VelmoraIdleRewardPopup::Refresh);
  StopRoutine(_refreshRoutine);
  // The rings' last tween loops without end, so it has to be killed here.
  StopProgressTweens();
  if (_sleepZzzEffect) _sleepZzzEffect->Stop(true);
}

// Refreshes before it waits, so the popup is filled as soon as the routine runs.
Routine VelmoraIdleRewardPopup::CoRefresh() {
  while (true) {
    Refresh();
    co_await RealSeconds(RefreshIntervalSeconds);
  }
}

void VelmoraIdleRewardPopup::Refresh() {
  const IdleRewardSystem* idle = _game ? _game->IdleReward() : nullptr;
  if (!idle || !HasReferences()) return;
  const float elapsed = idle->PendingCollectionSeconds();
  const bool isCapped = idle->IsCollectionCapped();

  _txtPendingEssence->SetText(VelmoraUtils::FormatNumber(static_cast<double>(idle->PendingEssence())));
  _txtPendingGold->SetText(VelmoraUtils::FormatNumber(static_cast<double>(idle->PendingGold())));
  _txtEssenceRate->SetText(
      BuildRateLabel(Define::IdleEssencePerInterval, Define::IdleEssenceIntervalSeconds));
  _txtGoldRate->SetText(BuildRateLabel(Define::IdleGoldPerInterval, Define::IdleGoldIntervalSeconds));
  for (Label* rate : {_txtEssenceRate.Get(), _txtGoldRate.Get()}) {
    rate->SetColor(isCapped ? _rateInactiveColor : _rateActiveColor);
  }
  if (_txtCollecting) _txtCollecting->SetText(isCapped ? "Full! It holds" : "Collecting for");
  // Time beyond the maximum isn't shown: the clock stops at the cap while the label before it says
  // that the chest is full.
  const float shown = std::clamp(elapsed, 0.0f, Define::IdleMaxCollectionSeconds);
  _txtCollectionTime->SetText(Orvo::Format("<color={0}>{1}</color>",
                                           Orvo::QDUtils::ColorToHex(_rateActiveColor),
                                           VelmoraUtils::FormatDuration(shown)));

  // The Ring refers to the tween member itself, so a new sequence made in the call replaces the
  // one kept here.
  SyncIntervalProgressTween({_imgEssenceProgress, _essenceProgressTween, Define::IdleEssenceIntervalSeconds},
                            elapsed, isCapped);
  SyncIntervalProgressTween({_imgGoldProgress, _goldProgressTween, Define::IdleGoldIntervalSeconds}, elapsed,
                            isCapped);
  if (_sleepZzzEffect) _sleepZzzEffect->SetPlaying(isCapped);
  _btnCollect->SetInteractable(idle->CanClaim());
  if (auto* text = _btnCollect->GetComponentInChildren<Label>()) {
    const float wait = idle->ClaimCooldownRemainSeconds();
    // Rounded up, so the last 0.3 seconds still read as one second and not as zero.
    text->SetText(wait > 0 ? "Collect in " + VelmoraUtils::FormatDuration(std::ceil(wait)) : "Collect");
  }
}

// Keeps a ring in step with the time. With an interval of 60 and 150 seconds elapsed, fmod leaves
// 30 and part is 0.5: the ring starts half full, fills up in 30 seconds, drops to empty and then
// fills once per 60 seconds. A capped chest has no tween and a full ring.
void VelmoraIdleRewardPopup::SyncIntervalProgressTween(Ring ring, float elapsed, bool isCapped) {
  if (isCapped) {
    ring.Tween.Kill();
    return ring.Image->SetFillAmount(1);
  }
  const float part = std::fmod(std::max(elapsed, 0.0f), ring.Interval) / ring.Interval;
  const bool isRight = std::abs(ring.Image->FillAmount() - part) <= RingMayDrift;
  // Refresh comes ten times a second; a ring that is near enough runs on, as a restart each time
  // would make it jerk.
  if (ring.Tween.IsPlaying() && isRight) return;
  ring.Tween.Kill();
  ring.Image->SetFillAmount(part);
  Sequence sequence;
  sequence.SetUnscaled();
  sequence.Append(FillTo(ring.Image, 1, std::max((1 - part) * ring.Interval, 0.01f)).SetEase(Ease::Linear));
  // Empties the ring so that the looped fill starts from 0. The pointer is copied because the ring
  // parameter is gone when the callback runs.
  sequence.AppendCallback(ring.Image, [image = ring.Image] { image->SetFillAmount(0); });
  sequence.Append(FillTo(ring.Image, 1, ring.Interval).SetEase(Ease::Linear).SetLoops(-1));
  ring.Tween = sequence;
}

void VelmoraIdleRewardPopup::StopProgressTweens() {
  _essenceProgressTween.Kill();
  _goldProgressTween.Kill();
}

void VelmoraIdleRewardPopup::OnBtnCollectClick() {
  if (!Expect(_game)) return;
  if (!IsIdleRewardFeatureUnlocked()) return ShowIdleRewardStageLockedAlert();
  const IdleRewardSystem* idle = _game->IdleReward();
  // Read before the claim, because the burst needs the amounts that were pending until then.
  const int64_t essence = idle ? idle->PendingEssence() : 0;
  const int64_t gold = idle ? idle->PendingGold() : 0;
  const bool isClaimed = _game->ClaimIdleReward();
  // Runs after a refused claim too, so the button and its waiting time are up to date if the popup
  // stays open.
  Refresh();
  if (!isClaimed) return;
  PlayClaimFx(essence, gold);
  Hide(false);
}

// Without the global UI or its effect just the sound is played. A currency with nothing pending
// gets no burst, and one without a source of its own starts from its amount label.
void VelmoraIdleRewardPopup::PlayClaimFx(int64_t essence, int64_t gold) {
  PlaySound("chest");
  VelmoraUIGlobal* global = VelmoraUIGlobal::Instance();
  UICurrencyBurstFlyEffect* effect = global ? global->CurrencyBurstFlyEffect.Get() : nullptr;
  if (!effect) return;
  auto play = [&](engine::RectTransform* source, Label* fallback, ItemType type, int64_t amount) {
    if (amount <= 0) return;
    effect->PlayItemFromAnchor(source ? source : fallback->GetRect(), static_cast<int>(type),
                               ResolveSpawnCount(amount));
  };
  play(_essenceFxSource, _txtPendingEssence, ItemType::Essence, essence);
  play(_goldFxSource, _txtPendingGold, ItemType::Coin, gold);
}

}  // namespace Quillora::UI
