/*
 * Names the fields of a shop offer's table row.
 */
#include "hexgame/Config/ConfigBoxShopPool.h"

namespace Tarnholm {

DESCRIBE(ConfigBoxShopPoolRecord) {
  FIELDS(BoxId, Id, Star, Rate, MaxCount);
}

}  // namespace Tarnholm
