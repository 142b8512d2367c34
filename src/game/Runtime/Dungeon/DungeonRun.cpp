/*
 * Decides whether a reward is an egg: the item table is asked first, and the id's own text decides
 * if there is no table or it gives another type.
 */
#include "game/Runtime/Dungeon/DungeonRun.h"

#include <algorithm>
#include <cctype>

#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora::Dungeon::Rewards {

bool RewardGrant::IsEgg() const {
  const auto& types = VelmoraConfigManager::ItemType;
  if (types && types->GetItemType(ItemId) == ItemType::Egg) return true;
  // Has to stay lower case, because only the id's letters are lowered: "Big_EGG_2" matches, "egg"
  // alone does not.
  constexpr std::string_view mark = "egg_";
  return std::search(ItemId.begin(), ItemId.end(), mark.begin(), mark.end(), [](char a, char b) {
           return std::tolower(static_cast<unsigned char>(a)) == b;
         }) != ItemId.end();
}

}  // namespace Quillora::Dungeon::Rewards
