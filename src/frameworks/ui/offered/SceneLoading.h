#pragma once

#include <any>
#include <string>

#include "engine/base/Callback.h"
#include "engine/time/Task.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/LoadingCover.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"

// Changes of scene behind a loading bar; the games use Transition.

namespace Sorvani {

enum class LoadState { None, Reset, Unload, Loading, Loaded, Finished };

// Changes to another scene behind a loading screen. The new scene calls Finish once its own data is ready,
// and may move the bar until then.
//
// It must outlive the scenes, with its overlay: it keeps its own root object across them.
class SorvaniSceneManager : public Orvo::ManualSingletonMono<SorvaniSceneManager> {
  COMPONENT(SorvaniSceneManager)
public:
  Orvo::UI::SceneValueEvent<const std::string&, LoadState> OnChangeSceneEvent;
  std::any Param;  // of the last change

  // One at a time. `cb` is called when the new scene is ready.
  void ChangeScene(const std::string& scene, std::any p = {}, engine::Callback<void()> cb = {});
  void Back();  // to the scene before, with its parameter
  void Finish() { _sceneDataLoadded = true; }

  const std::string& CurrentScene() const { return _currentScene; }
  void SetCurrentScene(std::string scene) { _currentScene = std::move(scene); }
  const std::string& PrevScene() const { return _prevScene; }
  Utils::SorvaniOverlayLoading* OverlayLoading() const { return _overlayLoading; }
  // Real time since the last change was complete; 0 before.
  double FinishLoadingSceneTime() const;

  void SetLoadingDataProcess(int percent);
  void SetLoadingDataProcess(float value);

protected:
  virtual void LoadLevel(const std::string& scene);
  virtual float GetAsyncProgress(const std::string& name);
  virtual engine::Task<> Process(std::string nextScene, engine::Callback<void()> finishCb);

  void OnInstanceWake() override;

private:
  engine::Ref<Utils::SorvaniOverlayLoading> _overlayLoading;
  float _loadScenePercent = 0.1f;  // the engine's part of the bar

  std::string _prevScene, _currentScene;
  std::any _prevParam;
  bool _sceneDataLoadded = false, _sceneLoaded = false;
  double _finishLoadTime = 0;
};

}  // namespace Sorvani

namespace Sorvani::UI {

// Keeps the player from tapping while something small loads, in one of three looks.
class UILoadingOverlay : public Orvo::ManualSingletonMono<UILoadingOverlay> {
  COMPONENT(UILoadingOverlay)
public:
  enum class Option { Empty, LoadingIcon, LoadingProcess };

  void Show(Option opt);
  void Hide();
  void SetProcess(float part);  // of the last look's bar

protected:
  void OnInstanceWake() override { Hide(); }

private:
  engine::Ref<Orvo::Utils::QDToggle> _toggleEmpty, _toggleLoadingIcon, _toggleLoadingProcess;
  engine::Ref<engine::Slider> _sliderProcess;
  engine::Ref<engine::Label> _txtProcess;
  Option _opt = Option::Empty;
};

}  // namespace Sorvani::UI
