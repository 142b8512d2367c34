#pragma once

#include "engine/scene/SceneObject.h"
#include "hexgame/Battle/BuffManager.h"

namespace engine {
class Image;
}
namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace Tarnholm {

class UIRogueliteRarity;

// A place for a taken perk. A tap tells more about it.
class UIRogueliteInvenItem : public engine::Component {
  COMPONENT(UIRogueliteInvenItem)
public:
  void Setup(const PerkBuff* perkBuff);  // none: an empty place
  void OnBtnClick();

private:
  engine::Ref<engine::SceneObject> _objContent;
  engine::Ref<UIRogueliteRarity> _uiRarity;
  engine::Ref<engine::Image> _imgIcon;

  PerkBuff _perkBuff;
};

// The perks that the player has taken in this battle.
class UIRogueliteInventory : public engine::Component {
  COMPONENT(UIRogueliteInventory)
public:
  void Setup();

private:
  engine::Ref<Sorvani::Utils::ListItemGenerator> _lstItemGenerator;
  int _itemCount = 24;
};

}  // namespace Tarnholm
