/*
 * Declares the rising letters' effect with its tunable ranges and its two lists, _pool for idle
 * letters and _active for rising ones. Waking fills the pool, enabling may start the emitter, and
 * disabling stops it and clears the letters.
 */
#pragma once

#include <vector>

#include "engine/graphics/Particles.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"

namespace Quillora::UI {

// Letters that rise from a sleeper, one after the other. They count real time.
class UISleepZzzEffect : public engine::Component {
  COMPONENT(UISleepZzzEffect)
public:
  void Play();
  // Those on their way rise to their end, unless they are cleared.
  void Stop(bool clearActive);
  void SetPlaying(bool isPlaying) {
    if (isPlaying) {
      Play();
    } else {
      Stop(true);
    }
  }
  int ActiveCount() const { return static_cast<int>(_active.size()); }

protected:
  void OnWake() override { Prewarm(); }
  void OnEnable() override;
  void OnDisable() override { Stop(true); }

private:
  engine::RectTransform* EffectContainer() const;
  void Prewarm();
  engine::Image* CreateLetter();
  engine::Image* TakeLetter();
  engine::Routine Emit();
  void SpawnLetter();
  void Release(engine::Image* letter);
  engine::Color ShiftHue(engine::Color color) const;

  engine::Ref<engine::RectTransform> _effectContainer;  // none: its own
  engine::Ref<engine::RectTransform> _spawnAnchor;      // none: the container
  // Without it neither Play nor CreateLetter does anything.
  const engine::Sprite* _zzzSprite = nullptr;
  bool _playOnEnable = false;
  float _spawnInterval = 0.28f;
  // Both are raised to at least 1 where they are used.
  int _prewarmCount = 8, _maxActiveCount = 20;
  engine::FloatRange _spawnOffsetRangeX{-8, 8}, _spawnOffsetRangeY{-4, 4};
  engine::FloatRange _lifetimeRange{0.9f, 1.3f}, _moveUpRange{45, 70}, _horizontalDriftRange{-18, 18};
  engine::FloatRange _startScaleRange{0.75f, 0.95f}, _endScaleRange{1.15f, 1.35f}, _rotationRange{-8, 8};
  engine::Ease _motionEase = engine::Ease::OutSine;
  engine::Color _startColor{155 / 255.0f, 231 / 255.0f, 1, 1};
  engine::Color _midColor{199 / 255.0f, 1, 178 / 255.0f, 1};
  engine::Color _endColor{0.78f, 1, 0.72f, 0};
  // Share of the lifetime at which _midColor is reached, clamped to 0 to 1.
  float _midColorAt = 0.45f;
  // Largest shift either way as a part of a full turn: 0.04 is 14.4 degrees. At 0 the colours stay
  // as set.
  float _randomHueShift = 0.04f;

  // Keeps the tween beside its letter so that Release can kill it when a letter is cleared midway.
  struct Riser {
    engine::Ref<engine::Image> Letter;
    engine::Tween Motion;
  };
  std::vector<engine::Ref<engine::Image>> _pool;
  std::vector<Riser> _active;
  // Set while Emit runs; Play checks it before it starts another.
  engine::RoutineHandle _emitter;
  int _runtimeItemSerial = 0;
};

}  // namespace Quillora::UI
