/*
 * Keeps the offers of the battle's shop and the gold, castle and troop displays beside them.
 * SetupForStage fills _items from _pools, one entry for each slot, and ShowItems hands them to the
 * slots after a change. A dragged offer moves from _items to _reserved; it is then erased as sold
 * or moved back, and the shop refills for free once nothing is left in either. Events for gold,
 * castle star and perk progress, heard while the shop is enabled, refresh prices, stars and boxes.
 * Offers may follow a castle star that the standing castle hasn't reached yet, kept in
 * _promisedCastleStar.
 */
#include "hexgame/Shop/BuildingShopUI.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIButton/UIButton.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

using Orvo::UI::UIManager;

DESCRIBE(BuildingShopUI) {
  FIELDS(_slots, _newOffers, _rerollButton, _upgradeCastleButton, _rerollCostText, _rerollCostNormalColor,
         _rerollCostInsufficientColor, _upgradeCastleCostText, _currencyText, _troopLimitText,
         _troopLimitFormat, _team, _boxId, _manualRerollCost);
  METHODS(OnRerollClick, OnFightClick, OnUpgradeCastleClick);
}

void BuildingShopUI::OnWake() {
  for (int i = 0; i < SlotCount(); ++i) GetSlot(i)->Setup(this, i);
  // Offers may have been set before the shop first wakes. Then the reroll price set with them must
  // stay.
  if (_items.empty()) SetRerollCost(_manualRerollCost);
}

void BuildingShopUI::OnEnable() {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle) return;
  battle->OnGoldChanged.Add(this, &BuildingShopUI::SetCurrency);
  if (BuildingManager* buildings = BuildingManager::InBattle()) {
    buildings->OnCastleStarChanged.Add(this, &BuildingShopUI::HandleCastleStarChanged);
  }
  if (BuffManager* perks = BuffManager::InBattle()) {
    perks->OnRogueliteAddExp.Add(this, &BuildingShopUI::HandlePerkProgress);
  }
  // Gold may have changed while the shop was disabled and not listening, so it is read afresh.
  SetCurrency(battle->Gold());
  if (_newOffers) _newOffers->Play();
}

void BuildingShopUI::OnDisable() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) {
    battle->OnGoldChanged.Remove(this, &BuildingShopUI::SetCurrency);
  }
  if (BuildingManager* buildings = BuildingManager::InBattle()) {
    buildings->OnCastleStarChanged.Remove(this, &BuildingShopUI::HandleCastleStarChanged);
  }
  if (BuffManager* perks = BuffManager::InBattle()) {
    perks->OnRogueliteAddExp.Remove(this, &BuildingShopUI::HandlePerkProgress);
  }
}

void BuildingShopUI::SetupForStage() {
  if (GamePlayManager* battle = GamePlayManager::Instance()) SetCurrency(battle->Gold());
  SetRerollCost(_manualRerollCost);
  // Has to be reset before RefreshShop: GetCastleStar takes the larger star, so a promise from the
  // last stage would lift the new offers.
  _promisedCastleStar = 0;
  _hasAdvised = false;
  RefreshShop();
}

BuildingShopSlotUI* BuildingShopUI::GetSlot(int index) const {
  return index >= 0 && index < SlotCount() ? _slots[static_cast<size_t>(index)].Get() : nullptr;
}

// Offers ---------------------------------------------------------------------------------------------------

void BuildingShopUI::RefreshShop(bool isPaid) {
  const GamePlayManager* battle = GamePlayManager::Instance();
  int level = PerkLevel();
  // Where pictures are taken each refresh shows the next level's boxes.
  bool isCapturing = battle && battle->IsCPI();
  if (isCapturing) level = ++_cpiRerollIndex;
  SetBoxes(level);
  // The counts are dropped so that buildings with a limit don't run out over many captures.
  if (isCapturing) _pools.ForgetCounts();

  _items.clear();
  // Draws count at once and for the whole shop: a building limited to one that comes up in the
  // first place can't come up again in the second. A place with nothing to draw still gets an
  // empty entry, which keeps index and slot in step. When capturing, a paid refresh draws like a
  // free one, so kinds may repeat.
  for (int i = 0; i < SlotCount(); ++i)
    _items.push_back(_pools.Draw(i, GetCastleStar(), isPaid && !isCapturing));
  ShowItems();
  if (_newOffers) _newOffers->Play();
  RefreshCastleUpgradeUI();
}

