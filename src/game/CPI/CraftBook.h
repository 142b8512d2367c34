#pragma once

#include <string>

#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RigGraphic.h"

namespace Quillora::Cpi {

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
