/*
 * Draws the slots, the riddle and the marker of the beat. A slot keeps its token and derives from
 * it which of its parts are visible, so each change of look goes through one private method. The
 * bar finds slots by number or screen point and gives their centres in the marker's own space.
 * Each update turns the cursor of the beat into the marker's place and brightness, the flashes of
 * the slots passed and the slots' scale. It remembers the last cursor to find what was passed, so
 * a reset is needed wherever the beat jumps.
 */
#include "game/CPI_Mode4/CpiMode4SlotBar.h"

#include <algorithm>
#include <cmath>

#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"
#include "game/CPI_Mode4/CpiMode4ModeController.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::CpiMode4 {

using engine::Ease;
using engine::PointerEvent;

DESCRIBE(CpiMode4SlotView) {
  FIELDS(_slotIndex, _slotSource, _slotEmpty, _slotWanted, _slotFilled, _slotHasSpell, _slotHasNumber,
         _imgRarity, _imgIcon, _imgTriggerFlash, _triggerFlashPeakAlpha, _triggerFlashFadeInSeconds,
         _triggerFlashFadeOutSeconds, _triggerFlashUseUnscaledTime);
}
DESCRIBE(CpiMode4RiddleView) {
  FIELDS(_tokens, _pluses, _question, _answer);
}
DESCRIBE(CpiMode4SlotBarView) {
  FIELDS(_sourceSlot, _slot1, _slot2, _slot3, _triggerBarImage);
}

static void SetActive(engine::SceneObject* object, bool active) {
  if (object) object->SetActive(active);
}
static void SetActive(engine::RectTransform* rect, bool active) {
  if (rect) rect->Owner()->SetActive(active);
}

// The source wins over any token: with isSource set, the looks for empty, filled, spell and number
// all go off. Otherwise an empty slot has either its plain or its wanted look, never both.
void CpiMode4SlotView::Show(bool isSource, CpiMode4SlotToken token) {
  _token = token;
  const bool isEmpty = !isSource && token == CpiMode4SlotToken::Empty;
  SetActive(_slotSource, isSource);
  SetActive(_slotEmpty, isEmpty && !_isWanted);
  SetActive(_slotWanted, isEmpty && _isWanted);
  SetActive(_slotFilled, !isSource && !isEmpty);
  SetActive(_slotHasSpell, !isSource && IsElement(token));
  SetActive(_slotHasNumber, !isSource && token == CpiMode4SlotToken::Multiply3);
  // An empty slot has its flash image switched off, so the beat passes it without a visible flash,
  // though PlayTriggerFlash is still called for it.
  if (_imgTriggerFlash) _imgTriggerFlash->Owner()->SetActive(!isEmpty);
}

void CpiMode4SlotView::ShowAsSource() {
  Show(true, CpiMode4SlotToken::Empty);
}

void CpiMode4SlotView::ApplyVisual(CpiMode4SlotToken token, const engine::Sprite* icon,
                                   const engine::Sprite* rarityFrame) {
  Show(false, token);
  UI::ShowSprite(_imgIcon, IsElement(token) ? icon : nullptr);
  UI::ShowSprite(_imgRarity, IsElement(token) ? rarityFrame : nullptr);
}

// Shows the stored token again, and never as the source, so this is for token slots only. A filled
// slot looks the same either way, but keeps the flag for when it becomes empty.
void CpiMode4SlotView::ShowWanted(bool wanted) {
  _isWanted = wanted;
  Show(false, _token);
}

void CpiMode4SlotView::SetUniformScale(float scale) {
  // The floor keeps the scale above zero even if a setting is 0 or negative.
  Owner()->SetLocalScale(std::max(scale, 0.01f));
}

bool CpiMode4SlotView::ContainsScreenPoint(engine::Vector2 screenPoint) const {
  const engine::Canvas* canvas = engine::Canvas::Of(Owner());
  return GetRect()->ContainsScreenPoint(screenPoint, canvas ? canvas->WorldCamera() : nullptr);
}

// Flash ----------------------------------------------------------------------------------------------------

void CpiMode4SlotView::SetTriggerFlashAlpha(float alpha) {
  if (_imgTriggerFlash) _imgTriggerFlash->SetAlpha(engine::Clamp01(alpha));
}

