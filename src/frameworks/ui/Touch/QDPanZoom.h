#pragma once

#include "engine/graphics/Camera.h"
#include "frameworks/ui/Touch/FingerEventSystem.h"
#include "frameworks/ui/Touch/ScreenBounding.h"

namespace Orvo::UI {

// Lets one finger move a camera and two fingers change how much it sees, within limits.
class QDPanZoom : public engine::Component {
  COMPONENT(QDPanZoom)
public:
  engine::Event<float> OnZoomEvent;            // by how much
  engine::Event<engine::Vector2> OnDragEvent;  // by how much

  bool EnableMoveArea = true;
  bool IsLockedPan = false, IsLockZoom = false;

  engine::Camera* Cam() const { return _cam; }
  float Zoom() const { return _cam->OrthographicSize(); }
  void SetZoom(float zoom);
  // Writing these two doesn't change the view.
  float ZoomMax() const { return _zoomOutMax; }
  void SetZoomMax(float zoomMax) { _zoomOutMax = zoomMax; }
  float ZoomMin() const { return _zoomOutMin; }
  void SetZoomMin(float zoomMin) { _zoomOutMin = zoomMin; }

  // Stays where it is if it is nearer than `offset`.
  void FlyTo(engine::Vector3 targetWorld, bool isSmooth, float time = 0.5f, float offset = 0);
  // Beyond the limits too.
  void ZoomSmooth(float from, float to, float time, engine::Callback<void()> cb = {});
  // With which a rectangle just fills the screen.
  static float GetZoomFromBoudSize(engine::Vector2 boundSize);
  static engine::Rect GetOrthographicCameraBounds(const engine::Camera* camera);

  // Called at every change of such a gesture.
  void PanGestureCallback(engine::Gesture& gesture);
  void ScaleGestureCallback(engine::Gesture& gesture);

protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

private:
  void Listen();
  void ChangeZoom(float increment);
  bool IsCovered() const;
  engine::Vector3 ClampToArea(engine::Vector3 position) const;
  void ClampCamera();
  void UpdateSubCameras();

  engine::Ref<engine::Camera> _cam;                     // else the one on the same object
  std::vector<engine::Ref<engine::Camera>> _lstSubCam;  // see the same
  engine::Ref<ScreenBounding> _moveArea;
  float _panSmoothForMobile = 0.015f;  // world units for a pixel, at the base density
  float _zoomSmooth = 3;
  float _zoomOutMin = 2, _zoomOutMax = 4;
  bool _autoFixZoomMax = true;        // the largest view that fits the area
  bool _autoSetZoomMax = false;       // begins with that view
  bool _autoSetPanFollowZoom = true;  // the world stays under the finger at every zoom

  engine::Ref<FingerEventSystem> _system;
  float _panSmooth = 0.015f;
  float _originalPanSmooth = 0, _originalZoom = 0;
};

}  // namespace Orvo::UI
