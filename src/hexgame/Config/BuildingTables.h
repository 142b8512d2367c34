#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

// The tables of buildings.

namespace Tarnholm {

std::string MakeKey(std::string_view id, std::string_view detail);  // "Farmland_2"
std::string MakeKey(std::string_view id, int star);

// A table with a row for each id and star. Of two rows with the same, the later one counts.
template <class T>
class IdStarTable : public Orvo::ConfigDataTable<T> {
public:
  using Id = decltype(T::Id);

  static std::string GetKey(const Id& id, int star) {
    if constexpr (std::is_enum_v<Id>) {
      return MakeKey(engine::EnumName(id), star);
    } else {
      return MakeKey(id, star);
    }
  }

protected:
  const T* Find(const Id& id, int star) const {
    auto found = _byIdStar.find(GetKey(id, star));
    return found == _byIdStar.end() ? nullptr : found->second;
  }
  void RebuildIndex() override {
    _byIdStar.clear();
    for (const T& record : this->Records()) {
      if constexpr (!std::is_enum_v<Id>) {
        if (record.Id.empty()) continue;
      }
      _byIdStar[GetKey(record.Id, record.Star)] = &record;
    }
  }

private:
  std::map<std::string, const T*> _byIdStar;
};

enum class BuildingTeam { Blue, Red, Neutral };

enum class BuildingType { Main, Economy, Military, Workshop, Tower, EnemySpawnGate, Resource, Obstacle };

// The name of each is also that of its unit template, and how tables write it. Stages may name one by its
// number, too: a new building takes the next free one, wherever it stands here.
enum class BuildingId {
  Castle = 0,
  Farmland = 1,
  WindmillBarn = 2,
  Bank = 3,
  Mine = 4,
  SwordsmanBarracks = 5,
  ArcheryBarracks = 6,
  KnightBarracks = 7,
  WizardUniversity = 8,
  Blacksmith = 9,
  Armory = 10,
  Stables = 11,
  EngineerGuild = 12,
  TowerArrow = 13,
  TowerEnemyArrow1 = 14,
  EnemySpawnGate1 = 15,
  ResourceMine = 16,
  Rock = 17,
  TowerFire = 18,
  TowerFrost = 19
};

// What the info bubble and the upgrade popup tell of a building.
enum class BuildingStats { HP, MaxUnit, ProductionTime, GoldSaved, GoldPerCycle, TilesExpanded };

// A building at one star.
struct ConfigBuildingRecord {
  std::string Id;
  BuildingType Type = BuildingType::Main;
  BuildingTeam Team = BuildingTeam::Blue;
  std::string Zone;       // where it may stand: "Blue;Neutral"
  std::string Footprint;  // the cells it covers, from its own: "0_0;1_0"; empty: only that one
  int Star = 0;
  int MaxStar = 0;
  double HP = 0;
  float Cooldown = 0;  // seconds from one yield or troop to the next
  int SpawnValue = 0;  // gold or troops each time
  int BankMaxStored = 0;
  int Cost = 0;
  float BonusPercent = 0;  // of a barracks' cooldown, saved for each neighbour that counts; a fraction
  int UpgradeCost = 0;     // to this star from the one below
  float BuildTime = 0;
  float UpgradeTime = 0;
  int TroopLimitAdd = 0;
  bool GrantRogueliteChoiceOnDestroy = false;
  DESCRIBED(ConfigBuildingRecord)

  int GetMaxStar() const { return MaxStar < 2 ? 1 : MaxStar; }
};

class ConfigBuilding : public IdStarTable<ConfigBuildingRecord> {
public:
  const ConfigBuildingRecord* GetByIdAndStar(const std::string& id, int star) const { return Find(id, star); }
};

// How a tower shoots at one star.
struct ConfigTowerRecord {
  std::string Id;
  int Star = 0;
  double Attack = 0;
  float AttackRange = 0;
  float AttackSpeed = 0;
  float ReloadTime = 0;
  int MaxReloadCount = 0;
  DESCRIBED(ConfigTowerRecord)
};

class ConfigTower : public IdStarTable<ConfigTowerRecord> {
public:
  const ConfigTowerRecord* GetByIdAndStar(const std::string& id, int star) const { return Find(id, star); }
};

// A building that a box of the shop may offer.
struct ConfigBoxShopPoolRecord {
  std::string BoxId;
  BuildingId Id = BuildingId::Castle;
  int Star = 0;
  int Rate = 0;      // its weight among the others
  int MaxCount = 0;  // times in a battle; 0: any
  DESCRIBED(ConfigBoxShopPoolRecord)
};

class ConfigBoxShopPool : public Orvo::ConfigDataTable<ConfigBoxShopPoolRecord> {
public:
  Orvo::RecordList<const ConfigBoxShopPoolRecord> GetBoxPools(std::string_view boxId) const {
    return GetRecordsByIndex("BoxId", boxId);
  }
  // A building rarer than one in so many offers comes only when all others have run out, or when the player
  // pays for other offers.
  static constexpr int LastResort = 50;
  // All buildings that are more frequent than that.
  std::vector<BuildingId> GetUsualOffers(std::string_view boxId) const {
    int all = 0;
    for (const ConfigBoxShopPoolRecord& offer : GetBoxPools(boxId)) all += offer.Rate;
    std::vector<BuildingId> usual;
    for (const ConfigBoxShopPoolRecord& offer : GetBoxPools(boxId)) {
      if (offer.Rate * LastResort >= all) usual.push_back(offer.Id);
    }
    return usual;
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("BoxId", true); }
};

}  // namespace Tarnholm
