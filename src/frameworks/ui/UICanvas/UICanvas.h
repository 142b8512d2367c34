#pragma once

#include "engine/base/Event.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"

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

}  // namespace Orvo::UI
