#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Task.h"

namespace engine {
class Camera;
}

namespace Tarnholm {

class BattleStage1Tutorial;
class BuildingShopUI;
class CameraDragVertical;
class HexGridBehaviour;

// Before a battle begins the camera shows the enemy's end of the board and glides down to the player's.
// Meanwhile the battle stands still and the shop is hidden; it comes up from below then.
class BattleIntroSequence : public engine::Component {
  COMPONENT(BattleIntroSequence)
public:
  engine::Event<> OnIntroFinished;

  void PlayIntro();  // nothing while it runs
  void SkipIntro();  // the camera is at its end at once

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

private:
  engine::Routine Play();
  bool TryGetZoneCenters(engine::Vector3& red, engine::Vector3& blue) const;
  void TakeOver();
  void GiveBack();

  engine::Ref<BuildingShopUI> _shop;
  engine::Ref<engine::Camera> _camera;  // none: the battle's
  engine::Ref<CameraDragVertical> _cameraDrag;
  engine::Ref<HexGridBehaviour> _gridBehaviour;
  float _panDuration = 1.2f;
  float _startDelay = 0, _endDelay = 0;
  float _minPanDistance = 0.1f;
  bool _pauseDuringIntro = true;

  bool _running = false;
  bool _restoreShopActive = false;
};

// Begins the battle of the gameplay scene: the stage that the player has chosen, else his next one. One that
// was cut off goes on when he touches the screen, as does one that he left for another app. It is stored
// every few seconds, and soon after something was built.
class SceneGameplay : public engine::Component {
  COMPONENT(SceneGameplay)
protected:
  void OnStart() override;
  void OnUpdate() override;
  void OnPause(bool paused) override;

private:
  engine::Task<> PlayLesson();
  engine::Task<> WaitForPlayer();
  static void TellOfRest();
  void Store();

  engine::Ref<BattleStage1Tutorial> _tutStage1;

  bool _isKept = false;  // whether it is stored; the first lesson isn't
  float _storeTimer = 0;
  int _storedBoard = 0;  // the board's version when it was stored last
};

}  // namespace Tarnholm
