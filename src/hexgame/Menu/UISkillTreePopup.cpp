/*
 * Fills the skill tree screen: a recycled list of nodes, and a panel for the node that can be
 * bought next. The one piece of progress behind it is the number of skills bought, so nodes are
 * told apart by comparing their index with that number. Refresh redraws both parts from it, on
 * showing and after each purchase. OnBtnBuy takes the coins, raises the number and marks the
 * purchase as new, and the row of the bought node uses up that mark when the list next asks for
 * it.
 */
#include "hexgame/Menu/UISkillTreePopup.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/Format.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

using namespace engine;
using Orvo::Format;

DESCRIBE(UISkillTreeItem) {
  FIELDS(_stagger, _icon, _node, _root, _spriteLock, _spriteBuy, _spriteUnlock, _spriteRoot,
         _spriteRootAsleep, _glowBorder, _objNoti, _nodeProgressBar, _pathOff, _rootEnd, _txtNodeIndex,
         _disabledColor);
}
DESCRIBE(UISkillTreePopup) {
  BASE(TabScreen);
  FIELDS(_skillGenerator, _popupStaggerScaleDynamic, _stgLock, _stgBuyable, _icon, _imgLock, _txtName,
         _txtOldStat, _txtNewStat, _txtCost, _txtLock, _colorEnoughCost, _colorNotEnoughCost);
  METHODS(OnBtnBuy);
}

namespace {

// Needs PlayerDataManager::Setup to have run, since SkillTree() gives null before that and is
// dereferenced unchecked.
PlayerSkillTree& Tree() {
  return *PlayerDataManager::Instance()->SkillTree();
}
// The troop limit is a plain count, so 2 reads "+2". Other values are fractions, so 0.125 reads
// "12.5%".
std::string StatText(SkillId skill, float value) {
  return skill == SkillId::TroopLimit ? Format("+{0}", value) : Format("{0:0.##}%", value * 100);
}

}  // namespace

// A node ---------------------------------------------------------------------------------------------------

void UISkillTreeItem::OnWake() {
  if (_stagger) _stagger->AddTarget(_node->GetRect());
}

void UISkillTreeItem::Setup(const ConfigSkillTreeUnlockRecord& record, SkillNodeState state) {
  const bool isNext = state == SkillNodeState::Buyable, isBought = state == SkillNodeState::Unlock;
  // A node can be next in line and still be closed by the tree. Then it looks like those behind
  // it: with 3 bought and IsBuyable() false, node 4 is as grey as node 5.
  const bool isLocked = !isBought && !(isNext && Tree().IsBuyable());
  ShowIcon(_icon, "icon_" + EnumName(record.SkillId));
  _icon->SetColor(isLocked ? _disabledColor : Color{1, 1, 1, 1});
  _node->SetSprite(isLocked ? _spriteLock : isBought ? _spriteUnlock : _spriteBuy);
  _root->SetSprite(isLocked ? _spriteRootAsleep : _spriteRoot);
  _glowBorder->SetActive(isNext && !isLocked);
  _objNoti->SetActive(isBought);
  // The first node has no way leading to it, so both path parts start with index 2.
  _nodeProgressBar->SetActive(!isLocked && record.Index > 1);
  _pathOff->SetActive(record.Index > 1);
  _rootEnd->SetColor(isLocked ? _disabledColor : Color{1, 1, 1, 1});
  // The end of the root belongs to the last node alone. This relies on indices running from 1 to
  // the number of records.
  _rootEnd->Owner()->SetActive(record.Index == ConfigManager::SkillTreeUnlock->Records().Count());
  _txtNodeIndex->SetText(std::to_string(record.Index));
}

void UISkillTreeItem::InitUnlock() {
  // A punch cut off halfway would leave its scale behind as the base of the next one, so the old
  // tween is ended and the scale reset first.
  Tweens::Kill(_objNoti);
  _objNoti->SetLocalScale(1);
  PunchScale(_objNoti, {1, 1, 1}, 1, 7, 1).SetEase(Ease::InOutElastic);
}

// The screen -----------------------------------------------------------------------------------------------

void UISkillTreePopup::OnShowing() {
  TabScreen::OnShowing();
  Refresh();
  // Plays last, once Refresh has filled in what the stagger brings up.
  if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->Play();
}

