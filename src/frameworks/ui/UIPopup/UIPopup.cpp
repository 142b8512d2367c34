/*
 * Runs the life of one popup and its two parts, Container and Overlay. Initialize sets it up once
 * and leaves it hidden; Show stores the parameter and begins the show, and Hide begins the way
 * back. The hooks further down switch the parts, fade along with the animation, keep the manager's
 * list of visible popups current and may destroy the popup at the end. Settings come from the
 * UIPopupController on the same object, which has to be there, as it is used without a null check.
 */
#include "frameworks/ui/UIPopup/UIPopup.h"

#include "engine/base/Log.h"
#include "engine/time/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"
#include "frameworks/core/AudioManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/ui/UIPopup/UIPopupManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIPopup) {
  BASE(UIShowable);
  FIELDS(Container, Overlay);
  METHODS(OnCloseClick, PlaySound);
  type.Method("ShowPopup", &UIManager::ShowPopupByName);
  type.Method("OpenFromScreen", &UIManager::OpenFromScreenByName);
}

UIPopupController* UIPopup::Controller() const {
  return GetComponent<UIPopupController>();
}

void UIPopup::OnWake() {
  UIShowable::OnWake();
  auto find = [this](UIContainer& part, std::string_view name) {
    // A transform that is set already is kept; only a missing one is looked up by the child's
    // name.
    SceneObject* child = part.RectTransform ? nullptr : Owner()->Find(name);
    if (child) part.RectTransform = child->GetRect();
  };
  find(Container, "Container");
  find(Overlay, "Overlay");
}

void UIPopup::Initialize(std::any p) {
  // A second call changes nothing, not even the parameter, and so can't add the click handler
  // twice.
  if (std::exchange(_initialized, true)) return;
  if (p.has_value()) Parameter = std::move(p);
  SetHidden();
  Overlay.Disable();
  Container.Disable();
  if (Controller()->CloseByClickOutside && Overlay.RectTransform) {
    auto* button = Overlay.RectTransform->Owner()->GetOrAddComponent<Button>();
    button->OnClick.Add(this, &UIPopup::OnClickOutside);
  }
  // Comes last, so that OnInit finds the parameter stored, the parts disabled and the overlay's
  // button in place.
  Guarded("OnInit", [this] { OnInit(); });
}

void UIPopup::OnClickOutside() {
  PlaySFX(EnumName(AudioName::TapButton));
  Hide(false);
}

void UIPopup::PlaySound(std::string name) {
  PlaySFX(name);
}

void UIPopup::Show(std::any p) {
  // Replaced even by an empty value, unlike in Initialize, so nothing is left over from an earlier
  // show.
  Parameter = std::move(p);
  UIPopupManager* manager = Controller()->PopupManager();
  // Only a popup lying directly in the container its manager assigns is moved; one placed
  // elsewhere keeps its order among its siblings.
  if (manager && Owner()->Parent() == manager->ContainerOf(Controller())) MoveToTop();
  BeginShow();
}

void UIPopup::Hide(bool instantHide) {
  BeginHide(instantHide);
}

void UIPopup::HideNow() {
  StopShow();
  // The instant hide is needed only where FinishHide returns false and the popup isn't hidden yet.
  if (!FinishHide() && VisibilityState() != UI::VisibilityState::Hidden) Hide(true);
}

bool UIPopup::OnBackClick() {
  UIBaseComponent::OnBackClick();
  bool closes = Controller()->CloseByBackButton;
  if (closes) Hide(false);
  // True tells the caller that this press has begun a hide.
  return closes;
}

bool UIPopup::TakesTaps() const {
  // Comes before the exception for screens, so a screen on its way out takes no taps either.
  if (VisibilityState() == UI::VisibilityState::Hiding) return false;
  // A tab's screen only takes the place of another, so the player needn't look for it.
  return Controller()->IsScreen || Time::SeenNow() >= _seenSince + SecondsToNotice();
}

// Its part of showing and hiding --------------------------------------------------------------------------

UIShowable::Parts UIPopup::GetParts() {
  UIPopupController* controller = Controller();
  return {controller->ShowBehavior, controller->HideBehavior, Container.RectTransform, Container,
          controller->DeactiveObjectWhenHide};
}

void UIPopup::LogMissingAnimation(std::string_view verb) const {
  Log::Error(
      fmt::format("You are trying to {0} the ({1}) UIPopup, but you did not enable any {0} animations. "
                  "Enable at least one {0} animation in order to fix this issue.",
                  verb, Name()),
      this);
}

