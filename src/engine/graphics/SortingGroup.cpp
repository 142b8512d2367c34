#include "engine/graphics/SortingGroup.h"

namespace engine {

DESCRIBE(SortingGroup) {
  BASE(Sorted);
  FIELDS(_sortAtRoot);
}

}  // namespace engine
