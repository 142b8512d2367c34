#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/Particles.h"
#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/ObjectPool/QDObjectPool.h"
#include "game/Runtime/UI/Effects/UIFlyingIcon.h"

namespace Quillora::UI {

// Base of effects whose icons pop out of a point, rest for a moment where they land, and fly into a counter.
// They only show what has happened already: no counter changes by them. They count real time.
class UIFlyEffect : public engine::Component {
  COMPONENT(UIFlyEffect)
public:
  // Ends all flights where they are.
  void StopAndReset();
  int InFlightCount() const { return static_cast<int>(_flights.size()); }

protected:
  struct Motion {
    float ScatterRadius = 0;
    engine::FloatRange PopHeight, PopSeconds, StartScale;
    float RestSeconds = 0;
    engine::FloatRange FlySeconds, FlyHeight, EndScale;
  };

  // Whether it is active and has all it needs.
  bool IsReady();
  // Both points are places in the container. The counter jerks when the icon has arrived.
  void Launch(const engine::Sprite* sprite, const std::string& amountText, engine::Vector2 source,
              engine::Vector2 target, engine::RectTransform* counter, const Motion& motion);
  void OnDisable() override { StopAndReset(); }

  engine::Ref<engine::RectTransform> _effectContainer;
  engine::Ref<UIFlyingIcon> _iconTemplate;
  int _poolPreloadCount = 24;
  std::string _arrivalSound;

private:
  engine::Routine Fly(engine::Ref<UIFlyingIcon> icon, engine::Vector2 source, engine::Vector2 target,
                      engine::Ref<engine::RectTransform> counter, Motion motion);
  void Release(UIFlyingIcon* icon);

  std::vector<engine::Ref<UIFlyingIcon>> _flights;
  engine::Tween _counterJerk;
  std::unique_ptr<Orvo::QDObjectPool<UIFlyingIcon>> _pool;
};

// The curve from `from` to `to` that is drawn towards a point `height` above the middle.
engine::Vector2 ArcPoint(engine::Vector2 from, engine::Vector2 to, float height, float t);
// Its ends may stand in any order. Drawn apart from the numbers on which battles and replays count.
float PickInRange(engine::FloatRange range, float atLeast = -10000, float atMost = 10000);

}  // namespace Quillora::UI
