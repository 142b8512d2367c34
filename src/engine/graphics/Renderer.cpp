#include "engine/graphics/Renderer.h"

namespace engine {

DESCRIBE(Renderer) {
  BASE(Sorted);
  PARTS(_look);
}

}  // namespace engine
