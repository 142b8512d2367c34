/*
 * Declares the popup that describes one item; whoever opens it passes the item in Param, and the
 * popup shows it in a tile above its description.
 */
#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/PlayerData/TholmItemInfo.h"

namespace engine {
class Label;
}

namespace Tarnholm {

class UITholmItem;

// What an item is good for.
class UITholmItemInfoPopup : public Orvo::UI::UIPopup {
  COMPONENT(UITholmItemInfoPopup)
public:
  struct Param {
    TholmItemInfo ItemInfo;
  };

protected:
  void OnShowing() override;

private:
  engine::Ref<UITholmItem> _item;
  engine::Ref<engine::Label> _tmpDesc;
};

}  // namespace Tarnholm
