/*
 * Canvases register themselves in one shared state on waking and leave it when destroyed; it holds
 * the wanted camera, the reference resolution and the screen as last seen. Off mobile devices the
 * first registered canvas compares the device with that state on each update, tells listeners of a
 * new orientation and has the canvases refit their safe rectangles. Three independent helpers
 * follow: one fills in a missing canvas camera, one places an element over a world object
 * according to the canvas mode, and one reads back what a camera has drawn at the end of the
 * frame.
 */
#include "frameworks/ui/offered/UICanvas.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/base/Callback.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Assets.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Camera.h"
#include "frameworks/ui/UIPopup/UIManager.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UICanvas) {
  FIELDS(_canvas, _safeAreaTransform);
}
DESCRIBE(AutoSetUiCamera) {
  FIELDS(canvas);
}
DESCRIBE(UIFollowTarget) {
  FIELDS(_cam, target, canvas, offset);
}
DESCRIBE(ScreenshotHandler) {
  FIELDS(_cam, _fileSave);
}

namespace {

// What all canvases share.
struct UiCanvasState {
  Event<> orientationChange, resolutionChange;
  std::vector<UICanvas*> canvases;  // the first one watches the screen
  bool isLandscape = false;
  bool hasSeenScreen = false;
  ScreenOrientation lastOrientation = ScreenOrientation::Portrait;
  Vector2 lastResolution;
  Rect lastSafeArea;
  Vector2 wantedReferenceResolution{1920, 1080};
  Ref<Camera> wantedCamera;
};
UiCanvasState& TheUiCanvas() {
  // Allocated and never deleted, so it can still be used while other static objects are being
  // destroyed.
  static UiCanvasState& state = *new UiCanvasState;
  return state;
}
const ProcessState forgetUICanvas([] {
  TheUiCanvas().orientationChange.RemoveAll();
  TheUiCanvas().resolutionChange.RemoveAll();
  TheUiCanvas() = {};
});

// Equal means closer than 0.00001, since the squared distance is compared with 1e-10.
bool AreEqual(Vector2 a, Vector2 b) {
  return (a - b).LengthSquared() < 1e-10f;
}

// Canvases may come and go in what is called for each.
template <class Action>
void ForAll(Action action) {
  // The loop runs over a copy, because waking and destroying canvases change the shared list. One
  // that registers meanwhile is not visited.
  std::vector<Ref<UICanvas>> canvases(TheUiCanvas().canvases.begin(), TheUiCanvas().canvases.end());
  for (const Ref<UICanvas>& canvas : canvases) {
    if (canvas) action(canvas.Get());
  }
}

bool AreEqual(Vector3 a, Vector3 b) {
  return (a - b).LengthSquared() < 1e-10f;
}

}  // namespace

Event<>& UICanvas::onOrientationChange() {
  return TheUiCanvas().orientationChange;
}
Event<>& UICanvas::onResolutionChange() {
  return TheUiCanvas().resolutionChange;
}
bool UICanvas::IsLandscape() {
  return TheUiCanvas().isLandscape;
}
void UICanvas::SetIsLandscape(bool isLandscape) {
  TheUiCanvas().isLandscape = isLandscape;
}

void UICanvas::OnWake() {
  if (!_canvas) _canvas = GetComponent<Canvas>();
  UiCanvasState& state = TheUiCanvas();
  state.canvases.push_back(this);
  // Without a manager the canvas is registered all the same, but neither takes nor changes the
  // shared settings.
  if (!UIManager::IsInstanceValid()) return;
  // The last one to wake decides for those to come.
  if (_canvas) state.wantedReferenceResolution = _canvas->ReferenceResolution();
  if (UIManager* manager = UIManager::Instance()) state.wantedCamera = manager->UICamera;
  UpdateReferenceResolution();
  UpdateCanvasCamera();
  // Only the first canvas records the orientation here. If later ones did, one that woke just
  // after a turn would hide it from the watching canvas.
  if (std::exchange(state.hasSeenScreen, true)) return;
  state.lastOrientation = Device::Orientation();
  state.lastResolution = Device::ScreenSize();
  state.lastSafeArea = Device::SafeArea();
}

