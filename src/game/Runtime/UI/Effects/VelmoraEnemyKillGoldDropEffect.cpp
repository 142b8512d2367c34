/*
 * Turns a kill or a cleared wave into icons that fly from a place in the world to a counter on the
 * UI. PlayDrop and PlayGems choose the icon, text and target; Drop converts both ends to points in
 * the effect container and hands them to Launch with the stage settings.
 */
#include "game/Runtime/UI/Effects/VelmoraEnemyKillGoldDropEffect.h"

#include <algorithm>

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
  if (amount <= 0) return;
  if (!_cachedGoldIcon) _cachedGoldIcon = CommonIcons::Gold();
  Drop(enemyWorldPosition, _showAmountLabel ? VelmoraUtils::FormatNumber(static_cast<double>(amount)) : "",
       _cachedGoldIcon, ResolveTarget());
}

void VelmoraEnemyKillGoldDropEffect::PlayGems(Vector3 worldPosition, int64_t amount) {
  constexpr int64_t most = 5;
  if (!_cachedGemIcon) _cachedGemIcon = CommonIcons::GetAnyCase("Gem");
  VelmoraUIGlobal* frame = VelmoraUIGlobal::Instance();
  // An amount of 3 sends 3 gems and 12 sends 5; zero or less sends none.
  for (int64_t i = 0; frame && i < std::min(amount, most); ++i) {
    Drop(worldPosition, "", _cachedGemIcon, frame->ObjCurrencyGem);
  }
}

void VelmoraEnemyKillGoldDropEffect::Drop(Vector3 worldPosition, const std::string& amountText,
                                          const Sprite* icon, RectTransform* target) {
  // Gold and gems pass the same check, so both count towards the one limit, which is at least 1.
  if (!IsReady() || !_worldCamera || InFlightCount() >= std::max(1, _maxConcurrentDrops)) return;
  Vector2 from, to;
  // Both ends must be found in the container's space before anything is launched.
  if (!target ||
      !Orvo::UI::LocalPointAt(_effectContainer, WorldToScreen(_worldCamera, worldPosition), from) ||
      !Orvo::UI::LocalPointAt(_effectContainer, Orvo::UI::ScreenPointOf(target), to)) {
    return;
  }
  constexpr FloatRange endScale{0.75f, 0.75f};
  Launch(icon, amountText, from, to, target,
         {_stage1ScatterRadius, _stage1ArcHeightRange, _stage1DurationRange, _stage1StartScaleRange,
          _stage2GroundHoldDuration, _stage3FlyDurationRange, _stage3FlyArcHeightRange, endScale});
}

RectTransform* VelmoraEnemyKillGoldDropEffect::ResolveTarget() {
  // The counter found is kept, so later drops don't look it up again.
  if (!_targetCurrencyAnchor && VelmoraUIGlobal::Instance()) {
    _targetCurrencyAnchor = VelmoraUIGlobal::Instance()->ObjCurrencyGold;
  }
  return _targetCurrencyAnchor;
}

}  // namespace Quillora::UI
