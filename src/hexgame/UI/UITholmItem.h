#pragma once

#include "engine/scene/SceneObject.h"
#include "frameworks/ui/UITab/QDToggle.h"
#include "hexgame/PlayerData/TholmItemInfo.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

class UIFeatureIcon;

// The tile of one reward. A tap tells more about it.
class UITholmItem : public engine::Component {
  COMPONENT(UITholmItem)
public:
  void Setup(const TholmItemInfo& info);
  void OnClick();

private:
  engine::Ref<Orvo::Utils::QDToggle> _stgNormal, _stgFeatureReward;  // its two looks
  engine::Ref<engine::Image> _imgNormalIcon;
  engine::Ref<UIFeatureIcon> _featureIcon;
  engine::Ref<engine::Label> _txtNormalQuatity, _tmpNormalName;

  TholmItemInfo _info;
};

}  // namespace Tarnholm
