#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/TextLayout.h"

// Pictures and texts in the world.

namespace engine {

enum class SpriteDrawMode { Simple, Sliced, Tiled };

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

// A text in the world.
class TextRenderer : public Renderer {
  COMPONENT(TextRenderer)
public:
  const std::string& Text() const { return _text; }
  void SetText(std::string text) { _text = std::move(text); }
  TextStyle Style;

  Rect WorldBounds() const override;
  void Draw(DrawList& list) override;

private:
  const TextLayout& Layout() const;

  std::string _text;
  Vector2 _box;  // in which it is aligned; without a width nothing wraps
  mutable TextLayout _layout;
};

}  // namespace engine
