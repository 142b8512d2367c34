#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIItems/RewardListPopup.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/UI/Pets/PetCards.h"

// What the player got.

namespace Quillora {

// The tile of one reward. Its looks are toggles of one group: the one for the reward's type is shown.
class UIQLItem : public engine::Component {
  COMPONENT(UIQLItem)
public:
  void Setup(const QLItemInfo& itemInfo);

private:
  engine::Ref<Orvo::Utils::QDToggle> _stgNormal, _stgFeatureReward, _stgPet;
  engine::Ref<engine::Image> _imgNormalIcon;
  engine::Ref<engine::Label> _txtNormalQuatity, _tmpNormalName;
  engine::Ref<UI::UIPetItem> _petItem;  // of the pet's look, which no reward uses yet
};

// What the player got. Shown with a Param.
class UIRewardPopup : public Orvo::UI::RewardListPopup {
  COMPONENT(UIRewardPopup)
public:
  struct Param {
    std::string Title, Des;
    std::vector<QLItemInfo> LstInfos;
  };
  int TotalInfoCount() const override { return static_cast<int>(_infos.size()); }
  void SetupItem(engine::SceneObject& tile, int index) const override;

protected:
  void OnShowing() override;

private:
  std::vector<QLItemInfo> _infos;
};

}  // namespace Quillora
