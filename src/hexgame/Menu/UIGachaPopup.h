#pragma once

#include "engine/ui/Label.h"
#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/UI/UITholmItem.h"

namespace Tarnholm {

// The chest by the road, "Gacha": the next reward that waits for a stage's first win.
class UIGachaPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIGachaPopup)
protected:
  void OnShowing() override;

private:
  engine::Ref<UITholmItem> _item;
  engine::Ref<engine::SceneObject> _objEmpty;  // in its place when all are won
  engine::Ref<engine::Label> _tmpDesc;
};

}  // namespace Tarnholm
