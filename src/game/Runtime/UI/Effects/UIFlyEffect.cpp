#include "game/Runtime/UI/Effects/UIFlyEffect.h"

#include <algorithm>

#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "frameworks/core/Utils/QDUtils/Random.h"
#include "frameworks/ui/UIAnimation/UIAction.h"

namespace Quillora::UI {

using namespace engine;

DESCRIBE(UIFlyEffect) {
  FIELDS(_effectContainer, _iconTemplate, _poolPreloadCount, _arrivalSound);
}

Vector2 ArcPoint(Vector2 from, Vector2 to, float height, float t) {
  Vector2 control = (from + to) * 0.5f + Vector2{0, height};
  return from * ((1 - t) * (1 - t)) + control * (2 * t * (1 - t)) + to * (t * t);
}

float PickInRange(FloatRange range, float atLeast, float atMost) {
  auto [low, high] = std::minmax(range.Min, range.Max);
  return Orvo::QDUtils::rand.Range(std::clamp(low, atLeast, atMost), std::clamp(high, atLeast, atMost));
}

bool UIFlyEffect::IsReady() {
  if (!IsActiveAndEnabled() || !_effectContainer || !_iconTemplate) return false;
  if (!_pool) {
    _pool = std::make_unique<Orvo::QDObjectPool<UIFlyingIcon>>(_iconTemplate, _effectContainer->Owner());
    _pool->Preload(std::max(1, _poolPreloadCount));
  }
  return true;
}

void UIFlyEffect::Launch(const Sprite* sprite, const std::string& amountText, Vector2 source, Vector2 target,
                         RectTransform* counter, const Motion& motion) {
  UIFlyingIcon* icon = _pool->Get();
  if (!icon) return;
  icon->Join(_effectContainer);
  icon->Bind(sprite, amountText);
  _flights.emplace_back(icon);
  StartRoutine(Fly(icon, source, target, counter, motion));
}

Routine UIFlyEffect::Fly(Ref<UIFlyingIcon> icon, Vector2 source, Vector2 target, Ref<RectTransform> counter,
                         Motion motion) {
  Vector2 landing = source + Orvo::QDUtils::rand.InsideUnitCircle() * std::max(0.0f, motion.ScatterRadius);
  float height = PickInRange(motion.PopHeight);
  float duration = PickInRange(motion.PopSeconds, 0.01f, 10);
  float startScale = PickInRange(motion.StartScale, 0, 10);
  for (float elapsed = 0; icon && elapsed < duration; elapsed += Time::RealDelta()) {
    float left = 1 - elapsed / duration;
    float t = 1 - left * left;
    icon->SetPosition(ArcPoint(source, landing, height, t));
    icon->SetScale(Lerp(startScale, 1, t));
    co_await NextFrame();
  }
  if (icon) {
    icon->SetPosition(landing);
    icon->SetScale(1);
  }
  if (motion.RestSeconds > 0) co_await RealSeconds(motion.RestSeconds);

  duration = PickInRange(motion.FlySeconds, 0.01f, 10);
  height = PickInRange(motion.FlyHeight);
  float endScale = PickInRange(motion.EndScale, 0, 10);
  for (float elapsed = 0; icon && elapsed < duration; elapsed += Time::RealDelta()) {
    float u = elapsed / duration;
    float t = u * u * (3 - 2 * u);
    icon->SetPosition(ArcPoint(landing, target, height, t));
    icon->SetScale(Lerp(1, endScale, t));
    co_await NextFrame();
  }
  if (!icon) co_return;
  icon->SetPosition(target);
  icon->SetScale(endScale);
  Release(icon);
  Orvo::UI::PlaySFX(_arrivalSound);
  if (!counter) co_return;
  _counterJerk.Kill();
  _counterJerk = PunchScale(counter->Owner(), {0.3f, 0.3f, 0}, 0.25f, 5, 0.5f).SetUnscaled();
}

void UIFlyEffect::Release(UIFlyingIcon* icon) {
  if (std::erase(_flights, icon) == 0 || !icon) return;
  icon->SetScale(1);
  _pool->Remove(icon);
}

void UIFlyEffect::StopAndReset() {
  StopAllRoutines();
  while (!_flights.empty()) Release(_flights.back());
}

}  // namespace Quillora::UI
