/*
 * Shows what a building is and does, in a bubble and in a window that can also upgrade or sell it.
 * Cards and stat rows are the shared parts: both views take a list of stats from BuildingInfo and
 * pass each one to a row. The window copies its parameter when it opens and works from that copy
 * until it closes. It then refreshes its buttons and the battle's pause on updates while shown,
 * because the gold at hand decides both.
 */
#include "hexgame/UI/UIBuildingPopups.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/QDUtils.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/UI/BuildingInfo.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

using Orvo::Format;

DESCRIBE(UIBuildingStatsItem) {
  FIELDS(_tmpStat, _iconStat, _txtName, _names, _useColor, _positiveColor, _negativeColor);
}
DESCRIBE(UIBuildingCard) {
  FIELDS(_imgIcon, _levelTag, _txtLevel, _tagMilitary, _tagEconomy, _tagWorkshop, _tagCastle);
}
DESCRIBE(UIBuildingInfoPanel) {}
DESCRIBE(UIBuildingInfoStatsPanel) {
  BASE(UIBuildingInfoPanel);
  FIELDS(_txtName, _txtDesc, _buffDescPanel, _txtBuffDesc, _card, _statsGenerator, _starFormat);
}
DESCRIBE(UIBuildingInfoBubble) {
  FIELDS(_transContent, _panels);
}
DESCRIBE(UIBuildingUpgradePopup) {
  BASE(UIPopup);
  FIELDS(_txtName, _txtDesc, _buffRoot, _txtBuffDesc, _card, _statsGenerator, _buttons, _objHint, _btnUpgrade,
         _txtUpgradePrice, _btnSell, _txtSellPrice);
  METHODS(OnUpgradeClick, OnSellClick);
}

namespace {

// The row of the next star; none if there is nothing to upgrade.
const ConfigBuildingRecord* GetNextRow(const BuildingController& building, BuildingUpgradeInfo& info) {
  // Fills info on the way, but its content counts only if a row comes back. Outside a battle, or
  // at the highest star, there is none.
  const BuildingManager* buildings = BuildingManager::InBattle();
  if (!buildings || !buildings->TryGetUpgradeInfo(&building, info) || info.IsMax) return nullptr;
  return ConfigManager::Building->GetByIdAndStar(building.ID(), std::max(1, info.NextStar));
}

// The value shown before the bonus. Tiles are counted on the grid where there is one, and saved
// gold comes from the config row; the rest is asked of the building itself.
double GetCurrentValue(BuildingStats stat, BuildingController& building) {
  const BuildingManager* buildings = BuildingManager::InBattle();
  if (stat == BuildingStats::TilesExpanded && buildings && buildings->GridBehaviour()) {
    return buildings->GridBehaviour()->CountTilesInArea(HexArea::Blue);
  }
  if (stat == BuildingStats::GoldSaved) return BuildingInfo::GetValue(stat, building.Config());
  return BuildingInfo::GetValue(stat, building);
}

}  // namespace

void UIBuildingStatsItem::Setup(BuildingStats stat, double value, double bonus) {
  ShowIcon(_iconStat, "icon_" + engine::EnumName(stat));
  if (_tmpStat) _tmpStat->SetText(BuildValueText(value, bonus));
  // A stat without an entry leaves the label's text as it was.
  const auto name = _names.find(stat);
  if (_txtName && name != _names.end()) _txtName->SetText(name->second);
}

std::string UIBuildingStatsItem::BuildValueText(double value, double bonus) const {
  std::string text = Format("{0:0.##}", value), added = Format("{0:0.##}", bonus);
  // Compared as text after rounding to two decimals, so a bonus of 0.004 or -0.004 is left out
  // instead of showing as [+0] or [-0].
  if (added == "0" || added == "-0") return text;
  // Only a gain needs its sign added, as a negative number prints its own: 120 with 30 gives "120
  // [+30]", with -5 "120 [-5]".
  added = Format("[{0}{1}]", bonus > 0 ? "+" : "", added);
  if (_useColor) {
    engine::Color color = bonus > 0 ? _positiveColor : _negativeColor;
    added = Format("<color={0}>{1}</color>", Orvo::QDUtils::ColorToHex(color), added);
  }
  return text + " " + added;
}

void UIBuildingCard::Setup(const std::string& id, int star, const ConfigBuildingRecord* config) {
  std::string name = "icon_" + id + "_";
  // Each later name is tried only if the one before found no picture. A star below 1 asks for the
  // picture of star 1.
  if (!ShowIcon(_imgIcon, name + std::to_string(std::max(1, star))) && !ShowIcon(_imgIcon, name + "1")) {
    ShowIcon(_imgIcon, id);
  }
  auto is = [&](BuildingType type) { return config && config->Type == type; };
  _tagMilitary->SetActive(is(BuildingType::Military));
  _tagEconomy->SetActive(is(BuildingType::Economy));
  _tagWorkshop->SetActive(is(BuildingType::Workshop));
  _tagCastle->SetActive(is(BuildingType::Main));
  // The level is set below in any case, but seen only on these two kinds.
  _levelTag->SetActive(is(BuildingType::Main) || is(BuildingType::Military));
  _txtLevel->SetText(std::to_string(star));
}

