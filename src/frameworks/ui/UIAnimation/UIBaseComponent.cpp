/*
 * Captures an element's rest values as it wakes, moves it to the top of its siblings and uses up
 * the back key.
 */
#include "frameworks/ui/UIAnimation/UIBaseComponent.h"

#include "engine/base/Log.h"

namespace Orvo::UI {

DESCRIBE(UIBaseComponent) {
  BASE(UIRestValues);
}

void UIBaseComponent::OnWake() {
  UpdateStartValues();
}

void UIBaseComponent::MoveToTop() {
  // The last index is the top: with four children it is 3.
  if (auto* parent = Owner()->Parent()) SetOrderInParent(parent->ChildCount() - 1);
}

bool UIBaseComponent::OnBackClick() {
  engine::Log::Info("OnBackClick " + Name(), this);
  return true;
}

}  // namespace Orvo::UI
