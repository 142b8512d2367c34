#pragma once

#include "engine/ui/RectTransform.h"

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

}  // namespace Quillora::Cpi
