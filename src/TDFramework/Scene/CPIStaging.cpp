#include "TDFramework/Scene/CPIStaging.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Scene/CameraFollow.h"
#include "engine/graphics/Camera.h"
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

engine::Task<> CPIActionMulti::Run() {
  std::vector<engine::Task<>> running;
  for (const engine::Ref<CPIAction>& action : std::vector(_lstActions)) {
    if (action) running.push_back(action->Run());
  }
  co_await engine::WhenAll(std::move(running));
}

void CPIActionMulti::GetActions() {
  _lstActions.clear();
  for (engine::SceneObject* child : Owner()->Children()) {
    if (auto* action = child->GetComponent<CPIAction>()) _lstActions.emplace_back(action);
  }
}

engine::Task<> CPIBattlePause::Run() {
  co_await engine::Delay(_delay);
  if (TDObjectManager* battle = TDObjectManager::Instance()) battle->IsPause = _pause;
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
  co_await engine::Delay(step.Dur);
}

void GrayscaleSprite::SetGrey(float amount) {
  if (auto* renderer = GetComponent<engine::Renderer>()) renderer->SetGrey(amount);
}

void CPIGrayScaleEffect::Apply(bool add) {
  for (const engine::Ref<engine::Renderer>& renderer : _lstRenderer) {
    if (!renderer) continue;
    auto* effect = renderer->GetComponent<GrayscaleSprite>();
    if (!effect && add) effect = renderer->Owner()->AddComponent<GrayscaleSprite>();
    if (effect) effect->SetEnabled(add);
  }
}

}  // namespace TD
