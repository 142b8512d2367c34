/*
 * Plays a battle at a person's pace, with habits that say how often he thinks, looks at neighbours
 * and takes care. While the battle runs, a perk is picked as soon as one is offered; after each
 * pause comes one turn, which goes to a full bank, to the castle or else to the shop. In the shop
 * each offer first gets its best tile, and the offers are then weighed against each other by the
 * danger and the time gone by. Spending coins on troops and skills stands apart from this and
 * needs only the player's data.
 */
#include "hextools/Players/HumanPlayer.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/base/Random.h"
#include "engine/time/Time.h"
#include "hexgame/Battle/BuffManager.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Battle/StageManager.h"
#include "hexgame/Building/BuildingEconomyController.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/BuildingTables.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Config/TroopTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/UIPerks.h"
#include "hextools/Players/PlayerMoves.h"

namespace Tarnholm {

using engine::Random;

DESCRIBE(HumanPlayer) {}

namespace {

constexpr int SmallTown = 7;  // buildings, before the castle is worth its price
constexpr int GoldToSpare = 35;

bool Chance(float chance) {
  // The comparison is strict, so a chance of 0 never comes true.
  return Random::Value() < chance;
}

// Buys the cheaper of two things, the least costly troop level or the next skill node, and answers
// whether anything was bought. Coins are taken first, and the level or node is raised only if that
// worked.
bool BuyCheapest(PlayerDataManager& player) {
  PlayerTroops& troops = *player.Troops();
  PlayerSkillTree& skills = *player.SkillTree();

  TroopId cheapest = TroopId::None;
  int cost = 0;
  for (const ConfigTroopUnlockRecord& troop : ConfigManager::TroopUnlock->Records()) {
    if (troop.Stage > player.Profile()->GetCompletedStage() + 1 || !troops.CanUpgradeTroop(troop.Id))
      continue;
    int next = ConfigManager::TroopLevel->GetTroopLevel(troops.GetTroopLevel(troop.Id) + 1)->CostCoin;
    // A cost of 0 means that no troop has been found yet; at equal prices the first one stays.
    if (cost > 0 && next >= cost) continue;
    cheapest = troop.Id;
    cost = next;
  }

  int node = skills.GetUnlockedSkillNumber() + 1;
  const ConfigSkillTreeUnlockRecord* skill = ConfigManager::SkillTreeUnlock->GetSkillRecordByIndex(node);
  // The node must be strictly cheaper: 30 against a troop's 40 buys the node, 40 against 40 the
  // troop.
  if (skills.IsBuyable() && skill && (cost == 0 || skill->Cost < cost) &&
      player.Coin()->Subtract(skill->Cost, "SkillTreeUpgrade")) {
    skills.SetUnlockedSkillNumber(node);
    return true;
  }

  if (cost == 0 || !player.Coin()->Subtract(cost, "TroopUpgrade")) return false;
  troops.SetTroopLevel(cheapest, troops.GetTroopLevel(cheapest) + 1);
  return true;
}

}  // namespace

void HumanPlayer::SpendCoins() {
  // Goes on until neither a troop nor a node can be paid for. The player must exist, which the
  // caller has to check.
  while (BuyCheapest(*PlayerDataManager::Instance())) {
  }
}

HumanPlayer::Habits HumanPlayer::HabitsOf(PlayerKind kind, int stage) {
  static constexpr Habits Beginner{5, 0.25f, 0.15f, 0.15f, 0}, Casual{4, 0.6f, 0.45f, 0.45f, 30},
      Average{3, 0.75f, 0.6f, 0.6f, 20}, Planner{1.5f, 1, 1, 1, 5};
  // Buys whatever he can pay, puts it anywhere, and learns from defeats alone.
  if (kind == PlayerKind::Hasty) return {4, 0, 0, 0, 0};
  const Habits& last = kind == PlayerKind::Casual ? Casual : kind == PlayerKind::Average ? Average : Planner;
  // Habits move from the beginner's to those of the kind as stages pass. An Average player on
  // stage 11 has learnt 10 / 20 = 0.5, so his Pause is 4 and his Thought 0.5.
  const float learnt = std::clamp(static_cast<float>(stage - 1) / last.Lessons, 0.0f, 1.0f);
  auto mix = [&](float Habits::* habit) { return engine::Lerp(Beginner.*habit, last.*habit, learnt); };
  return {mix(&Habits::Pause), mix(&Habits::Thought), mix(&Habits::Neighbours), mix(&Habits::Care), 0};
}

void HumanPlayer::OnWake() {
  SetKind(PlayerKind::Average);
}

// Replaces the habits as a whole, so defeats are the total and do not add up over calls. Needs a
// battle, whose stage it reads.
void HumanPlayer::SetKind(PlayerKind kind, int defeats) {
  constexpr float PerDefeat = 0.1f, Most = 0.5f;
  _habits = HabitsOf(kind, GamePlayManager::Instance()->CurrentStageId());
  // Each defeat closes a tenth of the gap to 1, up to half of it. Three defeats lift a Thought of
  // 0.5 to 0.65; the Pause stays as it is.
  const float lesson = std::min(PerDefeat * static_cast<float>(defeats), Most);
  for (float Habits::* habit : {&Habits::Thought, &Habits::Neighbours, &Habits::Care}) {
    _habits.*habit = engine::Lerp(_habits.*habit, 1.0f, lesson);
  }
}

void HumanPlayer::OnUpdate() {
  const StageManager* stage = StageManager::InBattle();
  if (!stage || stage->IsEnded()) return;
  // Stands before the test for a pause, so perks are picked even while the battle is halted. The
  // clock and the wait below stand still meanwhile.
  ChoosePerk();
  if (TD::TDObjectManager::Instance()->IsPause) return;
  _seconds += engine::Time::Delta();
  if ((_wait -= engine::Time::Delta()) > 0) return;
  _wait = _habits.Pause;
  Act();
}

void HumanPlayer::ChoosePerk() const {
  const std::vector<UIRogueliteChoiceItem*> perks = PerksToChoose();
  if (perks.empty()) return;
  UIRogueliteChoiceItem* chosen =
      perks[static_cast<size_t>(Random::Range(0, static_cast<int>(perks.size())))];
  // The random choice holds unless he thinks; then the perk judged best at this time replaces it.
  if (Chance(_habits.Thought)) {
    chosen = *std::max_element(perks.begin(), perks.end(), [this](const auto* a, const auto* b) {
      return JudgePerk(a->Id(), _seconds) < JudgePerk(b->Id(), _seconds);
    });
  }
  chosen->OnBtnClick();
}

void HumanPlayer::Act() const {
  const float danger = JudgeDanger(_seconds);
  // Either call answers true when it has used up the turn, and the shop is then left alone.
  if (SellFullBank() || TendCastle(danger)) return;
  BuildingShopUI* shop = OpenShop();
  if (!shop) return;
  const Deal deal = ChooseDeal(*shop, danger);
  if (deal.Slot) {
    // A deal he cannot pay yet ends the turn without a purchase or a reroll, which is how he saves
    // for it.
    if (shop->CanAfford(deal.Slot->Item()->Cost)) DragFromShop(*deal.Slot, deal.Coord);
  } else if (shop->CanAfford(GoldToSpare) && Chance(std::max(0.3f, _habits.Care))) {
    shop->OnRerollClick();
  }
}

bool HumanPlayer::SellFullBank() const {
  for (BuildingController* building : BuildingManager::InBattle()->Buildings()) {
    auto* bank = dynamic_cast<BuildingBankController*>(building);
    if (!bank || !bank->Config() || bank->StoredGold() < bank->Config()->BankMaxStored) continue;
    // The chance is drawn anew for each full bank on every turn, so one overlooked now may be sold
    // later.
    if (bank->IsUnderConstruction() || !Chance(_habits.Care)) continue;
    bank->Sell();
    // Leaves at once, so the list is not walked any further after a sale.
    return true;
  }
  return false;
}

// True means that the turn belongs to the castle, either for an upgrade or for saving towards one.
bool HumanPlayer::TendCastle(float danger) const {
  GamePlayManager& battle = *GamePlayManager::Instance();
  BuildingManager& buildings = *battle.BuildingManager();
  BuildingController* castle = buildings.GetCastle(BuildingTeam::Blue);
  BuildingUpgradeInfo info;
  if (!castle || castle->IsUnderConstruction() || !buildings.TryGetUpgradeInfo(castle, info)) return false;
  const auto own = std::count_if(
      buildings.Buildings().begin(), buildings.Buildings().end(),
      [](const BuildingController* building) { return building->Team() == BuildingTeam::Blue; });
  // Where there is no room left everybody sees that only a larger castle helps.
  const bool isFull = FindSpots(*ConfigManager::Building->GetByIdAndStar("Farmland", 1)).empty();
  // Soldiers come first. If a perk pays for upgrades, he saves up for one.
  const bool hasTroops = battle.ActiveTroopCount() > 0;
  const BuffManager& perks = *BuffManager::InBattle();
  const bool isPaid = hasTroops && (perks.GetTokenPerUpgradeBonus() > 0 || perks.GetExpPerUpgradeBonus() > 0);
  const bool isWise = hasTroops && own >= SmallTown && Chance(_habits.Care);
  // A full board is reason enough by itself; the other two reasons also need troops in the field.
  if (!isFull && !isPaid && !isWise) return false;
  if (info.CanAfford) return buildings.TryUpgradeFromPopup(castle);
  // Saves only when the price is near and the danger low. At a cost of 100 that takes more than 75
  // gold and a danger below 2.5, or more than 50 and below 4 if a perk pays.
  return static_cast<float>(battle.Gold()) > (isPaid ? 0.5f : 0.75f) * static_cast<float>(info.Cost) &&
         danger < (isPaid ? 4.0f : 2.5f);
}

HumanPlayer::Deal HumanPlayer::ChooseDeal(const BuildingShopUI& shop, float danger) const {
  // Falls from about 2.7 at the start to 1 after 100 seconds and 0 from 160 on.
  const float greed = std::max(0.0f, (160 - _seconds) / 60);
  const bool thinks = Chance(_habits.Thought);
  Deal best;
  for (int slot = 0; slot < shop.SlotCount(); ++slot) {
    const std::optional<BuildingShopItem>& item = shop.GetSlot(slot)->Item();
    // With some thought he also waits for what he can nearly pay.
    if (!item || item->Locked || !shop.CanAfford(item->Cost - (thinks ? 15 : 0))) continue;
    Deal deal = FindPlace(shop, slot);
    // The bar of 0.7 applies to the place's own gain, before danger or greed changes it.
    if (!deal.Slot || (thinks && deal.Gain < 0.7f)) continue;
    const ConfigBuildingRecord* row =
        ConfigManager::Building->GetByIdAndStar(engine::EnumName(item->Id), item->Star);
    // FindPlace gives a slot only when the offer has its row, so the row can be used here. Without
    // thought, chance alone ranks the offers.
    deal.Gain = thinks ? deal.Gain * (ServesWar(*row) ? danger : greed) : Random::Value();
    if (!best.Slot || deal.Gain > best.Gain) best = deal;
  }
  return best;
}

HumanPlayer::Deal HumanPlayer::FindPlace(const BuildingShopUI& shop, int slot) const {
  const BuildingManager& buildings = *BuildingManager::InBattle();
  const BuildingShopItem& item = *shop.GetSlot(slot)->Item();
  const ConfigBuildingRecord* row =
      ConfigManager::Building->GetByIdAndStar(engine::EnumName(item.Id), item.Star);
  if (!row) return {};
  const bool looks = Chance(_habits.Neighbours);
  const float perRow = ServesWar(*row) ? 0.03f : -0.03f;  // soldiers to the front, farms to the back

  Deal best;
  float bestScore = 0;
  for (const BuildingSpot& spot : FindSpots(*row)) {
    if (!shop.CanAcceptDrop(slot, spot.Coord)) continue;  // a lesson wants another one
    const float gain = JudgeBuilding(*row, spot.Around);
    // This small chance scatters buildings when he does not look, and decides between nearly equal
    // places when he does. Four rows make 0.12, more than it can outweigh.
    float score = Random::Range(0.0f, 0.1f);
    // Row is read straight from the tile, so the spots must lie on the board.
    if (looks) score += gain + perRow * static_cast<float>(buildings.TryGetTile(spot.Coord)->Row);
    if (best.Slot && score <= bestScore) continue;
    // Hands on the bare gain, without row or chance, because ChooseDeal compares different
    // buildings by it.
    best = {shop.GetSlot(slot), spot.Coord, gain};
    bestScore = score;
  }
  return best;
}

}  // namespace Tarnholm
