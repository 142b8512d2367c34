/*
 * Describes to the engine the five components that UIGlobal hands out.
 */
#include "frameworks/ui/UIGlobal/UIGlobal.h"

namespace Sorvani::UI {

DESCRIBE(UIGlobal) {
  FIELDS(_animComp, _jumpComp, _flyupComp, _scaleUpComp, _flyMultiComp);
}

}  // namespace Sorvani::UI
