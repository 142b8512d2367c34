/*
 * Moves a building under a finger and settles how that ends: sold in the trash can, placed by the
 * manager, or sent back. Touches on the board and calls from the shop share TryBegin, Follow and
 * FinishDrag, but a shop drag reports its result to a callback instead of returning the building
 * itself. OnLateUpdate follows the shop's finger and refreshes the trash can, whose last answer
 * FinishDrag then relies on. Static counters and the current building tell other code that a touch
 * or drag is going on.
 */
#include "hexgame/Building/BuildingTouchDrag.h"

#include <algorithm>

#include "TDFramework/Scene/SpriteTouchController.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Shop/BuildingShopUI.h"

namespace Tarnholm {

using engine::Vector2;

DESCRIBE(BuildingTrashCan) {
  FIELDS(_canvas, _rectTransform, _inactiveState, _activeState, _txtRefund);
}
DESCRIBE(BuildingTouchDrag) {
  FIELDS(_manager, _camera, _dragZ, _touch, _building, _disableWhenDrag, _draggingLayerName, _isFixed);
}

void BuildingTrashCan::OnWake() {
  if (!_canvas) _canvas = GetComponentInParent<engine::Canvas>();
  if (!_rectTransform) _rectTransform = GetRect();
  if (!_txtRefund) _txtRefund = GetComponentInChildren<engine::Label>(true);
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->RegisterTrashCan(this);
  ShowInactive();
}

bool BuildingTrashCan::CheckDragging(const BuildingController* building, const engine::Camera* worldCamera,
                                     engine::Vector2 worldPosition) {
  // Cleared first, so that an early return leaves no answer from an earlier check.
  _isInside = false;
  if (!_rectTransform || !worldCamera) return false;
  _isInside = LiesAt(worldCamera->WorldToScreen(worldPosition));
  ShowActive();
  ShowRefund(building ? building->GetSellRefundAmount() : 0);
  return _isInside;
}

bool BuildingTrashCan::LiesAt(Vector2 screenPosition) const {
  return _rectTransform->ContainsScreenPoint(screenPosition, _canvas ? _canvas->WorldCamera() : nullptr);
}

void BuildingTrashCan::ShowRefund(int refund) {
  if (!_txtRefund) return;
  // A refund of 0 hides the label, which is how ShowInactive clears it.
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
  // FinishDrag asks IsInsideTrashCan without looking at visibility, so a hidden can must not keep
  // an old hit.
  if (!visible) _isInside = false;
  Owner()->SetActive(visible);
}

void BuildingTrashCan::CompleteMoveToTrash() {
  _isInside = false;
  ShowInactive();
}

void BuildingTouchDrag::OnWake() {
  // A function static, made once however many buildings wake; its reset sets both shared counts to
  // zero.
  static const engine::ProcessState reset([] { _draggingCount = _touchingCount = 0; });
  FillReferences();
  if (!_building) _building = GetComponentInParent<BuildingController>();
  if (!_building || !_touch) {
    const char* missing = _building ? "SpriteTouchController" : "BuildingController";
    engine::Log::Error(std::string("BuildingTouchDrag missing ") + missing + " reference.", this);
    // Leaves before any handler is added, so the handlers below can count on a building and a
    // touch controller.
    return SetEnabled(false);
  }

  _touch->OnTouchStart.Add(this, &BuildingTouchDrag::HandleTouchStart);
  _touch->OnTouchEnd.Add(this, &BuildingTouchDrag::HandleTouchEnd);
  _touch->OnBeginDrag.Add(this, &BuildingTouchDrag::HandleBeginDrag);
  _touch->OnDrag.Add(this, &BuildingTouchDrag::HandleDrag);
  _touch->OnEndDrag.Add(this, &BuildingTouchDrag::HandleEndDrag);
  _touch->OnTap.Add(this, &BuildingTouchDrag::HandleTap);
  if (_disableWhenDrag) _disableWhenDrag->SetActive(true);
  // Taken once, at wake; objects hung under the building later are not in the list.
  CacheLayers(_building->Owner());
}

// Runs at wake and again before each drag, since there may be no battle yet when the building
// wakes. Only empty references are filled.
void BuildingTouchDrag::FillReferences() {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle) return;
  if (!_manager) _manager = battle->BuildingManager();
  if (!_camera) _camera = battle->Camera();
  if (_touch && _camera) _touch->SetMainCamera(_camera);
}

