#pragma once

#include <string>
#include <string_view>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

// The spell book, and the cards that come out of it.

namespace Quillora::Cpi {

// A piece of the interface that a finger carries: meanwhile it lies over all else on its canvas, and then it
// goes back to where it belongs.
class DragHold {
public:
  // The piece's present place is the one that it goes back to. False if another finger has it already.
  bool Take(engine::RectTransform* piece, const engine::PointerEvent& event);
  bool IsHeldBy(const engine::PointerEvent& event) const { return _isHeld && event.TouchId == _touchId; }
  // `offset`: from where the finger holds it.
  void Follow(const engine::PointerEvent& event, engine::Vector2 offset = {});
  // Puts the piece back among its siblings, held or not. With `toItsPlace` false it stays where it is on the
  // screen.
  void PutBack(bool toItsPlace = true);

private:
  // False if the pointer isn't over the canvas.
  bool Find(const engine::PointerEvent& event, engine::Vector2& place) const;

  engine::Ref<engine::RectTransform> _piece;
  engine::Ref<engine::SceneObject> _home;
  engine::Vector2 _homePosition;
  int _homeIndex = 0;
  engine::Vector2 _grip;  // from the piece to the finger
  int _touchId = 0;
  bool _isHeld = false;
};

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
  virtual void ShowHeld(bool held);  // while dragged, the card itself is hidden and only its content shows

  // Puts something new on the card, which returns to its place. A spell is shown as icon and disc, anything
  // else as what the card says itself. The kind gives its colour: an element, or "x3".
  void Bind(const engine::Sprite* spellIcon, const engine::Sprite* rarityFrame, std::string_view kind);

  void OnDisable() override;

private:
  engine::CanvasGroup* Group() const { return Owner()->GetOrAddComponent<engine::CanvasGroup>(); }
  void Settle(float scale, float alpha, bool takesInput);
  engine::Tween Animate(float scale, float alpha, float durationSeconds, float delaySeconds);
  void SetInputEnabled(bool enabled);

  engine::Ref<engine::Image> _bgImage, _imgRarity, _imgIcon;
  float _draggingScale = 1.08f;
  engine::Vector2 _draggingPositionOffset;  // so that the finger doesn't cover it
  DragHold _hold;
  engine::Tween _visualTween;
};

// The spell book with the craft button, a part of each mode's screen. Moves in real time.
class CraftBook {
  DESCRIBED(CraftBook)
public:
  engine::Button* CraftButton() const { return _btnCraft; }

  // At once; whoever hides the button also takes its input.
  void SetButtonShown(bool shown);
  engine::Tween PlayButton(bool show);
  bool IsButtonShown() const;  // fully
  void SetInteractable(bool interactable);
  void StopTween() { _craftButtonTween.Kill(); }

  void SetIdle();
  engine::Routine PlayForge();  // until the pages lie still
  void SetFrozen(bool frozen);

private:
  engine::CanvasGroup* Group() const;
  bool Play(const std::string& clip, bool loop);

  engine::Ref<engine::Button> _btnCraft;
  engine::Ref<engine::RigGraphic> _bookMagic;
  std::string _bookForgeAnimation = "forge", _bookIdleAnimation = "idle";
  float _bookAnimationTimeScale = 1;
  float _bookForgeFallbackSeconds = 0.55f;  // without such an animation
  float _craftButtonShowDurationSeconds = 0.2f, _craftButtonHideDurationSeconds = 0.16f;
  float _craftButtonHiddenScale = 0.82f;

  engine::Tween _craftButtonTween;
};

}  // namespace Quillora::Cpi
