/*
 * Describes UIFloatingText as a FloatingText, with no fields of its own.
 */
#include "game/Runtime/UI/UIFloatingText.h"

namespace Quillora {

DESCRIBE(UIFloatingText) {
  BASE(FloatingText);
}

}  // namespace Quillora