void CpiMode4SlotView::PlayTriggerFlash() {
  if (!_imgTriggerFlash) return;
  // Two flashes may follow each other quickly. The old one has to end first, or both would write
  // the same alpha. With the defaults alpha goes from 0 to 0.9 in 0.04 seconds and back in 0.12.
  _triggerFlashTween.Kill();
  SetTriggerFlashAlpha(0);
  engine::Sequence flash;
  flash.Append(FadeTo(_imgTriggerFlash, engine::Clamp01(_triggerFlashPeakAlpha),
                      std::max(_triggerFlashFadeInSeconds, 0.01f))
                   .SetEase(Ease::OutQuad));
  flash.Append(
      FadeTo(_imgTriggerFlash, 0, std::max(_triggerFlashFadeOutSeconds, 0.01f)).SetEase(Ease::InQuad));
  flash.SetUnscaled(_triggerFlashUseUnscaledTime);
  _triggerFlashTween = flash;
}

// Drag -----------------------------------------------------------------------------------------------------

void CpiMode4SlotView::OnBeginDrag(const PointerEvent& event) {
  if (!CanBeginTokenDrag || !CanBeginTokenDrag(_slotIndex)) return;
  engine::RectTransform* picture = IsElement(_token) ? _slotHasSpell : _slotHasNumber;
  // An empty slot gets as far as choosing the number picture, but that one is inactive then, so
  // nothing is taken.
  if (picture && picture->Owner()->IsActiveInHierarchy()) _hold.Take(picture, event);
}

void CpiMode4SlotView::OnEndDrag(const PointerEvent& event) {
  if (!_hold.IsHeldBy(event)) return;
  // The picture goes home before the listener hears of the drop, because the listener may swap the
  // tokens and redraw this slot.
  _hold.PutBack();
  if (OnEndTokenDrag) OnEndTokenDrag(_slotIndex, event.Position);
}

// A drag cut short here ends without a call to OnEndTokenDrag, so no tokens are swapped. Alpha
// goes to 0 because the killed fade can no longer bring it there.
void CpiMode4SlotView::OnDisable() {
  _hold.PutBack();
  _triggerFlashTween.Kill();
  SetTriggerFlashAlpha(0);
}

// CpiMode4RiddleView ---------------------------------------------------------------------------------------

TokenPictures TokenPictures::Of(const CpiMode4ModeController& controller, CpiMode4SlotToken token) {
  const std::string spellId = controller.GetBaseSpellId(token);
  if (spellId.empty()) return {};
  const auto& spells = VelmoraConfigManager::Spell;
  const ConfigSpellRecord* spell = spells ? spells->Get(spellId) : nullptr;
  return {UI::CommonIcons::Get(spellId + "_Icon"),
          spell ? UI::CommonIcons::Get("bg_cir_" + engine::EnumName(spell->Rarity)) : nullptr};
}

// Until the first Show, the tokens would otherwise keep whatever look the scene gave them.
void CpiMode4RiddleView::OnWake() {
  for (CpiMode4SlotView* token : _tokens) {
    if (token) token->ShowAsEmpty();
  }
}

void CpiMode4RiddleView::Show(const CpiMode4ModeController& controller) {
  const CpiMode4ModeController::Slots slots = controller.SlotsOnceCrafted();
  bool isSolved = true;
  for (std::size_t i = 0; i < slots.size() && i < _tokens.size(); ++i) {
    const TokenPictures pictures = TokenPictures::Of(controller, slots[i]);
    if (_tokens[i]) _tokens[i]->ApplyVisual(slots[i], pictures.Icon, pictures.RarityFrame);
    // The plus at i - 1 stands before token i and appears only if that token is an element. For
    // Fire, Ice, x3 the first plus is on and the second off.
    if (i > 0 && i <= _pluses.size() && _pluses[i - 1]) _pluses[i - 1]->SetActive(IsElement(slots[i]));
    // One empty slot is enough to keep the riddle unsolved. The test reads the present slots,
    // while the pictures above come from the future ones.
    isSolved &= controller.GetRuntimeSlotToken(static_cast<int>(i) + 1) != CpiMode4SlotToken::Empty;
  }
  if (_question) _question->SetActive(!isSolved);
  if (!_answer) return;
  _answer->Owner()->SetActive(isSolved);
  UI::ShowSprite(_answer, UI::CommonIcons::Get(controller.ResolveProjectileId(slots)));
}