ShopOffers BuildingShopUI::Offers() const {
  ShopOffers offers{_pools, _items, _promisedCastleStar};
  // An offer being dragged is missing from _items, so it is put back into the copy; otherwise it
  // would be lost to whoever goes on with these offers.
  for (const auto& [index, item] : _reserved) offers.Items[static_cast<size_t>(index)] = item;
  return offers;
}

void BuildingShopUI::GoOnWith(const ShopOffers& offers) {
  _pools = offers.Pools;
  _items = offers.Items;
  _promisedCastleStar = offers.CastleStar;
  ShowItems();
  RefreshCastleUpgradeUI();
}

void BuildingShopUI::SetBoxes(int level) {
  const GamePlayManager* battle = GamePlayManager::Instance();
  std::vector<std::string> boxIds;
  for (int i = 0; i < SlotCount(); ++i) boxIds.push_back(GetBoxId(level, i));
  // The pools ignore boxes they already have, so rerolling within a level keeps the counts and the
  // limits hold.
  _pools.SetBoxes(battle ? battle->CurrentStageId() : 0, std::move(boxIds));
}

// The next cards come out of the new level's boxes.
void BuildingShopUI::HandlePerkProgress(int) {
  if (_items.empty()) return;
  SetBoxes(PerkLevel());
  RefreshRerollLook();
}

int BuildingShopUI::PerkLevel() {
  const BuffManager* perks = BuffManager::InBattle();
  return perks ? std::max(1, perks->Level()) : 1;
}

std::string BuildingShopUI::GetBoxId(int level, int slotIndex) const {
  const GamePlayManager* battle = GamePlayManager::Instance();
  // A _boxId that is set serves every level and place, so BringsNextPerkCards then finds no
  // difference.
  if (!_boxId.empty() || !battle) return _boxId;
  return ConfigManager::StageShopPool->GetBoxId(battle->CurrentStageId(), level, slotIndex);
}

int BuildingShopUI::GetCastleStar() const {
  const BuildingManager* buildings = BuildingManager::InBattle();
  // With a castle at star 2 that is being upgraded to 3, offers are already made for 3.
  return std::max({1, buildings ? buildings->GetCastleStar(_team) : 1, _promisedCastleStar});
}

void BuildingShopUI::HandleCastleStarChanged(BuildingTeam team, int star) {
  // The promise is stored in the same step, so later draws use the star that the present cards are
  // lifted to.
  if (team == _team) RefreshItemStarsFromCastle(_promisedCastleStar = star);
  RefreshCastleUpgradeUI();
}

void BuildingShopUI::RefreshItemStarsFromCastle(int castleStar) {
  for (auto& item : _items) {
    if (item) item->ApplyCastleStar(castleStar);
  }
  ShowItems();
}

void BuildingShopUI::ShowItems() {
  for (int i = 0; i < SlotCount(); ++i) {
    auto place = static_cast<size_t>(i);
    // Before the first offers _items is empty, and the slots are shown as empty places.
    GetSlot(i)->SetItem(place < _items.size() ? _items[place] : std::nullopt);
  }
  RefreshRerollLook();
}

void BuildingShopUI::Meet(const std::string& building) {
  StageManager* stage = StageManager::InBattle();
  if (!stage || stage->Newcomer() != building) return;
  stage->Meet(building);
  ShowItems();
}

bool BuildingShopUI::HasOtherCards() const {
  const GamePlayManager* battle = GamePlayManager::Instance();
  if (battle && battle->IsCPI()) return true;
  for (int i = 0; i < static_cast<int>(_items.size()); ++i) {
    // A bought or exhausted place gains from whatever can be drawn; a filled one needs a different
    // kind. One such place is enough to make a reroll worthwhile.
    if (_items[static_cast<size_t>(i)] ? _pools.CanDrawOther(i) : _pools.CanDraw(i)) return true;
  }
  return false;
}

