#pragma once

#include <any>

#include "frameworks/ui/UIAnimation/UIShowable.h"

namespace Orvo::UI {

class UIViewController;

// Base of a full screen that takes the place of another one. Its controller sits on the same object, which
// also needs a canvas.
class UIView : public UIShowable {
  COMPONENT(UIView)
public:
  engine::SceneEvent OnShowingEvent, OnShownEvent, OnHidingEvent, OnHiddenEvent;
  std::any Parameter;  // the last one that wasn't none

  UIViewController* Controller() const;
  bool IsInitialized() const { return _initialized; }

  // A view can't be shown before this.
  void Initialize(std::any p = {});
  // A way back isn't remembered.
  void Show(std::any p, bool isBack);
  void Hide(bool instantHide) { BeginHide(instantHide); }
  bool IsVisible() const;
  bool OnBackClick() override;

protected:
  virtual void OnInit() {}
  void OnShowing() override { OnShowingEvent(); }
  void OnShown() override { OnShownEvent(); }
  void OnHiding() override { OnHidingEvent(); }
  void OnHidden() override { OnHiddenEvent(); }

  Parts GetParts() override;

private:
  bool _initialized = false;
};

}  // namespace Orvo::UI
