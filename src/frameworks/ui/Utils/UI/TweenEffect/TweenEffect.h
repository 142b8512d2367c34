#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace Sorvani::Utils {

// Base of effects that move one element, by themselves while it is active or when they are told to.
class TweenEffect : public engine::Component {
  COMPONENT(TweenEffect)
public:
  void Play();  // from the beginning, whatever ran before
  void ForceStop();

protected:
  virtual engine::Tween Begin() = 0;
  virtual void Rest() {}  // how it looks when the effect is off
  virtual bool PlaysByItself() const { return true; }

  void OnEnable() override;
  void OnDisable() override { ForceStop(); }

private:
  engine::Tween _tween;
};

}  // namespace Sorvani::Utils
