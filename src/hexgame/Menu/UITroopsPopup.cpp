/*
 * Runs the troops screen: a card for each kind of troop, and a panel with the figure, stats and
 * upgrade of the selected one. Cards report clicks to the screen, which holds the selection and
 * redraws the panel through DisplayTroopInfo. Coin changes, heard while the screen is enabled,
 * refresh the marks on the cards and the panel. An upgrade pays first, then stores the level, then
 * sets the card up again and selects it anew.
 */
#include "hexgame/Menu/UITroopsPopup.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Rig.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

using namespace engine;
using Orvo::Format;

DESCRIBE(UITroopsItem) {
  FIELDS(_popup, _icon, _card, _spriteCard, _spriteCardLocked, _objUnlock, _objLock, _objSelected, _objNoti,
         _txtStageUnlock, _txtLevel, _colorLevel, _colorMaxLevel);
  METHODS(OnClick);
}
DESCRIBE(UITroopsPopup) {
  BASE(TabScreen);
  FIELDS(_troopGenerator, _stgUpgrade, _stgMax, _imgMax, _objMaxLevel, _upgradeParticle, _unitRenderer,
         _txtName, _txtLevel, _txtHp, _txtHpBonus, _txtAttack, _txtAttackBonus, _txtMax, _txtCost,
         _txtFromStage, _upgradeButton, _colorEnoughCost, _colorNotEnoughCost);
  METHODS(OnBtnUpgrade);
}

namespace {

PlayerDataManager& Player() {
  return *PlayerDataManager::Instance();
}
// Null once the table has no row for the following level, and that is how the code here recognises
// the highest level.
const ConfigTroopLevelRecord* NextLevel(TroopId id) {
  return ConfigManager::TroopLevel->GetTroopLevel(Player().Troops()->GetTroopLevel(id) + 1);
}

}  // namespace

// A card ---------------------------------------------------------------------------------------------------

void UITroopsItem::Setup(const ConfigTroopUnlockRecord& record) {
  // Only the address is kept, so the record has to outlive the card; OnShowing passes rows of the
  // config table.
  _record = &record;
  // Reaching the stage is enough: a troop of stage 5 opens when stage 5 becomes the current one,
  // not when it is won.
  _isUnlocked = Player().Profile()->GetCurrentStage() >= record.Stage;
  ShowIcon(_icon, "icon_" + EnumName(record.Id));
  _icon->SetColor(_isUnlocked ? Color{1, 1, 1, 1} : Color{0.42f, 0.42f, 0.42f, 1});
  _card->SetSprite(_isUnlocked ? _spriteCard : _spriteCardLocked);
  _objUnlock->SetActive(_isUnlocked);
  _objLock->SetActive(!_isUnlocked);
  _txtStageUnlock->SetText(Format("Stage\n{0}", record.Stage));
  const bool isMax = !NextLevel(record.Id);
  _txtLevel->SetText(isMax ? "MAX" : Format("Lv {0}", Player().Troops()->GetTroopLevel(record.Id)));
  _txtLevel->SetColor(isMax ? _colorMaxLevel : _colorLevel);
  RefreshUpgradeNoti();
  // Every Setup drops the selection mark, so whoever sets up the selected card must select it
  // again.
  SetSelected(false);
}

void UITroopsItem::RefreshUpgradeNoti() {
  // The lock is tested first, which also keeps a card that was never set up from reading its null
  // record.
  _objNoti->SetActive(_isUnlocked && Player().Troops()->CanUpgradeTroop(_record->Id));
}

void UITroopsItem::OnClick() {
  if (_popup) _popup->ChangeSelectedTroop(this);
}

// The screen -----------------------------------------------------------------------------------------------

void UITroopsPopup::OnInit() {
  TabScreen::OnInit();
  // A single run, such as the "win" after an upgrade, falls back into the idle loop when it ends.
  _unitRenderer->Player().OnComplete.Add(this, [this] { _unitRenderer->Player().Play("idle", true); });
}

void UITroopsPopup::OnEnable() {
  TabScreen::OnEnable();
  PlayerDataManager* player = PlayerDataManager::Instance();
  // Matched by the Remove in OnDisable, so a hidden screen isn't redrawn by coins earned
  // elsewhere.
  if (player && player->Coin()) player->Coin()->OnChangeValue.Add(this, &UITroopsPopup::OnCurrencyChange);
}

