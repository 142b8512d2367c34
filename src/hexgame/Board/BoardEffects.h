#pragma once

#include <memory>
#include <string>

#include "engine/base/Callback.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/ui/FloatingText.h"

// Small things that are seen over the board.

namespace TD {
class ArcFly;
}

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine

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

// A short text that rises over a point of the board: "+9". Without a battle nothing happens.
void ShowFloatingText(engine::Vector3 worldPosition, std::string text, Orvo::UI::FloatingTextLook look);

// A small bar in the world, such as a building's progress.
class SpriteFillBar : public engine::Component {
  COMPONENT(SpriteFillBar)
public:
  void SetValue(float normalized);
  void SetVisible(bool visible);

private:
  engine::Ref<engine::SceneObject> _fill;  // shows the value by its width
  engine::Ref<engine::Renderer> _background;
  bool _hideWhenNotVisible = true;
};

}  // namespace Tarnholm