// CpiMode4SlotBarView --------------------------------------------------------------------------------------

void CpiMode4SlotBarView::OnWake() {
  if (_sourceSlot) _sourceSlot->ShowAsSource();
  for (int i = 1; i < TriggerSlotCount; ++i) {
    if (CpiMode4SlotView* slot = GetAttachSlot(i)) slot->ShowAsEmpty();
  }
}

CpiMode4SlotView* CpiMode4SlotBarView::GetTriggerSlot(int index) const {
  const engine::Ref<CpiMode4SlotView>* slots[] = {&_sourceSlot, &_slot1, &_slot2, &_slot3};
  // An index outside 0 to 3 gives null, as does a slot that is not set, so callers need just one
  // check.
  return index >= 0 && index < TriggerSlotCount ? slots[index]->Get() : nullptr;
}

int CpiMode4SlotBarView::TryResolveAttachSlotByScreenPoint(engine::Vector2 screenPoint) const {
  // The search begins at 1, so a drop on the source counts as no slot. If slots overlap, the
  // lowest number wins.
  for (int i = 1; i < TriggerSlotCount; ++i) {
    CpiMode4SlotView* slot = GetTriggerSlot(i);
    if (slot && slot->ContainsScreenPoint(screenPoint)) return i;
  }
  return 0;
}

void CpiMode4SlotBarView::UpdateSlotScale(int activeIndex, float activeScale, float inactiveScale, float t) {
  for (int i = 0; i < TriggerSlotCount; ++i) {
    CpiMode4SlotView* slot = GetTriggerSlot(i);
    if (!slot) continue;
    const float goal = i == activeIndex ? activeScale : inactiveScale;
    // Starts from the present scale, so calls in successive frames ease towards the goal. With t
    // at 0.25, a slot at 1 with goal 1.08 goes to 1.02; with t at 1 it is there at once.
    slot->SetUniformScale(engine::Lerp(slot->Owner()->LocalScale().x, goal, t));
  }
}

std::optional<CpiMode4SlotBarView::Centers> CpiMode4SlotBarView::TriggerSlotCenters() const {
  const engine::SceneObject* space = _triggerBarImage ? _triggerBarImage->Owner()->Parent() : nullptr;
  Centers centers;
  for (int i = 0; i < TriggerSlotCount; ++i) {
    CpiMode4SlotView* slot = GetTriggerSlot(i);
    if (!slot || !space) return std::nullopt;
    engine::Vector3 center = slot->Owner()->ToWorld(slot->GetRect()->LocalRect().Center());
    // The marker is placed by its local position, so the centres must be in the space of its
    // parent. World positions would be off as soon as that parent is moved or scaled.
    centers[static_cast<std::size_t>(i)] = space->ToLocal(center).XY();
  }
  return centers;
}

// CpiMode4TriggerBar ---------------------------------------------------------------------------------------

using engine::Clamp01;
using engine::Vector2;
using Centers = CpiMode4SlotBarView::Centers;

DESCRIBE(CpiMode4TriggerBar) {
  FIELDS(_activeSlotScale, _inactiveSlotScale, _scaleLerpSpeed, _triggerLerpSpeed, _triggerBarStartOffsetX,
         _triggerBarEndOffsetX, _triggerBarMinAlpha, _triggerBarMaxAlpha);
}

// The part of the way that is gone in this frame, whatever the frame rate.
static float PartOfWay(float speed) {
  // A speed of 16 at 60 frames per second covers about 23% of what is left. Two frames of half
  // that length cover about 12.5% each, which comes to the same. Real time is used, so the game's
  // time scale plays no part.
  return 1 - std::exp(-std::max(speed, 0.01f) * engine::Time::RealDelta());
}

// How much of the way from `from` to `to` is gone at the point nearest to `at`.
static float PartAt(Vector2 from, Vector2 to, Vector2 at) {
  const Vector2 way = to - from;
  // If both ends coincide there is no length to divide by, and the way counts as done. Points
  // before the start give 0, points beyond the end 1.
  return way == Vector2() ? 1 : Clamp01(Vector2::Dot(way, at - from) / way.LengthSquared());
}

