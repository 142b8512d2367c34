/*
 * Lets a card be dragged from its place and dropped, animates its coming and going, and drives the
 * craft button and the book. DragHold moves the piece onto the canvas for the drag and remembers
 * its parent, order and position for PutBack. Settle is the common reset of the card: it ends the
 * tween and sets scale, alpha, background and input together. A drag goes through begin, follow
 * and end with the same touch, and binding, hiding or disabling the card ends it early.
 */
#include "game/CPI/CraftCard.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/ui/Fades.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::Cpi {

using engine::Ease;
using engine::PointerEvent;
using engine::Sprite;
using engine::Tween;
using engine::Vector2;

DESCRIBE(CraftCard) {
  FIELDS(_bgImage, _imgRarity, _imgIcon, _draggingScale, _draggingPositionOffset);
}
DESCRIBE(CraftBook) {
  FIELDS(_btnCraft, _bookMagic, _bookForgeAnimation, _bookIdleAnimation, _bookAnimationTimeScale,
         _bookForgeFallbackSeconds, _craftButtonShowDurationSeconds, _craftButtonHideDurationSeconds,
         _craftButtonHiddenScale);
}

// Gives the pointer's place in the coordinates of the piece's present parent, so the result
// changes meaning once Take has moved the piece. The piece must have a parent.
bool DragHold::Find(const PointerEvent& event, Vector2& place) const {
  const engine::RectTransform* sheet = _piece->Owner()->Parent()->GetRect();
  const engine::Canvas* canvas = engine::Canvas::Of(_piece->Owner());
  return sheet && canvas && sheet->ScreenToLocal(event.Position, canvas->WorldCamera(), place);
}

bool DragHold::Take(engine::RectTransform* piece, const PointerEvent& event) {
  engine::Canvas* canvas = engine::Canvas::Of(piece->Owner());
  // One touch holds the piece; a second one is refused until PutBack.
  if (_isHeld || !canvas) return false;
  _isHeld = true;
  _touchId = event.TouchId;
  _piece = piece;
  // Parent, position and order must be noted before the piece moves to the canvas, as the move
  // changes them.
  _home = piece->Owner()->Parent();
  _homePosition = piece->AnchoredPosition();
  _homeIndex = piece->Owner()->SiblingIndex();
  _piece->Owner()->SetParent(canvas->Owner());
  _piece->Owner()->SetSiblingIndex(canvas->Owner()->ChildCount());
  Vector2 place;
  // Measured after the move, in the canvas's coordinates: a finger at (120, 80) on a piece at
  // (100, 50) gives a grip of (20, 30), and a finger at (150, 80) then puts the piece at (130, 50)
  // plus the offset. Without a place the grip is zero and the piece's anchor goes to the finger.
  _grip = Find(event, place) ? place - _piece->AnchoredPosition() : Vector2();
  return true;
}

void DragHold::Follow(const PointerEvent& event, Vector2 offset) {
  Vector2 place;
  if (IsHeldBy(event) && _piece && Find(event, place)) _piece->SetAnchoredPosition(place - _grip + offset);
}

void DragHold::PutBack(bool toItsPlace) {
  // Released even if the piece or its home is gone, or no later drag could begin.
  _isHeld = false;
  if (!_piece || !_home) return;
  _piece->Owner()->SetParent(_home);
  _piece->Owner()->SetSiblingIndex(_homeIndex);
  if (toItsPlace) _piece->SetAnchoredPosition(_homePosition);
}

// Ends tween and drag, so that the card doesn't stay behind on the canvas. Scale and alpha are
// left as they are, for the next call that settles the card.
void CraftCard::OnDisable() {
  _visualTween.Kill();
  SetInputEnabled(false);
  _hold.PutBack();
  ShowHeld(false);
}

void CraftCard::SetInputEnabled(bool enabled) {
  // A request for input is dropped while the card is empty or inactive. Settling it in that state
  // leaves input off, and it must be asked for again later.
  enabled = enabled && HasContent() && Owner()->IsActiveInHierarchy();
  Group()->SetInteractable(enabled);
  Group()->SetBlocksRaycasts(enabled);
}

// At once, whatever is going on with it.
void CraftCard::Settle(float scale, float alpha, bool takesInput) {
  // First, or the tween would overwrite the scale and alpha set below.
  _visualTween.Kill();
  Owner()->SetLocalScale(std::max(scale, 0.01f));
  Group()->SetAlpha(alpha);
  ShowHeld(false);
  SetInputEnabled(takesInput);
}

void CraftCard::ShowHeld(bool held) {
  // Hides the background alone, so icon and frame stay visible under the finger.
  if (_bgImage) _bgImage->SetEnabled(!held);
}

