#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine
namespace TD {
class ArcFly;
}

namespace Tarnholm {

// A picture that flies in an arc from one point of the board to another, and then goes back to its pool.
class ArcFlySprite : public engine::Component {
  COMPONENT(ArcFlySprite)
public:
  struct Flight {
    engine::Vector2 Start, Target;
    float Speed = 20;  // x 0.05 flights a second
    float ArcHeight = 1;
    std::string SortingLayer;  // empty: its own
    int SortingOrder = 0;
  };

  engine::Event<ArcFlySprite*> OnCompleted;  // once; then nobody listens any more

  ArcFlySprite();
  ~ArcFlySprite() override;
  void Setup(const engine::Sprite* sprite, const Flight& flight);  // none: it keeps its own

protected:
  void OnUpdate() override;

private:
  void Land();

  engine::Ref<engine::SpriteRenderer> _renderer;
  std::unique_ptr<TD::ArcFly> _fly;
  bool _hasLanded = false;
};

}  // namespace Tarnholm
