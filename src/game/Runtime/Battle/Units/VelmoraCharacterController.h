#pragma once

#include <memory>
#include <string_view>

#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Event.h"
#include "game/Runtime/Battle/Loadout/VelmoraDefenseSpellEffectSystem.h"
#include "game/Runtime/Battle/Units/LaneController.h"
#include "game/Runtime/Battle/Units/RoomCheckpoint.h"

namespace Quillora {

// The wizard: walks the lane, waits in each room until its enemies are gone, and fights with the player's
// spells.
//
// Of the attack spells the best of each element becomes a weapon, if it is Fire, Lightning, Ice or Wind;
// without any he has the default weapon. Every spell adds its hit points, attack and extra stats. Defence
// spells work by themselves.
class VelmoraCharacterController final : public LaneController {
  COMPONENT(VelmoraCharacterController)
public:
  using Item = std::shared_ptr<VelmoraItem>;

  engine::Event<> OnCharacterDied;

  // Makes the unit a bare wizard with full hit points, also if he is one already.
  void BindUnit(TD::Unit* unit, TD::TextId targetTeamId) override;
  // The spells he has from now on. Unless they are reset, his hit points keep the damage.
  void Setup(const VelmoraItems& equippedSpells, bool resetHp);
  void AddSpell(const Item& spell);
  void ReplaceSpell(const Item& oldSpell, const Item& newSpell);  // each may be none
  void RemoveSpell(const Item& spell);                            // from the list only
  int CountEquippedAttackSpells() const;

  void UpdateDT(float dt) override;
  void Reset() override;

  // He stops there until the room's wave is completed.
  void ConfigureRoomCheckpoint(int room, float checkpointX, bool isRoomCleared);
  void ClearRoomCheckpoint() { _checkpoint = {}; }
  void MarkRoomWaveCompleted(int room) { _checkpoint.MarkRoomWaveCompleted(room); }
  bool IsCheckpointStopActive() const { return _checkpoint.IsStopActive(); }
  bool HasReachedCheckpoint(float currentX) const {
    return _checkpoint.HasReached(currentX, _moveDirectionX);
  }

  bool TryGetAttackSpellStatus(const VelmoraItem& spell, SpellStatus& status) const;
  bool TryGetDefenseSpellStatus(const VelmoraItem& spell, SpellStatus& status) const;
  TD::Weapon* ResolveAttackSpellWeapon(const VelmoraItem& spell) const;

protected:
  void OnDestroy() override;
  float NextX(float x, float dt) const override;

private:
  struct ArmedSpell {
    VelmoraItem Spell;  // as it was then
    engine::Ref<TD::Weapon> Weapon;
  };

  void LetGo();  // of everything that he gave his unit
  void ResetStatsToDefault();
  void ApplySpellBonus(const VelmoraItem& spell, int sign);
  void ApplySpells();  // all but their flat bonuses
  void RefreshWeaponsFromAttackSpells();
  VelmoraItems CollectAttackSpellsForWeapons() const;
  TD::Weapon* AttachWeapon(VelmoraItem& spell);
  void AttachDefaultWeapon();

  void BindDieEvent();
  void UnbindDieEvent();
  void HandleUnitDied() { OnCharacterDied(); }

  VelmoraItems _equippedSpells;
  std::vector<ArmedSpell> _armedSpells;
  engine::Ref<TD::Weapon> _defaultWeapon;
  VelmoraDefenseSpellEffectSystem _defenseSpellEffectSystem;
  engine::Ref<TD::Unit> _dieBoundUnit;
  RoomCheckpoint _checkpoint;
};

}  // namespace Quillora