Vector2 CpiMode4TriggerBar::StartOf(const Centers& centers) const {
  return centers[0] + Vector2{_triggerBarStartOffsetX, 0};
}

Vector2 CpiMode4TriggerBar::EndOf(const Centers& centers) const {
  return centers[3] + Vector2{_triggerBarEndOffsetX, 0};
}

void CpiMode4TriggerBar::Update(CpiMode4SlotBarView& bar, float cursor, bool isRunning, bool immediate) {
  constexpr int Count = CpiMode4SlotBarView::TriggerSlotCount;
  const int active = std::clamp(static_cast<int>(cursor), 0, Count - 1);
  // A cursor that went back means a new cycle: the marker then jumps to its start instead of
  // gliding back over all slots. The small margin ignores rounding noise.
  const bool beginsAnew = _previousCursor && cursor + 0.0001f < *_previousCursor;

  std::optional<Centers> centers = bar.TriggerSlotCenters();
  if (centers) {
    // Centres exist only if the marker's image does, so the image needs no check of its own here.
    engine::SceneObject* marker = bar.TriggerBarGraphic()->Owner();
    const float highest = Clamp01(std::max(_triggerBarMinAlpha, _triggerBarMaxAlpha));
    bar.TriggerBarGraphic()->SetAlpha(isRunning ? EvaluateAlpha(*centers, cursor) : highest);
    const engine::Vector3 place = marker->LocalPosition();
    const float part = immediate || beginsAnew ? 1 : PartOfWay(_triggerLerpSpeed);
    marker->SetLocalPosition({Lerp(place.XY(), ResolveMarkerPosition(*centers, cursor), part), place.z});
  }

  // All that the beat has passed since the last frame.
  if (isRunning && !immediate && _previousCursor) {
    for (int i = std::clamp(static_cast<int>(*_previousCursor), 0, Count - 1); i != active;) {
      // Walks slot by slot and wraps round, so a slow frame skips no flash. From 2.9 to 0.1 it
      // goes from slot 2 to 3 and then 0, and both flash. Within one slot nothing flashes.
      i = (i + 1) % Count;
      if (CpiMode4SlotView* slot = bar.GetTriggerSlot(i)) slot->PlayTriggerFlash();
    }
  }
  _previousCursor = cursor;
  bar.UpdateSlotScale(active, _activeSlotScale, _inactiveSlotScale,
                      immediate ? 1 : PartOfWay(_scaleLerpSpeed));
}

// Behind the last slot it waits for the source.
Vector2 CpiMode4TriggerBar::ResolveMarkerPosition(const Centers& centers, float cursor) const {
  // Each whole number is one stretch between neighbours. At 2.5 the marker is halfway from slot 2
  // to the end, and from 3 on the clamp holds it at the end.
  if (cursor < 1) return Lerp(StartOf(centers), centers[1], cursor);
  if (cursor < 2) return Lerp(centers[1], centers[2], cursor - 1);
  return Lerp(centers[2], EndOf(centers), Clamp01(cursor - 2));
}

// The marker brightens until it is over the source and fades after it has passed the last slot.
// With slots 100 apart and a start offset of -50, the source lies at a third of the first stretch,
// so full brightness comes at cursor 0.33. An end offset of 50 starts the fade at about 2.67.
float CpiMode4TriggerBar::EvaluateAlpha(const Centers& centers, float cursor) const {
  const auto [lowest, highest] = std::minmax({Clamp01(_triggerBarMinAlpha), Clamp01(_triggerBarMaxAlpha)});
  // Without a start offset the source lies at part 0. The lower bound keeps the division below
  // defined, and the marker is then bright almost at once.
  const float bright = std::max(PartAt(StartOf(centers), centers[1], centers[0]), 0.0001f);
  const float fading = 2 + PartAt(centers[2], EndOf(centers), centers[3]);
  if (cursor <= bright) return engine::Lerp(lowest, highest, cursor / bright);
  if (cursor < fading) return highest;
  // Without an end offset fading is 3. The test for 3 comes first, so the division by 3 - fading
  // is never reached with zero.
  return cursor >= 3 ? lowest : engine::Lerp(highest, lowest, (cursor - fading) / (3 - fading));
}

}  // namespace Quillora::CpiMode4
