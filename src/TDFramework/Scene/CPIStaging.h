#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"
#include "engine/tween/Ease.h"

// What stages the film of a battle.

namespace engine {
class Camera;
}

namespace TD {

// A step in the staging of a film of the battle. The capture scene says what it does and what starts it.
class CPIAction : public engine::Component {
  COMPONENT(CPIAction)
public:
  virtual engine::Task<> Run() = 0;

protected:
  float _delay = 0;  // seconds of game time, as everywhere here
};

// Starts several at once and ends when all of them have ended. Each keeps its own delay.
class CPIActionMulti : public CPIAction {
  COMPONENT(CPIActionMulti)
public:
  engine::Task<> Run() override;
  void GetActions();  // takes the first action of each child

private:
  std::vector<engine::Ref<CPIAction>> _lstActions;
};

// Freezes the whole combat, or lets it go on.
class CPIBattlePause : public CPIAction {
  COMPONENT(CPIBattlePause)
public:
  engine::Task<> Run() override;

private:
  bool _pause = false;
};

// A move of the camera, a zoom, or both at once; neither is a rest. It jumps to where the step begins.
struct CPICameraStep {
  bool UsingMoving = false;
  engine::Vector3 FromPos, ToPos;
  engine::Ease PosEase = engine::Ease::Linear;
  bool UsingZoom = false;
  float FromSize = 7, ToSize = 10;  // half the visible height
  engine::Ease SizeEase = engine::Ease::Linear;
  float Delay = 0, Dur = 0.5f;  // seconds
  DESCRIBED(CPICameraStep)
};

// Leads the camera through its steps, one after another. As an action it has ended once they have begun.
class CPICamera : public CPIAction {
  COMPONENT(CPICamera)
public:
  engine::Camera* Cam() const { return _camera; }
  void SetCam(engine::Camera* camera);

  engine::Task<> Run() override;
  engine::Task<> Play();  // no longer follows the battle then
  engine::Task<> PlayStep(CPICameraStep step);

private:
  engine::Ref<engine::Camera> _camera;
  std::vector<CPICameraStep> _lstSteps;
};

// Takes the colour out of what is drawn by the renderer beside it, while it is enabled.
class GrayscaleSprite : public engine::Component {
  COMPONENT(GrayscaleSprite)
protected:
  void OnEnable() override { SetGrey(1); }
  void OnDisable() override { SetGrey(0); }

private:
  void SetGrey(float amount);
};

// Shows some things in the scene without colour, so that the others stand out.
class CPIGrayScaleEffect : public engine::Component {
  COMPONENT(CPIGrayScaleEffect)
public:
  void Apply(bool add);

protected:
  void OnStart() override {
    if (_applyOnStart) Apply(true);
  }

private:
  std::vector<engine::Ref<engine::Renderer>> _lstRenderer;
  bool _applyOnStart = true;
};

// Glides after its target, and never shows what lies outside the background.
class CameraFollow : public engine::Component {
  COMPONENT(CameraFollow)
public:
  engine::SceneObject* Target() const { return _target; }
  void SetTarget(engine::SceneObject* target) { _target = target; }
  engine::Camera* Camera() const { return _camera; }
  void SetCamera(engine::Camera* camera);
  void SetMinmax(engine::SceneObject* min, engine::SceneObject* max);  // the background's corners

protected:
  void OnStart() override;
  void OnLateUpdate() override;

private:
  engine::Ref<engine::SceneObject> _target;
  float _smoothSpeed = 5;
  engine::Vector3 _offset{0, 0, -10};
  engine::Ref<engine::SceneObject> _backgroundMin, _backgroundMax;
  engine::Ref<engine::Camera> _camera;
  bool _lockX = false, _lockY = false;
};

}  // namespace TD
