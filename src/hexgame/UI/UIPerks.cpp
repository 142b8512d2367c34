/*
 * Lets the player choose a perk in battle and look at those already taken. The choice popup
 * gathers offers and hands one to each item; a tapped item reports back to the popup, which adds
 * the perk to BuffManager and closes. The inventory reads the same BuffManager to fill its cells,
 * and a tapped cell opens the info popup with its own copy of the perk. OnPopupClosed tells
 * listeners when the choice popup has hidden.
 */
#include "hexgame/UI/UIPerks.h"

#include "engine/base/ProcessState.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingTouchDrag.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"

namespace Tarnholm {

DESCRIBE(UIRogueliteRarity) {
  FIELDS(_imgBg, _lstBg, _txtRarity, _lstColor);
}
DESCRIBE(UIRogueliteChoiceItem) {
  FIELDS(_uiPopup, _uiRarity, _lstStars, _imgIcon, _txtDescription, _txtSoFar);
  METHODS(OnBtnClick);
}
DESCRIBE(UIRogueliteChoicePopup) {
  BASE(UIPopup);
  FIELDS(_uiInventory, _lstItems, _txtToCome, _popupStaggerScaleDynamic);
}
DESCRIBE(UIRogueliteInfoPopup) {
  BASE(UIPopup);
  FIELDS(_uiRarity, _imgIcon, _txtDescription);
}
DESCRIBE(UIRogueliteInvenItem) {
  FIELDS(_objContent, _uiRarity, _imgIcon);
  METHODS(OnBtnClick);
}
DESCRIBE(UIRogueliteInventory) {
  FIELDS(_lstItemGenerator, _itemCount);
}

void UIRogueliteRarity::Set(RogueliteChoiceRarity rarity) {
  // The enum's number is the index into both lists, so their order must follow the enum; a list
  // that is too short leaves the old sprite or colour.
  auto index = static_cast<size_t>(rarity);
  if (_imgBg && index < _lstBg.size()) _imgBg->SetSprite(_lstBg[index]);
  if (!_txtRarity) return;
  _txtRarity->SetText(engine::EnumName(rarity));
  if (index < _lstColor.size()) _txtRarity->SetColor(_lstColor[index]);
}

RogueliteChoiceRarity UIRogueliteChoiceItem::GetRarity() const {
  const ConfigRogueliteChoiceRecord* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(_id);
  // An id without a row counts as Rare.
  return row ? row->Rarity : RogueliteChoiceRarity::Rare;
}

void UIRogueliteChoiceItem::Setup(RogueliteChoiceId id) {
  _id = id;
  const BuffManager* perks = BuffManager::InBattle();
  const PerkBuff* taken = perks ? perks->GetPerkBuff(id) : nullptr;
  // Shows the star that the perk would reach: one held at star 2 is offered at star 3, a new one
  // at star 1.
  int star = taken ? taken->Star + 1 : 1;
  const ConfigRogueliteChoiceRecord* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(id);
  if (!row) return;
  // With star 2 and MaxStack 3, the first two stars are lit and three places are visible. The
  // index goes up only in the second line, so that both lines speak of the same star.
  for (int i = 0; engine::SceneObject * lit : _lstStars) {
    lit->SetActive(i < star);
    lit->Parent()->SetActive(i++ < row->MaxStack);  // the places for those that it can get
  }
  _uiRarity->Set(row->Rarity);
  ShowIcon(_imgIcon, row->Icon);
  _txtDescription->SetText(row->GetDescription(star));
  // Depends on the order of the enum: ids from PlayerTokenReceiveRare on never say what they
  // replace, even if already taken.
  const bool isReplaced = taken && id < RogueliteChoiceId::PlayerTokenReceiveRare;
  const char* format = row->IsIntegerValue(id) ? "instead of {0}" : "instead of {0}%";
  _txtSoFar->SetText(isReplaced ? Orvo::Format(format, row->GetAmount(taken->Star)) : "");
}

void UIRogueliteChoiceItem::OnBtnClick() {
  if (_uiPopup) _uiPopup->Choose(*this);
}

engine::Event<> UIRogueliteChoicePopup::OnPopupClosed;

namespace {
// The event is static and outlives any single popup, so its handlers are dropped here and not by a
// popup.
const engine::ProcessState forgetUIPerks([] { UIRogueliteChoicePopup::OnPopupClosed.RemoveAll(); });
}  // namespace

void UIRogueliteChoicePopup::OnShowing() {
  UIPopup::OnShowing();
  _hasChosen = false;
  // Comes before the held building is put back, so a popup with nothing to offer doesn't disturb a
  // drag.
  if (SetupNewPerk() == 0) return Hide(true);  // none is left that would help the town
  BuildingTouchDrag::PutBackHeld();
  if (_uiInventory) _uiInventory->Setup();
  if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->Play();
}

// Relies on SetupNewPerk having switched off the items without an offer, since those still hold
// the id of an earlier one.
std::vector<RogueliteChoiceId> UIRogueliteChoicePopup::Offers() const {
  std::vector<RogueliteChoiceId> offers;
  for (const auto& item : _lstItems) {
    if (item->Owner()->IsActive()) offers.push_back(item->Id());
  }
  return offers;
}

void UIRogueliteChoicePopup::ShowToCome(int choices) {
  const Param* param = ParameterAs<Param>();
  // A fallen tower takes the line for itself, whatever number of choices is still to come.
  const bool isForTower = param && param->ChoiceSource == Source::TowerDestroy;
  _txtToCome->SetText(isForTower     ? "A watchtower has fallen!"
                      : choices == 0 ? ""
                      : choices == 1 ? "One more comes soon!"
                                     : Orvo::Format("{0} more come soon!", choices));
}

int UIRogueliteChoicePopup::SetupNewPerk() {
  const BuffManager* perks = BuffManager::InBattle();
  if (!perks) return 0;
  using enum RogueliteChoiceRarity;
  static constexpr RogueliteChoiceRarity BestFirst[] = {Legendary, Epic, Rare};
  const int count = static_cast<int>(_lstItems.size());
  const Param* param = ParameterAs<Param>();
  std::vector<RogueliteChoiceId> offers = param ? param->Offers : std::vector<RogueliteChoiceId>();
  // Offers passed in are shown as they are; only an empty list is drawn at random, and for a tower
  // the draw tries the best rarities first.
  if (offers.empty()) {
    offers = param && param->ChoiceSource == Source::TowerDestroy
                 ? perks->RandomLstPerkByRarityPriority(count, BestFirst)
                 : perks->RandomLstPerk(count);
  }

  for (size_t i = 0; i < _lstItems.size(); ++i) {
    // With three items and two offers the third is hidden, and the 2 returned lets OnShowing go
    // on.
    _lstItems[i]->Owner()->SetActive(i < offers.size());
    if (i < offers.size()) _lstItems[i]->Setup(offers[i]);
  }
  return static_cast<int>(offers.size());
}

void UIRogueliteChoicePopup::Choose(UIRogueliteChoiceItem& item) {
  // The order matters: a tap refused by TakesTaps must not use up the one choice, while a second
  // accepted tap finds it already made and adds no further perk.
  if (!TakesTaps() || std::exchange(_hasChosen, true)) return;
  if (BuffManager* perks = BuffManager::InBattle()) perks->AddPerk(item.Id());
  OnCloseClick();
}

void UIRogueliteChoicePopup::OnHidden() {
  UIPopup::OnHidden();
  // Raised without a look at _hasChosen, so it doesn't tell listeners that a perk was taken.
  OnPopupClosed();
}

void UIRogueliteInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  const ConfigRogueliteChoiceRecord* row =
      param ? ConfigManager::RogueliteChoice->GetRogueliteChoice(param->Buff.Id) : nullptr;
  // Without a parameter or a row the popup keeps whatever its fields showed before.
  if (!row) return;
  _uiRarity->Set(row->Rarity);
  ShowIcon(_imgIcon, row->Icon);
  _txtDescription->SetText(row->GetDescription(param->Buff.Star));
}