void UISkillTreePopup::Refresh() {
  const int bought = Tree().GetUnlockedSkillNumber();
  // List positions count from 0 and skills from 1, so this is the last bought node: 3 bought gives
  // position 2, which is skill 3. With none bought it stays at 0 instead of -1.
  const int current = std::max(bought - 1, 0);
  // The number of rows comes from the config, so the list is set up once. The first showing jumps
  // straight to the place; later ones redraw the rows and glide there.
  if (!_skillGenerator->IsInitialized()) {
    _skillGenerator->Init(ConfigManager::SkillTreeUnlock->Records().Count(), this,
                          [this](RecyclingList& list, int index) { return OnGetItemByIndex(list, index); });
    _skillGenerator->JumpTo(current);
  } else {
    _skillGenerator->RefreshShownRows();
    _skillGenerator->GlideTo(current, 0.5f);
  }
  ShowNext();
}

RecyclingList::Row* UISkillTreePopup::OnGetItemByIndex(RecyclingList& list, int index) {
  const auto rows = ConfigManager::SkillTreeUnlock->Records();
  // An index outside the table yields no row.
  if (index < 0 || index >= rows.Count()) return nullptr;
  const ConfigSkillTreeUnlockRecord& record = rows[index];
  RecyclingList::Row* row = list.NewRow("Item");
  auto* item = row->Object->GetComponent<UISkillTreeItem>();
  const int bought = Tree().GetUnlockedSkillNumber();
  using State = UISkillTreeItem::SkillNodeState;
  // With 3 bought, indices 1 to 3 are Unlock, 4 is Buyable and 5 onwards are Lock.
  item->Setup(record, record.Index <= bought       ? State::Unlock
                      : record.Index == bought + 1 ? State::Buyable
                                                   : State::Lock);
  // Its glow lies over the next node.
  row->Object->SetSiblingIndex(record.Index == bought + 1 ? rows.Count() : 0);
  // The order of the tests matters: the flag is read and cleared only for the row just bought, so
  // other rows can't use it up and a later redraw doesn't repeat the effect.
  if (record.Index == bought && std::exchange(_isNewSkillUnlocked, false)) item->InitUnlock();
  return row;
}

// What the next node brings and costs, or why it can't be bought.
void UISkillTreePopup::ShowNext() {
  const int bought = Tree().GetUnlockedSkillNumber();
  const ConfigSkillTreeUnlockRecord* next = ConfigManager::SkillTreeUnlock->GetSkillRecordByIndex(bought + 1);
  // Two cases share the locked panel: a next skill whose stage isn't reached, and no next skill at
  // all. The latter must leave here, since everything below reads the next record.
  if (!Tree().IsBuyable() || !next) {
    _stgLock->Show();
    _txtName->SetText("Skill Tree");
    ShowIcon(_imgLock, next ? "icon_lock" : "hex_crown");
    return _txtLock->SetText(next ? Format("Next skill is unlockable at stage {0}", next->Stage)
                                  : "All skills have been unlocked");
  }

  _stgBuyable->Show();
  ShowIcon(_icon, "icon_" + EnumName(next->SkillId));
  const ConfigSkillTreeRecord* skill = ConfigManager::SkillTree->GetSkillRecord(next->SkillId);
  // A skill without a record of its own goes by its enum name.
  _txtName->SetText(skill ? skill->SkillName : EnumName(next->SkillId));
  _txtOldStat->SetText(StatText(next->SkillId, Tree().GetSkillStat(next->SkillId)));
  // The record's value is shown as the new total beside the present one, not as a gain on top of
  // it.
  _txtNewStat->SetText(StatText(next->SkillId, next->Value));
  _txtCost->SetText(std::to_string(next->Cost));
  const bool isEnough = PlayerDataManager::Instance()->Coin()->IsEnough(next->Cost);
  _txtCost->SetColor(isEnough ? _colorEnoughCost : _colorNotEnoughCost);
}

void UISkillTreePopup::OnBtnBuy() {
  const int bought = Tree().GetUnlockedSkillNumber();
  const ConfigSkillTreeUnlockRecord* next = ConfigManager::SkillTreeUnlock->GetSkillRecordByIndex(bought + 1);
  // Asked again at the press, because ShowNext only switches panels and keeps no result.
  if (!next || !Tree().IsBuyable()) return;
  // Payment comes before the unlock, so a failed Subtract leaves both coins and tree as they were.
  // Its listeners still see the old number of skills.
  if (!PlayerDataManager::Instance()->Coin()->Subtract(next->Cost, EnumName(SinkReason::SkillTreeUpgrade)))
    return ShowShortage(_txtCost->Owner());
  Tree().SetUnlockedSkillNumber(bought + 1);
  PlaySound("upgrade_done");
  // Must be set before Refresh, whose rows look at it.
  _isNewSkillUnlocked = true;
  Refresh();
}

}  // namespace Tarnholm
