/*
 * Changes scenes behind a loading cover, and draws that cover and an overlay with three looks.
 * ChangeScene checks the name, stores the way back and starts Process, which resets the state,
 * shows the cover, loads the scene and waits. Two flags end its waits: the engine's loaded event
 * sets one, and a call to Finish sets the other. Listeners of OnChangeSceneEvent hear the stages
 * in order, from Reset to Finished.
 */
#include "frameworks/ui/SceneLoading.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "engine/ui/Fades.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(SorvaniOverlayLoadingBackground) {
  FIELDS(RTrans);
}
DESCRIBE(SorvaniOverlayLoading) {
  FIELDS(_canvasGroup, _bgContainer, _sliderLoad, _txtPercent, _tweenDuration, _defaultBackgorund,
         _curBackground, _lstRandomizedBackgrounds);
}

void SorvaniOverlayLoading::Show(bool instant, SorvaniOverlayLoadingBackground* bg) {
  // The flag is set before the fade begins, so IsShowing is already true while the cover is still
  // half transparent.
  if (std::exchange(_isShowing, true)) return;
  _tweener.Kill();
  if (!bg) bg = RandomBackground();
  if (bg) Take(bg);
  Owner()->SetActive(true);
  _canvasGroup->SetAlpha(instant ? 1 : 0);
  if (!instant) _tweener = FadeTo(_canvasGroup, 1, _tweenDuration);
}

void SorvaniOverlayLoading::Take(SorvaniOverlayLoadingBackground* bg) {
  // A background already under the container keeps its placement. One from elsewhere is moved in,
  // and zero offsets lay its corners on its anchors.
  if (bg->Owner()->Parent() != _bgContainer && bg->RTrans) {
    bg->Owner()->SetParent(_bgContainer, false);
    bg->Owner()->SetLocalScale(1);
    bg->Owner()->SetLocalRotation(0);
    bg->RTrans->SetOffsetMin({});
    bg->RTrans->SetOffsetMax({});
  }
  if (_curBackground) _curBackground->Hide();
  _curBackground = bg;
  bg->Show();
}

void SorvaniOverlayLoading::Hide(bool instant) {
  if (!std::exchange(_isShowing, false)) return;
  _tweener.Kill();
  if (instant) return EndHide();
  // The object has to stay active until the fade ends, since OnDisable kills the tween.
  _tweener = FadeTo(_canvasGroup, 0, _tweenDuration).OnComplete(this, [this] { EndHide(); });
}

void SorvaniOverlayLoading::EndHide() {
  Owner()->SetActive(false);
  const auto& own = _lstRandomizedBackgrounds;
  bool isOwn =
      _curBackground == _defaultBackgorund || std::find(own.begin(), own.end(), _curBackground) != own.end();
  // The cover's own pictures stay for the next time.
  if (!_curBackground || isOwn) return;
  if (_defaultBackgorund) _defaultBackgorund->Show();
  Destroy(_curBackground->Owner());
  _curBackground = _defaultBackgorund;
}

void SorvaniOverlayLoading::SetPercent(int percent) {
  // 40 sets the bar to 0.4 and writes "40%".
  if (_sliderLoad) _sliderLoad->SetValue(static_cast<float>(percent) / 100);
  if (_txtPercent) _txtPercent->SetText(std::to_string(percent) + "%");
  EnableSlider(true);
}

void SorvaniOverlayLoading::SetPercent(float value) {
  // In single precision: 0.05 is 5, not a little more.
  float percent = value * 100.0f;
  SetPercent(static_cast<int>(std::ceil(percent)));
}

void SorvaniOverlayLoading::EnableSlider(bool value) {
  if (_sliderLoad) _sliderLoad->Owner()->SetActive(value);
}

SorvaniOverlayLoadingBackground* SorvaniOverlayLoading::RandomBackground() const {
  if (_lstRandomizedBackgrounds.empty()) return nullptr;
  // Of its own, so that a picture never changes what the game rolls.
  return _lstRandomizedBackgrounds[engine::Random::NewSeed() % _lstRandomizedBackgrounds.size()];
}

}  // namespace Sorvani::Utils

