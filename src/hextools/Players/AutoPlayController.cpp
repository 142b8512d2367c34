/*
 * Acts at a fixed interval, and each time either deals with offered perks or buys one building.
 * Perks come first: while some are offered nothing is bought, even during the short delay before
 * one is picked. A purchase compares the shop's offers by their type's place in the priority list,
 * then by the score of their best tile, and drags the winner there. Scores come from counting what
 * lies around a tile and weighing the counts by a rule for the building in question.
 */
#include "hextools/Players/AutoPlayController.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/time/Time.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Shop/BuildingShopSlotUI.h"
#include "hexgame/Shop/BuildingShopUI.h"
#include "hexgame/UI/UIPerks.h"
#include "hextools/Players/PlayerMoves.h"

namespace Tarnholm {

DESCRIBE(AutoPlayController) {
  FIELDS(_actionInterval, _roguelitePickDelay, _buildingTypePriority);
}

void AutoPlayController::OnUpdate() {
  _timer += engine::Time::Delta();
  if (_timer < _actionInterval) return;
  // Starts again from zero, so a long frame leads to one action and not to several in a row.
  _timer = 0;
  if (!ChoosePerk()) Buy();
}

bool AutoPlayController::ChoosePerk() {
  std::vector<UIRogueliteChoiceItem*> perks = PerksToChoose();
  if (perks.empty()) {
    _rogueliteTimer = 0;
    return false;
  }
  // This runs once per interval, so a whole interval is added. With 0.25 and a delay of 0.35, the
  // first call waits at 0.25 and the second picks at 0.5.
  _rogueliteTimer += _actionInterval;
  if (_rogueliteTimer < _roguelitePickDelay) return true;
  _rogueliteTimer = 0;
  RogueliteChoiceRarity best = RogueliteChoiceRarity::Rare;
  for (const UIRogueliteChoiceItem* perk : perks) best = std::max(best, perk->GetRarity());
  // Keeps only the perks of the highest rarity found, and chance decides among those.
  std::erase_if(perks, [best](const UIRogueliteChoiceItem* perk) { return perk->GetRarity() != best; });
  perks[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(perks.size())))]->OnBtnClick();
  return true;
}

void AutoPlayController::Buy() {
  const BuildingShopUI* shop = OpenShop();
  if (!shop) return;

  BuildingShopSlotUI* chosen = nullptr;
  Spot chosenSpot;
  auto bestPriority = _buildingTypePriority.end();
  for (int i = 0; i < shop->SlotCount(); ++i) {
    const std::optional<BuildingShopItem>& item = shop->GetSlot(i)->Item();
    if (!item || item->Locked || !shop->CanAfford(item->Cost)) continue;
    const ConfigBuildingRecord* row =
        ConfigManager::Building->GetByIdAndStar(engine::EnumName(item->Id), item->Star);
    if (!row) continue;
    // A smaller iterator means a more wanted type. A type missing from the list gets the end, so
    // it is bought only if no listed one can be.
    auto priority = std::find(_buildingTypePriority.begin(), _buildingTypePriority.end(), row->Type);
    std::optional<Spot> spot = priority <= bestPriority ? FindBestSpot(*row) : std::nullopt;
    // A better type wins whatever its score: an Economy offer at 0 replaces a Military one at 10.
    // Within a type only a higher score does, so the earlier slot keeps a tie.
    if (!spot || (chosen && priority == bestPriority && spot->Score <= chosenSpot.Score)) continue;
    chosen = shop->GetSlot(i);
    chosenSpot = *spot;
    bestPriority = priority;
  }
  if (chosen) DragFromShop(*chosen, chosenSpot.Coord);
}

std::optional<AutoPlayController::Spot> AutoPlayController::FindBestSpot(
    const ConfigBuildingRecord& row) const {
  std::optional<Spot> best;
  for (const BuildingSpot& spot : FindSpots(row)) {
    float score = GetScore(row, spot.Around);
    // Equal scores keep the spot found first; nothing comes back if there is no spot at all.
    if (!best || score > best->Score) best = {spot.Coord, score};
  }
  return best;
}

float AutoPlayController::GetScore(const ConfigBuildingRecord& row,
                                   const std::vector<HexCoord>& around) const {
  const BuildingManager& buildings = *BuildingManager::InBattle();
  float empty = 0, economy = 0, military = 0, workshop = 0, windmill = 0, swordsman = 0, gold = 0;
  // One neighbour can raise several counts, by its type and by its id, while a free tile counts as
  // empty only in Blue's area.
  for (HexCoord cell : around) {
    const BuildingController* other = buildings.TryGetBuildingAt(cell);
    const HexTile* tile = buildings.TryGetTile(cell);
    if (!other && tile && tile->Area == HexArea::Blue) ++empty;
    if (!other || other->Team() != BuildingTeam::Blue || !other->Config()) continue;
    BuildingType type = other->Config()->Type;
    std::optional<BuildingId> id = other->Id();
    economy += type == BuildingType::Economy;
    military += type == BuildingType::Military;
    workshop += type == BuildingType::Workshop;
    windmill += id == BuildingId::WindmillBarn;
    swordsman += id == BuildingId::SwordsmanBarracks;
    gold += id == BuildingId::Castle || id == BuildingId::Farmland || id == BuildingId::Bank ||
            id == BuildingId::Mine;
  }
  switch (engine::ParseEnum<BuildingId>(row.Id).value_or(BuildingId::Castle)) {
    case BuildingId::Castle:
    case BuildingId::Farmland:
    case BuildingId::Bank:
      // Two economy neighbours and one windmill in the counts give 0.5 * 2 + 3 * 1 = 4.
      return 0.5f * economy + 3 * windmill;
    case BuildingId::WindmillBarn:
      return 5 * gold + 0.5f * empty;
    case BuildingId::Mine:
      return 5 * empty + 2 * windmill;
    case BuildingId::SwordsmanBarracks:
      return 6 * swordsman;
    case BuildingId::ArcheryBarracks:
    case BuildingId::EngineerGuild:
      return 5 * workshop;
    case BuildingId::KnightBarracks:
      return 5 * economy;
    case BuildingId::WizardUniversity:
      return 5 * empty;
    case BuildingId::Blacksmith:
    case BuildingId::Armory:
    case BuildingId::Stables:
      return 5 * military;
    default:
      break;
  }
  // Buildings without a rule of their own are judged by type. Where that gives 0 everywhere,
  // FindBestSpot settles on the first spot.
  switch (row.Type) {
    case BuildingType::Economy:
      return 2 * windmill + empty;
    case BuildingType::Military:
      return 2 * workshop + economy;
    case BuildingType::Workshop:
      return 2 * military + 0.5f * workshop;
    default:
      return 0;
  }
}

}  // namespace Tarnholm
