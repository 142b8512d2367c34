#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "game/CPI/StepTrail.h"

namespace Quillora {
class VelmoraBattleManager;
}

namespace Quillora::CpiMode2 {

class CpiMode2CraftPresenter;

// While there are cards: a ring at the wizard's feet, and steps that lead to him.
class CpiMode2DropMark : public engine::Component {
  COMPONENT(CpiMode2DropMark)
protected:
  void OnLateUpdate() override;

private:
  engine::Ref<CpiMode2CraftPresenter> _presenter;
  engine::Ref<VelmoraBattleManager> _battleManager;
  engine::Ref<engine::SpriteRenderer> _ring;
  const engine::Sprite *_sprite = nullptr, *_nearSprite = nullptr;  // near: a card is over him
  engine::Ref<Cpi::StepTrail> _stepTrail;
  engine::Ref<engine::SceneObject> _trailFrom;
};

}  // namespace Quillora::CpiMode2
