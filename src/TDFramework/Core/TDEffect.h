/*
 * A record of what to show on a unit, whose flags say which of its values count. Filling in a
 * value isn't enough: the Has queries look at the flags alone.
 */
#pragma once

#include "TDFramework/Core/TextId.h"

namespace TD {

// Each value is a bit of its own, so they combine: UnitEffectId | AnimTimeScale is 1 | 4 = 5.
// Another flag would need the next free bit, 16.
enum class UnitEffectFlags {
  None = 0,
  UnitEffectId = 1,
  AnimEffect = 2,
  AnimTimeScale = 4,
  VisualEffect = 8
};
DESCRIBED_ENUM(UnitEffectFlags)
constexpr UnitEffectFlags operator|(UnitEffectFlags a, UnitEffectFlags b) {
  return static_cast<UnitEffectFlags>(static_cast<int>(a) | static_cast<int>(b));
}

// What to show on a unit when something happens to it. Without flags: nothing.
struct TDEffect {
  UnitEffectFlags effects = UnitEffectFlags::None;
  TextId UnitEffectId;
  float Duration = 0;
  bool Permanent = false;
  TextId AnimEffectId;
  float AnimTimeScale = 1;
  TextId VisualEffectId;
  DESCRIBED(TDEffect)

  bool HasUnitEffect() const { return Has(UnitEffectFlags::UnitEffectId); }
  bool HasAnimEffect() const { return Has(UnitEffectFlags::AnimEffect); }
  bool HasAnimTimeScale() const { return Has(UnitEffectFlags::AnimTimeScale); }
  bool HasVisualEffect() const { return Has(UnitEffectFlags::VisualEffect); }

private:
  bool Has(UnitEffectFlags flag) const { return (static_cast<int>(effects) & static_cast<int>(flag)) != 0; }
};

}  // namespace TD