void UIRogueliteInvenItem::Setup(const PerkBuff* perkBuff) {
  // Holds a copy, so a later tap doesn't depend on the pointer still being good; null resets the
  // cell to a default perk.
  _perkBuff = perkBuff ? *perkBuff : PerkBuff{};
  const ConfigRogueliteChoiceRecord* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(_perkBuff.Id);
  _objContent->SetActive(row != nullptr);
  if (!row) return;
  _uiRarity->Set(row->Rarity);
  ShowIcon(_imgIcon, row->Icon);
}

void UIRogueliteInvenItem::OnBtnClick() {
  // A cell whose perk has no star ignores the tap.
  if (_perkBuff.Star > 0) ShowPopup(PopupName::RogueliteInfo, UIRogueliteInfoPopup::Param{_perkBuff});
}

void UIRogueliteInventory::Setup() {
  const BuffManager* taken = BuffManager::InBattle();
  if (!taken || !_lstItemGenerator) return;
  const auto& perks = taken->AllPerks();
  auto perk = perks.begin();
  for (auto* item : _lstItemGenerator->Setup<UIRogueliteInvenItem>(_itemCount)) {
    // Moves on only while perks are left, so the cells after the last one get null and are
    // emptied; perks beyond _itemCount aren't shown.
    item->Setup(perk == perks.end() ? nullptr : &(perk++)->second);
  }
}

}  // namespace Tarnholm
