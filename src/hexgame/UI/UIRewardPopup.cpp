/*
 * Shows what the player has been given: a popup with one tile for each reward, and a second popup
 * that describes a single reward. While the program starts, a handler is put into
 * RewardWindows::ShowItems, so code that hands out items can open the list through it. The list
 * keeps its own copy of the rewards and fills each tile from it by index. A tap on a tile passes
 * that tile's copy on to the description popup, which shows it in a tile of its own.
 */
#include "hexgame/UI/UIRewardPopup.h"

#include <algorithm>

#include "engine/base/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"
#include "hexgame/UI/UIFeatures.h"

namespace Tarnholm {

DESCRIBE(UITholmItemInfoPopup) {
  BASE(UIPopup);
  FIELDS(_item, _tmpDesc);
}
DESCRIBE(UITholmItem) {
  FIELDS(_stgNormal, _stgFeatureReward, _imgNormalIcon, _featureIcon, _txtNormalQuatity, _tmpNormalName);
  METHODS(OnClick);
}
DESCRIBE(UIRewardPopup) {
  BASE(RewardListPopup);
  FIELDS(_panel, _panelHeight, _rowHeight, _maxRows);
}

namespace {
// The value itself means nothing: its initialiser runs only to install the handler.
const bool showsItems = [] {
  RewardWindows::ShowItems = [](const std::vector<TholmItemInfo>& items) {
    ShowPopup(PopupName::Reward, UIRewardPopup::Param{.LstInfos = items});
  };
  return true;
}();
}  // namespace

void UITholmItemInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  const Param* param = ParameterAs<Param>();
  if (!param) return;
  if (_item) _item->Setup(param->ItemInfo);
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(param->ItemInfo.Id);
  if (_tmpDesc && row) _tmpDesc->SetText(row->Description);
}

void UITholmItem::Setup(const TholmItemInfo& info) {
  _info = info;
  if (info.Type == ItemType::FeatureReward) {
    if (_stgFeatureReward) _stgFeatureReward->Show();
    if (_featureIcon) _featureIcon->Setup(info.Id);
    return;
  }
  if (_stgNormal) _stgNormal->Show();
  ShowIcon(_imgNormalIcon, info.Id);
  // Halves go to the even neighbour: 2.5 shows as 2, 3.5 as 4.
  const auto quantity = engine::ToInt64(engine::RoundEven(static_cast<float>(info.Quantity)));
  if (_txtNormalQuatity) _txtNormalQuatity->SetText(std::to_string(quantity));
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(info.Id);
  if (!_tmpNormalName || !row) return;
  const bool isPlural = row->Name.ends_with('s');
  _tmpNormalName->SetText(quantity == 1 && isPlural ? row->Name.substr(0, row->Name.size() - 1) : row->Name);
}

void UITholmItem::OnClick() {
  ShowPopup(PopupName::ItemInfo, UITholmItemInfoPopup::Param{_info});
}

void UIRewardPopup::OnShowing() {
  PlaySound("reward");
  const Param* param = ParameterAs<Param>();
  // TotalInfoCount and SetupItem read this list, so it is filled before RowCount and the base
  // class are called. Without a Param it is emptied, so no earlier rewards stay in it.
  _infos = param ? param->LstInfos : std::vector<TholmItemInfo>();
  // The first row is part of _panelHeight, so only further ones add to it. By the default sizes,
  // five rows count as three, and the panel is 532 + 2 * 346 = 1224 high. _maxRows must be at
  // least 1, as std::clamp needs ordered bounds.
  const int more = std::clamp(RowCount(), 1, _maxRows) - 1;
  if (_panel)
    _panel->SetSizeDelta({_panel->SizeDelta().x, _panelHeight + _rowHeight * static_cast<float>(more)});
  RewardListPopup::OnShowing();
}

void UIRewardPopup::SetupItem(engine::SceneObject& tile, int index) const {
  // The index must be below TotalInfoCount, and the tile must carry a UITholmItem.
  tile.GetComponent<UITholmItem>()->Setup(_infos[static_cast<size_t>(index)]);
}

}  // namespace Tarnholm
