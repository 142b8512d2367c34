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
  void Follow(float dt);
  void Warn(float dt);

  engine::Ref<engine::SceneObject> _tranScale;  // the fill, scaled in x
  engine::Ref<engine::SceneObject> _lost;       // what the last hits took: follows the fill a little later
  engine::Ref<engine::SceneObject> _low;        // shown while little is left; the whole bar beats then
  float _lowPart = 0.35f;
  float _shownBelow = 1;   // a part of the maximum: the bar is hidden while more is left
  float _autoHideDur = 0;  // 0: stays
  float _timer = 0;
  float _ratio = 1;
  float _beat = 0;  // seconds since little is left
};

}  // namespace TD
