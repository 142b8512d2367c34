#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

// The best craft of each element so far.
class VelmoraElementCraftCaches {
public:
  // "fire " is Fire; empty for no element.
  static std::string NormalizeElementKey(std::string_view element);

  VelmoraElementCraftCache Get(std::string_view element) const;  // Common 1 if there was none
  // Keeps it if it is better than what is there.
  void Merge(std::string_view element, VelmoraRarity rarity, int level);

  std::vector<VelmoraElementCraftCache> ToList() const;  // sorted by element
  void Clear() { _caches.clear(); }

private:
  std::map<std::string, VelmoraElementCraftCache, engine::AnyCaseLess> _caches;
};

}  // namespace Quillora
