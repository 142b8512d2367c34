/*
 * Describes the effect flags and the record's fields to the engine by name.
 */
#include "TDFramework/Core/TDEffect.h"

namespace TD {

DESCRIBE_ENUM(UnitEffectFlags, None, UnitEffectId, AnimEffect, AnimTimeScale, VisualEffect)

DESCRIBE(TDEffect) {
  FIELDS(effects, UnitEffectId, Duration, Permanent, AnimEffectId, AnimTimeScale, VisualEffectId);
}

}  // namespace TD
