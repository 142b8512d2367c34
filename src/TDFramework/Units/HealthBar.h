#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

class HealthBar : public engine::Component {
  COMPONENT(HealthBar)
public:
  bool IsVisible() const { return Owner()->IsActive(); }
  void SetVisible(bool visible) { Owner()->SetActive(visible); }

  // Shows the bar, for a while if it hides by itself. An empty bar is hidden at once.
  virtual void Set(double cur, double max);
  virtual void UpdateDt(float dt);

private:
  engine::Ref<engine::SceneObject> _tranScale;  // the fill, scaled in x
  float _autoHideDur = 0;                       // 0: stays
  float _timer = 0;
};

}  // namespace TD
