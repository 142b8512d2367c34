#pragma once

#include <any>
#include <string>

#include "engine/base/Callback.h"
#include "engine/time/Task.h"
#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/OverlayLoading/SorvaniOverlayLoading.h"
#include "frameworks/ui/Utils/SceneValueEvent.h"

namespace Sorvani {

enum class LoadState { None, Reset, Unload, Loading, Loaded, Finished };
DESCRIBED_ENUM(LoadState)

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
