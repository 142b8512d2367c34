#pragma once

#include <vector>

#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/RectTransform.h"

// Parts of the interface that move by themselves.

namespace Tarnholm {

enum class PopupStaggerSort { None, TopToBottom, LeftToRight, CenterOut };

// Lets the parts of a popup pop in one after the other. A screen fills itself and then plays it.
class PopupStaggerScaleDynamic : public engine::Component {
  COMPONENT(PopupStaggerScaleDynamic)
public:
  void AddTarget(engine::RectTransform* target);  // from the next time on
  void Play();                                    // anew, if it still runs

private:
  void Sort();
  engine::Tween ItemAnimation(engine::SceneObject* target) const;

  std::vector<engine::Ref<engine::RectTransform>> _targets;
  PopupStaggerSort _sort = PopupStaggerSort::None;
  float _startScale = 0.6f;
  float _itemDuration = 0.1f;
  float _delay = 0;        // until the first begins
  float _stagger = 0.05f;  // from one beginning to the next
  engine::Ease _ease = engine::Ease::Linear;
  // Afterwards each swings once over and under its size, or is punched.
  bool _useSettle = true, _settleUsePunch = false;
  float _settlePunch = 0.16f;
  float _settleDuration = 0.26f;
  int _settleVibrato = 1;
  float _settleElasticity = 0;
  float _settleOver = 1.2f, _settleUnder = 0.9f;
  engine::SceneEvent _onCompleted;

  engine::Tween _seq;
};

// Lets a part of the interface hang in the air: it rises and sinks, and sways a little.
class AutoFloat : public engine::Component {
  COMPONENT(AutoFloat)
public:
  float amplitude = 10, speed = 1;
  bool useXAxis = false;  // to and fro
  bool enableRotation = true;
  float rotationAmplitude = 5;  // degrees
  float rotationSpeed = 1.2f;
  bool randomOffset = true;  // else all swing together

protected:
  void OnStart() override;
  void OnUpdate() override;

private:
  engine::Vector2 _startAnchoredPos;
  float _startRotation = 0, _offset = 0;
};

}  // namespace Tarnholm
