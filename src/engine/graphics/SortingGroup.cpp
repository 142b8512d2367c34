#include "engine/graphics/SortingGroup.h"

namespace engine {

DESCRIBE(SortingGroup) {
  BASE(Sorted);
}

}  // namespace engine
