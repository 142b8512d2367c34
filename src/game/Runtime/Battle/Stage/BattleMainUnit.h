#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/Runtime/Battle/Loadout/VelmoraUnitLoadoutApplier.h"
#include "game/Runtime/Battle/Stage/MainUnitPetBonus.h"

namespace Quillora {

class BattleSides;
class VelmoraCharacterController;

// The wizard's unit, which is made anew after each of his deaths, and what it carries.
//
// Whatever he is given, a wizard who lived before lives afterwards.
class BattleMainUnit {
  DESCRIBED(BattleMainUnit)
public:
  using Pets = std::vector<std::shared_ptr<PetData>>;

  TD::Unit* Get() const { return _mainUnit; }
  VelmoraCharacterController* Controller() const;  // none if something else moves him

  // False, logged, if there is no unit to make him of. The caller places and starts him.
  bool Spawn(const BattleSides& sides, float laneY);
  void Delete();

  void SetLoadout(const VelmoraItems& spells, const Pets& pets, TD::TextId enemyTeamId, bool resetHp);
  void SetPets(const Pets& pets);
  void TakeOffPets() { _petBonus.TakeOff(); }
  void Celebrate();             // until his next stage begins
  void ClearBuffsAndDebuffs();  // that hits and spells have left on him

private:
  template <class Change>
  void KeepAlive(Change change);

  std::string _mainUnitId = "Character";

  engine::Ref<TD::Unit> _mainUnit;
  VelmoraItems _mainSetupSpells;  // those that he has
  VelmoraUnitLoadoutApplier _loadoutApplier;
  MainUnitPetBonus _petBonus;
};

}  // namespace Quillora
