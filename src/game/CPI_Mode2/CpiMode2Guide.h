#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "game/CPI/CpiGuide.h"
#include "game/CPI/StepTrail.h"

namespace Quillora {
class VelmoraBattleManager;
}

namespace Quillora::CpiMode2 {

class CpiMode2CraftPresenter;

// While there are cards it also shows the way to the wizard, with a ring at his feet.
class CpiMode2Guide : public Cpi::CpiGuide {
  COMPONENT(CpiMode2Guide)
protected:
  void OnLateUpdate() override;

private:
  void ShowTrail();
  void ShowRing();

  engine::Ref<CpiMode2CraftPresenter> _presenter;
  engine::Ref<VelmoraBattleManager> _battleManager;
  engine::Ref<Cpi::StepTrail> _stepTrail;
  engine::Ref<engine::SceneObject> _trailFrom;
  engine::Ref<engine::SpriteRenderer> _ring;                                // in the world
  const engine::Sprite *_ringSprite = nullptr, *_ringNearSprite = nullptr;  // a card is over him
};

}  // namespace Quillora::CpiMode2
