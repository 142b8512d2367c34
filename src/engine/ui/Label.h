#pragma once

#include "engine/graphics/TextLayout.h"
#include "engine/ui/Graphic.h"

namespace engine {

// A text on a canvas. Its colour is that of its style.
class Label : public Graphic {
  COMPONENT(Label)
public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text);
  const TextStyle& Style() const { return _style; }
  void SetOutlineColor(Color color);
  // The size that the text needs.
  Vector2 PreferredSize(float maxWidth = 0) const override;
  // For texts that appear letter by letter: how many characters show, without tags; -1 shows all. Setting a
  // new text shows all again.
  int VisibleCharacters() const { return _visibleCharacters; }
  void SetVisibleCharacters(int count) { _visibleCharacters = count; }
  // Grows with each change of text or style.
  uint32_t Version() const { return _version; }
  const TextLayout& Layout();  // brought up to date with the text and the rectangle

  void Draw(DrawList& list, const Look& look) override;

protected:
  void OnWake() override;
  void OnColorChanged() override;
  Color TintForDrawing() const override { return {1, 1, 1, _look.Tint.a}; }  // glyphs have their colour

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
