#include "hexgame/Building/BuildingEconomyController.h"

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Visual/FloatingText.h"

namespace Tarnholm {

DESCRIBE(BuildingEconomyController) {
  BASE(BuildingController);
  FIELDS(_coinSprite, _goldTextColor, _goldTextDuration);
}
DESCRIBE(BuildingFarmlandController) {
  BASE(BuildingEconomyController);
}
DESCRIBE(BuildingMineController) {
  BASE(BuildingEconomyController);
}
DESCRIBE(BuildingWindmillController) {
  BASE(BuildingController);
}

void BuildingEconomyController::UpdateDT(float dt) {
  if (UpdateConstruction(dt)) return;
  float cooldown = CanProduce() ? GetEffectiveCooldown(Config()->Cooldown) : 0;
  if (cooldown <= 0 || Config()->SpawnValue <= 0) return HideCooldown();
  _cooldownTimer += dt;
  ShowCooldown(_cooldownTimer / cooldown);
  for (; _cooldownTimer >= cooldown; _cooldownTimer -= cooldown) {
    int gold = CalculateGoldPerWave();
    if (gold <= 0) continue;
    if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(gold);
    ShowGoldText(gold);
  }
}

int BuildingEconomyController::CalculateGoldPerWave() {
  int gold = Config()->SpawnValue;
  if (!Id() || Id() == BuildingId::Castle) return gold;
  if (Id() == BuildingId::Mine) gold *= static_cast<int>(Around().FreeTiles.size());
  return gold + GetWindmillBonus();
}

void BuildingEconomyController::ShowGoldText(int gold) {
  const engine::Component* shown =
      Unit() && Unit()->Renderer() ? static_cast<engine::Component*>(Unit()->Renderer()) : this;
  ShowFloatingText(shown->Owner()->Position(), "+" + std::to_string(gold),
                   {.TextColor = _goldTextColor, .Icon = _coinSprite, .Duration = _goldTextDuration});
}

void BuildingWindmillController::UpdateDT(float dt) {
  if (!UpdateConstruction(dt)) HideCooldown();
}

}  // namespace Tarnholm
