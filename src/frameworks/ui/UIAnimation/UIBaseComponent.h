#pragma once

#include "frameworks/ui/UIAnimation/UIRestValues.h"

namespace Orvo::UI {

// Base of all animated elements. It captures how the element stands when it wakes.
class UIBaseComponent : public engine::Component, public UIRestValues {
  COMPONENT(UIBaseComponent)
public:
  engine::RectTransform* RectTransform() const { return GetRect(); }

  int OrderInParent() const { return Owner()->SiblingIndex(); }
  void SetOrderInParent(int order) { Owner()->SetSiblingIndex(order); }
  void BringForward() { SetOrderInParent(OrderInParent() + 1); }
  void BringBackward() { SetOrderInParent(std::max(0, OrderInParent() - 1)); }
  void MoveToTop();
  void MoveToBack() { SetOrderInParent(0); }

  // For a host that has a back key. True: it was used up here.
  virtual bool OnBackClick();

protected:
  void OnWake() override;
  engine::RectTransform* RestingRect() const override { return GetRect(); }
};

}  // namespace Orvo::UI
