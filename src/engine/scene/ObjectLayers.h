#pragma once

#include <string_view>

namespace engine {

// The names of the object layers, in their order, as object_layers.json lists them.
struct ObjectLayers {
  static int Find(std::string_view name);  // -1 if there is none of that name
};

}  // namespace engine
