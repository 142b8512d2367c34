#pragma once

#include <vector>

#include "engine/ui/RectTransform.h"
#include "game/CPI/CpiModeController.h"

namespace Quillora::Cpi {

// Shows whoever watches the film what to do: a call, and a hand that goes along with each touch and rests
// where the next one belongs.
class CpiGuide : public engine::Component {
  COMPONENT(CpiGuide)
protected:
  void OnStart() override;
  void OnLateUpdate() override;

private:
  void ShowCall(CpiRunState state);

  engine::Ref<CpiModeController> _controller;
  std::vector<engine::Ref<engine::SceneObject>> _calls;  // one for each state of the run; may be none
  engine::Ref<engine::RectTransform> _hand;
  engine::Ref<engine::SceneObject> _button, _cards;  // these are active while there is something to drag
  engine::Vector2 _besideButton, _besideCards;       // where the hand rests, from their places
};

}  // namespace Quillora::Cpi
