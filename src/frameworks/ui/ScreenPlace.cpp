#include "frameworks/ui/ScreenPlace.h"

#include "engine/data/Assets.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(ScreenshotHandler) {
  FIELDS(_cam, _fileSave);
}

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
  if (!area || !LocalPointAt(area, screenPoint, local)) return element->AnchoredPosition();
  Vector2 anchor = element->AnchorMin() + (element->AnchorMax() - element->AnchorMin()) * element->Pivot();
  return local - (anchor - area->Pivot()) * area->Size();
}

void ScreenshotHandler::TakeScreenshot(int width, int height) {
  if (!_cam) return;
  _cam->SetTarget(std::make_shared<RenderTarget>(width, height));
  if (!std::exchange(_takeScreenshotOnNextFrame, true)) StartRoutine(AfterRendering());
}

Routine ScreenshotHandler::AfterRendering() {
  co_await EndOfFrame();
  _takeScreenshotOnNextFrame = false;
  if (!_cam || !_cam->Target()) co_return;
  Bitmap picture = _cam->Target()->Read();
  _cam->SetTarget(nullptr);
  if (!_fileSave.empty()) picture.SavePng(Assets::DataFolder() + _fileSave);
  if (Callback) Callback(picture);
}

}  // namespace Orvo::UI