// Whatever interrupts a drag, its building ends where it came from.
void BuildingTouchDrag::OnDisable() {
  ForgetTouch();
  // A release still waiting from an earlier return must not fire after this; the layers are
  // restored right here.
  _layerReleaseTween.Kill();
  _holdDraggingLayer = false;
  RestoreLayers();
  if (!_dragging) return;
  SetDragging(false);
  if (_manager) _manager->ClearDragHighlight();
  if (std::exchange(_externalDrag, false)) {
    // The shop takes back its own building, so it is told Invalid and nothing is restored here.
    if (auto tell = std::exchange(_onDropFinished, {})) tell(DropResult::Invalid);
  } else if (_manager && Owner()->IsActiveInHierarchy() && _building->Unit()->IsAlive()) {
    // Reached when the component alone was switched off, as CancelDrag does. A building that is
    // inactive or dead is not put back on the board.
    _manager->RestoreToOrigin(_building, _originCoord, _originPosition);
  }
}

void BuildingTouchDrag::SetInteractionEnabled(bool isEnabled) {
  if (_touch) _touch->SetInteractionEnabled(isEnabled);
  SetEnabled(isEnabled);
}

void BuildingTouchDrag::PutBackHeld() {
  if (_currentDraggingBuilding) _currentDraggingBuilding->Drag()->CancelDrag();
}

void BuildingTouchDrag::CancelDrag() {
  // Switching off ends the drag through OnDisable; switching on again lets the building be picked
  // up anew.
  SetInteractionEnabled(false);
  SetInteractionEnabled(true);
}

// On the board ---------------------------------------------------------------------------------------------

void BuildingTouchDrag::HandleTouchStart() {
  // The exchange counts a touch once even if its start is reported twice. Fixed buildings are not
  // counted.
  if (!_isFixed && !std::exchange(_isTouched, true)) ++_touchingCount;
}

void BuildingTouchDrag::HandleTouchEnd() {
  ForgetTouch();
  // A drag from the shop is ended by the shop's own calls, so a touch on the building leaves it
  // running.
  if (_dragging && !_externalDrag) FinishDrag();  // a second finger has tapped it meanwhile
}

void BuildingTouchDrag::ForgetTouch() {
  // Takes away only a touch that was counted, so calling it from both touch end and OnDisable is
  // harmless.
  if (std::exchange(_isTouched, false)) _touchingCount = std::max(0, _touchingCount - 1);
}

void BuildingTouchDrag::HandleTap() {
  if (!_dragging && _manager) _manager->TryShowUpgradePopup(_building);
}

void BuildingTouchDrag::HandleBeginDrag() {
  if (!TryBegin()) return;
  _manager->UpdateDragHighlight(_building, _lastDragWorld);
}

void BuildingTouchDrag::HandleDrag(Vector2 worldPosition) {
  if (_dragging) Follow(worldPosition);
}

void BuildingTouchDrag::HandleEndDrag() {
  if (_dragging) FinishDrag();
}

// Only one building is dragged at a time, and none below a window that came over a waiting finger.
bool BuildingTouchDrag::TryBegin() {
  FillReferences();
  const GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && battle->IsPaused()) return false;
  if (_isFixed || !_manager || !_camera || IsAnyDragging()) return false;
  // Asked after the cheaper refusals, so the manager hears of a drag only when nothing here
  // forbids it. The origin tile goes back to it in RestoreToOrigin.
  if (!_manager->TryBeginDrag(_building, _originCoord)) return false;
  // Noted before Follow moves the building, because a failed drop returns it to this very
  // position.
  _originPosition = _building->Owner()->Position();
  _lastDragWorld = _originPosition.XY();
  SetDragging(true);
  return true;
}

void BuildingTouchDrag::Follow(Vector2 worldPosition) {
  // Keeps the finger's own point, not the place found for the building: the trash can is tested
  // against the finger, and FinishDrag finds the place again from it.
  _lastDragWorld = worldPosition;
  const Vector2 place = _manager->FindPlaceUnder(*_building, worldPosition);
  _building->Owner()->SetPosition({place, _dragZ});
  _manager->UpdateDragHighlight(_building, place);
}

