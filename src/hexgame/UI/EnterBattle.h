#pragma once

namespace Tarnholm {

// What every button into a battle does. Without a stage it is the next one. False if the way there has begun
// already, or there is no such stage: that would be a battle without a way out.
bool EnterBattle(int stage = 0);

}  // namespace Tarnholm
