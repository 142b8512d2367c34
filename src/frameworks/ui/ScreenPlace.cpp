/*
 * Converts between world positions, screen pixels and an element's own space, using the UI
 * manager's camera, or null without a manager.
 */
#include "frameworks/ui/ScreenPlace.h"

#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

namespace {

Camera* UICamera() {
  UIManager* manager = UIManager::Instance();
  return manager ? manager->UICamera : nullptr;
}

}  // namespace

Vector2 ScreenPointOf(Vector3 worldPosition) {
  return WorldToScreen(UICamera(), worldPosition);
}

Vector2 ScreenPointOf(const Component* element) {
  return ScreenPointOf(element->Owner()->Position());
}

Vector3 WorldPointAt(Vector2 screenPoint) {
  return ScreenToWorld(UICamera(), screenPoint);
}

bool LocalPointAt(const RectTransform* element, Vector2 screenPoint, Vector2& local) {
  return element->ScreenToLocal(screenPoint, UICamera(), local);
}

Vector2 AnchoredPointAt(const RectTransform* element, Vector2 screenPoint) {
  const SceneObject* parent = element->Owner()->Parent();
  const RectTransform* area = parent ? parent->GetRect() : nullptr;
  Vector2 local;
  // With no parent area to measure in, the element's present position is the answer.
  if (!area || !LocalPointAt(area, screenPoint, local)) return element->AnchoredPosition();
  Vector2 anchor = element->AnchorMin() + (element->AnchorMax() - element->AnchorMin()) * element->Pivot();
  // In a parent 200 wide with pivot 0.5, an anchor at 0 and a local 30 give 30 + 0.5 * 200 = 130.
  return local - (anchor - area->Pivot()) * area->Size();
}

}  // namespace Orvo::UI