void UIPopup::SwitchOn() {
  // Starts the wait in TakesTaps: switched on at 10.0 with 0.3 seconds to notice, a popup that is
  // no screen takes taps from 10.3 on.
  _seenSince = Time::SeenNow();
  if (Canvas()) Canvas()->SetTakesPointer(true);
  Container.Enable();
  if (Controller()->ShowOverlay) {
    Overlay.Enable();
  } else {
    Overlay.Disable();
  }
}

void UIPopup::SwitchOff() {
  Overlay.Disable();
  Container.Disable();
}

void UIPopup::PlayAlong(const Animation::UIAnimation& animation) {
  const bool shows = animation.AnimationType == Animation::AnimationType::Show;
  // Without a canvas group on the popup nothing fades, not even the overlay.
  if (!CanvasGroup()) return;
  _fade.Kill();  // two fades at once would fight over the alpha
  const float delay = animation.StartDelay();
  engine::CanvasGroup* fading = CanvasGroup();
  // Without FadeContent the content stays opaque and only the overlay's own canvas group fades.
  if (!Controller()->FadeContent) {
    if (shows) CanvasGroup()->SetAlpha(1);
    fading = Overlay.RectTransform ? Overlay.RectTransform->GetComponent<engine::CanvasGroup>() : nullptr;
    if (!fading) return;
    // With a delay the overlay waits at 0 and then fades in; without one it is opaque at once, and
    // the fade to 1 has nothing left to change.
    if (shows) fading->SetAlpha(delay > 0 ? 0 : 1);
  }
  // The delay is taken off the total so that both end together: 0.5 s in total with a delay of 0.2
  // s leaves a fade of 0.3 s.
  _fade = FadeTo(fading, shows ? 1 : 0, animation.TotalDuration() - delay).SetDelay(delay);
}

void UIPopup::OnSettled(bool isShown) {
  UIPopupManager* manager = Controller()->PopupManager();
  if (!manager) return;
  manager->RemoveHiddenFromVisiblePopups();
  if (isShown) {
    manager->AddVisiblePopup(this);
  } else {
    manager->RemoveVisiblePopup(this);
  }
}

void UIPopup::OnGone() {
  if (Controller()->AfterHideBehaviour != AfterHideBehaviour::Destroy) return;
  // Done before the object is destroyed, so that the manager no longer counts on a controller
  // about to go.
  if (UIPopupManager* manager = Controller()->PopupManager()) manager->Forget(Controller());
  StopAllRoutines();
  Destroy(Owner());
}

DESCRIBE(UIContainer) {
  BASE(UIRestValues);
  FIELDS(RectTransform, Canvas, CanvasGroup, DisableCanvas, DisableObject, DisableGraphicRaycaster, Enabled);
}

void UIContainer::Disable() {
  if (!RectTransform) return;
  if (DisableObject) RectTransform->Owner()->SetActive(false);
  // The canvas flags are independent of DisableObject, but the raycaster flag matters only when
  // DisableCanvas is set too.
  if (!DisableCanvas || !Canvas) return;
  Canvas->SetDrawn(false);
  if (DisableGraphicRaycaster) Canvas->SetTakesPointer(false);
}

void UIContainer::Enable() {
  // Enabled blocks only this direction; Disable works without it, so an unused part can still be
  // switched off.
  if (!Enabled || !RectTransform) return;
  RectTransform->Owner()->SetActive(true);
  if (!Canvas) return;
  Canvas->SetDrawn(true);
  Canvas->SetTakesPointer(true);
}

// Takes the canvas and its group from RectTransform, which therefore has to be set first.
void UIContainer::Init() {
  if (!RectTransform) return;
  Canvas = RectTransform->GetComponent<engine::Canvas>();
  CanvasGroup = RectTransform->GetComponent<engine::CanvasGroup>();
  if (!Enabled) return Disable();
  UpdateStartValues();
  if (!Canvas) return;
  // An enabled part starts undrawn and without input whatever its flags say, until Enable turns
  // both on.
  Canvas->SetDrawn(false);
  Canvas->SetTakesPointer(false);
}

void UIContainer::Reset() {
  // Only the four flags return to their defaults; the references stay.
  DisableCanvas = DEFAULT_DISABLE_CANVAS;
  DisableObject = DEFAULT_DISABLE_OBJECT;
  DisableGraphicRaycaster = DEFAULT_DISABLE_GRAPHIC_RAYCASTER;
  Enabled = DEFAULT_ENABLED;
}

void UIContainer::FullScreen(bool resetScaleToOne) {
  if (RectTransform) RectTransformExtensions::FullScreen(RectTransform, resetScaleToOne);
}

}  // namespace Orvo::UI