void CraftCard::Bind(const Sprite* spellIcon, const Sprite* rarityFrame, std::string_view kind) {
  // New content may arrive during a drag; the card goes home before it is filled.
  _hold.PutBack();
  UI::ShowSprite(_imgIcon, spellIcon);
  UI::ShowSprite(_imgRarity, rarityFrame);
  // Kind "fire" would look for "mode_card_fire". If there is no such sprite, the former background
  // stays.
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

// Unlike PrepareAnimatedShow, this hides an empty card as well.
void CraftCard::SetHiddenImmediate(float hiddenScale) {
  _hold.PutBack();
  Settle(hiddenScale, 0, false);
}

Tween CraftCard::Animate(float scale, float alpha, float durationSeconds, float delaySeconds) {
  const float duration = std::max(durationSeconds, 0.01f);
  // The target alpha decides the direction: above 0 the card comes and its scale overshoots a
  // little before it rests.
  const bool comes = alpha > 0;
  engine::Sequence both;
  both.Append(ScaleTo(Owner(), scale, duration).SetEase(comes ? Ease::OutBack : Ease::InBack));
  both.Join(FadeTo(Group(), alpha, duration).SetEase(comes ? Ease::OutCubic : Ease::InCubic));
  both.SetDelay(delaySeconds).SetUnscaled();
  return _visualTween = both;
}

Tween CraftCard::PlayAnimatedShow(float durationSeconds, float hiddenScale, float delaySeconds) {
  if (!HasContent()) return {};
  // Put into the hidden look before the delay begins, so the card doesn't show while it waits its
  // turn. Input comes with the tween's end.
  Settle(std::max(hiddenScale, 0.1f), 0, false);
  return Animate(1, 1, durationSeconds, delaySeconds).OnComplete(this, [this] { SetInputEnabled(true); });
}

Tween CraftCard::PlayAnimatedHide(float durationSeconds, float hiddenScale, float delaySeconds) {
  if (!HasContent()) return {};
  _visualTween.Kill();
  // Input goes at once, not after the delay, so a card about to leave can't be picked up.
  SetInputEnabled(false);
  return Animate(std::max(hiddenScale, 0.1f), 0, durationSeconds, delaySeconds);
}

// Drag -----------------------------------------------------------------------------------------------------

void CraftCard::OnBeginDrag(const PointerEvent& event) {
  // Take must stand last: it moves the card, which must not happen if one of the other tests
  // refuses the drag.
  if (!HasContent() || !Group()->Interactable() || !_hold.Take(GetRect(), event)) return;
  // Otherwise the card would lie between the pointer and the target beneath it.
  Group()->SetBlocksRaycasts(false);
  Owner()->SetLocalScale(_draggingScale);
  ShowHeld(true);
  _hold.Follow(event, _draggingPositionOffset);
}

void CraftCard::OnDrag(const PointerEvent& event) {
  _hold.Follow(event, _draggingPositionOffset);
}

void CraftCard::OnEndDrag(const PointerEvent& event) {
  if (!_hold.IsHeldBy(event)) return;
  // Before TryDrop, so that whatever the drop does to the card isn't overwritten by this reset.
  Settle(1, 1, true);
  const bool isTaken = TryDrop(event.Position);
  if (isTaken) Orvo::UI::PlaySFX("equip");
  // A card that wasn't taken returns to its old position; a taken one gets back its parent and
  // order but not its position.
  _hold.PutBack(!isTaken);
}

// CraftBook ------------------------------------------------------------------------------------------------

engine::CanvasGroup* CraftBook::Group() const {
  return _btnCraft ? _btnCraft->Owner()->GetOrAddComponent<engine::CanvasGroup>() : nullptr;
}

void CraftBook::SetButtonShown(bool shown) {
  engine::CanvasGroup* group = Group();
  if (!group) return;
  _craftButtonTween.Kill();
  group->SetAlpha(shown ? 1 : 0);
  _btnCraft->Owner()->SetLocalScale(shown ? 1 : std::max(_craftButtonHiddenScale, 0.1f));
}

// Returns an empty tween without a button. Input isn't touched here; the caller switches it with
// SetInteractable.
engine::Tween CraftBook::PlayButton(bool show) {
  engine::CanvasGroup* group = Group();
  if (!group) return {};
  _craftButtonTween.Kill();
  if (show) SetButtonShown(false);
  const float hidden = std::max(_craftButtonHiddenScale, 0.1f);
  const float duration =
      std::max(show ? _craftButtonShowDurationSeconds : _craftButtonHideDurationSeconds, 0.01f);
  engine::Sequence both;
  both.Append(FadeTo(group, show ? 1 : 0, duration).SetEase(show ? Ease::OutCubic : Ease::InCubic));
  // Joined, so scale and fade run together over the same duration.
  both.Join(
      ScaleTo(_btnCraft->Owner(), show ? 1 : hidden, duration).SetEase(show ? Ease::OutBack : Ease::InBack));
  both.SetUnscaled();
  return _craftButtonTween = both;
}

bool CraftBook::IsButtonShown() const {
  const engine::CanvasGroup* group = Group();
  // Judged by alpha alone, with a margin for rounding; a button still fading in doesn't count.
  return group && group->Alpha() > 0.99f;
}

void CraftBook::SetInteractable(bool interactable) {
  engine::CanvasGroup* group = Group();
  if (!group) return;
  _btnCraft->SetInteractable(interactable);
  group->SetInteractable(interactable);
  group->SetBlocksRaycasts(interactable);
}

bool CraftBook::Play(const std::string& clip, bool loop) {
  // False without a book, for an empty name or if the player refuses the clip, which is how
  // PlayForge knows to wait a fixed time instead.
  return _bookMagic && !clip.empty() && _bookMagic->Player().Play(clip, loop);
}

void CraftBook::SetIdle() {
  Play(_bookIdleAnimation, true);
}

engine::Routine CraftBook::PlayForge() {
  // Without a book or a clip name the routine ends at once, without a sound.
  if (!_bookMagic || _bookForgeAnimation.empty()) co_return;
  Orvo::UI::PlaySFX("craft_start");
  if (Play(_bookForgeAnimation, false)) {
    co_await Until(_bookMagic.Get(), [book = _bookMagic] { return book->Player().IsComplete(); });
  } else if (_bookForgeFallbackSeconds > 0) {
    co_await engine::RealSeconds(_bookForgeFallbackSeconds);
  }
  Orvo::UI::PlaySFX("craft_epic");
}

void CraftBook::SetFrozen(bool frozen) {
  // The lower bound keeps a configured speed of 0 from leaving the book frozen after it is
  // released.
  if (_bookMagic) _bookMagic->Player().Speed = frozen ? 0 : std::max(_bookAnimationTimeScale, 0.01f);
}

}  // namespace Quillora::Cpi
