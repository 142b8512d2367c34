#include "TDFramework/Units/HealthBar.h"

namespace TD {

DESCRIBE(HealthBar) {
  FIELDS(_tranScale, _autoHideDur);
}

void HealthBar::Set(double cur, double max) {
  float ratio = max > 0 ? static_cast<float>(cur) / static_cast<float>(max) : 0;
  if (ratio <= 0) {
    SetVisible(false);
    _timer = 0;
    return;
  }
  SetVisible(true);
  _timer = _autoHideDur;
  if (!_tranScale) return;
  engine::Vector3 scale = _tranScale->LocalScale();
  _tranScale->SetLocalScale({ratio, scale.y, scale.z});
}

void HealthBar::UpdateDt(float dt) {
  if (_timer <= 0) return;
  _timer -= dt;
  if (_timer <= 0) SetVisible(false);
}

}  // namespace TD
