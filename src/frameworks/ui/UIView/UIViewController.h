#pragma once

#include <any>

#include "frameworks/ui/UIAnimation/UIAnimationBehavior.h"

namespace Orvo::UI {

class UIView;
class UIViewManager;

// Name and settings of the view on the same object.
class UIViewController : public engine::Component {
  COMPONENT(UIViewController)
public:
  std::string ViewName;                 // the only one of that name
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

}  // namespace Orvo::UI
