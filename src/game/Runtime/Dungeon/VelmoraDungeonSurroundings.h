#pragma once

#include <functional>

#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"

// What the game lends its dungeons: battle, wallet and inventory.

namespace Quillora {
class CurrencyWallet;
}

namespace Quillora::Dungeon::Integration {

// Freezes the campaign's battle as it is.
class VelmoraMainBattleControllerAdapter : public IMainBattleController, public IMainBattleHoldController {
public:
  explicit VelmoraMainBattleControllerAdapter(VelmoraBattleManager* battleManager)
      : _battleManager(battleManager) {}

  void Pause() override { SetHoldState(true); }
  void Resume() override { SetHoldState(false); }
  bool IsPaused() const override { return _battleManager && _battleManager->IsExternallyPaused(); }
  void SetHoldState(bool isHeld) override {
    if (!_battleManager) return;
    if (isHeld) {
      _battleManager->PauseByExternalSystem();
    } else {
      _battleManager->ResumeFromExternalSystem();
    }
  }

protected:
  engine::Ref<VelmoraBattleManager> _battleManager;
};

// Borrows the battle for the dungeon's own enemies, on a map of their own. Only the hold freezes it.
class VelmoraMainBattleDungeonModeAdapter : public VelmoraMainBattleControllerAdapter {
public:
  using VelmoraMainBattleControllerAdapter::VelmoraMainBattleControllerAdapter;

  void Pause() override {
    if (_battleManager) _battleManager->EnterExternalCombatMode();
  }
  void Resume() override {
    if (_battleManager) _battleManager->ExitExternalCombatMode();
  }
  bool IsPaused() const override { return _battleManager && _battleManager->IsExternalCombatMode(); }
};

// For scenes without a battle.
class MainBattleControllerStub : public IMainBattleController, public IMainBattleHoldController {
public:
  void Pause() override { _isPaused = true; }
  void Resume() override { _isPaused = false; }
  bool IsPaused() const override { return _isPaused; }
  void SetHoldState(bool isHeld) override { _isPaused = isHeld; }

private:
  bool _isPaused = false;
};

// Takes the energy out of the wallet, in this currency. Nobody has key items.
class VelmoraEntryCostConsumer : public IEntryCostConsumer {
public:
  VelmoraEntryCostConsumer(CurrencyWallet& wallet, CurrencyType energyCurrency)
      : _wallet(wallet), _energyCurrency(energyCurrency) {}
  bool TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) override;

private:
  CurrencyWallet& _wallet;
  const CurrencyType _energyCurrency;
};

// For scenes without a wallet.
class NoopEntryCostConsumer : public IEntryCostConsumer {
public:
  bool TryConsume(const Config::EntryCostRow& entryCost, std::string& failReason) override {
    failReason.clear();
    return true;
  }
};

// Puts gold, essence and gems into the wallet, and hands everything else on.
class VelmoraRewardReceiver : public Rewards::IRewardReceiver {
public:
  using CustomItemReceiver = std::function<void(const Rewards::RewardGrant&)>;

  VelmoraRewardReceiver(CurrencyWallet& wallet, CustomItemReceiver customItemReceiver)
      : _wallet(wallet), _customItemReceiver(std::move(customItemReceiver)) {}
  void GrantReward(const Rewards::RewardGrant& reward) override;

private:
  CurrencyWallet& _wallet;
  CustomItemReceiver _customItemReceiver;
};

// For scenes without a wallet.
class LoggingRewardReceiver : public Rewards::IRewardReceiver {
public:
  void GrantReward(const Rewards::RewardGrant& reward) override;
};

// Dungeons cost essence out of this wallet and pay into it. None: they are free, and rewards only logged.
void SetWallet(DungeonSurroundings& scene, CurrencyWallet* wallet,
               VelmoraRewardReceiver::CustomItemReceiver customItemReceiver);

}  // namespace Quillora::Dungeon::Integration