namespace Sorvani {

using namespace engine;

DESCRIBE(SorvaniSceneManager) {
  FIELDS(_overlayLoading, _loadScenePercent, OnChangeSceneEvent);
  METHODS(Back, Finish);
}

void SorvaniSceneManager::OnInstanceWake() {
  SceneObject* root = Owner();
  while (root->Parent()) root = root->Parent();
  // The topmost parent is kept, so that what lies under it, such as an overlay placed there,
  // survives the change too.
  World::KeepAcrossScenes(root);
  if (_overlayLoading) _overlayLoading->Hide(true);
  // The scene's name is ignored: any load sets the flag, so Process has to clear it before its
  // own.
  Scenes::OnLoaded().Add(this, [this](std::string_view) { _sceneLoaded = true; });
}

// Behind the loading screen nobody would ever come back from a scene that doesn't exist.
void SorvaniSceneManager::ChangeScene(const std::string& scene, std::any p, Callback<void()> cb) {
  // Checked before anything is stored, so a wrong name leaves Param and the way back untouched.
  if (!Scenes::Exists(scene))
    return Log::Error(fmt::format("there is no scene \"{}\" to go to", scene), this);
  _prevScene = _currentScene;
  // Going from "menu" with parameter 1 to "battle" with 2 leaves "menu" and 1 as the way back.
  _prevParam = std::exchange(Param, std::move(p));
  Process(scene, std::move(cb));
}

void SorvaniSceneManager::Back() {
  // The name is copied because ChangeScene takes it by reference and overwrites _prevScene before
  // passing it on. Once the change is done the two scenes have swapped places, so a second Back
  // returns to the first one's start.
  if (!_prevScene.empty()) ChangeScene(std::string(_prevScene), _prevParam);
}

double SorvaniSceneManager::FinishLoadingSceneTime() const {
  // Also 0 during a change, because Process clears the time when it begins.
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

// The name is taken by value, since the caller's string may be gone after the first wait.
Task<> SorvaniSceneManager::Process(std::string nextScene, Callback<void()> finishCb) {
  OnChangeSceneEvent(nextScene, LoadState::Reset);
  _finishLoadTime = 0;
  // A flag left true by the last change would end its wait below at once.
  _sceneDataLoadded = _sceneLoaded = false;
  // Set before Show, so that the cover doesn't come up with the last change's 100%.
  SetLoadingDataProcess(0);
  if (_overlayLoading) _overlayLoading->Show(false);
  // As long as the cover's default fade, so that the old scene goes once it is covered. A longer
  // _tweenDuration needs a longer wait here.
  co_await Delay(0.2f);

  // The engine drops the pictures of the old scene by itself.
  OnChangeSceneEvent(nextScene, LoadState::Unload);
  co_await NextFrame();

  OnChangeSceneEvent(nextScene, LoadState::Loading);
  LoadLevel(nextScene);
  while (!_sceneLoaded) {
    // Loading fills no more than the engine's part of the bar: with 0.1, an override that reports
    // 0.5 shows 5%. The rest is left to the new scene.
    SetLoadingDataProcess(GetAsyncProgress(nextScene) * _loadScenePercent);
    co_await NextFrame();
  }
  // Until here CurrentScene still names the old scene.
  _currentScene = nextScene;
  OnChangeSceneEvent(nextScene, LoadState::Loaded);

  while (!_sceneDataLoadded) co_await NextFrame();
  // Reached after Finish was called; without that call the cover stays. The whole number picks the
  // overload that takes percent.
  SetLoadingDataProcess(100);
  OnChangeSceneEvent(nextScene, LoadState::Finished);
  if (_overlayLoading) _overlayLoading->Hide(false);
  _finishLoadTime = Time::RealNow();
  // Called while the cover is still fading out.
  if (finishCb) finishCb();
}

}  // namespace Sorvani

namespace Sorvani::UI {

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
  // All three go, whatever _opt says.
  for (Orvo::Utils::QDToggle* look :
       {_toggleLoadingProcess.Get(), _toggleLoadingIcon.Get(), _toggleEmpty.Get()}) {
    if (look) look->SetVisible(false);
  }
}

void UILoadingOverlay::SetProcess(float part) {
  if (_sliderProcess) _sliderProcess->SetValue(part);
  // The cast cuts the fraction off: 0.559 reads 55%, where the loading cover would round up to
  // 56%.
  if (_txtProcess) _txtProcess->SetText(fmt::format("{}%", static_cast<int>(part * 100)));
}

}  // namespace Sorvani::UI
