#pragma once

#include <string_view>

namespace engine {
class Image;
struct Sprite;
}  // namespace engine

namespace Tarnholm {

// A picture by its name; none if there is no such picture.
const engine::Sprite* FindIcon(std::string_view name);
// An image without a picture is switched off. Answers whether there is one.
bool ShowIcon(engine::Image* image, std::string_view name);

}  // namespace Tarnholm
