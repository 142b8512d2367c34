/*
 * Sends small images up from an anchor, one per interval, each drifting, scaling, tilting and
 * changing colour over its own lifetime. Play starts the Emit routine, which calls SpawnLetter
 * again and again. A spawn takes an image from _pool, or makes one, and lists it in _active with
 * its tween; when the tween completes, Release puts it back. A letter has to be in just one of the
 * two lists, or it could be handed out while it still rises.
 */
#include "game/Runtime/UI/Effects/UISleepZzzEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Fades.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/Random.h"
#include "game/Runtime/UI/Effects/UIFlyEffect.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UISleepZzzEffect) {
  FIELDS(_effectContainer, _spawnAnchor, _zzzSprite, _playOnEnable, _spawnInterval, _prewarmCount,
         _maxActiveCount, _spawnOffsetRangeX, _spawnOffsetRangeY, _lifetimeRange, _moveUpRange,
         _horizontalDriftRange, _startScaleRange, _endScaleRange, _rotationRange, _motionEase, _startColor,
         _midColor, _endColor, _midColorAt, _randomHueShift);
}

RectTransform* UISleepZzzEffect::EffectContainer() const {
  return _effectContainer ? _effectContainer.Get() : GetRect();
}

void UISleepZzzEffect::OnEnable() {
  if (_playOnEnable) Play();
}

void UISleepZzzEffect::Play() {
  // Play is ignored while _emitter is set, so two routines never spawn side by side.
  if (!IsActiveAndEnabled() || !EffectContainer() || !_zzzSprite || _emitter) return;
  Prewarm();
  _emitter = StartRoutine(Emit());
}

void UISleepZzzEffect::Stop(bool clearActive) {
  StopRoutine(_emitter);
  while (clearActive && !_active.empty()) Release(_active.back().Letter);
}

void UISleepZzzEffect::Prewarm() {
  // Letters in flight count too, so a repeated Play doesn't make the pool grow: with 8 wanted, 3
  // rising and 5 pooled, nothing is created.
  while (static_cast<int>(_pool.size() + _active.size()) < std::max(1, _prewarmCount)) {
    Image* letter = CreateLetter();
    if (!letter) return;
    // TakeLetter takes from the back, so inserting at the front hands new letters out in the order
    // of their numbers.
    _pool.insert(_pool.begin(), letter);
  }
}

Image* UISleepZzzEffect::CreateLetter() {
  RectTransform* container = EffectContainer();
  if (!container || !_zzzSprite) return nullptr;
  SceneObject* object =
      SceneObject::Create(Orvo::Format("Zzz_{0:00}", _runtimeItemSerial++), container->Owner());
  object->SetActive(false);
  object->GetOrAddComponent<RectTransform>();
  auto* letter = object->AddComponent<Image>();
  letter->SetRaycastTarget(false);
  letter->SetSprite(_zzzSprite);
  letter->GetRect()->SetSize(_zzzSprite->Size * 0.6f);
  return letter;
}

Image* UISleepZzzEffect::TakeLetter() {
  if (_pool.empty()) {
    // With the pool empty, the letters in _active are all there are, so this bounds how many get
    // created: 20 with the default counts.
    const int most = std::max({1, _maxActiveCount, _prewarmCount});
    return static_cast<int>(_active.size()) < most ? CreateLetter() : nullptr;
  }
  Image* letter = _pool.back();
  _pool.pop_back();
  return letter;
}

Routine UISleepZzzEffect::Emit() {
  while (true) {
    SpawnLetter();
    // The lower bound keeps an interval of zero or less from spawning without a pause.
    co_await RealSeconds(std::max(0.02f, _spawnInterval));
  }
}

