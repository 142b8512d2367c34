#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/tween/Ease.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Pointer.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/BuildingTables.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

class BuildingShopUI;

// One building on offer.
struct BuildingShopItem {
  BuildingId Id = BuildingId::Castle;
  int Star = 1;
  int PoolStar = 1;  // before the castle lifted it
  int Cost = 0;
  bool Locked = false;  // to be seen, but not to be had
  DESCRIBED(BuildingShopItem)

  // Lifts it to the castle's star as far as the building goes, and prices it. False, and nothing changed, if
  // no table has it.
  bool ApplyCastleStar(int castleStar);
};

// What the places of the shop can offer in a stage, and how often each building has been drawn in it.
class BuildingShopPools {
public:
  // A box for each place; empty: none. New boxes begin counting anew.
  void SetBoxes(int stage, std::vector<std::string> boxIds);
  void ForgetCounts() { _stageCounts.clear(); }
  // If others are wanted, a kind that the place hasn't shown since it was last filled for nothing, sold or
  // not; once all have been there, another than the last one.
  std::optional<BuildingShopItem> Draw(int slotIndex, int castleStar, bool isOther = false);
  bool CanDraw(int slotIndex) const { return !FindRows(slotIndex).empty(); }
  bool CanDrawOther(int slotIndex) const { return !FindOtherRows(slotIndex).empty(); }

private:
  std::vector<const ConfigBoxShopPoolRecord*> FindRows(int slotIndex) const;
  std::vector<const ConfigBoxShopPoolRecord*> FindOtherRows(int slotIndex) const;

  int _stageId = 0;
  std::vector<std::string> _boxIds;
  std::map<BuildingId, std::map<int, int>> _stageCounts;  // by stars
  std::map<int, std::vector<BuildingId>> _shown;          // in each place, since it was filled for nothing
  DESCRIBED(BuildingShopPools)
};

// The shop as it stands.
struct ShopOffers {
  BuildingShopPools Pools;
  std::vector<std::optional<BuildingShopItem>> Items;  // none: bought
  int CastleStar = 0;                                  // that the player's has, or is being given
  DESCRIBED(ShopOffers)
};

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
