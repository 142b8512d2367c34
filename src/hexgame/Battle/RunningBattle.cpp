#include "hexgame/Battle/RunningBattle.h"

#include "engine/base/ProcessState.h"
#include "engine/data/Json.h"
#include "engine/data/Store.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"
#include "hexgame/Battle/BattleSnapshot.h"
#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

using engine::Store;
using Orvo::LocalPlayerData;

namespace {

constexpr const char* Key = "Battle";
constexpr const char* SnapshotKey = "BattleSnapshot";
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
  const bool isWhole = text && engine::FromJson(snapshot, *text, error) && snapshot.Tables == TablesVersion();
  return isWhole ? std::optional(std::move(snapshot)) : std::nullopt;
}

}  // namespace

int RunningBattle::CutOffStage() {
  return isOurs ? 0 : Read().Stage;
}

void RunningBattle::Begin(int stage) {
  Forget();
  BattleModel battle;
  battle.Stage = stage;
  LocalPlayerData::UpdatePlayerData(Key, battle);
  isOurs = true;
}

void RunningBattle::Keep(BattleSnapshot snapshot) {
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
  isOurs = false;
}

bool RunningBattle::TryToGoOn() {
  BattleModel battle = Read();
  if (CutOffStage() == 0 || battle.Tries >= MostTries || !ReadSnapshot()) return false;
  ++battle.Tries;
  LocalPlayerData::UpdatePlayerData(Key, battle);
  return true;
}

std::optional<BattleSnapshot> RunningBattle::TakeCutOff() {
  if (CutOffStage() == 0) return {};
  isOurs = true;
  return ReadSnapshot();
}

}  // namespace Tarnholm
