#pragma once

#include <vector>

#include "engine/ui/RectTransform.h"
#include "game/CPI/CpiModeController.h"

namespace Quillora::Cpi {

// Steps that show where a card is wanted: its children, which light up one after the other on a bent way.
class StepTrail : public engine::Component {
  COMPONENT(StepTrail)
public:
  // Both are places of the canvas, as Position() tells them.
  void Lead(engine::Vector3 from, engine::Vector3 to);
  void Hide() { Owner()->SetActive(false); }

protected:
  void OnUpdate() override;

private:
  float _bend = 0.25f;             // how far the way leaves the straight one, in parts of its length
  float _from = 0.3f, _to = 0.8f;  // the part of the way that has steps
  float _grow = 1.5f;              // how much larger the last one is
  float _secondsPerRound = 1;
  float _restAlpha = 0.35f;
};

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
