#pragma once

#include <array>
#include <optional>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/CPI/CraftCard.h"
#include "game/CPI_Mode4/CpiMode4Config.h"

// The bar of slots, with the marker that shows the beat.

namespace Quillora::CpiMode4 {

class CpiMode4ModeController;

// One slot of the bar: the source, or one with a token that the player can drag to another slot. Only the
// token's picture moves; whoever listens swaps the tokens.
class CpiMode4SlotView : public engine::Component, public engine::DragListener {
  COMPONENT(CpiMode4SlotView)
public:
  engine::Callback<bool(int slotIndex)> CanBeginTokenDrag;
  engine::Callback<void(int slotIndex, engine::Vector2 screenPosition)> OnEndTokenDrag;

  void ShowAsSource();
  void ShowAsEmpty() { ApplyVisual(CpiMode4SlotToken::Empty, nullptr, nullptr); }
  // An element has pictures, a multiplier its own look.
  void ApplyVisual(CpiMode4SlotToken token, const engine::Sprite* icon, const engine::Sprite* rarityFrame);
  // While it is empty: it glows, since a token waits for it.
  void ShowWanted(bool wanted);
  void PlayTriggerFlash();  // the beat passes

  void SetUniformScale(float scale);
  bool ContainsScreenPoint(engine::Vector2 screenPoint) const;

  void OnBeginDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override { _hold.Follow(event); }
  void OnEndDrag(const engine::PointerEvent& event) override;

protected:
  void OnDisable() override;

private:
  void Show(bool isSource, CpiMode4SlotToken token);
  void SetTriggerFlashAlpha(float alpha);

  int _slotIndex = 0;  // 1 to 3; 0 for the source
  engine::Ref<engine::SceneObject> _slotSource, _slotEmpty, _slotWanted, _slotFilled;
  engine::Ref<engine::RectTransform> _slotHasSpell, _slotHasNumber;
  engine::Ref<engine::Image> _imgRarity, _imgIcon, _imgTriggerFlash;
  float _triggerFlashPeakAlpha = 0.9f;
  float _triggerFlashFadeInSeconds = 0.04f, _triggerFlashFadeOutSeconds = 0.12f;
  bool _triggerFlashUseUnscaledTime = true;

  CpiMode4SlotToken _token = CpiMode4SlotToken::Empty;
  bool _isWanted = false;
  Cpi::DragHold _hold;
  engine::Tween _triggerFlashTween;
};

// Which sprites show a token; a multiplier has none.
struct TokenPictures {
  const engine::Sprite *Icon = nullptr, *RarityFrame = nullptr;
  static TokenPictures Of(const CpiMode4ModeController& controller, CpiMode4SlotToken token);
};

// "Fire + Ice x3 = ?" above the battle: what the slots will hold once all crafted tokens lie in them. The
// answer is the shot that comes of it, shown when no slot is empty.
class CpiMode4RiddleView : public engine::Component {
  COMPONENT(CpiMode4RiddleView)
public:
  void Show(const CpiMode4ModeController& controller);

protected:
  void OnWake() override;  // nothing to guess yet

private:
  std::vector<engine::Ref<CpiMode4SlotView>> _tokens;
  std::vector<engine::Ref<engine::SceneObject>> _pluses;  // before the second token, and the third
  engine::Ref<engine::SceneObject> _question;
  engine::Ref<engine::Image> _answer;
};

// The source and three slots, with the marker that glides over them. Trigger slots count from 0, the source;
// a token's slot has the same number in both.
class CpiMode4SlotBarView : public engine::Component {
  COMPONENT(CpiMode4SlotBarView)
public:
  static constexpr int TriggerSlotCount = 4;
  using Centers = std::array<engine::Vector2, TriggerSlotCount>;

  CpiMode4SlotView* GetTriggerSlot(int index) const;
  CpiMode4SlotView* GetAttachSlot(int index) const { return index == 0 ? nullptr : GetTriggerSlot(index); }
  int TryResolveAttachSlotByScreenPoint(engine::Vector2 screenPoint) const;  // 0: none is there
  void UpdateSlotScale(int activeIndex, float activeScale, float inactiveScale, float t);

  engine::Image* TriggerBarGraphic() const { return _triggerBarImage; }
  // Where the slots are for the marker; none if one of them is missing.
  std::optional<Centers> TriggerSlotCenters() const;

protected:
  void OnWake() override;  // nothing is in them yet

private:
  engine::Ref<CpiMode4SlotView> _sourceSlot, _slot1, _slot2, _slot3;
  engine::Ref<engine::Image> _triggerBarImage;
};

// Shows the beat on the slot bar: a marker reaches each slot when it fires, the slot flashes and stays a
// little larger until the next. A part of the presenter. Positions of the beat go from 0 to 4.
class CpiMode4TriggerBar {
  DESCRIBED(CpiMode4TriggerBar)
public:
  void Reset() { _previousCursor.reset(); }
  // `immediate`: nothing glides there.
  void Update(CpiMode4SlotBarView& bar, float cursor, bool isRunning, bool immediate);
  // How bright the marker is.
  float EvaluateAlpha(const CpiMode4SlotBarView::Centers& centers, float cursor) const;

private:
  engine::Vector2 StartOf(const CpiMode4SlotBarView::Centers& centers) const;
  engine::Vector2 EndOf(const CpiMode4SlotBarView::Centers& centers) const;
  engine::Vector2 ResolveMarkerPosition(const CpiMode4SlotBarView::Centers& centers, float cursor) const;

  float _activeSlotScale = 1.08f, _inactiveSlotScale = 1;  // the one that fired last, and the others
  float _scaleLerpSpeed = 14, _triggerLerpSpeed = 16;
  // Where the marker's way begins and ends, from the source and the last slot.
  float _triggerBarStartOffsetX = 0, _triggerBarEndOffsetX = 0;
  float _triggerBarMinAlpha = 0.35f, _triggerBarMaxAlpha = 1;

  std::optional<float> _previousCursor;
};

}  // namespace Quillora::CpiMode4
