/*
 * Animates parts of the interface in two ways. PopupStaggerScaleDynamic gathers targets, and Play
 * sorts them and joins their animations into one sequence. AutoFloat swings endlessly around the
 * pose it had at its start.
 */
#include "hexgame/UI/PopupStaggerScaleDynamic.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "engine/time/Time.h"

namespace Tarnholm {

using engine::Ease;

DESCRIBE(PopupStaggerScaleDynamic) {
  FIELDS(_targets, _sort, _startScale, _itemDuration, _delay, _stagger, _ease, _useSettle, _settleUsePunch,
         _settlePunch, _settleDuration, _settleVibrato, _settleElasticity, _settleOver, _settleUnder,
         _onCompleted);
}
DESCRIBE(AutoFloat) {
  FIELDS(amplitude, speed, useXAxis, enableRotation, rotationAmplitude, rotationSpeed, randomOffset);
}

void PopupStaggerScaleDynamic::AddTarget(engine::RectTransform* target) {
  bool isKnown = std::find(_targets.begin(), _targets.end(), target) != _targets.end();
  // No target is listed twice, as two animations would then compete for its scale.
  if (target && !isKnown) _targets.emplace_back(target);
}

void PopupStaggerScaleDynamic::Play() {
  // Stops the earlier run first, which would otherwise work against the new one.
  _seq.Kill();
  // Destroyed targets have to go before Sort dereferences them.
  std::erase_if(_targets, [](auto& target) { return !target; });
  Sort();
  engine::Sequence sequence;
  float at = _delay;
  for (engine::RectTransform* target : _targets) {
    // Set at once and not at its turn, so a waiting target is already small.
    target->Owner()->SetLocalScale(_startScale);
    sequence.Insert(at, ItemAnimation(target->Owner()));
    at += _stagger;
  }
  sequence.OnComplete(this, [this] { _onCompleted(); });
  _seq = sequence;
}

// Ascending by key: for TopToBottom, heights of 80 and 20 become -80 and -20, so the higher one
// comes first. Equal keys keep their order.
void PopupStaggerScaleDynamic::Sort() {
  auto key = [this](const engine::RectTransform& target) {
    engine::Vector2 place = target.AnchoredPosition();
    switch (_sort) {
      case PopupStaggerSort::TopToBottom:
        return -place.y;
      case PopupStaggerSort::LeftToRight:
        return place.x;
      case PopupStaggerSort::CenterOut:
        return place.x * place.x + place.y * place.y;
      default:
        return 0.0f;
    }
  };
  std::stable_sort(_targets.begin(), _targets.end(), [&](auto& a, auto& b) { return key(*a) < key(*b); });
}

engine::Tween PopupStaggerScaleDynamic::ItemAnimation(engine::SceneObject* target) const {
  engine::Sequence item;
  item.Append(ScaleTo(target, 1, _itemDuration).SetEase(_ease));
  if (!_useSettle) return item;
  if (_settleUsePunch) {
    engine::Vector3 punch{_settlePunch, _settlePunch, _settlePunch};
    // A punch replaces the three steps below.
    return item.Append(PunchScale(target, punch, _settleDuration, _settleVibrato, _settleElasticity));
  }
  // Half, 35 and 15 percent of the settling time: together the whole, ending at size 1.
  item.Append(ScaleTo(target, _settleOver, _settleDuration * 0.5f).SetEase(Ease::OutQuad));
  item.Append(ScaleTo(target, _settleUnder, _settleDuration * 0.35f).SetEase(Ease::InOutQuad));
  return item.Append(ScaleTo(target, 1, _settleDuration * 0.15f).SetEase(Ease::OutQuad));
}

void AutoFloat::OnStart() {
  _startAnchoredPos = GetRect()->AnchoredPosition();
  _startRotation = Owner()->LocalRotation();
  if (randomOffset) _offset = engine::Random::Range(0.0f, 1.0f);
}

void AutoFloat::OnUpdate() {
  // The offset is added to the time, so it shifts both swings.
  const auto time = static_cast<float>(engine::Time::Now()) + _offset;
  const float way = amplitude * std::sin(time * speed);
  // Starts from the stored position each time, so the part never wanders off.
  GetRect()->SetAnchoredPosition(_startAnchoredPos +
                                 (useXAxis ? engine::Vector2{way, 0} : engine::Vector2{0, way}));
  if (enableRotation) {
    Owner()->SetLocalRotation(_startRotation + rotationAmplitude * std::sin(time * rotationSpeed));
  }
}

}  // namespace Tarnholm
