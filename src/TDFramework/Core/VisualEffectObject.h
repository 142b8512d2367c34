#pragma once

#include <string>

#include "TDFramework/Core/TDObject.h"

namespace engine {
class RigRenderer;
}

namespace TD {

// A picture in the world that goes by itself. Place it, then play it.
class VisualEffectObject : public TDObject {
  COMPONENT(VisualEffectObject)
public:
  void UpdateDt(float dt) override;
  TextId GetPoolId() const override { return _id; }
  float Duration() const { return _duration; }
  virtual void Play();

private:
  TextId _id;
  float _duration = 0;
  float _timer = 0;
};

class VisualEffectSkeletonObject : public VisualEffectObject {
  COMPONENT(VisualEffectSkeletonObject)
public:
  void Play() override;

private:
  engine::Ref<engine::RigRenderer> _skeletonAnimation;
  std::string _animationName;
};

// The same among the UI effects.
class UIEffectObject : public TDObject {
  COMPONENT(UIEffectObject)
public:
  void UpdateDt(float dt) override;
  TextId GetPoolId() const override { return _id; }
  virtual void Play();

private:
  TextId _id;
  float _duration = 0;
  float _timer = 0;
};

}  // namespace TD
