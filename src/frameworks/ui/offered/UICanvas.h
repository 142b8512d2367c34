#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

// Canvases that fit the device, and elements that keep over a thing in the world.

namespace Orvo::UI {

// Fits a canvas to the device: it shares resolution and camera with all others, and keeps one rectangle
// inside the part of the screen that no notch covers.
//
// On phones that happens once, at the start. Elsewhere the first canvas watches the screen.
class UICanvas : public engine::Component {
  COMPONENT(UICanvas)
public:
  static engine::Event<>& onOrientationChange();
  static engine::Event<>& onResolutionChange();
  static bool IsLandscape();
  static void SetIsLandscape(bool isLandscape);

  // To be called when the screen has changed.
  static void OrientationChanged();
  static void SafeAreaChanged();
  static void ResolutionChanged();

  // Canvases that have a camera keep it.
  static void SetAllCanvasCamera(engine::Camera* cam);
  static void SetAllReferenceResolutions(engine::Vector2 newReferenceResolution);

  // In design pixels; there must be a canvas.
  static engine::Vector2 CanvasSize();
  static engine::Vector2 SafeAreaSize();
  static engine::Vector2 GetReferenceResolution();

  void UpdateReferenceResolution();
  void UpdateCanvasCamera();
  void ApplySafeArea();

protected:
  void OnWake() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

private:
  engine::Ref<engine::Canvas> _canvas;
  engine::Ref<engine::RectTransform> _safeAreaTransform;
};

// Gives its canvas the interface's camera as soon as it has none.
class AutoSetUiCamera : public engine::Component {
  COMPONENT(AutoSetUiCamera)
public:
  void Setup();

protected:
  void OnWake() override;
  void OnUpdate() override { Setup(); }

private:
  engine::Ref<engine::Canvas> canvas;
};

// Keeps an element over a thing in the world. It only moves when the thing or the camera has.
class UIFollowTarget : public engine::Component {
  COMPONENT(UIFollowTarget)
public:
  void SetFollowTarget(engine::SceneObject* newTarget);
  void ForgetTarget() { SetFollowTarget(nullptr); }
  engine::CanvasMode CanvasRenderMode() const;
  // Where on the canvas, from its centre, the camera shows that place.
  static engine::Vector3 GetScreenPosition(engine::Vector3 targetPos, const engine::Canvas* canvas,
                                           const engine::Camera* cam);

protected:
  void OnStart() override;
  void OnUpdate() override { Follow(); }
  void OnDisable() override { _oldTarget = nullptr; }

private:
  void Follow();

  engine::Ref<engine::Camera> _cam;
  engine::Ref<engine::SceneObject> target;
  engine::Ref<engine::Canvas> canvas;  // else the nearest above
  engine::Vector3 offset;              // in the world

  engine::Ref<engine::SceneObject> _oldTarget;
  engine::Vector3 _oldTargetPos, _oldCameraPos;
  float _oldCameraSize = 0;
};

// Takes a picture of what a camera sees.
class ScreenshotHandler : public engine::Component {
  COMPONENT(ScreenshotHandler)
public:
  engine::Callback<void(const engine::Bitmap&)> Callback;

  // Of the next frame.
  void TakeScreenshot(int width, int height);

private:
  engine::Routine AfterRendering();

  engine::Ref<engine::Camera> _cam;
  std::string _fileSave;  // "/name.png" in the data folder; empty: no file
  bool _takeScreenshotOnNextFrame = false;
};

}  // namespace Orvo::UI
