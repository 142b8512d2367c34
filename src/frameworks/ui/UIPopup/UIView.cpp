/*
 * Lets one full screen take the place of another. Initialize collects the controllers below the
 * manager by name, and InitAllViews hides the views and runs their OnInit, which must come before
 * the first show. ShowView then looks up the name, hides the other visible views and starts the
 * wanted one, whose name goes on LastShownView if it can be gone back to.
 */
#include "frameworks/ui/UIPopup/UIView.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIViewController) {
  FIELDS(ViewName, CanGoBack, DeactiveObjectWhenHide, ShowBehavior, HideBehavior);
}
DESCRIBE(UIView) {
  BASE(UIShowable);
}
DESCRIBE(UIViewManager) {}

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

UIViewController* UIView::Controller() const {
  return GetComponent<UIViewController>();
}

void UIView::Initialize(std::any p) {
  // The flag is set before OnInit runs, so a second call returns at once, even from inside it, and
  // its parameter is ignored.
  if (std::exchange(_initialized, true)) return;
  if (p.has_value()) Parameter = std::move(p);
  SetHidden();
  Guarded("OnInit", [this] { OnInit(); });
}

void UIView::Show(std::any p, bool isBack) {
  if (p.has_value()) Parameter = std::move(p);
  // BeginShow comes first in the test and so runs whatever isBack is. The name is remembered only
  // if the show did begin.
  if (!BeginShow() || isBack || !Controller()->CanGoBack) return;
  if (UIViewManager* manager = Controller()->ViewManager())
    manager->LastShownView.push_back(Controller()->ViewName);
}

bool UIView::IsVisible() const {
  // The canvas is looked at only when hiding leaves the object active; without a canvas the view
  // then counts as not visible.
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

void UIViewManager::Initialize() {
  _views.clear();
  for (UIViewController* controller : Owner()->GetComponentsInChildren<UIViewController>(true)) {
    controller->Initialize(this);
    auto same = [&](const Entry& view) { return view.Name == controller->ViewName; };
    // Lookups by name return the first match, so a second view of that name could never be
    // reached.
    if (std::any_of(_views.begin(), _views.end(), same)) {
      throw std::runtime_error("there are two views named " + controller->ViewName);
    }
    _views.push_back({controller->ViewName, controller});
  }
}

void UIViewManager::InitAllViews() {
  for (const Entry& entry : _views) {
    if (UIView* view = entry.Controller ? entry.Controller->View() : nullptr) view->Initialize();
  }
}

UIViewController* UIViewManager::GetViewControllerByName(std::string_view viewName) const {
  for (const Entry& view : _views) {
    if (view.Name == viewName) return view.Controller;
  }
  Log::Error("No ViewController with name " + std::string(viewName), this);
  return nullptr;
}

UIViewController* UIViewManager::ShowView(const std::string& viewName, std::any ps, bool isBack) {
  UIViewController* controller = GetViewControllerByName(viewName);
  // An unknown name ends here, before anything is hidden, so the current view stays.
  if (!controller) return nullptr;
  HideOthersView(viewName);
  controller->Show(std::move(ps), isBack);
  return controller;
}

void UIViewManager::HideView(const std::string& viewName, bool instantHide) {
  if (UIViewController* controller = GetViewControllerByName(viewName)) controller->Hide(instantHide);
}

void UIViewManager::HideOthersView(const std::string& viewName) {
  std::vector<Entry> views = _views;
  for (const Entry& entry : views) {
    UIView* view = entry.Controller ? entry.Controller->View() : nullptr;
    if (!view) {
      return Log::Error(fmt::format("view {} do not have ViewController or UiView", entry.Name), this);
    }
    if (entry.Name != viewName && view->IsVisible()) entry.Controller->Hide(false);
  }
}

}  // namespace Orvo::UI
