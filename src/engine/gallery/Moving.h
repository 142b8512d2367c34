#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

// Swings its place to and fro.
class Drift : public Component {
  COMPONENT(Drift)
protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  Vector2 _way, _home;
  float _seconds = 1;
};

// Grows to another size and shrinks again.
class Breathe : public Component {
  COMPONENT(Breathe)
protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  Vector2 _size, _home;
  float _seconds = 1;
};

}  // namespace engine
