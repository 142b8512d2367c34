#pragma once

#include <optional>

#include "engine/tween/Ease.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Pointer.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Shop/ShopOffers.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

class BuildingShopUI;

// One place of the shop. A tap tells about the building; dragging it onto the board buys it. Gold is paid
// when it stands there.
class BuildingShopSlotUI : public engine::Component, public engine::DragListener {
  COMPONENT(BuildingShopSlotUI)
public:
  void Setup(BuildingShopUI* shop, int index);
  const std::optional<BuildingShopItem>& Item() const { return _item; }
  void SetItem(const std::optional<BuildingShopItem>& item);
  void RefreshAffordability();
  void SetTutorialDragLocked(bool locked);

  void OnClick();
  void OnBeginDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent& event) override;

protected:
  void OnDisable() override;

private:
  void HandleDrop(BuildingController* building, DropResult result);
  static void TellIfLandIsFull(BuildingTeam team);
  bool TryBuy(BuildingController& building);
  void FlyBack(BuildingController* building);
  void Restore(BuildingController* building);

  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::SceneObject> _costRoot;
  engine::Ref<engine::Label> _costText, _starText;
  engine::Ref<engine::Label> _tilesText;  // for those that need more than one
  engine::Ref<engine::SceneObject> _starRoot, _lockRoot, _emptyRoot, _newTag;
  engine::Color _costNormalColor, _costInsufficientColor{1, 0.35f, 0.35f, 1};
  float _returnTweenDuration = 0.2f;
  engine::Ease _returnTweenEase = engine::Ease::OutQuad;

  std::optional<BuildingShopItem> _item;  // none: bought
  engine::Ref<BuildingShopUI> _shop;
  int _index = -1;
  engine::Ref<BuildingController> _dragged;
  int _finger = 0;  // that drags it
  int _pendingCost = 0;
  bool _tutorialDragLocked = false;
};

}  // namespace Tarnholm
