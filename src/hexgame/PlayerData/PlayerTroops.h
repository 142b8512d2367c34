#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "frameworks/core/LocalPlayerData/PlayerBase.h"
#include "hexgame/PlayerData/PlayerModels.h"

namespace Tarnholm {

class PlayerProfile;
class TholmCurrency;

// The levels of the player's troops.
class PlayerTroops : public Orvo::PlayerBase<TroopsModel> {
public:
  engine::Event<TroopId, const TroopData&> OnTroopDataChange;
  engine::Event<TroopId, int> OnTroopDeskChange;

  PlayerTroops(const PlayerProfile& profile, TholmCurrency& coin);
  // A new player has the soldier.
  void Load() override;

  const TroopData* GetTroopData(TroopId id) const;
  std::vector<TroopData> GetAllTroopData() const;
  std::vector<TroopData> GetListTroopUnlocked() const;
  int GetTroopLevel(TroopId id) const;  // 1 for one without a record
  void SetTroopLevel(TroopId id, int level);
  int GetTroopEvolveLevel(TroopId id) const;
  void SetTroopEvolveLevel(TroopId id, int evolveLevel);
  bool IsShowEquipFullSet(TroopId id) const;
  void SetShowEquipFullSet(TroopId id);

  bool CanUpgradeTroop(TroopId id) const;  // the stage is reached, and there are coins enough
  bool HasUpgrade() const;
  void UpdateNotiTroop();

private:
  void Change(TroopId id, int TroopData::*what, int value);

  const PlayerProfile& _profile;
  TholmCurrency& _coin;
};

}  // namespace Tarnholm
