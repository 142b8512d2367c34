/*
 * Turns a size centred on its object into two world corners: 10 by 6 gives (-5, -3) and (5, 3)
 * before the object's transform.
 */
#include "frameworks/ui/Touch/ScreenBounding.h"

namespace Orvo::UI {

DESCRIBE(ScreenBounding) {
  FIELDS(roomSize);
}

void ScreenBounding::CalcMinMax() {
  Min = Owner()->ToWorld(roomSize * -0.5f);
  Max = Owner()->ToWorld(roomSize * 0.5f);
}

}  // namespace Orvo::UI
