#pragma once

#include "engine/scene/SceneObject.h"

namespace Tarnholm {

class BattleStage1Tutorial;

// Begins the battle of the gameplay scene: the stage that the player has chosen, else his next one.
class SceneGameplay : public engine::Component {
  COMPONENT(SceneGameplay)
protected:
  void OnStart() override;

private:
  engine::Ref<BattleStage1Tutorial> _tutStage1;
};

}  // namespace Tarnholm
