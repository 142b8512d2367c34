#pragma once

#include <any>
#include <string>
#include <vector>

#include "frameworks/ui/UIView/UIView.h"
#include "frameworks/ui/UIView/UIViewController.h"

namespace Orvo::UI {

// Shows one of the views below it by name, and hides the others.
class UIViewManager : public engine::Component {
  COMPONENT(UIViewManager)
public:
  std::vector<std::string> LastShownView;  // the newest last

  // Finds the views; done when it wakes.
  void Initialize();
  // Lets them be shown.
  void InitAllViews();

  // None, with an error in the log, without a view of that name.
  UIViewController* ShowView(const std::string& viewName, std::any ps = {}, bool isBack = false);
  void HideView(const std::string& viewName, bool instantHide);
  void HideOthersView(const std::string& viewName);
  UIViewController* GetViewControllerByName(std::string_view viewName) const;
  template <class T>
  T* GetViewByName(std::string_view viewName) const {
    UIViewController* controller = GetViewControllerByName(viewName);
    return controller ? dynamic_cast<T*>(controller->View()) : nullptr;
  }

protected:
  void OnWake() override { Initialize(); }

private:
  struct Entry {
    std::string Name;
    engine::Ref<UIViewController> Controller;
  };
  std::vector<Entry> _views;
};

}  // namespace Orvo::UI
