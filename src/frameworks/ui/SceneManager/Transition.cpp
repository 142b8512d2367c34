/*
 * Covers the screen, changes the scene behind the cover and opens it again. Load clones the look,
 * keeps it across scenes and starts Run, which uses Move to close and to open; Move calls Pose
 * frame by frame in real time. The shared reference running turns further calls away until Run
 * clears it.
 */
#include "frameworks/ui/SceneManager/Transition.h"

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(Transition) {
  FIELDS(_moveSeconds, _closedSeconds);
}

namespace {
Ref<Transition> running;
}

bool Transition::IsRunning() {
  return running;
}

void Transition::Load(const std::string& scene, float delay) {
  if (IsRunning()) return;
  if (!Scenes::Exists(scene)) return Log::Error(fmt::format("there is no scene \"{}\" to go to", scene));
  const SceneObject* look = Templates::Find("Transition");
  running = look ? Clone(look)->GetComponent<Transition>() : nullptr;
  // Without a usable template the scene still changes, at once and uncovered.
  if (!running) return Scenes::Load(scene);
  World::KeepAcrossScenes(running->Owner());
  running->StartRoutine(running->Run(scene, delay));
}

Routine Transition::Run(std::string scene, float delay) {
  auto* canvas = GetComponent<Canvas>();
  canvas->SetDrawn(false);
  co_await RealSeconds(delay);
  canvas->SetDrawn(true);
  co_await Move(true);
  co_await RealSeconds(_closedSeconds);
  Scenes::Load(scene);
  // The first frame of a scene may take long. The second one sees it drawn.
  for (int frame = 0; frame < 2; ++frame) co_await NextFrame();
  co_await Move(false);
  running = nullptr;
  Destroy(Owner());
}

Routine Transition::Move(bool closes) {
  for (float seconds = 0; seconds < MoveSeconds(); seconds += Time::RealDelta()) {
    Pose(seconds, closes);
    co_await NextFrame();
  }
  // The loop can stop short, at 0.29 of 0.3 seconds, so the end pose is set exactly.
  Pose(MoveSeconds(), closes);
}

void Transition::Pose(float seconds, bool closes) {
  float part = Clamp01(seconds / _moveSeconds);
  if (auto* group = GetComponent<CanvasGroup>()) group->SetAlpha(closes ? part : 1 - part);
}

}  // namespace Orvo::UI
