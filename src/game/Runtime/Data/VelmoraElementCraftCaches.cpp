/*
 * Keeps one best craft for each element, under a key that every lookup and merge normalizes the
 * same way.
 */
#include "game/Runtime/Data/VelmoraElementCraftCaches.h"

namespace Quillora {

std::string VelmoraElementCraftCaches::NormalizeElementKey(std::string_view element) {
  element = engine::Trim(element);
  std::optional<Spell> known = engine::ParseEnum<Spell>(element, true);
  // Text that names no known element stays as its own key, trimmed.
  return known ? engine::EnumName(*known) : std::string(element);
}

VelmoraElementCraftCache VelmoraElementCraftCaches::Get(std::string_view element) const {
  std::string key = NormalizeElementKey(element);
  auto found = _caches.find(key);
  // The default is only returned, not stored, so asking for an element doesn't add it to ToList.
  return found == _caches.end() ? VelmoraElementCraftCache{.Element = key} : found->second;
}

void VelmoraElementCraftCaches::Merge(std::string_view element, VelmoraRarity rarity, int level) {
  std::string key = NormalizeElementKey(element);
  if (key.empty()) return;
  VelmoraElementCraftCache& best = _caches.try_emplace(key, key, rarity, level).first->second;
  // Rarity decides before level: Rare 3 replaces Uncommon 90. A newly added entry equals itself
  // here and stays as it is.
  if (std::pair(rarity, level) > std::pair(best.Rarity, best.Level)) best = {key, rarity, level};
}

std::vector<VelmoraElementCraftCache> VelmoraElementCraftCaches::ToList() const {
  std::vector<VelmoraElementCraftCache> list;
  for (const auto& [key, cache] : _caches) list.push_back(cache);
  return list;
}

}  // namespace Quillora
