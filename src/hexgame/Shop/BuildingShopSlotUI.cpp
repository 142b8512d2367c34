/*
 * Shows one offer of the shop and turns a drag from it into a purchase. OnBeginDrag creates the
 * building, starts its drag and reserves the offer; OnDrag and OnEndDrag pass the finger's
 * position on to the building. The drop's result comes back through a callback to HandleDrop,
 * which takes the gold and clears the reservation, or sends the building back and restores the
 * offer. Setup has to come first, since prices, reservations and positions are asked of the shop.
 */
#include "hexgame/Shop/BuildingShopSlotUI.h"

#include <algorithm>

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIAnimation/UIAnimation.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIBuildingPopups.h"

namespace Tarnholm {

using Orvo::UI::UIManager;

DESCRIBE(BuildingShopSlotUI) {
  FIELDS(_icon, _costRoot, _costText, _starText, _starRoot, _lockRoot, _emptyRoot, _newTag, _tilesText,
         _costNormalColor, _costInsufficientColor, _returnTweenDuration, _returnTweenEase);
  METHODS(OnClick);
}

namespace {

// Counts the tiles of the footprint at the item's present star. One tile gives an empty text, and
// so does a missing row, which counts as one; a footprint of three gives "3 tiles".
std::string TellTiles(const BuildingShopItem& item) {
  const ConfigBuildingRecord* row =
      ConfigManager::Building->GetByIdAndStar(engine::EnumName(item.Id), item.Star);
  const size_t tiles = row ? ParseFootprint(row->Footprint).size() : 1;
  return tiles > 1 ? std::to_string(tiles) + " tiles" : "";
}

}  // namespace

void BuildingShopSlotUI::Setup(BuildingShopUI* shop, int index) {
  _shop = shop;
  _index = index;
}

void BuildingShopSlotUI::SetItem(const std::optional<BuildingShopItem>& item) {
  _item = item;
  if (_emptyRoot) _emptyRoot->SetActive(!item);
  if (_lockRoot) _lockRoot->SetActive(item && item->Locked);
  if (_costRoot) _costRoot->SetActive(item.has_value());
  if (_starRoot) _starRoot->SetActive(item.has_value());
  const StageManager* stage = StageManager::InBattle();
  if (_newTag) _newTag->SetActive(item && stage && stage->Newcomer() == engine::EnumName(item->Id));
  if (_costText) _costText->SetText(item ? std::to_string(item->Cost) : "");
  if (_starText) _starText->SetText(item ? std::to_string(item->Star) : "");
  if (_tilesText) _tilesText->SetText(item ? TellTiles(*item) : "");
  // Pictures are named by kind and star, so an offer lifted by the castle needs one for its new
  // star too. For an empty place a failure isn't logged.
  const std::string picture = item ? engine::EnumName(item->Id) + "_" + std::to_string(item->Star) : "";
  if (!ShowIcon(_icon, picture) && item) engine::Log::Error("The shop has no picture " + picture);
  RefreshAffordability();
}

void BuildingShopSlotUI::RefreshAffordability() {
  if (!_costText) return;
  // An empty place, or one before Setup, keeps the normal colour.
  bool isShort = _item && _shop && !_shop->CanAfford(_item->Cost);
  _costText->SetColor(isShort ? _costInsufficientColor : _costNormalColor);
}

void BuildingShopSlotUI::SetTutorialDragLocked(bool locked) {
  _tutorialDragLocked = locked;
  if (_icon) _icon->SetGrey(locked ? 1 : 0);
}

void BuildingShopSlotUI::OnClick() {
  if (!_item || _item->Locked) return;
  const std::string id = engine::EnumName(_item->Id);
  if (_shop) _shop->Meet(id);
  ShowPopup(PopupName::BuildingUpgrade,
            UIBuildingUpgradePopup::Param{
                .BuildingId = id, .Star = _item->Star, .BaseStatsOnly = true, .HideActionButtons = true});
}

// Buying ---------------------------------------------------------------------------------------------------

void BuildingShopSlotUI::OnBeginDrag(const engine::PointerEvent& event) {
  // A reserved place is refused as well: its building may still be flying back.
  if (_tutorialDragLocked || !_shop || !_item || _item->Locked || _shop->IsReserved(_index)) return;
  if (!_shop->CanAfford(_item->Cost)) return ShowShortage(_costRoot);
  BuildingController* building = BuildingManager::CreateBuilding(_item->Id, _item->Star);
  if (!building) return;

  engine::Vector2 position = _shop->MapScreenPosition(event.Position, event.PressCamera);
  building->Owner()->SetPosition(_shop->ScreenToWorld(position, building->Owner()->Position().z));
  engine::Callback<void(DropResult)> tell(this, [this, dragged = engine::Ref(building)](DropResult result) {
    if (dragged) HandleDrop(dragged, result);
  });

  // Somebody else may be dragging already.
  if (!building->Drag() || !building->Drag()->BeginDragFromShop(position, tell)) {
    // Nothing has been reserved yet, so deleting the building is enough and the offer stays where
    // it is.
    return building->Unit()->Delete();
  }
  _dragged = building;
  _finger = event.TouchId;
  // Has to be read before ReserveSlot, which empties _item through ShowItems. TryBuy charges this
  // price when the building is dropped.
  _pendingCost = _item->Cost;
  _shop->ReserveSlot(_index);
}

void BuildingShopSlotUI::OnDrag(const engine::PointerEvent& event) {
  if (!_dragged || event.TouchId != _finger) return;
  _dragged->Drag()->SetExternalScreenPosition(_shop->MapScreenPosition(event.Position, event.PressCamera));
}

void BuildingShopSlotUI::OnEndDrag(const engine::PointerEvent& event) {
  // Another finger's release must not end this drag.
  if (event.TouchId != _finger) return;
  BuildingController* building = _dragged;
  _dragged = nullptr;
  if (!building) return;
  building->Drag()->EndDragFromExternalScreen(_shop->MapScreenPosition(event.Position, event.PressCamera));
}

// A shop that goes away takes its building back.
void BuildingShopSlotUI::OnDisable() {
  if (BuildingController* building = std::exchange(_dragged, nullptr)) building->Unit()->Delete();
}

void BuildingShopSlotUI::HandleDrop(BuildingController* building, DropResult result) {
  _dragged = nullptr;
  if (result == DropResult::Invalid) {
    if (_shop->IsTeaching()) {
      UIManager::ShowAlert("Put it on the tile that the hand shows!", Orvo::UI::AlertType::Error);
    } else {
      TellIfLandIsFull(building->Team());
    }
    // While the building flies, the offer stays reserved, so listeners may hear of the failed drop
    // before the card is back.
    FlyBack(building);
    return _shop->OnShopItemDrop(_index, DropResult::Invalid, {});
  }

  HexCoord coord = building->Coord();
  bool isAccepted = _shop->CanAcceptDrop(_index, coord);
  // A tile that the tutorial refuses ends the test before TryBuy can take gold. In both cases the
  // building leaves the manager before Restore deletes it.
  if (!isAccepted || !TryBuy(*building)) {
    if (BuildingManager* buildings = BuildingManager::InBattle()) {
      buildings->RemoveBuilding(building);
    }
    Restore(building);
    if (!isAccepted) _shop->OnShopItemDrop(_index, DropResult::Invalid, {});
    return;
  }

  building->BeginBuild();
  _shop->Meet(building->ID());
  // This may refill a sold-out shop. The event comes last, so its listeners find the new offers.
  _shop->ClearReservation(_index);
  _shop->OnShopItemDrop(_index, result, coord);
}

void BuildingShopSlotUI::TellIfLandIsFull(BuildingTeam team) {
  const StageManager* stage = StageManager::InBattle();
  const BuildingManager* buildings = BuildingManager::InBattle();
  if (!stage || !stage->IsOn() || !buildings || buildings->CountFreeLand() > 0) return;
  BuildingUpgradeInfo info;
  // A further castle upgrade decides the advice: grow if there is one, sell if not.
  const bool canGrow = buildings->TryGetCastleUpgradeInfo(team, info);
  UIManager::ShowAlert(canGrow ? "Your land is full. A larger castle has more!"
                               : "Your land is full. Sell something to make room!",
                       Orvo::UI::AlertType::Error);
}

bool BuildingShopSlotUI::TryBuy(BuildingController& building) {
  GamePlayManager* battle = GamePlayManager::Instance();
  // The tile is tested first, so that no gold is spent on a building that stands nowhere.
  return building.HasCoord() && battle && battle->TrySpendGold(_pendingCost);
}

void BuildingShopSlotUI::FlyBack(BuildingController* building) {
  // It is on its way out already: the scene ends, or the shop was closed.
  if (!building->IsActiveAndEnabled() || _returnTweenDuration <= 0.01f) return Restore(building);
  building->Drag()->HoldLayerForExternalReturn();
  const engine::Canvas* canvas = engine::Canvas::Of(Owner());
  const engine::Camera* camera = canvas ? canvas->WorldCamera() : nullptr;
  const engine::SceneObject* place = _icon ? _icon->Owner() : Owner();
  // The slot's position goes through the canvas' camera and is then mapped to the board's, because
  // the building moves in the board's world. Without a canvas camera the mapping leaves the point
  // as it is.
  engine::Vector2 target = _shop->MapScreenPosition(WorldToScreen(camera, place->Position()), camera);
  MoveTo(building->Owner(), _shop->ScreenToWorld(target, building->Owner()->Position().z),
         _returnTweenDuration)
      .SetEase(_returnTweenEase)
      .OnComplete(this, [this, building = engine::Ref(building)] {
        // The building may be gone when the flight ends. Restore runs even then, to give the offer
        // back.
        if (building) building->Drag()->ReleaseLayerForExternalReturn();
        Restore(building);
      });
}

// Accepts a missing or inactive building and then just returns the offer. If the place has no
// reservation left, the shop ignores the call.
void BuildingShopSlotUI::Restore(BuildingController* building) {
  if (building && building->IsActiveAndEnabled()) building->Unit()->Delete();
  if (_shop) _shop->RestoreReservedSlot(_index);
}

}  // namespace Tarnholm
