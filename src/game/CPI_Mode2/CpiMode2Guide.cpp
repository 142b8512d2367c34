/*
 * Runs the basic guide late in each frame, then adds a ring and a trail to the main unit, both
 * governed by the presenter's craft options and the mouse button.
 */
#include "game/CPI_Mode2/CpiMode2Guide.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "game/CPI_Mode2/CpiMode2CraftPresenter.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"

namespace Quillora::CpiMode2 {

using engine::Input;

DESCRIBE(CpiMode2Guide) {
  BASE(CpiGuide);
  FIELDS(_presenter, _battleManager, _stepTrail, _trailFrom, _ring, _ringSprite, _ringNearSprite);
}

void CpiMode2Guide::OnLateUpdate() {
  CpiGuide::OnLateUpdate();
  // Ring and trail may each be left unset; the presenter and the battle manager are needed as soon
  // as one of them is there.
  if (_ring) ShowRing();
  if (_stepTrail) ShowTrail();
}

void CpiMode2Guide::ShowTrail() {
  const TD::Unit* wizard = _battleManager->MainUnit();
  if (!wizard || !_presenter->AreCraftOptionsVisible() || Input::IsMouseDown()) return _stepTrail->Hide();
  _stepTrail->Lead(_trailFrom->Position(),
                   _battleManager->BattleCamera()->WorldToScreen(wizard->GetPosition()));
}

void CpiMode2Guide::ShowRing() {
  const TD::Unit* wizard = _battleManager->MainUnit();
  // Switched before the null check, so the ring also goes off when there is no wizard.
  _ring->SetEnabled(wizard && _presenter->AreCraftOptionsVisible());
  if (!wizard) return;
  _ring->Owner()->SetPosition(wizard->Owner()->Position());
  const bool isNear = Input::IsMouseDown() && _presenter->IsOnMainCharacter(Input::MousePosition());
  _ring->SetSprite(isNear ? _ringNearSprite : _ringSprite);
}

}  // namespace Quillora::CpiMode2
