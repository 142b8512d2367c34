#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UITab/QDToggle.h"
#include "game/Runtime/Data/QLItemInfo.h"
#include "game/Runtime/UI/Pets/UIPetItem.h"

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

}  // namespace Quillora
