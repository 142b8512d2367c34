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
  return stage > player->Profile()->GetCompletedStage() || stage == ConfigStage::MaxStage;
}

bool EndsStreak(int lostStage) {
  return IsForStreak(lostStage) && PlayerDataManager::Instance()->Profile()->WinStreak() > 0;
}

std::optional<TholmItemInfo> GetBattleReward(std::string_view text, double times) {
  std::optional<TholmItemInfo> item = TholmUtils::ParseStringToItemInfo(text);
  if (!item || times <= 0) return std::nullopt;
  if (item->Type == ItemType::Coin) times *= 1 + PlayerDataManager::GetSkillStat(SkillId::CoinBonus);
  item->Quantity = engine::RoundEven(item->Quantity * times);
  return item;
}

std::vector<TholmItemInfo> PayStage(int stage, int rogueliteLevel, bool isWin) {
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(stage);
  if (!row) return {};
  std::vector<TholmItemInfo> rewards;
  auto add = [&](const std::optional<TholmItemInfo>& reward) {
    if (reward) rewards.push_back(*reward);
  };
  add(GetBattleReward(row->ProgressionReward, rogueliteLevel));
  if (isWin) add(GetBattleReward(row->CompleteReward));

  PlayerDataManager* player = PlayerDataManager::Instance();
  PlayerProfile* profile = player ? player->Profile() : nullptr;
  if (!profile) return rewards;
  profile->NoteBattle(isWin);
  if (isWin) {
    if (profile->ClaimStageFirstReward(stage)) {
      player->NewRewards = player->AddListItem(row->FirstReward, SourceReason::ChapterReward, true, false);
    }
    if (IsForStreak(stage)) {
      // After the last step the streak starts anew: nobody should have to lose for that.
      const int steps = ConfigManager::Winstreak->Records().Count();
      const int streak = profile->WinStreak() >= steps ? 1 : profile->WinStreak() + 1;
      if (const ConfigWinstreakRecord* step = ConfigManager::Winstreak->GetRecordByWinstreakCount(streak)) {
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
