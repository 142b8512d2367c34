/*
 * Passes show and hide on to the view on the same object and keeps a reference to the manager that
 * found it. Without a view there, both calls do nothing.
 */
#include "frameworks/ui/UIView/UIViewController.h"

#include "frameworks/ui/UIView/UIViewManager.h"

namespace Orvo::UI {

DESCRIBE(UIViewController) {
  FIELDS(ViewName, CanGoBack, DeactiveObjectWhenHide, ShowBehavior, HideBehavior);
}

void UIViewController::Initialize(UIViewManager* viewManager) {
  _viewManager = viewManager;
}

UIView* UIViewController::View() const {
  return GetComponent<UIView>();
}

void UIViewController::Show(std::any ps, bool isBack) {
  if (UIView* view = View()) view->Show(std::move(ps), isBack);
}

void UIViewController::Hide(bool instantHide) {
  if (UIView* view = View()) view->Hide(instantHide);
}

}  // namespace Orvo::UI
