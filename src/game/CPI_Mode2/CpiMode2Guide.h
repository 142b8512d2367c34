#pragma once

#include <vector>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Graphic.h"
#include "game/CPI_Mode2/CpiMode2ModeController.h"

namespace Quillora {
class VelmoraBattleManager;
}

namespace Quillora::CpiMode2 {

class CpiMode2CraftPresenter;

// Shows whoever watches the film what to do: a call, a hand that goes along with each touch and rests where
// the next one belongs, and while there are cards the way to the wizard, with a ring at his feet.
class CpiMode2Guide : public engine::Component {
  COMPONENT(CpiMode2Guide)
protected:
  void OnStart() override;
  void OnLateUpdate() override;

private:
  void ShowCall(CpiMode2RunState state);
  void MoveHand();
  void ShowWay();
  void ShowRing();

  engine::Ref<CpiMode2ModeController> _controller;
  engine::Ref<CpiMode2CraftPresenter> _presenter;
  engine::Ref<VelmoraBattleManager> _battleManager;
  std::vector<engine::Ref<engine::SceneObject>> _calls;  // one for each state of the run
  engine::Ref<engine::RectTransform> _hand;
  engine::Vector2 _placeAtButton, _placeAtCards;                            // where it rests
  std::vector<engine::Ref<engine::Graphic>> _way;                           // lights up one after the other
  engine::Ref<engine::SpriteRenderer> _ring;                                // in the world
  const engine::Sprite *_ringSprite = nullptr, *_ringNearSprite = nullptr;  // a card is over him
};

}  // namespace Quillora::CpiMode2
