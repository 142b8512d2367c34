/*
 * Shows one choice out of several, for plain toggles and for tabs. In both, a group remembers the
 * current member, and ChangeTab turns the old one back before it marks the new one. Toggles show
 * or hide an object; a tab makes its button unpressable and hands the same flag to its effect,
 * where true means normal and false means current. isDefault and ShowTab take the same way as a
 * tap, through OnBaseClick. The sound button uses two toggles to show whether sound is muted.
 */
#include "frameworks/ui/UIButton/UIQDTab.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "frameworks/core/AudioManager.h"

namespace Orvo::Utils {

DESCRIBE(QDToggleGroup) {}
DESCRIBE(QDToggleEffect) {}
DESCRIBE(QDToggle) {
  FIELDS(group, effect);
  METHODS(Show, Hide);
}

void QDToggleGroup::ChangeTab(QDToggle* toggle) {
  // The old toggle is hidden first, so choosing the current one again ends with it shown.
  if (current) current->SetVisible(false);
  current = toggle;
  toggle->SetVisible(true);
}

void QDToggleGroup::HideTab(QDToggle* toggle) {
  // No other toggle takes its place: the group has no current one until the next ChangeTab.
  if (current == toggle) current = nullptr;
  toggle->SetVisible(false);
}

void QDToggleEffect::Visable() {
  Owner()->SetActive(true);
}
void QDToggleEffect::Disable() {
  Owner()->SetActive(false);
}

void QDToggle::Show() {
  if (group) group->ChangeTab(this);
}
void QDToggle::Hide() {
  if (group) group->HideTab(this);
}

void QDToggle::SetVisible(bool visible) {
  if (!effect) return Owner()->SetActive(visible);
  if (visible) {
    effect->Visable();
  } else {
    effect->Disable();
  }
}

void QDToggle::OnWake() {
  if (!group) return LogMissingGroup();
  if (!Owner()->IsActive()) return;
  // Of three active toggles in a group without a current one, the first to wake shows itself and
  // the other two switch their objects off. A toggle that was shown before it woke is already
  // current and stays.
  if (!group->Current()) return Show();
  if (group->Current() != this) Owner()->SetActive(false);
}

void QDToggle::LogMissingGroup() const {
  engine::Log::Error(Name(), this);
}

}  // namespace Orvo::Utils

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIQDToggle) {
  BASE(Utils::QDToggle);
}
DESCRIBE(UIQDTabBaseEffect) {}
DESCRIBE(UIQDTabGroup) {}
DESCRIBE(UIQDTab) {
  FIELDS(group, effect, isDefault, autoAddListener, btn, btnQd);
  METHODS(OnBaseClick);
}
DESCRIBE(UIQDTabController) {
  FIELDS(_lstTabs);
}
DESCRIBE(ImageEffect) {
  FIELDS(Img, NormalColor, DisableColor);
}
DESCRIBE(ImageSpriteEffect) {
  FIELDS(Img, NormalSprite, DisableSprite);
}
DESCRIBE(TextEffect) {
  FIELDS(TxtRich, NormalColor, DisableColor, HasOutline, OutNormalColor, OutDisableColor, IsDisableText);
}
DESCRIBE(RectTranformEffect) {
  FIELDS(RectTrans, LocalPosNormal, LocalPosDiable, ScaleNormal, ScaleDisable, LocalEulerAngelNormal,
         LocalEulerAngelDisable, IsResize, SizeEnable, SizeDisableble);
}
DESCRIBE(ActiveEffect) {
  FIELDS(Obj, NormalActive, DisableActive);
}
DESCRIBE(UIQDTabFullEffect) {
  BASE(UIQDTabBaseEffect);
  FIELDS(_lstImgs, _lstSpriteImgs, _lstTxts, _lstRectTrans, _lstActives);
}

namespace {

constexpr float ResizeSeconds = 0.2f;

}  // namespace

void UIQDToggle::LogMissingGroup() const {
  Log::Error("qd toggle group null " + Name(), this);
}

void UIQDTabGroup::ChangeTab(UIQDTab* tab) {
  // Released before the new one is locked: if the current tab is chosen again, the other order
  // would leave it pressable.
  if (current) current->SetInteraction(true);
  current = tab;
  tab->SetInteraction(false);
}

void UIQDTab::OnWake() {
  if (!_button) _button = btn;  // it may have been selected before
  // Skipped if OnBaseClick has already found the button, since that call also added the listener.
  if (!_button) FindButton(autoAddListener);
  if (isDefault) OnBaseClick();
}

