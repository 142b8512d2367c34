/*
 * Shows and hides a full screen by the settings of the controller on the same object, without
 * which most calls here can't work. Initialize comes first and leaves the view hidden. Show then
 * starts the animation through the base class and adds the view's name to the manager's history.
 */
#include "frameworks/ui/UIView/UIView.h"

#include "engine/base/Log.h"
#include "frameworks/ui/UIView/UIViewController.h"
#include "frameworks/ui/UIView/UIViewManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIView) {
  BASE(UIShowable);
  FIELDS(OnShowingEvent, OnShownEvent, OnHidingEvent, OnHiddenEvent);
}

UIViewController* UIView::Controller() const {
  return GetComponent<UIViewController>();
}

void UIView::Initialize(std::any p) {
  // The flag is set before OnInit runs, so a nested or later call returns at once and leaves
  // Parameter alone.
  if (std::exchange(_initialized, true)) return;
  if (p.has_value()) Parameter = std::move(p);
  SetHidden();
  Guarded("OnInit", [this] { OnInit(); });
}

void UIView::Show(std::any p, bool isBack) {
  if (p.has_value()) Parameter = std::move(p);
  // BeginShow stands first because it has to run in any case; the other two conditions only decide
  // whether the name is remembered.
  if (!BeginShow() || isBack || !Controller()->CanGoBack) return;
  if (UIViewManager* manager = Controller()->ViewManager())
    manager->LastShownView.push_back(Controller()->ViewName);
}

bool UIView::IsVisible() const {
  return Controller()->DeactiveObjectWhenHide ? Owner()->IsActive() : Canvas() && Canvas()->IsDrawn();
}

bool UIView::OnBackClick() {
  Hide(false);
  return UIBaseComponent::OnBackClick();
}

UIShowable::Parts UIView::GetParts() {
  UIViewController* controller = Controller();
  return {controller->ShowBehavior, controller->HideBehavior, GetRect(), *this,
          controller->DeactiveObjectWhenHide};
}

}  // namespace Orvo::UI
