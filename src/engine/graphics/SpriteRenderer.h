#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace engine {

enum class SpriteDrawMode { Simple, Sliced, Tiled };
DESCRIBED_ENUM(SpriteDrawMode)

// A shape in the world that sprites can be cut to, such as the filled part of a bar.
class SpriteMask : public Component {
  COMPONENT(SpriteMask)
public:
  void Begin(DrawList& list) const;
  static void End(DrawList& list);

private:
  const engine::Sprite* _sprite = nullptr;  // none: a rectangle of this size
  Vector2 _size{1, 1};
};

// Shows a sprite in the world.
class SpriteRenderer : public Renderer {
  COMPONENT(SpriteRenderer)
public:
  const engine::Sprite* GetSprite() const { return _sprite; }
  void SetSprite(const engine::Sprite* sprite) { _sprite = sprite; }
  bool FlipX() const { return _flipX; }
  void SetFlipX(bool flip) { _flipX = flip; }
  // Sliced and tiled pictures fill Size (world units).
  SpriteDrawMode DrawMode() const { return _drawMode; }
  void SetDrawMode(SpriteDrawMode mode) { _drawMode = mode; }
  Vector2 Size() const { return _size; }
  void SetSize(Vector2 size) { _size = size; }

  Rect WorldBounds() const override;
  void Draw(DrawList& list) override;

private:
  Rect LocalRect() const;
  Matrix Place() const;
  void DrawUnmasked(DrawList& list) const;

  const engine::Sprite* _sprite = nullptr;
  Vector2 _size{1, 1};
  SpriteDrawMode _drawMode = SpriteDrawMode::Simple;
  bool _flipX = false, _flipY = false;
  Ref<SpriteMask> _mask;  // only what lies inside it is seen; nothing while it is switched off
};

}  // namespace engine
