/*
 * Shows the trash can's two looks and the refund, and tells whether a dragged building lies over
 * it. CheckDragging stores its answer for IsInsideTrashCan; hiding the can or completing the move
 * clears it, so a drop must read it before that.
 */
#include "hexgame/Building/BuildingTrashCan.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UITab/QDToggle.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

DESCRIBE(BuildingTrashCan) {
  FIELDS(_canvas, _rectTransform, _inactiveState, _activeState, _txtRefund);
}

void BuildingTrashCan::OnWake() {
  // Fills only what is still empty, so references set beforehand are kept.
  if (!_canvas) _canvas = GetComponentInParent<engine::Canvas>();
  if (!_rectTransform) _rectTransform = GetRect();
  if (!_txtRefund) _txtRefund = GetComponentInChildren<engine::Label>(true);
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->RegisterTrashCan(this);
  ShowInactive();
}

bool BuildingTrashCan::CheckDragging(const BuildingController* building, const engine::Camera* worldCamera,
                                     engine::Vector2 worldPosition) {
  // A check that can't be made counts as outside, not as the previous answer.
  _isInside = false;
  if (!_rectTransform || !worldCamera) return false;
  _isInside = _rectTransform->ContainsScreenPoint(worldCamera->WorldToScreen(worldPosition),
                                                  _canvas ? _canvas->WorldCamera() : nullptr);
  ShowActive();
  ShowRefund(building ? building->GetSellRefundAmount() : 0);
  return _isInside;
}

void BuildingTrashCan::ShowRefund(int refund) {
  if (!_txtRefund) return;
  // ShowInactive passes 0, which hides the label's object.
  _txtRefund->Owner()->SetActive(refund > 0);  // with the coin on it
  _txtRefund->SetText("+" + std::to_string(refund));
}

void BuildingTrashCan::ShowActive() {
  if (_activeState) _activeState->Show();
}

void BuildingTrashCan::ShowInactive() {
  if (_inactiveState) _inactiveState->Show();
  ShowRefund(0);
}

void BuildingTrashCan::SetVisible(bool visible) {
  // Nothing can lie over a can that isn't shown, so the last answer is dropped.
  if (!visible) _isInside = false;
  Owner()->SetActive(visible);
}

void BuildingTrashCan::CompleteMoveToTrash() {
  _isInside = false;
  ShowInactive();
}

}  // namespace Tarnholm
