/*
 * Runs the staged steps of a battle film: pauses, camera moves, grey objects and a camera that
 * follows a target. Actions are coroutines started through Run(), and CPIActionMulti starts
 * several and waits for them together. CPICamera and CameraFollow both move the camera, so Play()
 * takes the follower's target away before its first step.
 */
#include "TDFramework/Scene/CPIStaging.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"

namespace TD {

DESCRIBE(CPIAction) {
  FIELDS(_delay);
  METHODS(Run);
}
DESCRIBE(CPIActionMulti) {
  BASE(CPIAction);
  FIELDS(_lstActions);
}
DESCRIBE(CPIBattlePause) {
  BASE(CPIAction);
  FIELDS(_pause);
}
DESCRIBE(CPICameraStep) {
  FIELDS(UsingMoving, FromPos, ToPos, PosEase, UsingZoom, FromSize, ToSize, SizeEase, Delay, Dur);
}
DESCRIBE(CPICamera) {
  BASE(CPIAction);
  FIELDS(_camera, _lstSteps);
}
DESCRIBE(GrayscaleSprite) {}
DESCRIBE(CPIGrayScaleEffect) {
  FIELDS(_lstRenderer, _applyOnStart);
  METHODS(Apply);
}
DESCRIBE(CameraFollow) {
  FIELDS(_target, _smoothSpeed, _offset, _backgroundMin, _backgroundMax, _camera, _lockX, _lockY);
}

engine::Task<> CPIActionMulti::Run() {
  std::vector<engine::Task<>> running;
  // Walks over a copy, so an action that changes _lstActions as it starts can't upset the loop.
  for (const engine::Ref<CPIAction>& action : std::vector(_lstActions)) {
    if (action) running.push_back(action->Run());
  }
  co_await engine::WhenAll(std::move(running));
}

// Replaces the whole list, so actions entered by hand are lost.
void CPIActionMulti::GetActions() {
  _lstActions.clear();
  for (engine::SceneObject* child : Owner()->Children()) {
    if (auto* action = child->GetComponent<CPIAction>()) _lstActions.emplace_back(action);
  }
}

engine::Task<> CPIBattlePause::Run() {
  co_await engine::Delay(_delay);
  // The manager is looked up after the delay, so the pause reaches the battle that exists by then.
  if (TDObjectManager* battle = TDObjectManager::Instance()) battle->IsPause = _pause;
}

void CPICamera::SetCam(engine::Camera* camera) {
  _camera = camera;
}

engine::Task<> CPICamera::Run() {
  // Play() is not awaited, so a CPIActionMulti that holds this action doesn't wait for the camera
  // steps.
  Play();
  co_return;
}

engine::Task<> CPICamera::Play() {
  // Without a target CameraFollow::OnLateUpdate() returns early; otherwise it would pull the
  // camera back in every frame. Nothing here restores the target afterwards.
  if (auto* follow = _camera ? _camera->GetComponent<CameraFollow>() : nullptr) follow->SetTarget(nullptr);
  // The copy lives as long as the loop, so _lstSteps may change while a step is awaited.
  for (const CPICameraStep& step : std::vector(_lstSteps)) co_await PlayStep(step);
}

// The start values are said: the step before may still write its end when this one begins.
engine::Task<> CPICamera::PlayStep(CPICameraStep step) {
  co_await engine::Delay(step.Delay);
  // The camera is tested after the delay, as it may have gone in the meantime.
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
  // The tweens are not awaited; this wait gives the step its length. With Delay 1 and Dur 0.5 the
  // next step begins after 1.5 seconds, even if this one neither moves nor zooms.
  co_await engine::Delay(step.Dur);
}

void GrayscaleSprite::SetGrey(float amount) {
  if (auto* renderer = GetComponent<engine::Renderer>()) renderer->SetGrey(amount);
}

void CPIGrayScaleEffect::Apply(bool add) {
  for (const engine::Ref<engine::Renderer>& renderer : _lstRenderer) {
    if (!renderer) continue;
    auto* effect = renderer->GetComponent<GrayscaleSprite>();
    // The component is added only when grey is wanted. Taking grey away merely disables it, and
    // OnDisable() brings the colour back, so a later Apply(true) finds it again.
    if (!effect && add) effect = renderer->Owner()->AddComponent<GrayscaleSprite>();
    if (effect) effect->SetEnabled(add);
  }
}

void CameraFollow::SetCamera(engine::Camera* camera) {
  _camera = camera;
}

void CameraFollow::SetMinmax(engine::SceneObject* min, engine::SceneObject* max) {
  _backgroundMin = min;
  _backgroundMax = max;
}

void CameraFollow::OnStart() {
  if (!_camera) _camera = GetComponent<engine::Camera>();
}

// A background that is smaller than the view leaves no room: then the nearer limit counts.
static float KeepIn(float value, float min, float max) {
  return value < min ? min : value > max ? max : value;
}

void CameraFollow::OnLateUpdate() {
  // Both corners are required, so without a background the camera doesn't follow at all.
  if (!_target || !_backgroundMin || !_backgroundMax || !_camera) return;
  float halfHeight = _camera->OrthographicSize(), halfWidth = halfHeight * _camera->Aspect();
  engine::Vector3 here = Owner()->Position(), target = _target->Position() + _offset;
  engine::Vector3 min = _backgroundMin->Position(), max = _backgroundMax->Position();
  // The view's half width is taken off both sides. With size 5 and aspect 1.6 it is 8, so a
  // background from -20 to 20 keeps the centre between -12 and 12.
  float x = KeepIn(_lockX ? here.x : target.x, min.x + halfWidth, max.x - halfWidth);
  float y = KeepIn(_lockY ? here.y : target.y, min.y + halfHeight, max.y - halfHeight);
  float t = engine::Clamp01(_smoothSpeed * engine::Time::Delta());
  Owner()->SetPosition({engine::Lerp(here.x, x, t), engine::Lerp(here.y, y, t), here.z});
}

}  // namespace TD
