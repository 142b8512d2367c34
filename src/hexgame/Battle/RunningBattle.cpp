/*
 * Stores the running battle under two keys, a small record with the stage and the tries, and a
 * large snapshot of the board, so that a later run of the game can take it up. Begin writes the
 * record, Keep replaces the snapshot again and again, and Forget removes both. After a restart
 * CutOffStage finds the record, TryToGoOn counts an attempt and TakeCutOff hands out the snapshot.
 * isOurs separates a battle of this run from one that was left behind. The snapshot's own methods
 * turn living units into plain records, and Revive makes units of them again.
 */
#include "hexgame/Battle/RunningBattle.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/ProcessState.h"
#include "engine/data/Json.h"
#include "engine/data/Store.h"
#include "hexgame/Building/BuildingMilitaryController.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Units/BoardUnitController.h"

namespace Tarnholm {

using engine::EnumName;
using engine::Store;
using Orvo::LocalPlayerData;

DESCRIBE(BuildingSnapshot) {
  FIELDS(Id, Star, Q, R, Locked, Health, Gate);
  PARTS(Progress);
}
DESCRIBE(OutfitSnapshot) {
  FIELDS(Items, Health, Attack, Speed);
}
DESCRIBE(TroopSnapshot) {
  FIELDS(Id, Star, Place, Health, Home, Outfit);
}
DESCRIBE(EnemySnapshot) {
  FIELDS(Id, Place, Health, HpScale, AtkScale);
}
DESCRIBE(BattleSnapshot) {
  BASE(LocalBaseModel);
  FIELDS(Tables, Gold, LandWon, Newcomer, Perks, Exp, Shop, Buildings, Outfits, Troops, Enemies);
  PARTS(Earned);
}

namespace {

constexpr const char* Key = "Battle";
constexpr const char* SnapshotKey = "BattleSnapshot";
// Tries at 0 and 1 may go on and become 1 and 2; the next attempt is refused, unless Keep has set
// the count back to 0.
constexpr int MostTries = 2;

struct BattleModel : Orvo::LocalBaseModel {
  int Stage = 0;
  int Tries = 0;  // to go on with it that came to nothing
  DESCRIBED(BattleModel)
};
DESCRIBE(BattleModel) {
  BASE(LocalBaseModel);
  FIELDS(Stage, Tries);
}

bool isOurs = false;  // it has begun, or gone on, since the game was started
std::string tables;   // their version
const engine::ProcessState forgetRunningBattle([] {
  isOurs = false;
  tables.clear();
});

const std::string& TablesVersion() {
  // Asked for once and then remembered, as each snapshot is stamped with it and compared to it.
  if (tables.empty()) tables = ConfigManager::Version();
  return tables;
}

BattleModel Read() {
  return *LocalPlayerData::GetPlayerData<BattleModel>(Key);
}

// An older copy of a damaged one may be of a battle that is decided: then there is none.
std::optional<BattleSnapshot> ReadSnapshot() {
  const std::optional<std::string> text = Store::Read(SnapshotKey);
  BattleSnapshot snapshot;
  std::string error;
  // A snapshot made with other tables is turned down even if it reads well, since its ids and
  // scales refer to rows that may have changed.
  const bool isWhole = text && engine::FromJson(snapshot, *text, error) && snapshot.Tables == TablesVersion();
  return isWhole ? std::optional(std::move(snapshot)) : std::nullopt;
}

}  // namespace

int RunningBattle::CutOffStage() {
  // A battle of this run isn't cut off, so this is 0 from Begin or TakeCutOff until Drop or
  // Forget.
  return isOurs ? 0 : Read().Stage;
}

void RunningBattle::Begin(int stage) {
  // Removes the snapshot of the battle before, which would otherwise lie beside the new stage and
  // pass for its own. It also clears isOurs, so that is set last.
  Forget();
  BattleModel battle;
  battle.Stage = stage;
  LocalPlayerData::UpdatePlayerData(Key, battle);
  isOurs = true;
}

void RunningBattle::Keep(BattleSnapshot snapshot) {
  // A snapshot that gets here shows that the battle is running again, so earlier tries no longer
  // count. The record is written only if there is something to reset, and not with every snapshot.
  if (BattleModel battle = Read(); battle.Tries > 0) {
    battle.Tries = 0;
    LocalPlayerData::UpdatePlayerData(Key, battle);
  }
  snapshot.Tables = TablesVersion();
  LocalPlayerData::UpdatePlayerData(SnapshotKey, snapshot);
}

void RunningBattle::Forget() {
  Store::Remove(Key);
  Drop();
}

void RunningBattle::Drop() {
  Store::Remove(SnapshotKey);
  // With the record still there and isOurs cleared, CutOffStage gives the stage again, while
  // TryToGoOn fails for lack of a snapshot.
  isOurs = false;
}

bool RunningBattle::TryToGoOn() {
  BattleModel battle = Read();
  if (CutOffStage() == 0 || battle.Tries >= MostTries || !ReadSnapshot()) return false;
  // Counted and stored before the battle is loaded, so an attempt that ends the game is counted as
  // well.
  ++battle.Tries;
  LocalPlayerData::UpdatePlayerData(Key, battle);
  return true;
}

std::optional<BattleSnapshot> RunningBattle::TakeCutOff() {
  if (CutOffStage() == 0) return {};
  // Set even if the snapshot turns out to be unreadable. From here on CutOffStage gives 0, so a
  // caller that needs the stage must ask for it first.
  isOurs = true;
  return ReadSnapshot();
}

namespace {

// The living fighters of a team, in the order in which they came.
template <class Controller, class Action>
void ForEachFighter(const char* team, Action action) {
  for (TD::Unit* unit : TD::TDObjectManager::Instance()->GetUnitsByTeam(team)) {
    auto* fighter = dynamic_cast<Controller*>(unit->Controller());
    if (fighter && unit->IsRunning() && unit->IsAlive()) action(*unit, *fighter);
  }
}

// Rounded to what can be seen, which keeps the text short: it is stored every few seconds.
float Rough(double value) {
  // For example 0.12345 becomes 123.45, then 123, then 0.123.
  return static_cast<float>(std::round(value * 1000) / 1000);
}
float HealthOf(const TD::Unit& unit) {
  // A living unit with 0.0004 of its health would round to 0 and come back with none, so 0.001 is
  // the least that is stored.
  return std::max(0.001f, Rough(unit.GetHpRatio()));
}
engine::Vector2 PlaceOf(const TD::Unit& unit) {
  const engine::Vector3 place = unit.Owner()->Position();
  return {Rough(place.x), Rough(place.y)};
}

}  // namespace

void BattleSnapshot::AddBuildings(const std::vector<BuildingController*>& buildings) {
  for (const BuildingController* building : buildings) {
    // Works on a copy, so the rounding doesn't reach the building's own clocks.
    BuildingProgress progress = building->Progress();
    progress.Cooldown = Rough(progress.Cooldown);
    progress.Construction = Rough(progress.Construction);
    Buildings.push_back({.Id = *building->Id(),
                         .Star = building->Star(),
                         .Q = building->Coord().Q,
                         .R = building->Coord().R,
                         .Locked = building->IsLocked(),
                         .Health = HealthOf(*building->Unit()),
                         .Progress = progress});
  }
}

void BattleSnapshot::AddFighters(const std::vector<BuildingController*>& buildings) {
  ForEachFighter<TroopController>("Blue", [&](TD::Unit& unit, const TroopController& troop) {
    const TD::UnitStatBonus& bonus = troop.ExtraBonus();
    const OutfitSnapshot outfit{troop.Equipment(), bonus.HPAddPercent, bonus.AttackAddPercent,
                                bonus.SpeedAddValue};
    // Equal outfits are stored once and soldiers refer to them by index. For a new one `worn` is
    // the end, so with 2 outfits known its index is 2, just where the push_back below puts it.
    // That has to come after the index is taken, because it can invalidate `worn`.
    const auto worn = std::find(Outfits.begin(), Outfits.end(), outfit);
    // The home is a position in the list passed in, so AddBuildings must get the same list in the
    // same order, or soldiers return to the wrong barracks.
    const auto home = std::find_if(buildings.begin(), buildings.end(), [&](BuildingController* building) {
      auto* barracks = dynamic_cast<BuildingMilitaryController*>(building);
      return barracks && barracks->HasTrained(&unit);
    });
    Troops.push_back({.Id = troop.Id(),
                      .Star = troop.Star(),
                      .Place = PlaceOf(unit),
                      .Health = HealthOf(unit),
                      .Home = home == buildings.end() ? -1 : static_cast<int>(home - buildings.begin()),
                      .Outfit = static_cast<int>(worn - Outfits.begin())});
    if (worn == Outfits.end()) Outfits.push_back(outfit);
  });
  ForEachFighter<EnemyController>("Red", [&](TD::Unit& unit, const EnemyController& enemy) {
    // The scales are measured against this row, so an enemy without one is left out.
    const ConfigEnemyRecord* row = ConfigManager::Enemy->GetById(enemy.EnemyId());
    if (!row) return;
    // An enemy with 300 health whose row says 200 is stored with an HpScale of 1.5, and Revive
    // applies that factor again.
    Enemies.push_back({.Id = enemy.EnemyId(),
                       .Place = PlaceOf(unit),
                       .Health = HealthOf(unit),
                       .HpScale = static_cast<float>(unit.Stat().MaxHP / row->HP),
                       .AtkScale = static_cast<float>(unit.Stat().Attack / row->Attack)});
  });
}

TD::Unit* BattleSnapshot::Revive(const TroopSnapshot& was) const {
  TD::Unit* unit = TD::TDObjectManager::Instance()->CreateUnit(EnumName(was.Id));
  auto* troop = unit ? dynamic_cast<TroopController*>(unit->Controller()) : nullptr;
  // A negative index turns into a huge number here, so the one comparison below catches both ends
  // of the range.
  const auto worn = static_cast<std::size_t>(was.Outfit);
  if (!troop || worn >= Outfits.size()) return nullptr;
  const OutfitSnapshot& outfit = Outfits[worn];
  unit->Owner()->SetPosition(engine::Vector3(was.Place, 0));
  troop->Setup(
      was.Id, was.Star, outfit.Items,
      {.HPAddPercent = outfit.Health, .SpeedAddValue = outfit.Speed, .AttackAddPercent = outfit.Attack});
  unit->Play();
  // The health is a share of the maximum, so it follows Setup, which brings in the star, the items
  // and the bonuses.
  unit->SetHPRatio(was.Health);
  return unit;
}

TD::Unit* BattleSnapshot::Revive(const EnemySnapshot& was) {
  TD::Unit* unit = TD::TDObjectManager::Instance()->CreateUnit(EnumName(was.Id));
  auto* enemy = unit ? dynamic_cast<EnemyController*>(unit->Controller()) : nullptr;
  if (!enemy) return nullptr;
  // Old bonuses go before the stored scales are applied, which were taken from the unit's whole
  // stats and would otherwise come on top of them.
  unit->ResetStatBonus();
  unit->Owner()->SetPosition(engine::Vector3(was.Place, 0));
  enemy->ApplyStatScale(was.HpScale, was.AtkScale);
  unit->Play();
  unit->SetHPRatio(was.Health);
  return unit;
}

}  // namespace Tarnholm