void UICanvas::OnDestroy() {
  std::erase(TheUiCanvas().canvases, this);
}

void UICanvas::OnStart() {
  TheUiCanvas().lastSafeArea = Device::SafeArea();
  ApplySafeArea();
}

void UICanvas::OnUpdate() {
  UiCanvasState& state = TheUiCanvas();
  // The list can't be empty here, as this canvas is in it from waking to destruction. When the
  // first is destroyed, the next in the list takes over the watch.
  if (Device::IsMobile() || state.canvases.front() != this) return;
  // Orientation goes first, because ApplySafeArea reads IsLandscape.
  if (Device::Orientation() != state.lastOrientation) OrientationChanged();
  SafeAreaChanged();
  UpdateCanvasCamera();
}

void UICanvas::ApplySafeArea() {
  if (!_safeAreaTransform || !_canvas) return;
  Rect safe = Device::SafeArea(), pixels = _canvas->PixelRect();
  if (pixels.width <= 0 || pixels.height <= 0) return;
  // Anchors are parts of the canvas: a safe area from y = 100 to 1900 on 2000 pixels gives 0.05
  // and 0.95. In landscape only the sides are kept free, and the height is used in full.
  Vector2 min{safe.x / pixels.width, safe.y / pixels.height};
  Vector2 max{safe.Right() / pixels.width, safe.Top() / pixels.height};
  if (IsLandscape()) {
    min.y = 0;
    max.y = 1;
  }
  _safeAreaTransform->SetAnchors(min, max);
}

void UICanvas::OrientationChanged() {
  UiCanvasState& state = TheUiCanvas();
  state.lastOrientation = Device::Orientation();
  // Recorded here too, so that a ResolutionChanged call for the same turn finds no difference and
  // raises no second event.
  state.lastResolution = Device::ScreenSize();
  state.isLandscape = state.lastOrientation == ScreenOrientation::Landscape;
  state.orientationChange();
}

void UICanvas::SafeAreaChanged() {
  if (TheUiCanvas().lastSafeArea == Device::SafeArea()) return;
  TheUiCanvas().lastSafeArea = Device::SafeArea();
  ForAll([](UICanvas* canvas) { canvas->ApplySafeArea(); });
}

void UICanvas::ResolutionChanged() {
  UiCanvasState& state = TheUiCanvas();
  Vector2 size = Device::ScreenSize(), change = size - state.lastResolution;
  // Changes below one pixel on both axes are ignored. A square screen counts as portrait further
  // down.
  if (std::abs(change.x) < 1 && std::abs(change.y) < 1) return;
  state.lastResolution = size;
  state.isLandscape = size.y < size.x;
  state.resolutionChange();
}

void UICanvas::UpdateReferenceResolution() {
  if (_canvas && !AreEqual(_canvas->ReferenceResolution(), GetReferenceResolution())) {
    _canvas->SetReferenceResolution(GetReferenceResolution());
  }
}

void UICanvas::UpdateCanvasCamera() {
  if (_canvas && !_canvas->WorldCamera() && TheUiCanvas().wantedCamera)
    _canvas->SetWorldCamera(TheUiCanvas().wantedCamera);
}

void UICanvas::SetAllCanvasCamera(Camera* cam) {
  if (TheUiCanvas().wantedCamera == cam) return;
  TheUiCanvas().wantedCamera = cam;
  ForAll([](UICanvas* canvas) { canvas->UpdateCanvasCamera(); });
}

void UICanvas::SetAllReferenceResolutions(Vector2 newReferenceResolution) {
  if (AreEqual(TheUiCanvas().wantedReferenceResolution, newReferenceResolution)) return;
  TheUiCanvas().wantedReferenceResolution = newReferenceResolution;
  ForAll([](UICanvas* canvas) { canvas->UpdateReferenceResolution(); });
}

Vector2 UICanvas::CanvasSize() {
  return TheUiCanvas().canvases.front()->GetRect()->Size();
}

