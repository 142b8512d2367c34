/*
 * Lets the player tick the rarities at which auto-craft asks instead of selling, and then starts
 * it. OnShowing copies the game's filter mask, weighs which ticks pay off and fills one row per
 * rarity that can drop. A tap on a row changes the popup's copy of the mask and renews the advice
 * and the hint. The game gets the mask with the start button, so closing the popup otherwise drops
 * the changes.
 */
#include "game/Runtime/UI/Progress/VelmoraAutoCraftSettingPopup.h"

#include <algorithm>
#include <optional>

#include "engine/base/Log.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraAutoCraftRarityRowView) {
  FIELDS(_btnRow, _imgRarity, _txtRarityName, _txtCurrentPercent, _objSelectedCheckbox, _objAdvice);
}

void VelmoraAutoCraftRarityRowView::Bind(VelmoraRarity rarity, const Sprite* raritySprite, float percent,
                                         bool isSelected,
                                         Callback<void(VelmoraRarity, bool)> onFilterChanged) {
  _boundRarity = rarity;
  _isSelected = isSelected;
  _onFilterChanged = std::move(onFilterChanged);
  ShowSprite(_imgRarity, raritySprite);
  _txtRarityName->SetText(VelmoraUtils::GetDisplayName(rarity));
  _txtCurrentPercent->SetText(Orvo::Format("{0:0.##}%", std::max(0.0f, percent)));
  _objSelectedCheckbox->SetActive(isSelected);
  // Refresh binds the same rows again and again; taking the handler off first keeps one tap from
  // toggling twice.
  _btnRow->OnClick.Remove(this, &VelmoraAutoCraftRarityRowView::OnBtnRowClick);
  _btnRow->OnClick.Add(this, &VelmoraAutoCraftRarityRowView::OnBtnRowClick);
}

void VelmoraAutoCraftRarityRowView::ShowAdvice(const char* advice) const {
  if (!_objAdvice) return;
  // A null text hides the mark, any other shows it.
  _objAdvice->SetActive(advice);
  if (auto* label = _objAdvice->GetComponentInChildren<Label>(); advice && label) label->SetText(advice);
}

// The row turns its own checkbox, because the popup's handler changes the mask and the advice
// without binding the row again.
void VelmoraAutoCraftRarityRowView::OnBtnRowClick() {
  _isSelected = !_isSelected;
  _objSelectedCheckbox->SetActive(_isSelected);
  _onFilterChanged(_boundRarity, _isSelected);
}

DESCRIBE(VelmoraAutoCraftSettingPopup) {
  BASE(UIPopup);
  FIELDS(_panel, _txtCurrentLevel, _txtBatchCount, _txtHint, _btnStart, _objStartButtonNotification,
         _txtStartButton, _rarityRowsContainer, _rarityRowTemplate);
}

namespace {
constexpr float HeightWithoutRows = 514, RowHeight = 98;
}  // namespace

void VelmoraAutoCraftSettingPopup::OnInit() {
  UIPopup::OnInit();
  if (!_txtCurrentLevel || !_txtBatchCount || !_btnStart || !_rarityRowsContainer || !_rarityRowTemplate) {
    return Log::Error("VelmoraAutoCraftSettingPopup has missing UI references.", this);
  }
  _btnStart->OnClick.Add(this, &VelmoraAutoCraftSettingPopup::OnBtnTierUpClick);
  _txtCurrentLevel->SetText("Keep");
  if (_txtStartButton) _txtStartButton->SetText("Start");
}

void VelmoraAutoCraftSettingPopup::OnShowing() {
  UIPopup::OnShowing();
  if (!_game) _game = VelmoraPrototypeGame::Instance();
  if (!_game || !_rarityRowTemplate) return Hide(true);
  _game->InitializeRuntime();
  _game->OnStateChanged.Remove(this, &VelmoraAutoCraftSettingPopup::Refresh);
  _game->OnStateChanged.Add(this, &VelmoraAutoCraftSettingPopup::Refresh);
  // Read once per opening. Refresh leaves the mask alone, so a state change in the game doesn't
  // undo ticks made since.
  _selectedFilterMask = _game->AutoCraftRarityFilterMask();
  EnsureRows();
  // Comes before Refresh, which ends in ShowWhatItDoes and reads both results there.
  WeighRarities();
  Refresh();
}

// Sorts the rarities that can drop by their best tick. Off sets no bit, On sets the bit in both
// masks, and anything else sets it in _worthAsking alone, which later gives no advice either way.
// For i = 2, rarity 3, the bit is 1 << 2 = 4.
void VelmoraAutoCraftSettingPopup::WeighRarities() {
  const Chances chances(*_game);
  const ConfigProbabilityLevelRecord* level = _game->Probability()->CurrentConfig();
  _worthAsking = _worthAskingAgain = 0;
  for (int i = 0; level && i < RarityCount; ++i) {
    const auto rarity = static_cast<VelmoraRarity>(i + 1);
    if (level->ChanceOf(rarity) <= 0) continue;
    const Chances::Tick best = chances.BestTick(rarity);
    _worthAsking |= (best != Chances::Tick::Off) << i;
    _worthAskingAgain |= (best == Chances::Tick::On) << i;
  }
}

