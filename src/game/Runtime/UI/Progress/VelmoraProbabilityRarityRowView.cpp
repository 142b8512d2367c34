/*
 * Fills one rarity row for the spell book's levels, the auto-craft filter or dungeon eggs, and
 * plays the effect of an applied upgrade. Each bind sets the callback and the click handling anew,
 * as the row may have served another use before. The filter borrows the label of the current
 * chance for its tick; a click flips the tick and then tells the callback. The effect's tween is
 * kept, so that disabling the row or starting again can end it.
 */
#include "game/Runtime/UI/Progress/VelmoraProbabilityRarityRowView.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraProbabilityRarityRowView) {
  FIELDS(_btnRow, _imgRarity, _imgIconRarity, _txtRarityName, _txtCurrentPercent, _txtNextPercent, _imgFlash);
}

namespace {

// Negative chances show as 0%, and at most two decimals are kept, so 12.5 reads "12.5%".
std::string Percent(float percent) {
  return Orvo::Format("{0:0.##}%", std::max(0.0f, percent));
}

// Switches the label on as well, since BindDungeonEggProbability may have switched it off; a label
// that isn't set is skipped.
void ShowText(Label* label, const std::string& text) {
  if (!label) return;
  label->Owner()->SetActive(true);
  label->SetText(text);
}

}  // namespace

void VelmoraProbabilityRarityRowView::OnWake() {
  if (!_btnRow) _btnRow = GetComponent<Button>();
  if (!_imgFlash) {
    if (SceneObject* flash = Owner()->Find("ImgFlash")) _imgFlash = flash->GetComponent<Image>();
  }
  // Comes after the search for the flash, so that a found one starts hidden.
  ResetApplyUpgradeEffectVisual();
}

void VelmoraProbabilityRarityRowView::BindLook(VelmoraRarity rarity, const Sprite* raritySprite,
                                               const std::string& name) {
  _boundRarity = rarity;
  ShowSprite(_imgRarity, raritySprite);
  ShowSprite(_imgIconRarity, CommonIcons::Get(Orvo::Format("icon_tier_{0}", static_cast<int>(rarity))));
  ShowText(_txtRarityName, name);
}

void VelmoraProbabilityRarityRowView::BindRowButton(bool interactable) {
  if (!_btnRow) return;
  // Removed before it is added, so binding a row again leaves one handler. With two, one click
  // would flip the tick twice and end where it began.
  _btnRow->OnClick.Remove(this, &VelmoraProbabilityRarityRowView::OnBtnRowClick);
  if (interactable) _btnRow->OnClick.Add(this, &VelmoraProbabilityRarityRowView::OnBtnRowClick);
  _btnRow->SetInteractable(interactable);
}

void VelmoraProbabilityRarityRowView::Bind(VelmoraRarity rarity, const Sprite* raritySprite,
                                           float currentPercent, float nextPercent) {
  _onAutoFilterChanged = {};
  BindRowButton(false);
  BindLook(rarity, raritySprite, VelmoraUtils::GetDisplayName(rarity));
  ShowText(_txtCurrentPercent, Percent(currentPercent));
  ShowText(_txtNextPercent, Percent(nextPercent));
}

void VelmoraProbabilityRarityRowView::BindAutoCraftFilter(VelmoraRarity rarity, const Sprite* raritySprite,
                                                          float percent, bool isSelected, CallbackOwner owner,
                                                          FilterChanged onAutoFilterChanged) {
  _onAutoFilterChanged = {owner, std::move(onAutoFilterChanged)};
  _autoFilterSelected = isSelected;
  BindLook(rarity, raritySprite, VelmoraUtils::GetDisplayName(rarity));
  ShowSelection();
  ShowText(_txtNextPercent, Percent(percent));
  BindRowButton(true);
}

void VelmoraProbabilityRarityRowView::BindDungeonEggProbability(const std::string& rarityName,
                                                                const Sprite* raritySprite, float percent) {
  _onAutoFilterChanged = {};
  BindRowButton(false);
  if (_txtCurrentPercent) _txtCurrentPercent->Owner()->SetActive(false);
  ShowSprite(_imgRarity, raritySprite);
  // Only a name is given here, so it is matched against the enum's names regardless of case, and
  // the number of the match picks the icon.
  for (int r = static_cast<int>(VelmoraRarity::Common); r <= static_cast<int>(VelmoraRarity::Divine); ++r) {
    if (!SameIgnoringCase(EnumName(static_cast<VelmoraRarity>(r)), rarityName)) continue;
    ShowSprite(_imgIconRarity, CommonIcons::Get(Orvo::Format("icon_tier_{0}", r)));
  }
  ShowText(_txtRarityName, IsBlank(rarityName) ? "Unknown" : rarityName);
  ShowText(_txtNextPercent, Percent(percent));
}

void VelmoraProbabilityRarityRowView::OnBtnRowClick() {
  _autoFilterSelected = !_autoFilterSelected;
  ShowSelection();
  _onAutoFilterChanged(_boundRarity, _autoFilterSelected);
}

void VelmoraProbabilityRarityRowView::ShowSelection() {
  ShowText(_txtCurrentPercent, _autoFilterSelected ? "[x]" : "[ ]");
}

// The effect ---------------------------------------------------------------------------------------------

Tween VelmoraProbabilityRarityRowView::PlayApplyUpgradeEffect(float durationSeconds, float scaleMultiplier,
                                                              float flashPeakAlpha) {
  ResetApplyUpgradeEffectVisual();
  // Half the time grows the row and half shrinks it: 0.24 s gives 0.12 s each. The floor of 0.01 s
  // keeps zero or negative durations away from the tweens.
  const float half = std::max(durationSeconds, 0.01f) / 2;
  Sequence effect;
  effect.SetUnscaled();
  effect.Append(ScaleTo(Owner(), std::max(scaleMultiplier, 1.0f), half).SetEase(Ease::OutCubic));
  effect.Append(ScaleTo(Owner(), 1, half).SetEase(Ease::InCubic));
  if (_imgFlash) {
    _imgFlash->Owner()->SetActive(true);
    // Inserted at fixed times, the two fades run beside the scaling instead of after it, so the
    // flash peaks when the row is largest.
    effect.Insert(0, FadeTo(_imgFlash.Get(), Clamp01(flashPeakAlpha), half).SetEase(Ease::OutCubic));
    effect.Insert(half, FadeTo(_imgFlash.Get(), 0, half).SetEase(Ease::InCubic));
  }
  effect.OnComplete(this, [this] { ResetApplyUpgradeEffectVisual(); });
  _applyEffectTween = effect;
  return effect;
}

void VelmoraProbabilityRarityRowView::ResetApplyUpgradeEffectVisual() {
  // The tween ends first, or it could still write over the scale and alpha set below.
  _applyEffectTween.Kill();
  Owner()->SetLocalScale(1);
  if (!_imgFlash) return;
  _imgFlash->SetAlpha(0);
  _imgFlash->Owner()->SetActive(false);
}

}  // namespace Quillora::UI
