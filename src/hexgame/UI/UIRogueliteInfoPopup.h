#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Battle/BuffManager.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace Tarnholm {

class UIRogueliteRarity;

// A perk that the player has taken.
class UIRogueliteInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIRogueliteInfoPopup)
public:
  struct Param {
    PerkBuff Buff;
  };

protected:
  void OnShowing() override;

private:
  engine::Ref<UIRogueliteRarity> _uiRarity;
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txtDescription;
};

}  // namespace Tarnholm
