#pragma once

#include <vector>

#include "engine/ui/RectTransform.h"
#include "game/CPI/CpiModeController.h"

namespace Quillora::Cpi {

// Footsteps that lead from a card to where the player should drop it. They are this object's children, lie
// along a curve and light up in turn.
class StepTrail : public engine::Component {
  COMPONENT(StepTrail)
public:
  // Both are world positions on the canvas.
  void Lead(engine::Vector3 from, engine::Vector3 to);
  void Hide() { Owner()->SetActive(false); }

protected:
  void OnUpdate() override;

private:
  float _bend = 0.25f;             // how far the path bends aside, as a part of its length
  float _from = 0.3f, _to = 0.8f;  // the part of the way that has steps
  float _grow = 1.5f;              // how much larger the last one is
  float _secondsPerRound = 1;
  float _restAlpha = 0.35f;
};

// Shows the film's viewers what to do: a call to play, and a hand that follows each touch and then rests
// where the next one is needed.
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
  engine::Vector2 _besideButton, _besideCards;       // where the hand rests, relative to them
};

}  // namespace Quillora::Cpi
