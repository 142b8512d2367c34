#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "frameworks/ui/UIHelpers.h"
#include "frameworks/ui/UIPopup/UIPopup.h"

namespace Quillora::UI {

// How far the player is with something that is still to be won.
class GoalRow : public engine::Component {
  COMPONENT(GoalRow)
public:
  engine::Ref<engine::Label> Text, Next;
  engine::Ref<engine::Slider> Bar;
};

// The last king has fallen, "Victory": what the player gets for it, and what is left to want. It is over once
// he has taken his treasure.
class VictoryPopup : public Orvo::UI::UIPopup {
  COMPONENT(VictoryPopup)
public:
  void OnBtnTakeClick();

protected:
  void OnShowing() override;

private:
  engine::Ref<engine::RectTransform> _treasure;
  engine::Ref<engine::Label> _txtTreasure, _txtLeft;
  engine::Ref<Sorvani::Utils::ListItemGenerator> _goals;
};

}  // namespace Quillora::UI
