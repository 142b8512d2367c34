#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "engine/graphics/Sprite.h"
#include "engine/inner/JsonValue.h"
#include "engine/inner/SvgDrawing.h"

namespace engine {

// How a sprite is made from others: their parts laid over each other, then recoloured.
struct SpriteRecipe {
  struct Part {
    std::string From;
    Vector2 At;
    float Size = 1;
    float Fit = 0;         // instead of both: in the middle, its longer side that long
    std::size_t Skip = 0;  // of its own layers, from the back
  };
  std::string File;
  std::vector<Part> Parts;
  std::shared_ptr<const SwappedColors> Swap;  // shared by all sprites that use the palette
};

// None if it isn't an object from colour to colour, #RRGGBB each.
std::optional<SwappedColors> ReadColors(const JsonValue& json);

// What the assets say about sprites: drawings (sprites/**.svg), recipes that make sprites from others
// (recipes/*.json) and what else is to be known of them (sprites.json). Behind an @ a name has the skin of a
// rig whose colours the sprite takes on: "bat_wing@Bat.elite".
class SpriteSources {
public:
  SpriteSources();

  bool Has(std::string_view name) const;
  // The name without its last "@..." part, if it has one.
  static std::string_view PlainName(std::string_view name) { return name.substr(0, name.rfind('@')); }
  std::vector<std::string> WithPrefix(std::string_view prefix) const;
  std::vector<std::string> InFolder(std::string_view folder) const;
  // The finished drawing; none, with file and reason, if something in it is missing or broken.
  std::optional<SvgDrawing> Compose(std::string_view name, std::string& error) const;
  // Borders and pivot.
  void FillIn(Sprite& sprite) const;

  // What such a file would add; `place` names it in messages.
  void AddRecipes(std::string_view text, const std::string& place);
  void AddTraits(std::string_view text, const std::string& place);

private:
  struct Trait {
    std::string Pattern;
    std::optional<Vector2> Pivot;
    std::vector<float> Borders;
  };

  std::optional<SvgDrawing> ReadDrawing(std::string_view name, std::string& error) const;
  std::optional<SvgDrawing> Compose(std::string_view name, std::string& error, int depth,
                                    std::size_t skip = 0) const;

  TextMap<std::string> _drawings;  // name to file
  TextMap<SpriteRecipe> _recipes;
  std::vector<Trait> _traits;
};

}  // namespace engine
