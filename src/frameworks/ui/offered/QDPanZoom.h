#pragma once

#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/ui/offered/FingerEvents.h"

// How the player moves a camera with the fingers, and what keeps it in bounds or on a thing.

namespace Orvo::UI {

// The part of the world that a camera may show.
class ScreenBounding : public engine::Component {
  COMPONENT(ScreenBounding)
public:
  engine::Vector2 roomSize;
  engine::Vector3 Min, Max;  // its corners in the world

  void CalcMinMax();

protected:
  void OnEnable() override { CalcMinMax(); }
  void OnStart() override { CalcMinMax(); }
};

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
  // The zoom at which a rectangle of this size just fills the screen.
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

// Keeps a camera on a thing that moves, within the camera's limits. On as long as there is such a thing.
class SorvaniLockCameraFollowTransform : public engine::Component {
  COMPONENT(SorvaniLockCameraFollowTransform)
public:
  engine::Ref<QDPanZoom> PanZoom;
  engine::Vector3 Offset;

  engine::SceneObject* Target() const { return _target; }
  void SetTarget(engine::SceneObject* target);

protected:
  void OnUpdate() override;

private:
  engine::Ref<engine::SceneObject> _target;
};

}  // namespace Orvo::UI
