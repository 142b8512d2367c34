#include "hexgame/Battle/RunningBattle.h"

#include "engine/data/Store.h"
#include "frameworks/core/LocalPlayerData/LocalPlayerData.h"

namespace Tarnholm {

using Orvo::LocalPlayerData;

namespace {

constexpr const char* Key = "Battle";

struct BattleModel : Orvo::LocalBaseModel {
  int Stage = 0;
  DESCRIBED(BattleModel)
};
DESCRIBE(BattleModel) {
  BASE(LocalBaseModel);
  FIELDS(Stage);
}

}  // namespace

void RunningBattle::Begin(int stage) {
  BattleModel battle;
  battle.Stage = stage;
  LocalPlayerData::UpdatePlayerData(Key, battle);
}

void RunningBattle::Forget() {
  engine::Store::Remove(Key);
}

int RunningBattle::Stage() {
  return LocalPlayerData::GetPlayerData<BattleModel>(Key)->Stage;
}

}  // namespace Tarnholm
