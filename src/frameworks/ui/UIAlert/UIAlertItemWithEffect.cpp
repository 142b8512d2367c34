/*
 * Takes one alert through its stages: it rises and fades in, stands for a while, fades out and
 * returns to its manager. ShowFadeIn ends by passing the item to the manager's DisplayAlert;
 * Display is the stage after that and leads through ShowFadeOut to OnDoneAlert, which hands the
 * item back. The rise runs on the owner and the fade on its CanvasGroup, so without that component
 * the alert still rises but doesn't fade.
 */
#include "frameworks/ui/UIAlert/UIAlertItemWithEffect.h"

#include "engine/base/Log.h"
#include "engine/tween/Ease.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"
#include "frameworks/ui/UIAlert/UIAlertEffectManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIAlertItemWithEffect) {
  FIELDS(Manager, AlertMessage, AlertNormalColor, AlertErrorColor, _iconImage, _fadeCanvasGroup, MOVE_HEIGHT);
}

void UIAlertItemWithEffect::OnWake() {
  FadeCanvasGroup();
}

CanvasGroup* UIAlertItemWithEffect::FadeCanvasGroup() {
  if (!_fadeCanvasGroup) _fadeCanvasGroup = GetComponent<CanvasGroup>();
  // The search is repeated on each call while nothing is found, but exchange sets the flag on the
  // first failure, so the warning comes once per item.
  if (!_fadeCanvasGroup && !std::exchange(_hasLoggedMissingCanvasGroup, true)) {
    Log::Warning(
        "[UIAlertItemWithEffect] Missing CanvasGroup on " + Name() + ". Fade effect will be skipped.", this);
  }
  return _fadeCanvasGroup;
}

void UIAlertItemWithEffect::ShowFadeIn(float alertTimeShow, float startPositionY, AlertType type,
                                       const engine::Sprite* customIcon,
                                       const std::vector<std::string>& data) {
  for (const std::string& text : data) {
    if (text.empty() || !AlertMessage) continue;
    AlertMessage->SetText(text);
    AlertMessage->SetColor(type == AlertType::Normal ? AlertNormalColor : AlertErrorColor);
  }
  ApplyAlertIcon(customIcon);
  if (CanvasGroup* group = FadeCanvasGroup()) {
    group->SetAlpha(0);
    FadeTo(group, 1, alertTimeShow).SetEase(Ease::InExpo);
  }
  Owner()->SetLocalPosition({0, startPositionY});
  // The rise leads to the next stage because it runs even without a CanvasGroup. From 20, with the
  // default height of 80, it ends at 100.
  LocalMoveTo(Owner(), {0, startPositionY + MOVE_HEIGHT}, alertTimeShow)
      .SetEase(Ease::Linear)
      .OnComplete(this, [this] {
        if (Manager) Manager->DisplayAlert(this);
      });
}

void UIAlertItemWithEffect::ApplyAlertIcon(const engine::Sprite* customIcon) {
  if (!_iconImage) return;
  _iconImage->SetSprite(customIcon);
  _iconImage->SetEnabled(customIcon != nullptr);
  _iconImage->Owner()->SetActive(customIcon != nullptr);
}

Routine UIAlertItemWithEffect::Display(float displayTime, float fadeOutTime) {
  // The fade in lasts as long as the rise and may still lack its last step, which could overwrite
  // the alpha set below.
  KillTweens();
  if (CanvasGroup* group = FadeCanvasGroup()) group->SetAlpha(1);
  co_await Seconds(displayTime);
  ShowFadeOut(fadeOutTime);
}

void UIAlertItemWithEffect::ShowFadeOut(float alertTimeShow) {
  CanvasGroup* group = FadeCanvasGroup();
  // Without a fade there is no completion to wait for, so the item goes back now.
  if (!group) return OnDoneAlert();
  group->SetAlpha(1);
  FadeTo(group, 0, alertTimeShow).SetEase(Ease::OutExpo).OnComplete(this, [this] { OnDoneAlert(); });
}

void UIAlertItemWithEffect::KillTweens() {
  Tweens::Kill(Owner());
  if (CanvasGroup* group = FadeCanvasGroup()) Tweens::Kill(group);
}

void UIAlertItemWithEffect::OnDoneAlert() {
  KillTweens();
  if (Manager) Manager->EnqueueAlertItem(this);
}

}  // namespace Orvo::UI
