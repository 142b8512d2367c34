#include "hexgame/Battle/SceneGameplay.h"

#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/Shop/BattleStage1Tutorial.h"

namespace Tarnholm {

DESCRIBE(SceneGameplay) {
  FIELDS(_tutStage1);
}

void SceneGameplay::OnStart() {
  ConfigManager::Init();
  PlayerDataManager* player = PlayerDataManager::Instance();
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!player || !battle || !battle->StageManager()) return;
  player->Setup();  // for those who start here and not in the menu
  int stage = player->Profile()->GetCurrentStage();
  battle->StageManager()->StartStage(stage);
  const bool isFirstBattle = stage == 1 && player->Profile()->GetCompletedStage() < 1;
  if (isFirstBattle && _tutStage1) _tutStage1->Play(2);
}

}  // namespace Tarnholm