void UIBuildingInfoBubble::Show(BuildingController* building) {
  // Must come before the early return too, so that hiding also ends a pop-in that is still
  // running.
  _showTween.Kill();
  Owner()->SetActive(building != nullptr);
  if (!building) return;
  UIBuildingInfoPanel* chosen = nullptr;
  for (UIBuildingInfoPanel* panel : _panels) {
    // Once a panel is chosen the others are hidden without being asked, so the order of the list
    // is the priority.
    if (!chosen && panel->CanShow(*building)) {
      chosen = panel;
    } else {
      panel->Hide();
    }
  }
  if (chosen) chosen->Show(*building);
  _transContent->SetLocalScale(0);
  _showTween = ScaleTo(_transContent, 1, 0.3f).SetEase(engine::Ease::OutBack);
}

void UIBuildingInfoStatsPanel::Show(BuildingController& building) {
  UIBuildingInfoPanel::Show(building);
  _txtName->SetText(BuildingInfo::GetName(building.ID()) + Orvo::Format(_starFormat, building.Star()));
  const std::string warning = BuildingInfo::GetWarning(building.ID());  // there is one line
  // A warning takes the place of the description here, while the upgrade window shows both.
  _txtDesc->SetText(warning.empty() ? BuildingInfo::GetDescription(building) : warning);
  _card->Setup(building.ID(), building.Star(), building.Config());

  using enum BuildingStats;
  std::vector<BuildingStats> stats = BuildingInfo::GetStats(building.ID(), building.Config());
  // The filter reads the same value that the row will show, so no row appears with a zero except
  // for the three stats named here.
  std::erase_if(stats, [&](BuildingStats stat) {
    bool isShownAtZero = stat == TilesExpanded || stat == GoldSaved || stat == MaxUnit;
    return !isShownAtZero && BuildingInfo::GetValue(stat, building) <= 0;
  });
  auto stat = stats.begin();
  for (auto* item : _statsGenerator->Setup<UIBuildingStatsItem>(static_cast<int>(stats.size()))) {
    item->Setup(*stat, BuildingInfo::GetValue(*stat, building));
    ++stat;
  }
  std::string buff = BuildingInfo::GetBuffText(building);
  _txtBuffDesc->SetText(buff);
  _buffDescPanel->SetActive(!buff.empty());
}

void UIBuildingUpgradePopup::OnShowing() {
  UIPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  // Copied, so later steps need not check for a missing parameter: the default has no building and
  // no id, which leaves the texts alone and the buttons hidden.
  _param = param ? *param : Param{};
  if (_param.Building) {
    ApplyData();
  } else if (!_param.BuildingId.empty()) {
    ApplyPreviewData();
  }
  RefreshUpgrade();
}

void UIBuildingUpgradePopup::OnHidden() {
  UIPopup::OnHidden();
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->SetPaused(PauseReason::Reading, false);
}

// Gold may come in while it is open.
void UIBuildingUpgradePopup::OnUpdate() {
  // The check matters for the pause: a refresh after OnHidden could set it again with no window
  // left to clear it.
  if (VisibilityState() == Orvo::UI::VisibilityState::Shown) RefreshUpgrade();
}

// For a building on the board: its current values, with the change that the next star brings. At
// the highest star next is null and each bonus stays 0.
void UIBuildingUpgradePopup::ApplyData() {
  BuildingController& building = *_param.Building;
  ShowTexts(building.ID(), BuildingInfo::GetDescription(building), BuildingInfo::GetBuffText(building));
  _card->Setup(building.ID(), building.Star(), building.Config());

  BuildingUpgradeInfo info;
  const ConfigBuildingRecord* next = GetNextRow(building, info);
  std::vector<BuildingStats> stats = BuildingInfo::GetStats(building.ID(), building.Config());
  auto stat = stats.begin();
  for (auto* item : _statsGenerator->Setup<UIBuildingStatsItem>(static_cast<int>(stats.size()))) {
    double value = GetCurrentValue(*stat, building), bonus = 0;
    if (next && *stat == BuildingStats::TilesExpanded) {
      // Taken from star to star, because the value beside it is a count of tiles on the grid and
      // not a figure from the tables.
      bonus = BuildingInfo::GetOpenedTiles(next->Star) - BuildingInfo::GetOpenedTiles(building.Star());
    } else if (next) {
      bonus = BuildingInfo::GetValue(*stat, next) - value;
    }
    item->Setup(*stat++, value, bonus);
  }
}

