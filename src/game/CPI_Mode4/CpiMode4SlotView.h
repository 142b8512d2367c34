#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "game/CPI/DragHold.h"
#include "game/CPI_Mode4/CpiMode4ConfigModel.h"

namespace Quillora::CpiMode4 {

// One slot of the bar: the source, or one with a token that the player can drag to another slot. Only the
// token's picture moves; whoever listens swaps the tokens.
class CpiMode4SlotView : public engine::Component, public engine::DragListener {
  COMPONENT(CpiMode4SlotView)
public:
  engine::Callback<bool(int slotIndex)> CanBeginTokenDrag;
  engine::Callback<void(int slotIndex, engine::Vector2 screenPosition)> OnEndTokenDrag;

  void ShowAsSource();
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

}  // namespace Quillora::CpiMode4