void VelmoraAutoCraftSettingPopup::OnHidden() {
  UIPopup::OnHidden();
  if (_game) _game->OnStateChanged.Remove(this, &VelmoraAutoCraftSettingPopup::Refresh);
}

// The template itself stays hidden and serves for cloning. Rows are kept between openings, so a
// second call adds none; row i stands for rarity i + 1.
void VelmoraAutoCraftSettingPopup::EnsureRows() {
  _rarityRowTemplate->Owner()->SetActive(false);
  while (static_cast<int>(_runtimeRows.size()) < RarityCount) {
    SceneObject* row = Clone(_rarityRowTemplate->Owner(), _rarityRowsContainer);
    _runtimeRows.emplace_back(row->GetComponent<VelmoraAutoCraftRarityRowView>());
  }
}

void VelmoraAutoCraftSettingPopup::Refresh() {
  if (!_game || !_game->Probability()) return;
  _txtBatchCount->SetText(Orvo::Format("{0}", std::max(1, _game->GetAutoCraftBatchSize())));
  if (_objStartButtonNotification) {
    _objStartButtonNotification->SetActive(
        !_game->IsGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft));
  }

  const ConfigProbabilityLevelRecord* level = _game->Probability()->CurrentConfig();
  int shown = 0;
  for (int i = 0; i < RarityCount; ++i) {
    const auto rarity = static_cast<VelmoraRarity>(i + 1);
    const float percent = level ? level->ChanceOf(rarity) : 0;
    VelmoraAutoCraftRarityRowView* row = _runtimeRows[static_cast<size_t>(i)];
    // A rarity without a chance at this level loses its row and doesn't count for the panel's
    // height.
    row->Owner()->SetActive(percent > 0);
    if (percent <= 0) continue;
    ++shown;
    // The shift binds tighter than the &, so this tests bit i: mask 5 ticks rows 0 and 2.
    row->Bind(rarity, CommonIcons::Get("bg_rect_" + EnumName(rarity)), percent, _selectedFilterMask >> i & 1,
              {this, [this](VelmoraRarity r, bool selected) { HandleFilterChanged(r, selected); }});
  }

  if (_panel) {
    // The width stays; five rows give a height of 514 + 98 * 5 = 1004.
    _panel->SetSizeDelta({_panel->SizeDelta().x, HeightWithoutRows + RowHeight * static_cast<float>(shown)});
  }
  ShowWhatItDoes();
}

// Compares the ticks with the weights from the opening, marks the rows that should change and
// picks one hint. It runs after a tap as well as from Refresh, so it has to work on rows that are
// already bound.
void VelmoraAutoCraftSettingPopup::ShowWhatItDoes() {
  const ConfigProbabilityLevelRecord* level = _game->Probability()->CurrentConfig();
  bool sells = false, asks = false;
  std::optional<VelmoraRarity> vain, missed;  // the rarest of those
  for (int i = 0; level && i < RarityCount; ++i) {
    const auto rarity = static_cast<VelmoraRarity>(i + 1);
    if (level->ChanceOf(rarity) <= 0) continue;
    const bool isSelected = _selectedFilterMask >> i & 1;
    asks |= isSelected;
    sells |= !isSelected;
    const bool asksInVain = isSelected && !(_worthAsking >> i & 1),
               sellsGains = !isSelected && (_worthAskingAgain >> i & 1);
    // The loop goes up through the rarities and overwrites, so the last one found is the rarest.
    if (asksInVain) vain = rarity;
    if (sellsGains) missed = rarity;
    _runtimeRows[static_cast<size_t>(i)]->ShowAdvice(asksInVain ? "UNTICK" : sellsGains ? "TICK" : nullptr);
  }

  if (!_txtHint) return;
  // A missed gain goes before a needless question, since it would sell spells that are better than
  // the player's.
  if (missed) {
    return _txtHint->SetText(
        Orvo::Format("{0} spells can beat yours: tick them!", VelmoraUtils::GetDisplayName(*missed)));
  }
  if (vain) {
    return _txtHint->SetText(
        Orvo::Format("Yours beat most {0} spells: untick it!", VelmoraUtils::GetDisplayName(*vain)));
  }
  _txtHint->SetText(!sells  ? "Asks about every spell. Unticked ones are sold."
                    : !asks ? "Sells every new spell"
                            : "Stops at these, sells all others");
}

// Rarity 3 has bit 4: ticking it turns mask 1 into 5, unticking turns 5 back into 1.
void VelmoraAutoCraftSettingPopup::HandleFilterChanged(VelmoraRarity rarity, bool selected) {
  const int bit = 1 << (static_cast<int>(rarity) - 1);
  _selectedFilterMask = selected ? _selectedFilterMask | bit : _selectedFilterMask & ~bit;
  ShowWhatItDoes();
}

void VelmoraAutoCraftSettingPopup::OnBtnTierUpClick() {
  if (!Expect(_game)) return;
  // The mask is stored before auto-craft is switched on, so it starts with the ticks made here.
  _game->SetAutoCraftRarityFilterMask(_selectedFilterMask);
  _game->MarkGameplayFeatureUnlockNotified(GameplayFeatureType::AutoCraft);
  Hide(false);
  _game->SetAutoCraftEnabled(true);
}

}  // namespace Quillora::UI
