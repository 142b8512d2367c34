#pragma once

#include "engine/scene/SceneEvent.h"
#include "engine/tween/Tween.h"

namespace Sorvani::Utils {

// Between which of the two, the interface and the world, a thing jumps.
enum class DoJumpType { UIToUI, RealToReal, UIToReal, RealToUI };
DESCRIBED_ENUM(DoJumpType)

// Lets its object jump from one thing to another.
class TransformDoJump : public engine::Component {
  COMPONENT(TransformDoJump)
public:
  DoJumpType Type = DoJumpType::UIToUI;
  engine::Ref<engine::SceneObject> FromTrans, ToTrans;
  engine::Vector3 Offset;  // of the target
  float Duration = 0, Delay = 0;
  engine::SceneEvent OnComplete;

  void Play();  // if both things are set
  void Play(engine::Vector3 fromPos, engine::Vector3 toPos);

protected:
  void OnEnable() override;
  void OnDisable() override { _tweener.Kill(); }

private:
  float _jumpPower = 1;
  int _jumpNumber = 1;
  engine::Ease _jumpEase = engine::Ease::Linear;
  bool _autoPlay = false, _inactiveAfterPlay = true;

  engine::Tween _tweener;
};

}  // namespace Sorvani::Utils