void BuildingTouchDrag::SetDragging(bool dragging) {
  _dragging = dragging;
  // Clamped at zero, so an end without a counted start can't push the count below and hide the
  // next drag.
  _draggingCount = std::max(0, _draggingCount + (dragging ? 1 : -1));
  _currentDraggingBuilding = dragging ? _building : nullptr;
  if (_disableWhenDrag) _disableWhenDrag->SetActive(!dragging);
  if (dragging) {
    engine::PunchScale(_building->Owner(), {0.15f, 0.15f}, 0.25f, 4);
    ApplyDraggingLayer();
  } else if (!_holdDraggingLayer) {
    // While a return is under way the dragging layer stays, and ReleaseLayerForExternalReturn
    // restores the old ones.
    RestoreLayers();
  }

  BuildingTrashCan* trashCan =
      GamePlayManager::Instance() ? GamePlayManager::Instance()->TrashCan() : nullptr;
  if (trashCan && !dragging) trashCan->SetVisible(true);  // a castle has hidden it
  if (!_manager) return;
  // The upgrade signs read the static drag state, so it has to be up to date before this call.
  _manager->RefreshUpgradeIndicators();
  _manager->OnDraggingChanged(_currentDraggingBuilding);
}

void BuildingTouchDrag::FinishDrag() {
  // The drag is over before anything is sold, placed or reported, so whatever those steps call
  // finds no drag in progress.
  SetDragging(false);
  _manager->ClearDragHighlight();
  bool isFromShop = std::exchange(_externalDrag, false);
  // Moved out before it is called, so the callback runs once and may begin another drag without
  // its new callback being wiped.
  auto tell = std::exchange(_onDropFinished, {});

  GamePlayManager* battle = GamePlayManager::Instance();
  BuildingTrashCan* trashCan = battle ? battle->TrashCan() : nullptr;
  // Read before CompleteMoveToTrash, which clears the answer.
  bool isThrownAway = trashCan && trashCan->IsInsideTrashCan();
  if (trashCan) trashCan->CompleteMoveToTrash();
  if (isThrownAway && !isFromShop) return _building->Sell();

  const Vector2 finger = _camera->WorldToScreen(_lastDragWorld);
  // A drop on the shop or the trash can skips TryDrop and the error sound, but still counts as
  // Invalid and so goes back.
  const bool isPutBack = IsBehindShop(finger);
  // Shop drags don't run CheckDragging, so the can is tested here directly. A new building isn't
  // sold there; the player gets an alert instead.
  if (isFromShop && trashCan && trashCan->LiesAt(finger)) {
    Orvo::UI::UIManager::ShowAlert("Here you sell what you have built.", Orvo::UI::AlertType::Error);
  }
  const Vector2 place = _manager->FindPlaceUnder(*_building, _lastDragWorld);
  DropResult result = isPutBack ? DropResult::Invalid : _manager->TryDrop(_building, place);
  if (result != DropResult::Invalid) {
    Orvo::UI::PlaySFX("place_building");
    _building->OnDropRequested(_building);
  } else if (!isPutBack) {
    Orvo::UI::PlaySFX("error");
  }

  if (tell) {
    // The shop hears of success and failure alike; only a board drag brings its building back by
    // itself.
    tell(result);
  } else if (result == DropResult::Invalid) {
    ReturnToOrigin();
  }
}

bool BuildingTouchDrag::IsBehindShop(Vector2 screenPosition) {
  // The finger may hit a button or picture deep inside, so the parents of each object found are
  // searched too.
  const std::vector<engine::SceneObject*> objects = engine::Pointers::ObjectsAt(screenPosition);
  return std::any_of(objects.begin(), objects.end(), [](const engine::SceneObject* object) {
    return object->GetComponentInParent<BuildingShopUI>() || object->GetComponentInParent<BuildingTrashCan>();
  });
}

