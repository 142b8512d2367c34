/*
 * Describes the fields of a rule that sorts items into types.
 */
#include "hexgame/Config/ConfigItemType.h"

namespace Tarnholm {

DESCRIBE(ConfigItemTypeRecord) {
  FIELDS(ItemType, SubCategory, Category, Equal, RangeMin, RangeMax, Contain);
}

}  // namespace Tarnholm
