#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/graphics/TextLayout.h"

namespace engine {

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
