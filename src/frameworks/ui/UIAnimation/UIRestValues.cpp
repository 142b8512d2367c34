/*
 * Stores position, rotation, scale and alpha of an element and writes them back on demand. The two
 * combined methods do nothing without a rect, while the single ones expect that there is one.
 */
#include "frameworks/ui/UIAnimation/UIRestValues.h"

#include "frameworks/ui/UIAnimation/UIAnimator.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIRestValues) {
  FIELDS(StartPosition, StartRotation, StartScale, StartAlpha);
}

void UIRestValues::ResetToStartValues() {
  if (!RestingRect()) return;
  Animation::UIAnimator::ResetCanvasGroup(RestingRect(), true, true);
  ResetPosition();
  ResetRotation();
  ResetScale();
  ResetAlpha();
}

void UIRestValues::ResetPosition() {
  RestingRect()->SetAnchoredPosition3D(StartPosition);
}

void UIRestValues::ResetRotation() {
  // Only z is used; UpdateStartRotation stores the angle there and leaves x and y at 0.
  RestingRect()->Owner()->SetLocalRotation(StartRotation.z);
}

void UIRestValues::ResetScale() {
  RestingRect()->Owner()->SetLocalScale(StartScale);
}

void UIRestValues::ResetAlpha() {
  // Without a group there is no alpha to restore, which fits the 1 that UpdateStartAlpha stores in
  // that case.
  if (auto* group = RestingRect()->GetComponent<CanvasGroup>()) group->SetAlpha(StartAlpha);
}

void UIRestValues::UpdateStartValues() {
  if (!RestingRect()) return;
  // Call this only while the element is at rest: in the middle of an animation it would store a
  // passing pose.
  UpdateStartPosition();
  UpdateStartRotation();
  UpdateStartScale();
  UpdateStartAlpha();
}

void UIRestValues::UpdateStartPosition() {
  StartPosition = RestingRect()->AnchoredPosition3D();
}

void UIRestValues::UpdateStartRotation() {
  StartRotation = {0, 0, RestingRect()->Owner()->LocalRotation()};
}

void UIRestValues::UpdateStartScale() {
  StartScale = RestScale(RestingRect()->Owner());
}

void UIRestValues::UpdateStartAlpha() {
  auto* group = RestingRect()->GetComponent<CanvasGroup>();
  StartAlpha = group ? group->Alpha() : 1;
}

}  // namespace Orvo::UI
