#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"

namespace engine {
class Button;
class Camera;
class Label;
}  // namespace engine

namespace Tarnholm {

class PopupStaggerScaleDynamic;

// The battle's shop: buildings to drag onto the board, drawn from the stage's boxes, new ones for gold, the
// castle's upgrade, and what the player has. When all are bought, new ones come by themselves.
class BuildingShopUI : public engine::Component {
  COMPONENT(BuildingShopUI)
public:
  // Raised when a drag from that place has ended, with the tile if a building was bought.
  engine::Event<int, DropResult, std::optional<HexCoord>> OnShopItemDrop;
  engine::Event<> OnFightRequested;  // the battle's beginning shall be shown again

  void SetupForStage();       // with fresh offers; may be called before it was ever shown
  ShopOffers Offers() const;  // with what is being dragged out of it
  void GoOnWith(const ShopOffers& offers);
  void SetRerollCost(int cost);
  void OnRerollClick();
  void OnFightClick() { OnFightRequested(); }
  void OnUpgradeCastleClick();

  int SlotCount() const { return static_cast<int>(_slots.size()); }
  BuildingShopSlotUI* GetSlot(int index) const;  // or none
  BuildingTeam Team() const { return _team; }
  void Meet(const std::string& building);  // what was read about or bought isn't marked as new any more
  bool CanAfford(int cost) const { return _currency >= cost; }

  // While a building is dragged out of its place, its offer is reserved. Then it is bought, or comes back.
  bool IsReserved(int index) const { return _reserved.contains(index); }
  void ReserveSlot(int index);
  void ClearReservation(int index);
  void RestoreReservedSlot(int index);

  // A tutorial lets the player use one place only, and says where its building may be dropped.
  void SetTutorialFocusSlot(int index);
  void ClearTutorialFocus();
  void SetTutorialDropValidator(std::function<bool(int, HexCoord)> validator);
  void ClearTutorialDropValidator() { _tutorialDropValidator = nullptr; }
  bool IsTeaching() const { return _tutorialDropValidator != nullptr; }
  bool CanAcceptDrop(int index, HexCoord coord) const;

  // From a point on the canvas' camera to the same one of the board's.
  engine::Vector2 MapScreenPosition(engine::Vector2 screenPosition, const engine::Camera* eventCamera) const;
  engine::Vector3 ScreenToWorld(engine::Vector2 screenPosition, float z) const;

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnUpdate() override { RefreshTroopLimitUI(); }
  void OnDisable() override;

private:
  void RefreshShop(bool isPaid = false);  // paid: with other kinds than before
  static int PerkLevel();
  std::string GetBoxId(int level, int slotIndex) const;
  void SetBoxes(int level);
  bool HasOtherCards() const;  // whether paying can bring others
  bool BringsNextPerkCards() const;
  int GetCastleStar() const;  // that it has, or to which it is being upgraded
  void RefreshItemStarsFromCastle(int castleStar);
  void HandleCastleStarChanged(BuildingTeam team, int star);
  void HandlePerkProgress(int exp);
  void SetCurrency(int currency);
  void AdviseToBuild();
  void ShowItems();
  void RefreshRerollCost();
  void RefreshRerollLook();
  void RefreshCastleUpgradeUI();
  void RefreshTroopLimitUI();

  std::vector<engine::Ref<BuildingShopSlotUI>> _slots;
  engine::Ref<PopupStaggerScaleDynamic> _newOffers;  // lets them pop in
  engine::Ref<engine::Button> _rerollButton, _upgradeCastleButton;
  engine::Ref<engine::Label> _rerollCostText;
  engine::Color _rerollCostNormalColor, _rerollCostInsufficientColor{1, 0.35f, 0.35f, 1};
  engine::Ref<engine::Label> _upgradeCastleCostText, _currencyText, _troopLimitText;
  std::string _troopLimitFormat = "{0}/{1}";
  BuildingTeam _team = BuildingTeam::Blue;
  std::string _boxId;  // for all places, in place of the stage's boxes
  int _manualRerollCost = 5;

  BuildingShopPools _pools;
  std::vector<std::optional<BuildingShopItem>> _items;
  std::map<int, BuildingShopItem> _reserved;
  int _rerollCost = 0, _currency = 0;
  int _promisedCastleStar = 0;
  bool _hasAdvised = false;
  int _cpiRerollIndex = 0;
  int _cachedTroopCount = -1, _cachedTroopLimit = -1;
  std::function<bool(int, HexCoord)> _tutorialDropValidator;
};

}  // namespace Tarnholm