void BuildingShopUI::OnRerollClick() {
  GamePlayManager* battle = GamePlayManager::Instance();
  // Tested before paying, so that no gold goes for the same cards again.
  if (!HasOtherCards()) {
    return UIManager::ShowAlert(BringsNextPerkCards() ? "Your next perk brings other cards!"
                                                      : "There are no other cards in this battle.",
                                Orvo::UI::AlertType::Error);
  }
  // A cost of zero needs no battle and spends nothing.
  if (_rerollCost > 0 && !(battle && battle->TrySpendGold(_rerollCost))) return;
  RefreshShop(true);
}

bool BuildingShopUI::BringsNextPerkCards() const {
  const int level = PerkLevel();
  for (int i = 0; i < SlotCount(); ++i) {
    if (GetBoxId(level + 1, i) != GetBoxId(level, i)) return true;
  }
  return false;
}

// Reserved offers ------------------------------------------------------------------------------------------

void BuildingShopUI::ReserveSlot(int index) {
  // The offer is copied to _reserved before it is reset. ShowItems then empties the slot's own
  // item, so callers must have read what they need from it.
  auto& item = _items[static_cast<size_t>(index)];
  if (!item) return;
  _reserved[index] = *item;
  item.reset();
  ShowItems();
}

void BuildingShopUI::ClearReservation(int index) {
  _reserved.erase(index);
  bool isSoldOut = std::none_of(_items.begin(), _items.end(), [](auto& item) { return item.has_value(); });
  // Another offer still being dragged may come back, so the refill waits for it. With two offers
  // left and both dragged out, buying the first changes nothing; buying the second brings new
  // ones. The refill is a free one, after which kinds seen earlier may return.
  if (isSoldOut && _reserved.empty()) RefreshShop();
}

void BuildingShopUI::RestoreReservedSlot(int index) {
  auto reserved = _reserved.find(index);
  // A place without a reservation is left alone, so a late or repeated call can't bring back what
  // was sold.
  if (reserved == _reserved.end()) return;
  _items[static_cast<size_t>(index)] = reserved->second;
  _reserved.erase(reserved);
  ShowItems();
}

// Tutorial -------------------------------------------------------------------------------------------------

void BuildingShopUI::SetTutorialFocusSlot(int index) {
  // An index that matches no slot locks them all.
  for (int i = 0; i < SlotCount(); ++i) GetSlot(i)->SetTutorialDragLocked(i != index);
  if (_rerollButton) _rerollButton->SetInteractable(false);  // it would cost the gold for the lesson
}

void BuildingShopUI::ClearTutorialFocus() {
  for (BuildingShopSlotUI* slot : _slots) slot->SetTutorialDragLocked(false);
  if (_rerollButton) _rerollButton->SetInteractable(true);
}

void BuildingShopUI::SetTutorialDropValidator(std::function<bool(int, HexCoord)> validator) {
  _tutorialDropValidator = std::move(validator);
}

bool BuildingShopUI::CanAcceptDrop(int index, HexCoord coord) const {
  return !_tutorialDropValidator || _tutorialDropValidator(index, coord);
}

// What it shows --------------------------------------------------------------------------------------------

void BuildingShopUI::SetCurrency(int currency) {
  // Stored first, because the refreshes below compare their prices with it through CanAfford.
  _currency = currency;
  if (_currencyText) _currencyText->SetText(std::to_string(currency));
  for (BuildingShopSlotUI* slot : _slots) slot->RefreshAffordability();
  RefreshRerollCost();
  RefreshRerollLook();
  RefreshCastleUpgradeUI();
  AdviseToBuild();
}

// A player who still saves gold when the castle is fully grown has overlooked where he can build.
void BuildingShopUI::AdviseToBuild() {
  constexpr int Plenty = 250;
  const BuildingManager* buildings = BuildingManager::InBattle();
  if (_hasAdvised || _currency < Plenty || !buildings || !buildings->GetCastle(_team)) return;
  StageManager* stage = StageManager::InBattle();
  if (!stage) return;  // it is only being edited
  BuildingUpgradeInfo info;
  // While the castle can still grow there is a reason to save. _hasAdvised stays false, so the
  // question is asked again when the gold next changes.
  if (buildings->TryGetCastleUpgradeInfo(_team, info)) return;
  _hasAdvised = true;
  stage->Tell(buildings->CountFreeLand() > 0 ? "Your land has grown. Build on the new tiles!"
                                             : "No land left: sell farms, build barracks!");
}

