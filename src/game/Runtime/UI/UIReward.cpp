/*
 * Fills the reward popup's tiles from a list of item infos. The popup copies the list from its
 * Param before the base class starts showing, so the count and the tiles that it may ask for
 * already match; without a Param the list is empty. A feature reward only gets its toggle, others
 * an icon, a quantity and a name.
 */
#include "game/Runtime/UI/UIReward.h"

#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora {

using namespace engine;

DESCRIBE(UIQLItem) {
  FIELDS(_stgNormal, _stgFeatureReward, _stgPet, _imgNormalIcon, _txtNormalQuatity, _tmpNormalName, _petItem);
}
DESCRIBE(UIRewardPopup) {
  BASE(RewardListPopup);
}

void UIQLItem::Setup(const QLItemInfo& itemInfo) {
  if (itemInfo.Type == ItemType::FeatureReward) {
    if (_stgFeatureReward) _stgFeatureReward->Show();
    return;
  }
  if (_stgNormal) _stgNormal->Show();
  UI::ShowSprite(_imgNormalIcon, UI::CommonIcons::Get(itemInfo.Id));
  if (_txtNormalQuatity) {
    // Halves go to the even neighbour, so 2.5 shows as 2 and 3.5 as 4.
    _txtNormalQuatity->SetText(
        Orvo::Format("{0}", ToInt64(RoundEven(static_cast<float>(itemInfo.Quantity)))));
  }
  const ConfigNameAndDescription* texts = VelmoraConfigManager::NameAndDescription.get();
  const ConfigNameAndDescriptionRecord* text = texts ? texts->Get(itemInfo.Id) : nullptr;
  if (_tmpNormalName) _tmpNormalName->SetText(text ? text->Name : "");
}

void UIRewardPopup::OnShowing() {
  auto* param = ParameterAs<Param>();
  _infos = param ? param->LstInfos : std::vector<QLItemInfo>();
  RewardListPopup::OnShowing();
}

void UIRewardPopup::SetupItem(SceneObject& tile, int index) const {
  tile.GetComponent<UIQLItem>()->Setup(_infos[static_cast<size_t>(index)]);
}

}  // namespace Quillora
