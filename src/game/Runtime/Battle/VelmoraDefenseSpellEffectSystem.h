#pragma once

#include <memory>
#include <string>
#include <vector>

#include "TDFramework/Units/Unit.h"
#include "game/Runtime/Battle/SpellLoadout.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

// What a character's defence spells do. The best of each element works for a while, rests for a while, and so
// on as long as the character lives:
//
//   Earth   a shield, as a part of the hit points
//   Arcane  more attack
//   Light   heals with every tick of the regeneration
//   Dark    curses some enemies, who suffer more damage then
//
// What it gives the character ends with it.
class VelmoraDefenseSpellEffectSystem {
public:
  using Item = std::shared_ptr<VelmoraItem>;

  void Bind(TD::Unit* owner, TD::TextId enemyTeamId);  // a blank team means "Red"
  // Spells that he had before go on in their cycle.
  void Configure(const VelmoraItems& equippedSpells);
  void Update(float dt);
  void Reset();

  bool TryGetSpellRuntimeStatus(const VelmoraItem& spell, SpellStatus& status) const;

  // Those of the spells that count: the rarest defence spell of each element, of equal ones that of higher
  // level.
  static VelmoraItems PickBestByElement(const VelmoraItems& spells);

private:
  // The cycle of one element.
  struct DefenseRuntime {
    std::string Element;
    Item Spell;
    ConfigDefenseSpellEffectRecord Config;
    bool IsActive = false;
    float CooldownRemain = 0;
    float ActiveRemain = 0;
    // What this spell has given its owner at the moment.
    TD::TextId AppliedUnitEffectId;
    float AppliedHPRecoveryMaxHpPercent = 0;
  };

  static bool IsHigherPriority(const VelmoraItem& candidate, const VelmoraItem& current);
  void ChangeSpell(DefenseRuntime& runtime, const Item& spell, const ConfigDefenseSpellEffectRecord& config);

  void ActivateRuntime(DefenseRuntime& runtime);
  void DeactivateRuntime(DefenseRuntime& runtime);
  void ApplyOnActiveStart(DefenseRuntime& runtime);
  void RefreshActiveBonuses(DefenseRuntime& runtime);
  void RemoveActiveBonuses(DefenseRuntime& runtime);
  void RemoveAllActiveBonuses();

  void ApplyActiveUnitEffect(DefenseRuntime& runtime);
  void RemoveActiveUnitEffect(DefenseRuntime& runtime);
  static std::string ResolveUnitEffectId(const DefenseRuntime& runtime);

  void ApplyDarkDebuff(const DefenseRuntime& runtime) const;

  std::vector<DefenseRuntime> _runtimes;
  engine::Ref<TD::Unit> _owner;
  TD::TextId _enemyTeamId = "Red";
};

}  // namespace Quillora
