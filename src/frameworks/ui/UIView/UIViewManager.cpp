/*
 * Keeps a list of the view controllers below its object and switches between their views by name.
 * Initialize fills the list; InitAllViews relies on it and prepares the views for showing.
 * ShowView looks the name up before it hides the others, so an unknown name leaves the screen as
 * it was.
 */
#include "frameworks/ui/UIView/UIViewManager.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIViewManager) {}

void UIViewManager::Initialize() {
  // Without this a second call would take the entries of the first for duplicates and throw.
  _views.clear();
  for (UIViewController* controller : Owner()->GetComponentsInChildren<UIViewController>(true)) {
    controller->Initialize(this);
    auto same = [&](const Entry& view) { return view.Name == controller->ViewName; };
    // The name is the only key, and a search stops at the first match, so a second view of that
    // name could never be reached.
    if (std::any_of(_views.begin(), _views.end(), same)) {
      throw std::runtime_error("there are two views named " + controller->ViewName);
    }
    _views.push_back({controller->ViewName, controller});
  }
}

void UIViewManager::InitAllViews() {
  for (const Entry& entry : _views) {
    // Calling this again does no harm, as a view remembers that it was initialized.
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
  if (!controller) return nullptr;
  HideOthersView(viewName);
  controller->Show(std::move(ps), isBack);
  return controller;
}

void UIViewManager::HideView(const std::string& viewName, bool instantHide) {
  if (UIViewController* controller = GetViewControllerByName(viewName)) controller->Hide(instantHide);
}

void UIViewManager::HideOthersView(const std::string& viewName) {
  // Hiding raises events of the views, and a listener may come back here and rebuild _views; the
  // copy keeps this loop valid.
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
