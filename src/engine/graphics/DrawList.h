#pragma once

#include <memory>

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace engine {

enum class FillMethod { Horizontal, Vertical, Radial360 };

// What a frame is made of: everything visible draws itself into one, back to front, and all of it reaches the
// screen in a handful of draw calls. Sprites are fetched as they are needed; drawing allocates nothing.
//
// A rectangle or corner is given in the caller's own space, and `place` maps that space to the list's: the
// world for renderers, the canvas' world for graphics. So `place` mostly is the object's LocalToWorld().
//
//   list.Picture(sprite, rect, Owner()->LocalToWorld(), look);
class DrawList {
public:
  explicit DrawList(class Atlas& atlas);
  ~DrawList();

  // The sprite fills the rectangle. Without a sprite, here and below: a plain shape of the look's colour.
  void Picture(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look);
  // `pixel` is the length of a design pixel in the caller's space: 1 on a canvas, 1 / 135 in the world.
  // Borders keep their size, and shrink together where the rectangle is smaller than they are.
  void Sliced(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look, float pixel = 1);
  // Repeated from the lower left, cut off at the other edges.
  void Tiled(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look, float pixel = 1);
  // Shows only a part of the sprite, `amount` from 0 to 1: from the left, from the bottom, or clockwise from
  // the top. `reversed` begins at the right or the top, or goes counter-clockwise.
  void Filled(const Sprite* sprite, const Rect& rect, const Matrix& place, const Look& look,
              FillMethod method, float amount, bool reversed = false);

  // Free shapes, for trails, ribbons and bent pictures.
  struct Corner {
    Vector2 Position;
    Vector2 InSprite;  // 0 to 1 from its lower left
    Color Tint;        // on top of the look's
  };
  void Quad(const Sprite* sprite, const Corner (&corners)[4], const Matrix& place, const Look& look);
  void Triangle(const Sprite* sprite, const Corner (&corners)[3], const Matrix& place, const Look& look);

  // Until the matching PopMask only what lies inside the shape is drawn (outside of it if inverted). Masks
  // add up. Without a sprite the shape is the rectangle.
  void PushMask(const Sprite* shape, const Rect& rect, const Matrix& place, bool inverted = false);
  void PopMask();

  // What is drawn until EndFade fades as one picture, so that parts don't shine through each other. Returns
  // false inside another fade: then don't call EndFade, and fade each part by itself.
  bool BeginFade();
  void EndFade(float alpha);

  // False if nothing of the rectangle can be seen: it is off the picture, or cut away by a mask.
  bool CanSee(const Rect& rect, const Matrix& place) const;
  // Pixels on the screen for one unit of the list's space.
  float PixelsPerUnit() const;

  // For the engine's own drawing.
  struct Parts;
  Parts& GetParts() { return *_parts; }

private:
  std::unique_ptr<Parts> _parts;
};

}  // namespace engine