void UITroopsPopup::OnDisable() {
  TabScreen::OnDisable();
  PlayerDataManager* player = PlayerDataManager::Instance();
  if (player && player->Coin()) player->Coin()->OnChangeValue.Remove(this, &UITroopsPopup::OnCurrencyChange);
}

void UITroopsPopup::OnShowing() {
  TabScreen::OnShowing();
  std::vector<const ConfigTroopUnlockRecord*> records;
  for (const auto& record : ConfigManager::TroopUnlock->Records()) {
    // The table may name a troop more than once. The first row wins and the order stays: rows A,
    // B, A give the cards A and B, with A's stage from its first row.
    auto isSame = [&](auto* other) { return other->Id == record.Id; };
    if (std::none_of(records.begin(), records.end(), isSame)) records.push_back(&record);
  }
  Player().Troops()->MeetOpened();
  _troopsItems = _troopGenerator->Setup<UITroopsItem>(static_cast<int>(records.size()));
  for (size_t i = 0; i < _troopsItems.size(); ++i) _troopsItems[i]->Setup(*records[i]);
  if (_troopsItems.empty()) return;
  // Setup has just unmarked all cards, so an earlier selection is applied again. Without one the
  // first card is tried, and if that is locked, nothing gets selected.
  ChangeSelectedTroop(_currentSelectedTroop ? _currentSelectedTroop.Get() : _troopsItems.front());
}

void UITroopsPopup::OnCurrencyChange(double, double) {
  // Coins decide which cards can be upgraded as well as the colour of the price.
  for (UITroopsItem* item : _troopsItems) item->RefreshUpgradeNoti();
  DisplayTroopInfo();
}

void UITroopsPopup::ChangeSelectedTroop(UITroopsItem* troopItem) {
  // Locked cards can't be selected, so the panel keeps its former troop.
  if (!troopItem || !troopItem->IsUnlocked()) return;
  const bool isOther = _currentSelectedTroop != troopItem;
  // Unmark before marking: both may be the same card, and the other way round it would end up
  // unmarked.
  if (_currentSelectedTroop) _currentSelectedTroop->SetSelected(false);
  _currentSelectedTroop = troopItem;
  troopItem->SetSelected(true);
  // Loading the rig starts the idle loop again, so for the same troop it is left alone. Otherwise
  // selecting the card anew after an upgrade would cut off the "win" animation.
  if (isOther || !_unitRenderer->Player().GetRig()) ShowTroop(troopItem->Record().Id);
  DisplayTroopInfo();
}

void UITroopsPopup::ShowTroop(TroopId id) {
  RigPlayer& rig = _unitRenderer->Player();
  const std::string troop = EnumName(id);
  // Rig, skin and weapon skin are found by enum names, so the assets have to be named like the
  // enum values.
  rig.SetRig(Rig::FindAsset(troop));
  const EquipmentId weapon = ConfigManager::TroopEquipment->GetEquipmentId(id, EquipmentType::Blacksmith);
  rig.SetSkins({troop, EnumName(weapon)});
  rig.Play("idle", true);
}

void UITroopsPopup::DisplayTroopInfo() {
  if (!_currentSelectedTroop) return;
  const TroopId id = _currentSelectedTroop->Record().Id;
  const std::string troop = EnumName(id);
  const ConfigNameAndDescriptionRecord* names = ConfigManager::NameDescription->GetById(troop);
  _txtName->SetText(names && !names->Name.empty() ? names->Name : troop);
  const int level = Player().Troops()->GetTroopLevel(id);
  _txtLevel->SetText(Format("Lv {0}", level));
  ShowStats(id, level);

  const ConfigTroopLevelRecord* next = NextLevel(id);
  // Say the next level needs stage 12 and 500 coins. At stage 12 the upgrade panel shows, whatever
  // the coins. At stage 10 with 300 coins it shows too, but with the button off. At stage 10 with
  // 600 coins the other panel shows the lock, and with no next level it shows the crown.
  const bool isReached = next && Player().Profile()->GetCurrentStage() >= next->Stage;
  const bool isEnough = next && Player().Coin()->IsEnough(next->CostCoin);
  _objMaxLevel->SetActive(!next);
  _upgradeButton->SetInteractable(isReached);
  RefreshBonusTextAnim(isReached && isEnough);
  // Who lacks the coins is shown the price first.
  (isReached || (next && !isEnough) ? _stgUpgrade : _stgMax)->Show();
  ShowIcon(_imgMax, next ? "icon_lock" : "hex_crown");
  _txtFromStage->Owner()->Parent()->SetActive(next && !isReached);
  // Everything below reads the next level's record, so the highest level ends here.
  if (!next) return _txtMax->SetText("Max Level Reached");
  _txtMax->SetText(Format("Reach Stage {0} to Upgrade this Unit", next->Stage));
  _txtFromStage->SetText(Format("Stage {0}", next->Stage));
  _txtCost->SetText(std::to_string(next->CostCoin));
  _txtCost->SetColor(isEnough ? _colorEnoughCost : _colorNotEnoughCost);
}