// For a building known only by id and star: values come from the config row alone, without any
// bonus.
void UIBuildingUpgradePopup::ApplyPreviewData() {
  const std::string& id = _param.BuildingId;
  int star = std::max(1, _param.Star);
  const ConfigBuildingRecord* row = ConfigManager::Building->GetByIdAndStar(id, star);
  ShowTexts(id, BuildingInfo::GetDescription(id, row), BuildingInfo::GetBuffText(id, row));
  _card->Setup(id, star, row);
  std::vector<BuildingStats> stats = BuildingInfo::GetStats(id, row);
  auto stat = stats.begin();
  for (auto* item : _statsGenerator->Setup<UIBuildingStatsItem>(static_cast<int>(stats.size()))) {
    item->Setup(*stat, BuildingInfo::GetValue(*stat, row));
    ++stat;
  }
}

void UIBuildingUpgradePopup::ShowTexts(const std::string& id, const std::string& description,
                                       const std::string& buff) {
  _txtName->SetText(BuildingInfo::GetName(id));
  const std::string warning = BuildingInfo::GetWarning(id);
  _txtDesc->SetText(warning.empty() ? description : description + "\n" + warning);
  _txtBuffDesc->SetText(buff);
  _buffRoot->SetActive(!buff.empty());
}

// A preview has no building and so is never ready. Neither is one without a place on the board,
// locked or under construction.
bool UIBuildingUpgradePopup::IsReady() const {
  const BuildingController* building = _param.HideActionButtons ? nullptr : _param.Building.Get();
  return building && building->HasCoord() && !building->IsLocked() && !building->IsUnderConstruction();
}

// Empty also when there is no next star, so a result always means that an upgrade exists, though
// the gold for it may be lacking.
std::optional<BuildingUpgradeInfo> UIBuildingUpgradePopup::NextUpgrade() const {
  BuildingUpgradeInfo info;
  if (!IsReady() || !GetNextRow(*_param.Building, info)) return {};
  return info;
}

void UIBuildingUpgradePopup::RefreshUpgrade() {
  const std::optional<BuildingUpgradeInfo> upgrade = NextUpgrade();
  ApplyButtons(upgrade);
  HoldBattle(upgrade);
}

void UIBuildingUpgradePopup::ApplyButtons(const std::optional<BuildingUpgradeInfo>& upgrade) {
  // Zero stands for "cannot be sold" and hides the sell button; the castle always gets it.
  const int refund =
      IsReady() && !_param.Building->IsCastleBuilding() ? _param.Building->GetSellRefundAmount() : 0;
  _btnUpgrade->Owner()->SetActive(upgrade.has_value());
  _btnUpgrade->SetInteractable(upgrade && upgrade->CanAfford);
  if (upgrade) {
    const GamePlayManager* battle = GamePlayManager::Instance();
    // With 45 gold and a cost of 60 the price reads "45/60"; once it can be paid, just "60".
    const bool isShort = battle && !upgrade->CanAfford;  // the window covers how much gold there is
    _txtUpgradePrice->SetText(isShort ? Format("{0}/{1}", battle->Gold(), upgrade->Cost)
                                      : Format("{0}", upgrade->Cost));
  }
  _btnSell->Owner()->SetActive(refund > 0);
  _txtSellPrice->SetText(refund > 0 ? "+" + std::to_string(refund) : "");
  _buttons->SetActive(upgrade || refund > 0);
  _objHint->SetActive(_param.HideActionButtons);
}

// The battle stands still while he reads. Who lacks only a little gold sees it come in.
void UIBuildingUpgradePopup::HoldBattle(const std::optional<BuildingUpgradeInfo>& upgrade) {
  constexpr int NearlyAll = 80;  // percent
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!battle) return;
  // Multiplied out to stay in whole numbers: at a cost of 60 the battle runs from 48 gold on, as
  // 4800 reaches 4800, and stops again when the upgrade can be paid. With no upgrade to wait for
  // it stays paused.
  const bool isNearlyPaid =
      upgrade && !upgrade->CanAfford && 100 * battle->Gold() >= NearlyAll * upgrade->Cost;
  battle->SetPaused(PauseReason::Reading, !isNearlyPaid);
}

void UIBuildingUpgradePopup::OnUpgradeClick() {
  if (BuildingManager* buildings = BuildingManager::InBattle())
    buildings->TryUpgradeFromPopup(_param.Building);
  // Closes whether or not the upgrade went through.
  Hide(false);
}

void UIBuildingUpgradePopup::OnSellClick() {
  // It may have fallen in the meantime.
  if (_param.Building && _param.Building->HasCoord()) _param.Building->Sell();
  Hide(false);
}

}  // namespace Tarnholm
