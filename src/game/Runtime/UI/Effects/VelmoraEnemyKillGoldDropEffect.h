#pragma once

#include "engine/graphics/Camera.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

namespace Quillora::UI {

// A coin for each enemy that died and paid gold: from where it stood to the gold counter. Gems of a cleared
// wave fly the same way.
class VelmoraEnemyKillGoldDropEffect : public UIFlyEffect {
  COMPONENT(VelmoraEnemyKillGoldDropEffect)
public:
  VelmoraEnemyKillGoldDropEffect() { _poolPreloadCount = 20; }
  // A coin too many is left out.
  void PlayDrop(engine::Vector3 enemyWorldPosition, int64_t amount);
  void PlayGems(engine::Vector3 worldPosition, int64_t amount);
  void SetWorldCamera(engine::Camera* camera) { _worldCamera = camera; }

private:
  engine::RectTransform* ResolveTarget();
  void Drop(engine::Vector3 worldPosition, const std::string& amountText, const engine::Sprite* icon,
            engine::RectTransform* target);

  engine::Ref<engine::RectTransform> _targetCurrencyAnchor;  // none: the counter of the top bar
  engine::Ref<engine::Camera> _worldCamera;
  int _maxConcurrentDrops = 20;
  float _stage1ScatterRadius = 80;
  engine::FloatRange _stage1ArcHeightRange{40, 90}, _stage1DurationRange{0.16f, 0.24f},
      _stage1StartScaleRange{0.7f, 0.95f};
  float _stage2GroundHoldDuration = 0.08f;
  engine::FloatRange _stage3FlyDurationRange{0.28f, 0.4f}, _stage3FlyArcHeightRange{20, 60};
  bool _showAmountLabel = false;

  const engine::Sprite* _cachedGoldIcon = nullptr;
  const engine::Sprite* _cachedGemIcon = nullptr;
};

}  // namespace Quillora::UI
