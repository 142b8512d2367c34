/*
 * Runs a change of scene as a coroutine behind a loading screen, and offers a separate overlay for
 * small waits. ChangeScene records where it came from and starts Process, which announces each
 * state and then waits for two flags in turn. The engine's load event sets the first, and Finish
 * sets the second. If Finish isn't called, the loading screen stays up.
 */
#include "frameworks/ui/offered/SceneLoading.h"

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"

namespace Sorvani {

using namespace engine;

DESCRIBE(SorvaniSceneManager) {
  FIELDS(_overlayLoading, _loadScenePercent, OnChangeSceneEvent);
  METHODS(Back, Finish);
}

void SorvaniSceneManager::OnInstanceWake() {
  SceneObject* root = Owner();
  while (root->Parent()) root = root->Parent();
  World::KeepAcrossScenes(root);
  if (_overlayLoading) _overlayLoading->Hide(true);
  // The name is ignored: whichever scene loads sets the flag.
  Scenes::OnLoaded().Add(this, [this](std::string_view) { _sceneLoaded = true; });
}

// Behind the loading screen nobody would ever come back from a scene that doesn't exist.
void SorvaniSceneManager::ChangeScene(const std::string& scene, std::any p, Callback<void()> cb) {
  if (!Scenes::Exists(scene))
    return Log::Error(fmt::format("there is no scene \"{}\" to go to", scene), this);
  _prevScene = _currentScene;
  // Param already holds the new value when the first event goes out.
  _prevParam = std::exchange(Param, std::move(p));
  Process(scene, std::move(cb));
}

void SorvaniSceneManager::Back() {
  // The name is copied because ChangeScene takes a reference and overwrites _prevScene before it
  // uses the name again. Going back twice returns to the start: from B to A, then to B.
  if (!_prevScene.empty()) ChangeScene(std::string(_prevScene), _prevParam);
}

double SorvaniSceneManager::FinishLoadingSceneTime() const {
  return _finishLoadTime <= 0 ? 0 : Time::RealNow() - _finishLoadTime;
}

void SorvaniSceneManager::SetLoadingDataProcess(int percent) {
  if (_overlayLoading) _overlayLoading->SetPercent(percent);
}

void SorvaniSceneManager::SetLoadingDataProcess(float value) {
  if (_overlayLoading) _overlayLoading->SetPercent(value);
}

void SorvaniSceneManager::LoadLevel(const std::string& scene) {
  Scenes::Load(scene);
}

// A scene loads within one frame.
float SorvaniSceneManager::GetAsyncProgress(const std::string&) {
  return _sceneLoaded ? 1 : 0;
}

Task<> SorvaniSceneManager::Process(std::string nextScene, Callback<void()> finishCb) {
  OnChangeSceneEvent(nextScene, LoadState::Reset);
  _finishLoadTime = 0;
  // Cleared before loading, or flags left from the last change would end both waits at once. A
  // Finish called before this point is lost.
  _sceneDataLoadded = _sceneLoaded = false;
  SetLoadingDataProcess(0);
  if (_overlayLoading) _overlayLoading->Show(false);
  co_await Delay(0.2f);

  // The engine drops the pictures of the old scene by itself.
  OnChangeSceneEvent(nextScene, LoadState::Unload);
  co_await NextFrame();

  OnChangeSceneEvent(nextScene, LoadState::Loading);
  LoadLevel(nextScene);
  while (!_sceneLoaded) {
    // The default progress is 0 for as long as this loop runs; an override can report parts in
    // between, such as 0.5 * 0.1 = 0.05.
    SetLoadingDataProcess(GetAsyncProgress(nextScene) * _loadScenePercent);
    co_await NextFrame();
  }
  // Set before the event, so that its listeners already see the new name.
  _currentScene = nextScene;
  OnChangeSceneEvent(nextScene, LoadState::Loaded);

  while (!_sceneDataLoadded) co_await NextFrame();
  SetLoadingDataProcess(100);
  OnChangeSceneEvent(nextScene, LoadState::Finished);
  if (_overlayLoading) _overlayLoading->Hide(false);
  // Taken before the callback, which can therefore ask for the time since the finish.
  _finishLoadTime = Time::RealNow();
  if (finishCb) finishCb();
}

}  // namespace Sorvani

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UILoadingOverlay) {
  FIELDS(_toggleEmpty, _toggleLoadingIcon, _toggleLoadingProcess, _sliderProcess, _txtProcess);
}

void UILoadingOverlay::Show(Option opt) {
  _opt = opt;
  if (opt == Option::Empty && _toggleEmpty) _toggleEmpty->Show();
  if (opt == Option::LoadingIcon && _toggleLoadingIcon) _toggleLoadingIcon->Show();
  if (opt == Option::LoadingProcess && _toggleLoadingProcess) _toggleLoadingProcess->Show();
}

void UILoadingOverlay::Hide() {
  for (Orvo::Utils::QDToggle* look :
       {_toggleLoadingProcess.Get(), _toggleLoadingIcon.Get(), _toggleEmpty.Get()}) {
    if (look) look->SetVisible(false);
  }
}

void UILoadingOverlay::SetProcess(float part) {
  if (_sliderProcess) _sliderProcess->SetValue(part);
  // The cast cuts off the fraction, so 0.999 shows 99% and 100% appears only when the part is
  // full.
  if (_txtProcess) _txtProcess->SetText(fmt::format("{}%", static_cast<int>(part * 100)));
}

}  // namespace Sorvani::UI
