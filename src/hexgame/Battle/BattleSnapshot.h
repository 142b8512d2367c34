#pragma once

#include <optional>
#include <string>
#include <vector>

#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"
#include "hexgame/Building/BuildingController.h"
#include "hexgame/Building/BuildingEnemySpawnGateController.h"
#include "hexgame/Config/PerkTables.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/UI/UIPerks.h"
#include "hexgame/Units/TroopController.h"

// A battle in the midst of it, as it is stored: enough to go on there. What lasts for a moment only, as
// arrows in the air, isn't in it.

namespace Tarnholm {

struct BuildingSnapshot {
  BuildingId Id = BuildingId::Castle;
  int Star = 1;
  int Q = 0, R = 0;
  bool Locked = false;
  float Health = 1;  // of all it can have, as for the fighters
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
  bool HasMetEnemies = false;

  std::map<RogueliteChoiceId, int> Perks;  // how often each was taken
  int Exp = 0;
  std::vector<UIRogueliteChoicePopup::Source> Choices;  // that the player still has

  ShopOffers Shop;
  std::vector<BuildingSnapshot> Buildings;
  std::vector<OutfitSnapshot> Outfits;
  std::vector<TroopSnapshot> Troops;
  std::vector<EnemySnapshot> Enemies;
  DESCRIBED(BattleSnapshot)
};

}  // namespace Tarnholm
