#pragma once

#include <memory>
#include <string_view>

#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Callback.h"
#include "game/Runtime/Battle/Units/LaneController.h"
#include "game/Runtime/Battle/VelmoraDefenseSpellEffectSystem.h"

namespace Quillora {

// The point of a room that nobody passes before its enemies are gone.
class RoomCheckpoint {
public:
  static constexpr float ROOM_CHECKPOINT_REACH_EPSILON = 0.01f;

  RoomCheckpoint() = default;  // none
  RoomCheckpoint(int room, float x, bool isRoomCleared)
      : _room(room > 0 ? room : -1), _x(room > 0 ? x : 0), _isLocked(room > 0 && !isRoomCleared) {}

  float X() const { return _x; }
  bool IsStopActive() const { return _isLocked; }
  void MarkRoomWaveCompleted(int room) {
    if (room == _room) _isLocked = false;
  }
  // Whether somebody who walks in this direction, +1 or -1, has reached it, locked or not.
  bool HasReached(float x, float direction) const {
    return _room > 0 && direction * (x - _x) >= -ROOM_CHECKPOINT_REACH_EPSILON;
  }
  // A step never leads over it.
  float Clamp(float fromX, float toX, float direction) const {
    bool passes = direction * (_x - fromX) > 0 && direction * (toX - _x) > 0;
    return _isLocked && passes ? _x : toX;
  }

private:
  int _room = -1;
  float _x = 0;
  bool _isLocked = false;
};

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

  void LetGo();  // removes all that it has given its unit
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
