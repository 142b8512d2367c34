/*
 * Works out what battles pay, books it to the player, and forecasts coming rewards for the menu.
 * PayStage does the booking: it gathers rewards through GetBattleReward, settles first reward and
 * streak, and hands the list to AddListItem. GetStreakAfterWin serves both PayStage and
 * GetCoinsOfNextWin, so forecast and payment pick the streak's step by the same rule. The streak
 * must be judged before the stage is marked as completed.
 */
#include "hexgame/PlayerData/StageRewards.h"

#include "engine/base/Math.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"

namespace Tarnholm {

bool IsForStreak(int stage) {
  const PlayerDataManager* player = PlayerDataManager::Instance();
  if (!player || !player->Profile()) return false;
  // The last stage counts even when it is completed already, so a streak can go on when there is
  // no newer stage to win.
  return stage > player->Profile()->GetCompletedStage() || stage == ConfigStage::MaxStage;
}

bool EndsStreak(int lostStage) {
  // This test also makes sure that player data and profile exist, which the next line relies on. A
  // rested streak survives the defeat.
  if (!IsForStreak(lostStage)) return false;
  const PlayerProfile& profile = *PlayerDataManager::Instance()->Profile();
  return profile.WinStreak() > 0 && !profile.IsRested();
}

std::optional<TholmItemInfo> GetBattleReward(std::string_view text, double times) {
  std::optional<TholmItemInfo> item = TholmUtils::ParseStringToItemInfo(text);
  if (!item || times <= 0) return std::nullopt;
  // The bonus is a fraction and touches coins alone: "Coin:20" three times with a bonus of 0.1
  // comes to 20 * 3.3 = 66.
  if (item->Type == ItemType::Coin) times *= 1 + PlayerDataManager::GetSkillStat(SkillId::CoinBonus);
  item->Quantity = engine::RoundEven(item->Quantity * times);
  return item;
}

namespace {

// After the last step the streak starts anew: nobody should have to lose for that.
int GetStreakAfterWin(const PlayerProfile& profile) {
  const int steps = ConfigManager::Winstreak->Records().Count();
  // With five steps a streak of 4 becomes 5, and 5 becomes 1.
  return profile.WinStreak() >= steps ? 1 : profile.WinStreak() + 1;
}

}  // namespace

double GetCoinsOfNextWin() {
  const PlayerProfile& profile = *PlayerDataManager::Instance()->Profile();
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(profile.GetCurrentStage());
  const auto reward = row ? GetBattleReward(row->CompleteReward) : std::nullopt;
  const ConfigWinstreakRecord* step =
      ConfigManager::Winstreak->GetRecordByWinstreakCount(GetStreakAfterWin(profile));
  // The step's reward is added as it stands in the table, without the coin bonus, just as PayStage
  // pays it.
  return (reward && reward->Type == ItemType::Coin ? reward->Quantity : 0) + (step ? step->Reward : 0);
}

bool ComeBack() {
  constexpr double Absence = 4 * 3600;
  PlayerProfile& profile = *PlayerDataManager::Instance()->Profile();
  profile.Login();
  if (profile.Visit() < Absence) return false;
  const int steps = ConfigManager::Winstreak->Records().Count();
  // One short of the full streak: with five steps it passes 4, from which GetStreakAfterWin goes
  // to the fifth and last.
  if (steps > 0) profile.Rest(steps - 1);
  return PlayerDataManager::Instance()->AwaitsGreeting = true;
}

StageChest FindNextChest() {
  for (int stage = PlayerDataManager::Instance()->Profile()->GetCompletedStage() + 1;
       stage <= ConfigStage::MaxStage; ++stage) {
    const ConfigStageRecord* row = ConfigManager::Stage->GetStage(stage);
    const auto reward = row ? TholmUtils::ParseFirstItemInfo(row->FirstReward) : std::nullopt;
    // Stages without a row or without a readable first reward are passed over. If none is left,
    // the answer has stage 0.
    if (reward) return {stage, reward};
  }
  return {};
}

std::vector<TholmItemInfo> PayStage(int stage, int rogueliteLevel, bool isWin) {
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(stage);
  if (!row) return {};
  std::vector<TholmItemInfo> rewards;
  auto add = [&](const std::optional<TholmItemInfo>& reward) {
    if (reward) rewards.push_back(*reward);
  };
  // Paid after a defeat too; at level 0 GetBattleReward gives none and nothing is added.
  add(GetBattleReward(row->ProgressionReward, rogueliteLevel));
  if (isWin) add(GetBattleReward(row->CompleteReward));

  PlayerDataManager* player = PlayerDataManager::Instance();
  PlayerProfile* profile = player ? player->Profile() : nullptr;
  if (!profile) return rewards;
  profile->NoteBattle(isWin);
  if (isWin) {
    // The first reward goes to the player here and is kept for the menu by SetNewRewards. It
    // doesn't appear in the list this method returns.
    if (profile->ClaimStageFirstReward(stage)) {
      profile->SetNewRewards(
          player->AddListItem(row->FirstReward, SourceReason::ChapterReward, true, false));
    }
    // Has to come before CompleteStage: IsForStreak compares with the completed stage, so a stage
    // just won for the first time would no longer count as new.
    if (IsForStreak(stage)) {
      const int streak = GetStreakAfterWin(*profile);
      if (const ConfigWinstreakRecord* step = ConfigManager::Winstreak->GetRecordByWinstreakCount(streak)) {
        rewards.push_back(
            {engine::EnumName(ItemType::Coin), ItemType::Coin, static_cast<double>(step->Reward)});
      }
      profile->SetWinStreak(streak);
    }
    profile->CompleteStage(stage);
  } else if (EndsStreak(stage)) {
    profile->SetWinStreak(0);
  }
  return player->AddListItem(rewards, isWin ? SourceReason::BattleWin : SourceReason::BattleLose, true,
                             false);
}

}  // namespace Tarnholm
