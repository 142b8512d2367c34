/*
 * Plays camera steps in order, each as a delay followed by a move, a zoom, both or neither. Run
 * starts Play without waiting for it, so a group of actions doesn't wait for the camera.
 */
#include "TDFramework/CPI/CPICamera.h"

#include "TDFramework/Scene/CameraFollow.h"
#include "engine/graphics/Camera.h"
#include "engine/tween/Tween.h"

namespace TD {

DESCRIBE(CPICameraStep) {
  FIELDS(UsingMoving, FromPos, ToPos, PosEase, UsingZoom, FromSize, ToSize, SizeEase, Delay, Dur);
}
DESCRIBE(CPICamera) {
  BASE(CPIAction);
  FIELDS(_camera, _lstSteps);
}

void CPICamera::SetCam(engine::Camera* camera) {
  _camera = camera;
}

engine::Task<> CPICamera::Run() {
  Play();
  co_return;
}

engine::Task<> CPICamera::Play() {
  if (auto* follow = _camera ? _camera->GetComponent<CameraFollow>() : nullptr) follow->SetTarget(nullptr);
  // The copy keeps the loop valid if the list changes while a step is awaited.
  for (const CPICameraStep& step : std::vector(_lstSteps)) co_await PlayStep(step);
}

// The start values are said: the step before may still write its end when this one begins.
engine::Task<> CPICamera::PlayStep(CPICameraStep step) {
  co_await engine::Delay(step.Delay);
  if (step.UsingMoving && _camera) {
    engine::MoveTo(_camera->Owner(), step.ToPos, step.Dur).SetFrom(step.FromPos).SetEase(step.PosEase);
  }
  if (step.UsingZoom && _camera) {
    engine::Camera* camera = _camera;
    engine::TweenTo(
        camera, [camera] { return camera->OrthographicSize(); },
        [camera](float size) { camera->SetOrthographicSize(size); }, step.ToSize, step.Dur)
        .SetFrom(step.FromSize)
        .SetEase(step.SizeEase);
  }
  // The tweens aren't awaited; this wait of the same length holds back the next step. With neither
  // move nor zoom, the default step rests 0 + 0.5 s.
  co_await engine::Delay(step.Dur);
}

}  // namespace TD
