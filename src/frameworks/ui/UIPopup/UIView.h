#pragma once

#include <any>
#include <string>
#include <vector>

#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIAnimation/UIShowable.h"

// Full screens that take the place of each other.

namespace Orvo::UI {

class UIView;
class UIViewManager;

// Name and settings of the view on the same object.
class UIViewController : public engine::Component {
  COMPONENT(UIViewController)
public:
  std::string ViewName;                 // unique
  bool CanGoBack = true;                // showing it is remembered
  bool DeactiveObjectWhenHide = false;  // else only its canvas is switched off
  UIAnimationBehavior ShowBehavior{Animation::AnimationType::Show};
  UIAnimationBehavior HideBehavior{Animation::AnimationType::Hide};

  UIView* View() const;
  UIViewManager* ViewManager() const { return _viewManager; }
  void Initialize(UIViewManager* viewManager);
  void Show(std::any ps, bool isBack);
  void Hide(bool instantHide);

private:
  engine::Ref<UIViewManager> _viewManager;
};

// Base of a full screen that takes the place of another one. Its controller sits on the same object, which
// also needs a canvas.
class UIView : public UIShowable {
  COMPONENT(UIView)
public:
  std::any Parameter;  // the last one that wasn't none

  UIViewController* Controller() const;
  bool IsInitialized() const { return _initialized; }

  // A view can't be shown before this.
  void Initialize(std::any p = {});
  // With `isBack` the view isn't remembered as one to go back to.
  void Show(std::any p, bool isBack);
  void Hide(bool instantHide) { BeginHide(instantHide); }
  bool IsVisible() const;
  bool OnBackClick() override;

protected:
  virtual void OnInit() {}

  Parts GetParts() override;

private:
  bool _initialized = false;
};

// Shows one of the views below it by name, and hides the others.
class UIViewManager : public engine::Component {
  COMPONENT(UIViewManager)
public:
  std::vector<std::string> LastShownView;  // the newest last

  // Finds the views. The manager does this itself when it wakes.
  void Initialize();
  // Initializes all views, so that they can be shown.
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
