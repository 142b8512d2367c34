/*
 * Adds the group's one field to those that Sorted describes.
 */
#include "engine/graphics/SortingGroup.h"

namespace engine {

DESCRIBE(SortingGroup) {
  BASE(Sorted);
  FIELDS(_standsByItself);
}

}  // namespace engine
