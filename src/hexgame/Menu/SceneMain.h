#pragma once

#include <string>

#include "engine/graphics/Camera.h"
#include "engine/time/Task.h"
#include "frameworks/ui/UIItems/UIGlobalAnimation.h"
#include "hexgame/Menu/UIMapSaga.h"

namespace Tarnholm {

// Begins the menu, and with it the game: tables, the player's data, the map, and what there is to tell.
class SceneMain : public engine::Component {
  COMPONENT(SceneMain)
public:
  static void SetupNoti();  // the red dots
  void CheatCurrency();     // for trying things out: call Scene.CheatCurrency

protected:
  void OnWake() override;
  void OnStart() override { Begin(); }
  void OnDisable() override;
  void OnPause(bool paused) override;

private:
  engine::Task<> Begin();
  engine::Task<> CheckTutorial();
  // Leads the player back to a battle that was cut off. False if there is none, or once he has read that it
  // can't go on.
  engine::Task<bool> ReturnToBattle();
  void CelebrateIsland(int island);
  engine::Task<> Greet();  // after hours away: tells what he can do now
  static void WarnOfNextStage();

  engine::Ref<Sorvani::UI::UIGlobalAnimationSetting> _uiGlobalAnimSetting;  // lets the balances come in
  engine::Ref<engine::Camera> _worldCamera;
  engine::Ref<UIMapSaga> _uiMapSaga;
  std::string _bgMusic;
  bool _hasBegun = false;  // nothing is left to tell
};

}  // namespace Tarnholm
