#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {
class TextRenderer;
}

namespace TD {

class Unit;

// The number that pops out of a unit when an impact takes hit points. It runs on tweens and gives itself
// back.
class DamageNumber : public engine::Component {
  COMPONENT(DamageNumber)
public:
  void Setup(Unit* target, double damage, bool isCrit, bool isCounter);
  // Quadratic, `t` kept between 0 and 1.
  static engine::Vector3 Bezier(engine::Vector3 a, engine::Vector3 b, engine::Vector3 c, float t);

protected:
  void OnDisable() override;

private:
  void FindText();
  void StopMoving();
  void Move(float seconds, float popScale, bool spins);

  engine::Ref<engine::TextRenderer> _txt;
  std::vector<engine::Color> _lstColors;  // normal, critical, counter
  float _dur = 0.5f, _critDur = 0.8f;
  float _normalSize = 8, _critSize = 12;
  float _popScale = 1.15f, _critPopScale = 1.3f;
  engine::Vector2 _moveX{-2, 2}, _moveY{1.5f, 3};
  engine::Vector2 _moveCritX{-2.5f, 2.5f}, _moveCritY{2, 3.5f};
  float _fadeStart = 0.4f;          // part of the duration
  bool _independentUpdate = false;  // runs on real time
  bool _critSpin = false;

  engine::Tween _tween;
  engine::Ref<engine::SceneObject> _txtTrans;
  engine::Vector3 _pathControl, _pathEnd;  // from where the number pops out
  float _pathProgress = 0;
};

}  // namespace TD
