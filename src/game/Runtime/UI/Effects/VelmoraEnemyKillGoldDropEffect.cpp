#include "game/Runtime/UI/Effects/VelmoraEnemyKillGoldDropEffect.h"

#include "frameworks/ui/Utils/ScreenPlace.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/CommonIcons.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(VelmoraEnemyKillGoldDropEffect) {
  BASE(UIFlyEffect);
  FIELDS(_targetCurrencyAnchor, _worldCamera, _maxConcurrentDrops, _stage1ScatterRadius,
         _stage1ArcHeightRange, _stage1DurationRange, _stage1StartScaleRange, _stage2GroundHoldDuration,
         _stage3FlyDurationRange, _stage3FlyArcHeightRange, _showAmountLabel);
}

void VelmoraEnemyKillGoldDropEffect::PlayDrop(Vector3 enemyWorldPosition, int64_t amount) {
  if (amount <= 0 || !IsReady() || !_worldCamera) return;
  if (InFlightCount() >= std::max(1, _maxConcurrentDrops)) return;
  RectTransform* target = ResolveTarget();
  Vector2 from, to;
  if (!target ||
      !Orvo::UI::LocalPointAt(_effectContainer, WorldToScreen(_worldCamera, enemyWorldPosition), from) ||
      !Orvo::UI::LocalPointAt(_effectContainer, Orvo::UI::ScreenPointOf(target), to)) {
    return;
  }
  if (!_cachedGoldIcon) _cachedGoldIcon = CommonIcons::Gold();
  constexpr FloatRange endScale{0.75f, 0.75f};
  Launch(_cachedGoldIcon, _showAmountLabel ? VelmoraUtils::FormatNumber(static_cast<double>(amount)) : "",
         from, to, target,
         {_stage1ScatterRadius, _stage1ArcHeightRange, _stage1DurationRange, _stage1StartScaleRange,
          _stage2GroundHoldDuration, _stage3FlyDurationRange, _stage3FlyArcHeightRange, endScale});
}

RectTransform* VelmoraEnemyKillGoldDropEffect::ResolveTarget() {
  if (!_targetCurrencyAnchor && VelmoraUIGlobal::Instance()) {
    _targetCurrencyAnchor = VelmoraUIGlobal::Instance()->ObjCurrencyGold;
  }
  return _targetCurrencyAnchor;
}

}  // namespace Quillora::UI
