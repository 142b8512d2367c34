#include "frameworks/ui/UIPopup/UIPopup.h"

#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Fades.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "frameworks/core/Audio/AudioData.h"
#include "frameworks/ui/UIPopup/UIPopupController.h"
#include "frameworks/ui/UIPopup/UIPopupManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIPopup) {
  BASE(UIShowable);
  FIELDS(Container, Overlay, OnShowingEvent, OnShownEvent, OnHidingEvent, OnHiddenEvent);
  METHODS(OnCloseClick, PlaySound);
  type.Method("ShowPopup", &UIManager::ShowPopupByName);
}

UIPopupController* UIPopup::Controller() const {
  return GetComponent<UIPopupController>();
}

void UIPopup::OnWake() {
  UIShowable::OnWake();
  auto find = [this](UIContainer& part, std::string_view name) {
    SceneObject* child = part.RectTransform ? nullptr : Owner()->Find(name);
    if (child) part.RectTransform = child->GetRect();
  };
  find(Container, "Container");
  find(Overlay, "Overlay");
}

void UIPopup::Initialize(std::any p) {
  if (std::exchange(_initialized, true)) return;
  if (p.has_value()) Parameter = std::move(p);
  SetHidden();
  Overlay.Disable();
  Container.Disable();
  if (Controller()->CloseByClickOutside && Overlay.RectTransform) {
    auto* button = Overlay.RectTransform->Owner()->GetOrAddComponent<Button>();
    button->OnClick.Add(this, &UIPopup::OnClickOutside);
  }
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
  Parameter = std::move(p);
  BeginShow();
}

void UIPopup::Hide(bool instantHide) {
  BeginHide(instantHide);
}

bool UIPopup::OnBackClick() {
  UIBaseComponent::OnBackClick();
  bool closes = Controller()->CloseByBackButton;
  if (closes) Hide(false);
  return closes;
}

void UIPopup::StopShow() {
  if (!IsShowRunning()) return;
  Log::Info("Stop Show", this);
  UIShowable::StopShow();
  if (UIPopupManager* manager = Controller()->PopupManager()) manager->AddVisiblePopup(this);
}

void UIPopup::StopHide() {
  if (!IsHideRunning()) return;
  Log::Info("Stop Hide", this);
  UIShowable::StopHide();
  if (UIPopupManager* manager = Controller()->PopupManager()) manager->RemoveVisiblePopup(this);
}

// Its part of showing and hiding --------------------------------------------------------------------------

UIAnimationBehavior& UIPopup::BehaviorToShow() {
  return Controller()->ShowBehavior;
}
UIAnimationBehavior& UIPopup::BehaviorToHide() {
  return Controller()->HideBehavior;
}
bool UIPopup::DeactivatesWhenHidden() {
  return Controller()->DeactiveObjectWhenHide;
}

void UIPopup::LogMissingAnimation(std::string_view verb) const {
  Log::Error(
      fmt::format("You are trying to {0} the ({1}) UIPopup, but you did not enable any {0} animations. "
                  "Enable at least one {0} animation in order to fix this issue.",
                  verb, Name()),
      this);
}

void UIPopup::BeforeShow() {
  UIPopupManager* manager = Controller()->PopupManager();
  if (!manager) return;
  if (Owner()->Parent() == manager->ContainerOf(Controller())) MoveToTop();
  if (VisibilityState() == UI::VisibilityState::Shown) manager->AddVisiblePopup(this);
}

void UIPopup::SwitchOn() {
  Owner()->SetActive(true);
  if (Canvas()) {
    Canvas()->SetDrawn(true);
    Canvas()->SetTakesPointer(true);
  }
  Container.Enable();
  Controller()->ShowOverlay ? Overlay.Enable() : Overlay.Disable();
}

void UIPopup::PlayShow(bool instant) {
  UIShowable::PlayShow(instant);
  FadeTo(1, Controller()->FadeContent ? BehaviorToShow().Animation.TotalDuration() : 0);
}

void UIPopup::PlayHide(bool instant) {
  UIShowable::PlayHide(instant);
  if (Controller()->FadeContent) FadeTo(0, BehaviorToHide().Animation.TotalDuration());
}

// Two fades at once would fight over the alpha.
void UIPopup::FadeTo(float alpha, float seconds) {
  _fade.Kill();
  if (!CanvasGroup()) return;
  if (seconds > 0) {
    _fade = engine::FadeTo(CanvasGroup(), alpha, seconds);
  } else {
    CanvasGroup()->SetAlpha(alpha);
  }
}

void UIPopup::AfterShow() {
  UIPopupManager* manager = Controller()->PopupManager();
  if (!manager) return;
  manager->RemoveHiddenFromVisiblePopups();
  manager->AddVisiblePopup(this);
}

void UIPopup::AfterHide() {
  UIPopupManager* manager = Controller()->PopupManager();
  if (!manager) return;
  manager->RemoveVisiblePopup(this);
  manager->RemoveHiddenFromVisiblePopups();
}

void UIPopup::SwitchOff(bool deactivate) {
  Overlay.Disable();
  Container.Disable();
  UIShowable::SwitchOff(deactivate);
  bool isWantedAgain = IsShowRunning();
  if (isWantedAgain || Controller()->AfterHideBehaviour != AfterHideBehaviour::Destroy) return;
  if (UIPopupManager* manager = Controller()->PopupManager()) manager->Forget(Controller());
  StopAllRoutines();
  Destroy(Owner());
}

}  // namespace Orvo::UI
