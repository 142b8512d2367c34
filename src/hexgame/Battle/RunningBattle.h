#pragma once

#include <optional>
#include <string>
#include <vector>

#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"
#include "hexgame/Battle/PerkChoices.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingEnemySpawnGateController.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Shop/ShopOffers.h"
#include "hexgame/Units/TroopController.h"

// The battle that the player is in, as it is kept with his data until it is decided. Phones end games in the
// background: at the next start it goes on, or he reads that it was cut off.

namespace Tarnholm {

// `BattleSnapshot` is enough to go on there. What lasts for a moment only, as arrows in the air, isn't in it.

struct BuildingSnapshot {
  BuildingId Id = BuildingId::Castle;
  int Star = 1;
  int Q = 0, R = 0;
  bool Locked = false;
  float Health = 1;  // 0 to 1, also for fighters
  BuildingProgress Progress;
  std::optional<GateClock> Gate;
  DESCRIBED(BuildingSnapshot)
};

// What soldiers of the same barracks wear.
struct OutfitSnapshot {
  std::vector<EquipmentInfo> Items;
  float Health = 0, Attack = 0, Speed = 0;  // from workshops, on top of the items' own
  DESCRIBED(OutfitSnapshot)
  bool operator==(const OutfitSnapshot&) const = default;
};

struct TroopSnapshot {
  TroopId Id = TroopId::None;
  int Star = 1;
  engine::Vector2 Place;
  float Health = 1;
  int Home = -1;  // the place of his barracks in the list of buildings; -1: it is gone
  int Outfit = 0;
  DESCRIBED(TroopSnapshot)
};

struct EnemySnapshot {
  EnemyId Id = EnemyId::None;
  engine::Vector2 Place;
  float Health = 1;
  float HpScale = 1, AtkScale = 1;  // of his wave
  DESCRIBED(EnemySnapshot)
};

struct BattleSnapshot : Orvo::LocalBaseModel {
  std::string Tables;  // the version of the game's
  int Gold = 0;
  int LandWon = 0;  // rows
  std::string Newcomer;

  std::map<RogueliteChoiceId, int> Perks;  // how often each was taken
  int Exp = 0;
  EarnedPerkChoices Earned;

  ShopOffers Shop;
  std::vector<BuildingSnapshot> Buildings;
  std::vector<OutfitSnapshot> Outfits;
  std::vector<TroopSnapshot> Troops;
  std::vector<EnemySnapshot> Enemies;
  DESCRIBED(BattleSnapshot)

  void AddBuildings(const std::vector<BuildingController*>& buildings);
  void AddFighters(const std::vector<BuildingController*>& buildings);  // all living ones, with their homes
  // Puts a soldier back on the board as he was; none if the game can't make him.
  TD::Unit* Revive(const TroopSnapshot& was) const;
  static TD::Unit* Revive(const EnemySnapshot& was);
};

// The battle as it is stored.
struct RunningBattle {
  static void Begin(int stage);
  static void Keep(BattleSnapshot snapshot);
  static void Forget();

  // The stage of a battle that an earlier run of the game has left.
  static int CutOffStage();  // 0: there is none
  // Whether it may go on. Each call counts as a try: a battle that ends the game again and again is given up.
  static bool TryToGoOn();
  // Takes the battle over into this run. None if it can't go on.
  static std::optional<BattleSnapshot> TakeCutOff();
  static void Drop();  // forgets the battle but for its stage
};

}  // namespace Tarnholm
