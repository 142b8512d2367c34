/*
 * Copies an item with all it carries, except the converted flag.
 */
#include "frameworks/ui/UIItems/ItemInfo.h"

namespace Sorvani::UI {

ItemInfo ItemInfo::Copy() const {
  ItemInfo copy = *this;
  copy.IsConverted = false;
  return copy;
}

}  // namespace Sorvani::UI
