#include "hexgame/Battle/SceneGameplay.h"

#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"

namespace Tarnholm {

DESCRIBE(SceneGameplay) {}

void SceneGameplay::OnStart() {
  ConfigManager::Init();
  PlayerDataManager* player = PlayerDataManager::Instance();
  GamePlayManager* battle = GamePlayManager::Instance();
  if (!player || !battle || !battle->StageManager()) return;
  player->Setup();  // for those who start here and not in the menu
  battle->StageManager()->StartStage(player->Profile()->GetCurrentStage());
}

}  // namespace Tarnholm