void UISleepZzzEffect::SpawnLetter() {
  RectTransform* container = EffectContainer();
  if (!container || ActiveCount() >= std::max(1, _maxActiveCount)) return;
  Image* letter = TakeLetter();
  if (!letter) return;
  const Color start = ShiftHue(_startColor), middle = ShiftHue(_midColor), end = ShiftHue(_endColor);
  const float life = PickInRange(_lifetimeRange, 0.1f, 10);
  const float rise = PickInRange(_moveUpRange, 1, 300);
  const float drift = PickInRange(_horizontalDriftRange, -300, 300);
  const float startScale = PickInRange(_startScaleRange, 0.01f, 10);
  const float endScale = PickInRange(_endScaleRange, 0.01f, 10);
  const float tilt = PickInRange(_rotationRange, -80, 80);
  Vector2 place;
  if (_spawnAnchor) place = container->Owner()->ToLocal(_spawnAnchor->Owner()->Position()).XY();
  place += Vector2{PickInRange(_spawnOffsetRangeX, -300, 300), PickInRange(_spawnOffsetRangeY, -300, 300)};

  SceneObject* object = letter->Owner();
  letter->SetColor(start);
  object->SetActive(true);
  letter->GetRect()->SetAnchoredPosition(place);
  object->SetLocalScale({startScale, startScale, startScale});

  // A life of 1 s with _midColorAt at 0.45 gives 0.45 s to the middle colour and 0.55 s to the end
  // colour. At 0 the first part is skipped; at 1 the second still gets 0.01 s, so the end colour
  // is reached.
  const float untilMiddle = life * std::clamp(_midColorAt, 0.0f, 1.0f);
  Sequence colors;
  if (untilMiddle > 0) colors.Append(ColorTo(letter, middle, untilMiddle).SetEase(Ease::Linear));
  colors.Append(ColorTo(letter, end, std::max(0.01f, life - untilMiddle)).SetEase(Ease::Linear));
  Sequence motion;
  motion.SetUnscaled();
  motion.Append(AnchorMoveTo(letter->GetRect(), place + Vector2{drift, rise}, life).SetEase(_motionEase));
  motion.Join(ScaleTo(object, endScale, life).SetEase(_motionEase));
  motion.Join(TurnTo(object, tilt, life).SetEase(_motionEase));
  motion.Join(colors);
  motion.OnComplete(this, [this, letter] { Release(letter); });
  _active.push_back({letter, motion});
}

void UISleepZzzEffect::Release(Image* letter) {
  auto riser =
      std::find_if(_active.begin(), _active.end(), [&](const Riser& r) { return r.Letter == letter; });
  // A letter that isn't rising is left alone, so a second Release can't put it into the pool
  // twice.
  if (riser == _active.end()) return;
  riser->Motion.Kill();
  _active.erase(riser);
  // The entry is erased before this check because Stop loops until _active is empty; a null letter
  // left in the list would keep it looping forever.
  if (!letter) return;
  SceneObject* object = letter->Owner();
  object->SetLocalScale({1, 1, 1});
  object->SetLocalRotation(0);
  letter->SetColor({1, 1, 1, 1});
  object->SetActive(false);
  _pool.emplace_back(letter);
}

Color UISleepZzzEffect::ShiftHue(Color color) const {
  const float shift = std::abs(_randomHueShift);
  const float high = std::max({color.r, color.g, color.b}), low = std::min({color.r, color.g, color.b});
  const float range = high - low;
  // Grey has no hue, and its range of 0 would be divided by below.
  if (shift == 0 || range == 0) return color;
  // Hue in sixths of the wheel: red at 0, green at 2, blue at 4. For 199, 255, 178 green is
  // highest and the range is 77, so it is 2 + (178 - 199) / 77, about 1.73.
  float hue = high == color.r   ? (color.g - color.b) / range
              : high == color.g ? 2 + (color.b - color.r) / range
                                : 4 + (color.r - color.g) / range;
  hue = hue / 6 + Orvo::QDUtils::rand.Range(-shift, shift);
  // Wraps a hue below 0 or past a full turn back onto the wheel.
  hue = (hue - std::floor(hue)) * 6;
  // How much of a primary colour is in a hue, seen from its own place on the wheel.
  auto part = [&](float place) {
    // The shorter way round, so hue 5.5 is 0.5 away from red at 0. For hue 1.73 red gets a share
    // of 0.27, and 178 + 0.27 * 77 gives back the 199.
    const float away = std::abs(std::remainder(hue - place, 6.0f));
    return low + range * std::clamp(2 - away, 0.0f, 1.0f);
  };
  return {part(0), part(2), part(4), color.a};
}

}  // namespace Quillora::UI