void UIQDTab::FindButton(bool listen) {
  _button = GetComponent<Button>();
  if (!btnQd) btnQd = GetComponent<UIButton>();
  if (_button && listen) _button->OnClick.Add(this, &UIQDTab::OnBaseClick);
}

void UIQDTab::OnBaseClick() {
  if (!_button) _button = btn;
  // Needed when ShowTab selects a tab that hasn't woken yet: without a button, SetInteraction
  // returns early and the effect isn't played either.
  if (!_button) FindButton(true);
  if (group) group->ChangeTab(this);
}

void UIQDTab::SetInteraction(bool interaction) {
  if (!_button) return;
  _button->SetInteractable(interaction);
  if (btnQd) btnQd->SetInteractable(interaction);
  if (effect) effect->Play(interaction);
}

void UIQDTabController::RegisterTab(UIQDTab* tab) {
  if (std::find(_lstTabs.begin(), _lstTabs.end(), tab) != _lstTabs.end()) {
    return Log::Error("Error!!! Same tab", this);
  }
  _lstTabs.emplace_back(tab);
}

void UIQDTabController::ShowTab(int index) {
  // Counts from 0: with three tabs, 0 to 2 are valid and 3 is only logged.
  if (index < 0 || index >= static_cast<int>(_lstTabs.size())) {
    return Log::Error(fmt::format("Error!!! Not found item {}", index), this);
  }
  if (UIQDTab* tab = _lstTabs[static_cast<size_t>(index)]) tab->OnBaseClick();
}

void ImageEffect::SetIsNormal(bool normal) const {
  if (Img) Img->SetColor(normal ? NormalColor : DisableColor);
}

void ImageSpriteEffect::SetIsNormal(bool normal) const {
  if (Img) Img->SetSprite(normal ? NormalSprite : DisableSprite);
}

void TextEffect::SetIsNormal(bool normal) const {
  if (!TxtRich) return;
  TxtRich->SetColor(normal ? NormalColor : DisableColor);
  if (HasOutline) TxtRich->SetOutlineColor(normal ? OutNormalColor : OutDisableColor);
  if (IsDisableText) TxtRich->Owner()->SetActive(!normal);
}

void RectTranformEffect::SetIsNormal(bool normal) const {
  if (!RectTrans) return;
  RectTrans->SetAnchoredPosition(normal ? LocalPosNormal : LocalPosDiable);
  RectTrans->Owner()->SetLocalScale(normal ? ScaleNormal : ScaleDisable);
  // Only the z angle is used, so the element turns within its plane.
  RectTrans->Owner()->SetLocalRotation((normal ? LocalEulerAngelNormal : LocalEulerAngelDisable).z);
  if (!IsResize) return;
  // Ends a glide still under way, so that after a quick change of tabs two of them don't pull the
  // size to different targets.
  Tweens::Kill(RectTrans);
  SizeTo(RectTrans, normal ? SizeEnable : SizeDisableble, ResizeSeconds);
}

void ActiveEffect::SetIsNormal(bool normal) const {
  if (Obj) Obj->SetActive(normal ? NormalActive : DisableActive);
}

void UIQDTabFullEffect::SetIsNormal(bool normal) {
  // The element types share no base class, only a SetIsNormal of the same form, hence the generic
  // lambda.
  auto apply = [normal](const auto& elements) {
    for (const auto& element : elements) element.SetIsNormal(normal);
  };
  apply(_lstImgs);
  apply(_lstSpriteImgs);
  apply(_lstTxts);
  apply(_lstRectTrans);
  apply(_lstActives);
}

DESCRIBE(UISoundButton) {
  FIELDS(_stgSoundOn, _stgSoundOff);
  METHODS(OnBtnSoundClick);
}

void UISoundButton::OnBtnSoundClick() {
  if (AudioManager* audio = AudioManager::Instance()) {
    // The sound effects alone decide: if only the music was muted, a tap mutes both.
    const bool isMute = !audio->IsMuteSfx();
    audio->MuteSfx(isMute);
    audio->MuteMusic(isMute);
    audio->PlaySFX("toggle");  // silent when it has just been switched off
  }
  RefreshSound();
}

void UISoundButton::RefreshSound() {
  const AudioManager* audio = AudioManager::Instance();
  // Without an audio manager the "on" look is shown.
  Utils::QDToggle* look = audio && audio->IsMuteSfx() ? _stgSoundOff : _stgSoundOn;
  if (look) look->Show();
}

}  // namespace Orvo::UI
