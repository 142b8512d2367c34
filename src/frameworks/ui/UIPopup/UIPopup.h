#pragma once

#include <any>

#include "engine/ui/Pointer.h"
#include "frameworks/core/Utils/RectTransformExtensions.h"
#include "frameworks/ui/UIAnimation/UIShowable.h"

namespace Orvo::UI {

class UIPopupController;

// A part of a popup that is switched on and off as a whole: its content, or the cover behind it.
class UIContainer : public UIRestValues {
public:
  static constexpr bool DEFAULT_DISABLE_CANVAS = true;
  static constexpr bool DEFAULT_DISABLE_OBJECT = true;
  static constexpr bool DEFAULT_DISABLE_GRAPHIC_RAYCASTER = true;
  static constexpr bool DEFAULT_ENABLED = true;

  engine::Ref<engine::RectTransform> RectTransform;
  engine::Ref<engine::Canvas> Canvas;  // may be none; it is the raycaster too
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  // What Disable switches off. Without DisableCanvas the raycaster stays on too.
  bool DisableCanvas = DEFAULT_DISABLE_CANVAS;
  bool DisableObject = DEFAULT_DISABLE_OBJECT;
  bool DisableGraphicRaycaster = DEFAULT_DISABLE_GRAPHIC_RAYCASTER;
  bool Enabled = DEFAULT_ENABLED;  // without it Enable does nothing

  virtual void Disable();
  virtual void Enable();
  // Finds the canvas and the group, and captures the rest values.
  virtual void Init();
  // Sets the flags above to their defaults.
  void Reset();
  void FullScreen(bool resetScaleToOne);

protected:
  engine::RectTransform* RestingRect() const override { return RectTransform; }
  DESCRIBED(UIContainer)
};

// Base of every screen that opens on top of the game. Derive from it, fill the content in OnShowing, and put
// it on the root of a template in templates/popups: UIManager::ShowPopup finds it by the template's name.
//
// The root also carries a UIPopupController, a canvas and a canvas group. Its children "Container" (the
// content) and "Overlay" (the cover behind it) are found by name where the scene doesn't set them.
//
// It ignores taps in its first moment, which were meant for what it now covers, and taps while it closes.
class UIPopup : public UIShowable, public engine::TapJudge {
  COMPONENT(UIPopup)
public:
  UIContainer Container, Overlay;

  // What the last Show was given.
  std::any Parameter;
  // The parameter if it is a T, else none: if (auto* egg = ParameterAs<EggInfoParam>()) ...
  template <class T>
  T* ParameterAs() {
    return std::any_cast<T>(&Parameter);
  }

  UIPopupController* Controller() const;

  // Once, before the first Show. The popup manager does it for the popups that it makes.
  void Initialize(std::any p);
  void Show(std::any p);
  void Hide(bool instantHide);
  // Hides it at once, also while it is still appearing, is on its way out or has only been asked for.
  void HideNow();

  // What close buttons call.
  virtual void OnCloseClick() { Hide(false); }
  bool OnBackClick() override;
  bool TakesTaps() const override;
  // For events of the scene: "PlaySound(popup_open)".
  void PlaySound(std::string name);

protected:
  // Once, when it was made.
  virtual void OnInit() {}
  virtual double SecondsToNotice() const { return engine::TapTimes::ToSeeWindow; }

  void OnWake() override;

  Parts GetParts() override;
  void SwitchOn() override;
  void PlayAlong(const Animation::UIAnimation& animation) override;
  void OnSettled(bool isShown) override;
  void SwitchOff() override;
  void OnGone() override;
  void LogMissingAnimation(std::string_view verb) const override;

private:
  void OnClickOutside();

  bool _initialized = false;
  double _seenSince = 0;
  engine::Tween _fade;
};

}  // namespace Orvo::UI