Vector2 UICanvas::SafeAreaSize() {
  // The first registered canvas that has a safe rectangle answers for all.
  for (const UICanvas* canvas : TheUiCanvas().canvases) {
    if (canvas->_safeAreaTransform) return canvas->_safeAreaTransform->Size();
  }
  return CanvasSize();
}

Vector2 UICanvas::GetReferenceResolution() {
  return TheUiCanvas().wantedReferenceResolution;
}

void AutoSetUiCamera::OnWake() {
  if (!canvas) canvas = GetComponent<Canvas>();
  Setup();
}

void AutoSetUiCamera::Setup() {
  UIManager* manager = UIManager::Instance();
  if (canvas && !canvas->WorldCamera() && manager && manager->UICamera)
    canvas->SetWorldCamera(manager->UICamera);
}

void UIFollowTarget::OnStart() {
  // The search begins at the parent, so a canvas on this very object is not taken.
  if (!canvas) canvas = Owner()->Parent() ? Canvas::Of(Owner()->Parent()) : nullptr;
}

void UIFollowTarget::SetFollowTarget(SceneObject* newTarget) {
  target = newTarget;
  Follow();
}

CanvasMode UIFollowTarget::CanvasRenderMode() const {
  return canvas ? canvas->Mode() : CanvasMode::World;
}

void UIFollowTarget::Follow() {
  if (!target || !canvas || !_cam) return;
  Vector3 position = target->Position(), cameraPosition = _cam->Owner()->Position();
  // The camera's size is compared as well, since zooming moves the target on the screen while both
  // positions stay the same.
  if (_oldTarget == target && AreEqual(position, _oldTargetPos) && AreEqual(cameraPosition, _oldCameraPos) &&
      _oldCameraSize == _cam->OrthographicSize()) {
    return;
  }
  _oldTarget = target;
  _oldTargetPos = position;
  _oldCameraPos = cameraPosition;
  _oldCameraSize = _cam->OrthographicSize();
  // Added only after the position was stored, so the next comparison is between plain target
  // positions.
  position += offset;
  switch (CanvasRenderMode()) {
    case CanvasMode::Overlay:
      Owner()->SetPosition(_cam->WorldToScreen(position));
      return;
    case CanvasMode::Camera:
      Owner()->SetLocalPosition(GetScreenPosition(position, canvas, _cam));
      return;
    case CanvasMode::World:
      Owner()->SetPosition(position);
      return;
  }
}

Vector3 UIFollowTarget::GetScreenPosition(Vector3 targetPos, const Canvas* canvas, const Camera* cam) {
  // The screen position becomes a part of the screen and is then measured from the middle: x = 750
  // of 1000 is 0.75, which on a canvas 1080 wide gives 0.25 * 1080 = 270.
  Vector2 part =
      cam->WorldToScreen(targetPos) * Vector2(1 / Device::ScreenSize().x, 1 / Device::ScreenSize().y);
  return Vector3((part - Vector2(0.5f, 0.5f)) * canvas->GetRect()->Size());
}

void ScreenshotHandler::TakeScreenshot(int width, int height) {
  if (!_cam) return;
  _cam->SetTarget(std::make_shared<RenderTarget>(width, height));
  // A second call before the frame ends replaces the render target, so its size counts, but starts
  // no second routine.
  if (!std::exchange(_takeScreenshotOnNextFrame, true)) StartRoutine(AfterRendering());
}

Routine ScreenshotHandler::AfterRendering() {
  co_await EndOfFrame();
  // Cleared before the early exit, or no later request could start the routine again.
  _takeScreenshotOnNextFrame = false;
  if (!_cam || !_cam->Target()) co_return;
  Bitmap picture = _cam->Target()->Read();
  _cam->SetTarget(nullptr);
  if (!_fileSave.empty()) picture.SavePng(Assets::DataFolder() + _fileSave);
  // Comes last, when flag and target are reset, so the callback may itself ask for another
  // picture.
  if (Callback) Callback(picture);
}

}  // namespace Orvo::UI
