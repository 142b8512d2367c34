/*
 * Plays in place of a person: it crafts at a fixed pace, keeps the better spell, improves the
 * probability book and claims idle rewards. Begin puts the component into the world or wakes the
 * one that is there, and End only disables it. Everything else happens in OnUpdate, through the
 * same game object that holds the wallet and the pending craft.
 */
#include "game/Runtime/Driving/SimplePlayer.h"

#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Config/ConfigProbabilityLevel.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

DESCRIBE(SimplePlayer) {}

SimplePlayer* SimplePlayer::Begin(float secondsPerCraft) {
  SimplePlayer* player = engine::World::FindFirst<SimplePlayer>();
  if (!player) player = engine::SceneObject::Create("SimplePlayer")->AddComponent<SimplePlayer>();
  player->SetEnabled(true);
  // Filling the timer up at the start makes the first update with a game and a wallet craft at
  // once.
  player->_secondsPerCraft = player->_sinceCraft = secondsPerCraft;
  return player;
}

void SimplePlayer::End() {
  if (SimplePlayer* player = engine::World::FindFirst<SimplePlayer>()) player->SetEnabled(false);
}

void SimplePlayer::OnUpdate() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  if (!game || !game->Wallet()) return;
  _sinceCraft += engine::Time::Delta();
  if (_sinceCraft >= _secondsPerCraft) {
    // Starts from 0 and drops the surplus, so a long frame brings one craft and not several.
    _sinceCraft = 0;
    Craft(*game);
  }
  if (IsOpen(GameplayFeatureType::Probability)) ImproveBook(*game);
  if (IsOpen(GameplayFeatureType::IdleReward) && game->IdleReward()->CanClaim()) game->ClaimIdleReward();
}

// Goes by the highest stage ever reached, not the current one. Without a profile every feature
// counts as closed.
bool SimplePlayer::IsOpen(GameplayFeatureType feature) {
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  if (!saved || !saved->Profile()) return false;
  const VelmoraProfileModel& profile = saved->Profile()->Model();
  return VelmoraDefine::GameplayFeatureUnlock.at(feature).IsReachedAt(profile.HighestChapter,
                                                                      profile.HighestStage);
}

void SimplePlayer::Craft(VelmoraPrototypeGame& game) {
  if (game.IsAutoCraftEnabled()) return;  // that asks in its own way
  VelmoraCraftResult craft;
  VelmoraPrototypeGame::PendingCraftType pending;
  // A craft left pending is settled first; a new one is made only if there is none.
  if (!game.TryGetPendingCraft(craft, pending) && !game.CraftVelmora(craft)) return;
  if (pending != VelmoraPrototypeGame::PendingCraftType::ConflictChoice) game.ApplyCraftResult(craft);
  craft = game.GetPendingCraftConflict();
  // No conflict means that the slot was free and nothing is left to decide.
  if (!craft.Success) return;
  int soldGold = 0;
  const int slot = craft.SlotIndex;
  // Compares the player's whole power with either spell in the slot. On a tie the old spell stays.
  const bool isBetter = game.PowerWith(slot, craft.CraftedItem) > game.PowerWith(slot, craft.ExistingItem);
  game.ResolvePendingCraftSelection(isBetter, soldGold);
  // The question has just been answered, so a popup still asking it must go.
  if (auto* question = Orvo::UI::UIManager::GetVisiblePopup("VelmoraCraftChoice")) question->Hide(true);
}

// Takes at most one step per call, so start, speed-up and completion fall on different updates. A
// finished upgrade is applied before anything else is paid for.
void SimplePlayer::ImproveBook(VelmoraPrototypeGame& game) {
  VelmoraProbabilitySystem& book = *game.Probability();
  if (book.IsUpgradeCompleted()) {
    game.ApplyProbabilityUpgrade();
  } else if (book.IsUpgrading()) {
    if (game.Wallet()->Get(CurrencyType::Gem) >= book.GetSpeedUpGemCost()) game.SpeedUpProbabilityUpgrade();
  } else if (book.CurrentConfig() &&
             game.Wallet()->Get(CurrencyType::Gold) >= book.CurrentConfig()->UpgradeGoldCost) {
    game.StartProbabilityUpgrade();
  }
}

}  // namespace Quillora
