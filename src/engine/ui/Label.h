#pragma once

#include "engine/graphics/TextLayout.h"
#include "engine/ui/Graphic.h"

namespace engine {

// A text on a canvas. Its colour and that of its style are one.
class Label : public Graphic {
  COMPONENT(Label)
public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text);
  const TextStyle& Style() const { return _style; }
  void SetOutlineColor(Color color);
  // The space that the text would like.
  Vector2 PreferredSize(float maxWidth = 0) const override;
  // For typewriters: how many characters show, tags not counted; -1 all, as of every text that is set.
  int VisibleCharacters() const { return _visibleCharacters; }
  void SetVisibleCharacters(int count) { _visibleCharacters = count; }
  // Raised by each change of text or style.
  uint32_t Version() const { return _version; }
  const TextLayout& Layout();  // of the present text in the present rectangle

  void Draw(DrawList& list, const Look& look) override;

protected:
  void OnWake() override;
  void OnColorChanged() override;
  Color TintForDrawing() const override { return {1, 1, 1, _look.Tint.a}; }  // the glyphs have the rest

private:
  void Change();

  std::string _text;
  TextStyle _style;
  int _visibleCharacters = -1;
  uint32_t _version = 1;

  TextLayout _layout;
  uint32_t _layoutVersion = 0;
  Vector2 _layoutBox;
  struct Measured {
    uint32_t Version = 0;
    float MaxWidth = 0;
    Vector2 Size;
  };
  mutable Measured _measured;
};

}  // namespace engine
