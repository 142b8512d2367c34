#pragma once

#include <string>

namespace Quillora::Dungeon::Rewards {

struct RewardGrant {
  std::string ItemId;  // "gold", "essence" or an egg
  int Amount = 0;

  bool IsEgg() const;
};

}  // namespace Quillora::Dungeon::Rewards
