/*
 * Works out what a battle pays, hands it to the player and keeps the win streak. PayStage changes
 * the very state that the streak questions look at, so EndsStreak has to be asked before it.
 */
#include "hexgame/Battle/StageRewards.h"

#include "engine/base/Math.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigStage.h"
#include "hexgame/Config/ConfigWinstreak.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/TholmUtils.h"

namespace Tarnholm {

namespace {

// Whether a win there, or a defeat, counts for that.
bool IsForStreak(int stage) {
  const PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Profile()) return false;
  // Playing a completed stage again neither lengthens nor ends a streak, except in the last stage,
  // where there is nothing further to win.
  return stage > player->Profile()->GetCompletedStage() || stage == ConfigStage::MaxStage;
}

}  // namespace

bool EndsStreak(int lostStage) {
  return IsForStreak(lostStage) && PlayerDataManager::Instance()->Profile()->WinStreak() > 0;
}

std::vector<TholmItemInfo> PayStage(int stage, int rogueliteLevel, bool isWin) {
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(stage);
  if (!row) return {};
  std::vector<TholmItemInfo> rewards;
  // Battles bring more coins with the skill for it.
  auto add = [&](std::string_view text, double times) {
    std::optional<TholmItemInfo> item = TholmUtils::ParseStringToItemInfo(text);
    if (!item) return;
    if (item->Type == ItemType::Coin) times *= 1 + PlayerDataManager::GetSkillStat(SkillId::CoinBonus);
    // A reward of 10 coins at level 3 with a bonus of 0.2 gives 10 * 3 * 1.2 = 36. Other items go
    // without the bonus.
    item->Quantity = engine::RoundEven(item->Quantity * times);
    rewards.push_back(*item);
  };
  add(row->ProgressionReward, rogueliteLevel);
  if (isWin) add(row->CompleteReward, 1);

  PlayerDataManager* player = PlayerDataManager::Instance();
  PlayerProfile* profile = player ? player->Profile() : nullptr;
  if (!profile) return rewards;
  if (isWin) {
    if (profile->ClaimStageFirstReward(stage)) {
      // The first reward is kept in NewRewards and isn't part of the returned list.
      player->NewRewards = player->AddListItem(row->FirstReward, SourceReason::ChapterReward, true, false);
    }
    // Must come before CompleteStage, after which this stage would no longer count.
    if (IsForStreak(stage)) {
      // After the last step the streak starts anew: nobody should have to lose for that.
      const int steps = ConfigManager::Winstreak->Records().Count();
      // With 5 steps a streak of 4 becomes 5, and 5 becomes 1.
      const int streak = profile->WinStreak() >= steps ? 1 : profile->WinStreak() + 1;
      if (const ConfigWinstreakRecord* step = ConfigManager::Winstreak->GetRecordByWinstreakCount(streak)) {
        // Added directly, so the coin bonus doesn't raise it.
        rewards.push_back(
            {engine::EnumName(ItemType::Coin), ItemType::Coin, static_cast<double>(step->Reward)});
      }
      profile->SetWinStreak(streak);
    }
    profile->CompleteStage(stage);
  } else if (IsForStreak(stage)) {
    profile->SetWinStreak(0);
  }
  return player->AddListItem(rewards, isWin ? SourceReason::BattleWin : SourceReason::BattleLose, true,
                             false);
}

}  // namespace Tarnholm
