/*
 * Late in each frame, shows a ring at the main unit and steps leading to it while the craft
 * options are out; a held button hides the steps and lets the ring change its sprite within drop
 * range.
 */
#include "game/CPI_Mode2/CpiMode2DropMark.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "game/CPI_Mode2/CpiMode2CraftPresenter.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"

namespace Quillora::CpiMode2 {

using engine::Input;

DESCRIBE(CpiMode2DropMark) {
  FIELDS(_presenter, _battleManager, _ring, _sprite, _nearSprite, _stepTrail, _trailFrom);
}

void CpiMode2DropMark::OnLateUpdate() {
  const TD::Unit* wizard = _battleManager->MainUnit();
  const bool isShown = wizard && _presenter->AreCraftOptionsVisible(), isTouching = Input::IsMouseDown();
  _ring->SetEnabled(isShown);
  // Stands before the early return, so the steps also go when the cards or the wizard do.
  if (!isShown || isTouching) _stepTrail->Hide();
  if (!isShown) return;
  _ring->Owner()->SetPosition(wizard->Owner()->Position());
  const bool isNear = isTouching && _presenter->IsOnMainCharacter(Input::MousePosition());
  _ring->SetSprite(isNear ? _nearSprite : _sprite);
  if (isTouching) return;
  _stepTrail->Lead(_trailFrom->Position(),
                   _battleManager->BattleCamera()->WorldToScreen(wizard->GetPosition()));
}

}  // namespace Quillora::CpiMode2
