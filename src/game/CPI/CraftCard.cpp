#include "game/CPI/CraftCard.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/ui/Fades.h"
#include "frameworks/ui/UIAnimation/UIAction.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::Cpi {

using engine::Ease;
using engine::PointerEvent;
using engine::Sprite;
using engine::Tween;

DESCRIBE(CraftCard) {
  FIELDS(_bgImage, _imgRarity, _imgIcon, _draggingScale);
}

void CraftCard::OnDisable() {
  _visualTween.Kill();
  SetInputEnabled(false);
  _hold.PutBack();
  ShowHeld(false);
}

void CraftCard::SetInputEnabled(bool enabled) {
  enabled = enabled && HasContent() && Owner()->IsActiveInHierarchy();
  Group()->SetInteractable(enabled);
  Group()->SetBlocksRaycasts(enabled);
}

// At once, whatever is going on with it.
void CraftCard::Settle(float scale, float alpha, bool takesInput) {
  _visualTween.Kill();
  Owner()->SetLocalScale(std::max(scale, 0.01f));
  Group()->SetAlpha(alpha);
  ShowHeld(false);
  SetInputEnabled(takesInput);
}

void CraftCard::ShowHeld(bool held) {
  if (_bgImage) _bgImage->SetEnabled(!held);
}

void CraftCard::Bind(const Sprite* spellIcon, const Sprite* rarityFrame, std::string_view kind) {
  _hold.PutBack();
  UI::ShowSprite(_imgIcon, spellIcon);
  UI::ShowSprite(_imgRarity, rarityFrame);
  if (const Sprite* back = UI::CommonIcons::Get(fmt::format("mode_card_{}", kind)); back && _bgImage)
    _bgImage->SetSprite(back);
  Settle(1, 1, true);
}

void CraftCard::PrepareAnimatedShow(float hiddenScale) {
  if (!HasContent()) return;
  _hold.PutBack();
  Settle(hiddenScale, 0, false);
}

void CraftCard::SetVisibleImmediate() {
  if (HasContent()) Settle(1, 1, true);
}

void CraftCard::SetHiddenImmediate(float hiddenScale) {
  _hold.PutBack();
  Settle(hiddenScale, 0, false);
}

Tween CraftCard::Animate(float scale, float alpha, float durationSeconds, float delaySeconds) {
  const float duration = std::max(durationSeconds, 0.01f);
  const bool comes = alpha > 0;
  engine::Sequence both;
  both.Append(ScaleTo(Owner(), scale, duration).SetEase(comes ? Ease::OutBack : Ease::InBack));
  both.Join(FadeTo(Group(), alpha, duration).SetEase(comes ? Ease::OutCubic : Ease::InCubic));
  both.SetDelay(delaySeconds).SetUnscaled();
  return _visualTween = both;
}

Tween CraftCard::PlayAnimatedShow(float durationSeconds, float hiddenScale, float delaySeconds) {
  if (!HasContent()) return {};
  Settle(std::max(hiddenScale, 0.1f), 0, false);
  return Animate(1, 1, durationSeconds, delaySeconds).OnComplete(this, [this] { SetInputEnabled(true); });
}

Tween CraftCard::PlayAnimatedHide(float durationSeconds, float hiddenScale, float delaySeconds) {
  if (!HasContent()) return {};
  _visualTween.Kill();
  SetInputEnabled(false);
  return Animate(std::max(hiddenScale, 0.1f), 0, durationSeconds, delaySeconds);
}

// Drag -----------------------------------------------------------------------------------------------------

void CraftCard::OnBeginDrag(const PointerEvent& event) {
  if (!HasContent() || !Group()->Interactable() || !_hold.Take(GetRect(), event)) return;
  Group()->SetBlocksRaycasts(false);
  Owner()->SetLocalScale(_draggingScale);
  ShowHeld(true);
  _hold.Follow(event);
}

void CraftCard::OnDrag(const PointerEvent& event) {
  _hold.Follow(event);
}

void CraftCard::OnEndDrag(const PointerEvent& event) {
  if (!_hold.IsHeldBy(event)) return;
  Settle(1, 1, true);
  const bool isTaken = TryDrop(event.Position);
  if (isTaken) Orvo::UI::PlaySFX("equip");
  _hold.PutBack(!isTaken);
}

}  // namespace Quillora::Cpi
