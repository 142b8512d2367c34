/*
 * Names the fields of the item type rules for their table.
 */
#include "game/Runtime/Config/ConfigItemType.h"

namespace Quillora {

DESCRIBE(ConfigItemTypeRecord) {
  FIELDS(ItemType, SubCategory, Category, Equal, RangeMin, RangeMax, Contain);
}

}  // namespace Quillora
