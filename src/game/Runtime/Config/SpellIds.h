#pragma once

#include <string>
#include <string_view>

#include "engine/base/Text.h"
#include "game/Runtime/Data/VelmoraEnums.h"

// Spell ids are element, "_", rarity and a variant letter: Fire_1a, Dark_10a.
namespace Quillora {

// Fire of Fire_1a; an id without an element is its own.
std::string_view ElementOfSpellId(std::string_view spellId);

// The element of that name, in any letter case; Spell() if there is none.
Spell ElementNamed(std::string_view name);

// Older saves name variants that are gone: Fire_3b and Fire_3c stand for Fire_3a. False for any other id.
bool TryBuildLegacyDefenseAliasId(std::string_view spellId, std::string& aliasSpellId);

// Records by spell id in any letter case. A variant "b" or "c" without a record of its own uses that of "a".
template <class Record>
class SpellIdMap {
public:
  void Clear() { _records.clear(); }
  void Set(std::string_view spellId, const Record* record) { _records[std::string(spellId)] = record; }

  const Record* Find(std::string_view spellId) const {
    auto found = _records.find(engine::Trim(spellId));
    if (found != _records.end()) return found->second;
    std::string alias;
    if (!TryBuildLegacyDefenseAliasId(spellId, alias)) return nullptr;
    found = _records.find(alias);
    return found == _records.end() ? nullptr : found->second;
  }

  // The id under which Find finds it; the trimmed id itself if it finds none.
  std::string Normalize(std::string_view spellId) const {
    std::string id(engine::Trim(spellId)), alias;
    bool isAlias =
        !_records.contains(id) && TryBuildLegacyDefenseAliasId(id, alias) && _records.contains(alias);
    return isAlias ? alias : id;
  }

private:
  engine::AnyCaseMap<const Record*> _records;
};

}  // namespace Quillora
