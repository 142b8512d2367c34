/*
 * Shows a reward in one of two looks: a feature has just its icon, anything else an icon, a
 * quantity and a name. Setup keeps a copy of the reward, which a tap hands to the description
 * popup.
 */
#include "hexgame/UI/UITholmItem.h"

#include "engine/base/Math.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigNameAndDescription.h"
#include "hexgame/UI/Icons.h"
#include "hexgame/UI/PopupName.h"
#include "hexgame/UI/UIFeatureIcon.h"
#include "hexgame/UI/UITholmItemInfoPopup.h"

namespace Tarnholm {

DESCRIBE(UITholmItem) {
  FIELDS(_stgNormal, _stgFeatureReward, _imgNormalIcon, _featureIcon, _txtNormalQuatity, _tmpNormalName);
  METHODS(OnClick);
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
  // Rounded before the name is chosen, so that number and name agree: 1.4 shows as 1 and takes the
  // singular.
  const auto quantity = engine::ToInt64(engine::RoundEven(static_cast<float>(info.Quantity)));
  if (_txtNormalQuatity) _txtNormalQuatity->SetText(std::to_string(quantity));
  const ConfigNameAndDescriptionRecord* row = ConfigManager::NameDescription->GetById(info.Id);
  if (!_tmpNormalName || !row) return;
  const bool isPlural = row->Name.ends_with('s');
  // One of "Coins" becomes "Coin". Only a final s is cut off, so names in the table need a plural
  // that is formed that way.
  _tmpNormalName->SetText(quantity == 1 && isPlural ? row->Name.substr(0, row->Name.size() - 1) : row->Name);
}

void UITholmItem::OnClick() {
  ShowPopup(PopupName::ItemInfo, UITholmItemInfoPopup::Param{_info});
}

}  // namespace Tarnholm
