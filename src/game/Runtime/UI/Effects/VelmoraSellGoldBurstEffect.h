#pragma once

#include <memory>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/graphics/Particles.h"
#include "frameworks/core/Utils/ObjectPool.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

namespace Quillora::UI {

// Where a coin's throw has brought it: an arc from `from` to `to` and then ever smaller bounces on `to`, all
// within `progress` 0 to 1. Each bounce is `bounceFactor` times as high as the one before.
float ThrowHeightAt(float from, float to, float progress, float height, float bounceFactor, int bounceCount);

// The coins for a sold spell. They are thrown out of a point, bounce, rest, rise a little and are gone; each
// shows its share of the gold, which has been paid already. A new burst cuts off the one before.
class VelmoraSellGoldBurstEffect : public engine::Component {
  COMPONENT(VelmoraSellGoldBurstEffect)
public:
  // Without gold, `onCompleted` is called at once. After a burst that was cut off it is never called.
  void PlayAsync(int soldGold, engine::Callback<void()> onCompleted = {});
  // For a routine to wait on.
  engine::Routine PlayBlocking(int soldGold);
  void StopAndReset();
  bool IsPlaying() const { return _isPlaying; }

protected:
  void OnDisable() override { StopAndReset(); }

private:
  struct Coin {
    engine::Ref<UIFlyingIcon> View;  // none once it is gone
    engine::Vector2 Start, Target, RiseTarget;
    float SpawnDelay, StartScale;
  };
  bool ThrowCoins(int soldGold);
  engine::Vector2 SourcePoint() const;
  engine::Routine Burst(int soldGold);
  engine::Routine BurstThen(int soldGold, engine::Callback<void()> onCompleted);
  void Move(Coin& coin, float time);
  void Release(Coin& coin);
  void ReleaseAll();

  engine::Ref<engine::RectTransform> _effectContainer, _sourceAnchor;
  engine::Ref<UIFlyingIcon> _coinTemplate;
  int _itemCount = 10;
  float _randomDelayAppear = 0.2f;
  engine::Vector2 _landingPointOffset, _landingSpread{260, 180};
  float _throwDuration = 0.45f, _throwHeight = 70, _bounceFactor = 0.1f;
  int _bounceCount = 2;
  engine::FloatRange _throwStartScaleRange{0.45f, 0.7f};
  float _postBounceDelay = 0.1f, _step3Duration = 0.2f;
  engine::FloatRange _step3RiseYRange{35, 60};

  std::unique_ptr<Orvo::QDObjectPool<UIFlyingIcon>> _pool;
  std::vector<Coin> _coins;
  engine::RoutineHandle _playing;
  bool _isPlaying = false;
};

}  // namespace Quillora::UI