void BuildingShopUI::SetRerollCost(int cost) {
  _rerollCost = cost;
  RefreshRerollCost();
}

// The button can be tapped even when it looks disabled; then it tells why it would bring nothing.
void BuildingShopUI::RefreshRerollLook() {
  auto* look = _rerollButton ? _rerollButton->GetComponent<Orvo::UI::UIButtonLook>() : nullptr;
  if (!look || _items.empty()) return;
  // Depends on _items and on the pools' boxes and counts, which is why ShowItems and
  // HandlePerkProgress call this.
  look->SetKind(HasOtherCards() ? Orvo::UI::UIButtonKind::Secondary : Orvo::UI::UIButtonKind::Disabled);
}

void BuildingShopUI::RefreshRerollCost() {
  if (!_rerollCostText) return;
  _rerollCostText->SetText(std::to_string(_rerollCost));
  _rerollCostText->SetColor(CanAfford(_rerollCost) ? _rerollCostNormalColor : _rerollCostInsufficientColor);
}

void BuildingShopUI::RefreshCastleUpgradeUI() {
  const BuildingManager* buildings = BuildingManager::InBattle();
  if (buildings && !buildings->GetCastle(_team)) return;  // it has just fallen: its card stays as it was
  BuildingUpgradeInfo info;
  bool canUpgrade = buildings && buildings->TryGetCastleUpgradeInfo(_team, info);
  // The promised star is ahead of the standing castle while the upgrade runs: with 2 standing and
  // 3 promised the label shows "..." and the button is locked until the castle reports 3.
  bool isGrowing = canUpgrade && buildings->GetCastleStar(_team) < _promisedCastleStar;
  if (_upgradeCastleCostText) {
    _upgradeCastleCostText->SetText(isGrowing ? "..." : canUpgrade ? std::to_string(info.Cost) : "MAX");
    bool isShort = canUpgrade && !isGrowing && !CanAfford(info.Cost);
    _upgradeCastleCostText->SetColor(isShort ? _rerollCostInsufficientColor : _rerollCostNormalColor);
  }
  if (!_upgradeCastleButton) return;
  // Hidden once there is no further star, but kept where there is no building manager at all. Too
  // little gold just colours the cost; the button stays usable.
  _upgradeCastleButton->Owner()->SetActive(canUpgrade || !buildings);
  _upgradeCastleButton->SetInteractable(!isGrowing);
}

void BuildingShopUI::OnUpgradeCastleClick() {
  if (BuildingManager* buildings = BuildingManager::InBattle()) buildings->TryShowCastleUpgradePopup(_team);
}

void BuildingShopUI::RefreshTroopLimitUI() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  int count = battle ? battle->ActiveTroopCount() : 0, limit = battle ? battle->GetTotalTroopLimit() : 0;
  // Called on each update, so the text is formatted just when a number has changed. The cached
  // values start at -1, which makes the first call with a label write it.
  if (!_troopLimitText || (count == _cachedTroopCount && limit == _cachedTroopLimit)) return;
  _cachedTroopCount = count;
  _cachedTroopLimit = limit;
  _troopLimitText->SetText(Orvo::Format(_troopLimitFormat, count, limit));
}

// Places ---------------------------------------------------------------------------------------------------

engine::Vector2 BuildingShopUI::MapScreenPosition(engine::Vector2 screenPosition,
                                                  const engine::Camera* eventCamera) const {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const engine::Camera* board = battle ? battle->Camera() : nullptr;
  if (!eventCamera || !board) return screenPosition;
  // Keeps the point's relative place in the view. With a canvas view from x 100, 800 wide, and a
  // board view from x 0, 600 wide, 500 lies halfway and becomes 300.
  engine::Rect from = eventCamera->PixelRect(), to = board->PixelRect();
  return {to.x + (screenPosition.x - from.x) / from.width * to.width,
          to.y + (screenPosition.y - from.y) / from.height * to.height};
}

engine::Vector3 BuildingShopUI::ScreenToWorld(engine::Vector2 screenPosition, float z) const {
  const GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle || !battle->Camera()) return {};
  // The depth comes from the caller, so a dragged building moves in its own plane.
  return {battle->Camera()->ScreenToWorld(screenPosition).XY(), z};
}

}  // namespace Tarnholm
