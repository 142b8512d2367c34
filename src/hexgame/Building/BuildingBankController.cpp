/*
 * Earns gold by a cooldown and keeps it in the building until it is sold. Changes of the amount go
 * through Store, so that the text and the skin stay in step with it. UpdateDT drives the timer,
 * and OnSold pays out.
 */
#include "hexgame/Building/BuildingBankController.h"

#include <algorithm>

#include "engine/graphics/TextRenderer.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingSkeletonRenderer.h"
#include "hexgame/Config/ConfigBuilding.h"

namespace Tarnholm {

DESCRIBE(BuildingBankController) {
  BASE(BuildingController);
  FIELDS(_storedGoldText, _maxStoredIndicator, _skeletonRenderer);
}

void BuildingBankController::OnWake() {
  BuildingController::OnWake();
  if (!_skeletonRenderer) _skeletonRenderer = Owner()->GetComponentInChildren<BuildingSkeletonRenderer>(true);
}

void BuildingBankController::OnEnable() {
  BuildingController::OnEnable();
  Store(_bankStored);
  ShowFull(false);
}

void BuildingBankController::OnDisable() {
  BuildingController::OnDisable();
  ShowFull(false);
}

bool BuildingBankController::IsFull() const {
  // A limit of 0 or less means no limit, so such a bank is never full.
  return Config() && Config()->BankMaxStored > 0 && _bankStored >= Config()->BankMaxStored;
}

void BuildingBankController::UpdateDT(float dt) {
  if (_storedGoldText) _storedGoldText->Owner()->SetActive(CanProduce() && !IsUnderConstruction());
  if (UpdateConstruction(dt)) return;
  ShowFull(CanProduce() && IsFull());
  float cooldown = CanProduce() && !IsFull() ? GetEffectiveCooldown(Config()->Cooldown) : 0;
  if (cooldown <= 0 || Config()->SpawnValue <= 0) return HideCooldown();
  _cooldownTimer += dt;
  ShowCooldown(_cooldownTimer / cooldown);
  // A long frame is made up for: with a cooldown of 2 and a timer of 5 it earns twice and keeps 1.
  for (; _cooldownTimer >= cooldown && !IsFull(); _cooldownTimer -= cooldown) {
    int stored = _bankStored + Config()->SpawnValue + GetWindmillBonus();
    Store(Config()->BankMaxStored > 0 ? std::min(stored, Config()->BankMaxStored) : stored);
  }
  // Drops the rest, so that an emptied bank starts with a whole cooldown.
  if (IsFull()) _cooldownTimer = 0;
}

void BuildingBankController::Store(int gold) {
  _bankStored = gold;
  if (_storedGoldText) _storedGoldText->SetText(std::to_string(gold));
  if (_skeletonRenderer) _skeletonRenderer->TrySetSkin(GetSkinName());
}

std::string BuildingBankController::GetSkinName() const {
  int max = Config() ? Config()->BankMaxStored : 0;
  // With a limit of 5, 2 gold gives Bank_1, 3 gives Bank_2 and 5 gives Bank_3.
  if (max <= 0 || 2 * _bankStored < max) return "Bank_1";
  return IsFull() ? "Bank_3" : "Bank_2";
}

void BuildingBankController::ShowFull(bool isFull) {
  if (_maxStoredIndicator) _maxStoredIndicator->SetActive(isFull);
}

void BuildingBankController::OnSold() {
  // Must come before Store(0), which wipes the amount.
  if (GamePlayManager* battle = GamePlayManager::Instance()) battle->AddGold(_bankStored);
  Store(0);
}

void BuildingBankController::ForgetWork() {
  _cooldownTimer = 0;
  Store(0);
  ShowFull(false);
}

}  // namespace Tarnholm