void BuildingTouchDrag::ReturnToOrigin() {
  // SetDragging has already restored the layers, so the dragging layer is put on again for the way
  // back.
  HoldLayerForExternalReturn();
  _manager->RestoreToOrigin(_building, _originCoord, _originPosition);
  // An older timer would otherwise take the building off the dragging layer in the middle of this
  // return.
  _layerReleaseTween.Kill();
  _layerReleaseTween = engine::CallAfter(_manager->ReturnTweenDuration(), this, [this] {
                         ReleaseLayerForExternalReturn();
                       }).SetUnscaled();
}

void BuildingTouchDrag::OnLateUpdate() {
  if (_isTouched && engine::Input::Touches().empty()) CancelDrag();  // a call came, and nobody let go
  if (!_dragging) return;
  // Worked out anew each frame, so the building stays under a resting finger even if the camera
  // moves. It comes before the trash can check, which uses the new point.
  if (_externalDrag) FollowScreenPosition();
  UpdateTrashCan();
}

void BuildingTouchDrag::UpdateTrashCan() {
  GamePlayManager* battle = GamePlayManager::Instance();
  BuildingTrashCan* trashCan = battle ? battle->TrashCan() : nullptr;
  if (!trashCan) return;
  // A castle can't be thrown away, so the can disappears while one is dragged.
  trashCan->SetVisible(!_building->IsCastleBuilding());
  if (_building->IsCastleBuilding()) return;
  if (_externalDrag) {
    trashCan->ShowInactive();
  } else {
    trashCan->CheckDragging(_building, _camera, _lastDragWorld);
  }
}

// From the shop --------------------------------------------------------------------------------------------

bool BuildingTouchDrag::BeginDragFromShop(Vector2 screenPosition,
                                          engine::Callback<void(DropResult)> onDropFinished) {
  if (!TryBegin()) return false;
  // Set only after TryBegin succeeds; a refused drag leaves the callback unstored and uncalled.
  _externalDrag = true;
  _onDropFinished = std::move(onDropFinished);
  _externalScreenPos = screenPosition;
  // Puts the building under the finger at once instead of at the next late update.
  FollowScreenPosition();
  UpdateTrashCan();
  return true;
}

void BuildingTouchDrag::FollowScreenPosition() {
  if (_camera) Follow(_camera->ScreenToWorld(_externalScreenPos).XY());
}

void BuildingTouchDrag::EndDragFromExternalScreen(Vector2 screenPosition) {
  // The drag may have been cancelled in the meantime, and then the shop's release has nothing left
  // to finish.
  if (!_dragging) return;
  _externalScreenPos = screenPosition;
  // The finger may have moved since the last frame, so the drop uses the point of release.
  FollowScreenPosition();
  FinishDrag();
}

void BuildingTouchDrag::DragFromExternal(Vector2 worldPosition) {
  if (_dragging) Follow(worldPosition);
}

void BuildingTouchDrag::EndDragFromExternal(Vector2 worldPosition) {
  if (!_dragging) return;
  Follow(worldPosition);
  FinishDrag();
}

// Layers ---------------------------------------------------------------------------------------------------

void BuildingTouchDrag::CacheLayers(engine::SceneObject* object) {
  // Each object is stored with its own layer, since children may lie on other layers than their
  // parent.
  _layers.push_back({object, object->Layer()});
  for (engine::SceneObject* child : object->Children()) CacheLayers(child);
}

void BuildingTouchDrag::ApplyDraggingLayer() {
  const int layer = engine::ObjectLayers::Find(_draggingLayerName);
  for (const LayerOf& cached : _layers) {
    // A negative layer, for a name that isn't found, leaves everything where it is; objects that
    // are gone are skipped.
    if (cached.Object && layer >= 0) cached.Object->SetLayer(layer);
  }
}

void BuildingTouchDrag::RestoreLayers() {
  for (const LayerOf& cached : _layers) {
    if (cached.Object) cached.Object->SetLayer(cached.Layer);
  }
}

void BuildingTouchDrag::HoldLayerForExternalReturn() {
  _holdDraggingLayer = true;
  ApplyDraggingLayer();
}

void BuildingTouchDrag::ReleaseLayerForExternalReturn() {
  _holdDraggingLayer = false;
  // If the building was picked up again during its return, it stays on the dragging layer until
  // that drag ends.
  if (!_dragging) RestoreLayers();
}

}  // namespace Tarnholm
