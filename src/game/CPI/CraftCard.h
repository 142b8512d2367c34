#pragma once

#include <string_view>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/CPI/DragHold.h"

namespace Quillora::Cpi {

// What a craft has made, as a card that the player drags to where he wants it. Where it isn't wanted it goes
// back to its place. Comes and goes in real time.
class CraftCard : public engine::Component, public engine::DragListener {
  COMPONENT(CraftCard)
public:
  // All of these do nothing while there is nothing on the card.
  void PrepareAnimatedShow(float hiddenScale);
  engine::Tween PlayAnimatedShow(float durationSeconds, float hiddenScale, float delaySeconds = 0);
  engine::Tween PlayAnimatedHide(float durationSeconds, float hiddenScale, float delaySeconds = 0);
  void SetVisibleImmediate();
  void SetHiddenImmediate(float hiddenScale);

  void OnBeginDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent& event) override;

protected:
  virtual bool HasContent() const = 0;
  // Dropped there, in pixels. True: it is taken, and stays where it lies until it is hidden.
  virtual bool TryDrop(engine::Vector2 screenPosition) = 0;
  virtual void ShowHeld(bool held);  // in the hand it is only what is on it

  // Something new is on it: it lies in its place. A spell is shown as icon and disc, anything else as what
  // the card says itself. The kind gives its colour: an element, or "x3".
  void Bind(const engine::Sprite* spellIcon, const engine::Sprite* rarityFrame, std::string_view kind);

  void OnDisable() override;

private:
  engine::CanvasGroup* Group() const { return Owner()->GetOrAddComponent<engine::CanvasGroup>(); }
  void Settle(float scale, float alpha, bool takesInput);
  engine::Tween Animate(float scale, float alpha, float durationSeconds, float delaySeconds);
  void SetInputEnabled(bool enabled);

  engine::Ref<engine::Image> _bgImage, _imgRarity, _imgIcon;
  float _draggingScale = 1.08f;
  DragHold _hold;
  engine::Tween _visualTween;
};

}  // namespace Quillora::Cpi