// The gains of an upgrade that can be paid throb.
void UITroopsPopup::RefreshBonusTextAnim(bool isEnoughCost) {
  for (Label* gain : {_txtHpBonus.Get(), _txtAttackBonus.Get()}) {
    // The throb loops forever and this runs on every redraw. Without ending the old one and
    // resetting the scale, loops would pile up and start from a size in between.
    Tweens::Kill(gain->Owner());
    gain->Owner()->SetLocalScale(1);
    if (!isEnoughCost) continue;
    ScaleTo(gain->Owner(), 1.1f, 0.3f).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
  }
}

// What it has, and what the next level would add.
void UITroopsPopup::ShowStats(TroopId id, int level) {
  // The base is always the troop's first row; growth comes from the level table, whose percentages
  // are shared by all troops.
  const ConfigTroopRecord* troop = ConfigManager::Troop->GetTroop(id, 1);
  const ConfigTroopLevelRecord* now = ConfigManager::TroopLevel->GetTroopLevel(level);
  const ConfigTroopLevelRecord* next = ConfigManager::TroopLevel->GetTroopLevel(level + 1);
  // One lambda serves both health and attack; the member pointer picks the column.
  auto show = [&](Label* value, Label* gain, double base, float ConfigTroopLevelRecord::* part) {
    // The 0.001 makes up for float rounding. A base of 100 with 0.15 comes to 114.999998, which
    // would be cut to 114 instead of 115.
    auto at = [&](const ConfigTroopLevelRecord* row) { return std::floor(base * (1 + row->*part) + 0.001); };
    value->SetText(troop && now ? Format("{0}", at(now)) : "-");
    // The difference of the two rounded values, so that what is shown adds up: 115 now and 130
    // next give "+15".
    const double more = troop && now && next ? at(next) - at(now) : 0;
    gain->SetText(!next ? "" : more > 0 ? Format("+{0}", more) : Format("{0}", more));
  };
  show(_txtHp, _txtHpBonus, troop ? troop->HP : 0, &ConfigTroopLevelRecord::HpAddPercent);
  show(_txtAttack, _txtAttackBonus, troop ? troop->Attack : 0, &ConfigTroopLevelRecord::AttackAddPercent);
}

void UITroopsPopup::OnBtnUpgrade() {
  if (!_currentSelectedTroop) return;
  const ConfigTroopUnlockRecord& record = _currentSelectedTroop->Record();
  const ConfigTroopLevelRecord* next = NextLevel(record.Id);
  if (!next || !Player().Troops()->CanUpgradeTroop(record.Id)) return;
  const int level = next->Level;
  // Subtract fires the coin event, so OnCurrencyChange redraws the screen while the old level
  // still stands. That is why card, panel and marks are refreshed again after the level is stored.
  if (!Player().Coin()->Subtract(next->CostCoin, EnumName(SinkReason::TroopUpgrade)))
    return ShowShortage(_txtCost->Owner());
  Player().Troops()->SetTroopLevel(record.Id, level);
  PlaySound("level_up");
  if (_upgradeParticle) _upgradeParticle->Play();
  _unitRenderer->Player().Play("win", false);
  _currentSelectedTroop->Setup(record);
  // Puts back the mark that Setup cleared and redraws the panel with the new level.
  ChangeSelectedTroop(_currentSelectedTroop);
  // The coins spent here may be missing for the other troops.
  for (UITroopsItem* item : _troopsItems) item->RefreshUpgradeNoti();
}

}  // namespace Tarnholm
