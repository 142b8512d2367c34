#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/Describe.h"

namespace engine {

// A picture, known by its exact name. It is drawn from its SVG source or recipe when it is first shown, as
// sharp as the screen needs, and kept in an atlas page while scenes show it. Lives as long as the process.
struct Sprite {
  static constexpr float DesignPixelsPerUnit = 135;  // of everything in the world unless it says otherwise

  std::string Name;
  Vector2 Size;               // in design pixels
  Vector2 Corner;             // upper left in the SVG's coordinates, y down; rigs place their parts by it
  Vector2 Pivot{0.5f, 0.5f};  // 0 to 1 from the lower left
  float PixelsPerUnit = DesignPixelsPerUnit;
  // Borders of a nine-slice, in design pixels.
  float Left = 0, Right = 0, Top = 0, Bottom = 0;
  int Id = 0;  // for the atlas

  Vector2 SizeInWorld() const { return Size / PixelsPerUnit; }
  Rect InWorld;  // its rectangle in world units, with the pivot at (0, 0)
  bool IsSliced() const { return Left + Right + Top + Bottom > 0; }

  // None if there is no picture of that name; that is logged once, and remembered.
  static const Sprite* FindAsset(std::string_view name);
  static bool Exists(std::string_view name);
  static std::vector<const Sprite*> WithPrefix(std::string_view prefix);  // by name
  // Those drawn in "sprites/<folder>/", by name.
  static std::vector<const Sprite*> InFolder(std::string_view folder);
  // From PNG or JPEG bytes; none if they can't be read or are larger than 4096 pixels a side.
  static const Sprite* FromImage(std::string_view bytes, std::string name);
};

}  // namespace engine
