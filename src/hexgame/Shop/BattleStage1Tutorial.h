#pragma once

#include <vector>

#include "engine/time/Task.h"
#include "frameworks/ui/Tutorial/TutorialHand.h"
#include "hexgame/Battle/StagePlan.h"
#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

class BuildingShopUI;
class CameraDragVertical;

// What to drag from the shop, and where to.
struct StepConfig {
  int ShopIndex = 0;
  StageHexCoord TargetCoord;
  float DelaySecond = 0;  // before the hand shows
  DESCRIBED(StepConfig)
};

// The first battle's lesson: a hand shows, again and again, which building to drag where, until it stands
// there. Meanwhile the shop accepts nothing else.
class BattleStage1Tutorial : public engine::Component {
  COMPONENT(BattleStage1Tutorial)
public:
  engine::Task<> Play(float delaySecond);

private:
  engine::Task<bool> WaitForReady();
  engine::Task<> PlayStep(StepConfig step);
  Sorvani::Tutorial::TutorialHand::MoveParam BuildMoveParam(const StepConfig& step) const;

  std::vector<StepConfig> _steps;
  engine::Ref<BuildingShopUI> _shopUi;
  engine::Ref<CameraDragVertical> _cameraDrag;
  engine::Ref<Sorvani::Tutorial::TutorialHand> _hand;
  engine::Ref<engine::SceneObject> _targetMark;  // lies on the tile meanwhile
  float _moveDurSecond = 0.6f;
  float _repeatDelaySecond = 0.6f;
  float _handEulerZ = 0;
  engine::Vector2 _handScale{1, 1};
  float _readyTimeoutSecond = 8;
};

}  // namespace Tarnholm
