/*
 * Keeps the perks of a battle: which can be offered, which were taken and what they are worth.
 * Setup fills the pool of offers and has to come first. Gifts filters that pool by what helps the
 * town now, Draw picks offers from it by weight, and Take raises a perk's star and removes it from
 * the pool when it is full. AddPerk also applies what works at once, while other bonuses are
 * summed up when the getters are asked. Many checks compare ids by their order, so the order of
 * RogueliteChoiceId matters here.
 */
#include "hexgame/Battle/BuffManager.h"

#include <algorithm>
#include <optional>

#include "engine/base/Random.h"
#include "engine/time/Time.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

using enum RogueliteChoiceId;

DESCRIBE(BuffManager) {}

BuffManager* BuffManager::InBattle() {
  GamePlayManager* battle = GamePlayManager::Instance();
  return battle ? battle->BuffManager() : nullptr;
}

namespace {

// Seconds of unpaused battle between two payments.
constexpr float TokenInterval = 20;

// By their weights. The last draw of a pool takes its first perk if all weights are 0.
const PerkRateData* RandomPerk(std::span<const PerkRateData> perks) {
  if (perks.empty()) return nullptr;
  float total = 0;
  for (const PerkRateData& perk : perks) total += perk.Rate;
  float drawn = engine::Random::Range(0.0f, total);
  float sum = 0;
  for (const PerkRateData& perk : perks) {
    sum += perk.Rate;
    // With weights 50, 30 and 20, a draw of 60 passes the first sum of 50 and stops at 80, the
    // second perk. Being strict, it never stops at a weight of 0.
    if (drawn < sum) return &perk;
  }
  return &perks.front();
}

// Both ends belong to the range; it holds what the enum lists between them.
bool IsWithin(RogueliteChoiceId id, RogueliteChoiceId first, RogueliteChoiceId last) {
  return id >= first && id <= last;
}

// For the perks of one kind of troops.
std::optional<BuildingId> BarracksOf(RogueliteChoiceId id) {
  if (IsWithin(id, SwordsmanHpRare, SwordsmanBarracksSpawnSpeedLegendary))
    return BuildingId::SwordsmanBarracks;
  if (IsWithin(id, ArcherHpRare, ArcheryBarracksSpawnSpeedLegendary)) return BuildingId::ArcheryBarracks;
  if (IsWithin(id, KnightHpRare, KnightBarracksSpawnSpeedLegendary)) return BuildingId::KnightBarracks;
  return {};
}

// What perks for all troops and for one kind of them can have in common, and gold.
enum class Stat { Health, Attack, Speed, Gold };

std::optional<Stat> StatOf(RogueliteChoiceId id) {
  constexpr int Rarities = 3, Stats = 3;
  if (id >= PlayerTokenPer20sRare) return Stat::Gold;
  const bool isForAll = IsWithin(id, TroopHpRare, BuildingSpawnSpeedLegendary);
  if (!isForAll && !BarracksOf(id)) return {};
  const auto first = static_cast<int>(isForAll ? TroopHpRare : SwordsmanHpRare);
  // Three rarities make a stat, three stats a kind. An offset of 13 from the first perk is 13 / 3
  // = 4, and 4 % 3 = 1, so Attack. This needs the kinds to follow the swordsmen's without gaps, in
  // the order of Stat.
  return static_cast<Stat>((static_cast<int>(id) - first) / Rarities % Stats);
}

// The same for all troops and for one kind of them, gold now and gold later, or the same twice: one is
// plainly less than the other, whatever their rarities.
bool AreAlike(RogueliteChoiceId id, RogueliteChoiceId other) {
  const auto* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(id);
  const auto* its = ConfigManager::RogueliteChoice->GetRogueliteChoice(other);
  if (row && its && row->Icon == its->Icon) return true;
  // The first test is needed since two empty results would compare equal. The same stat for two
  // different kinds is a real choice. Two rarities of one kind's perk pass here too, so they are
  // alike only through the icon above.
  return StatOf(id) && StatOf(id) == StatOf(other) && !(BarracksOf(id) && BarracksOf(other));
}

bool IsPercentage(RogueliteChoiceId id) {
  // A perk without a stat counts as Gold here, so it isn't a percentage.
  return StatOf(id).value_or(Stat::Gold) != Stat::Gold;
}

// Spawn speed isn't among them: AddPerk uses this to decide whether the active troops need new
// stats.
bool IsTroopStat(RogueliteChoiceId id) {
  return IsWithin(id, TroopHpRare, TroopAtkLegendary) ||
         IsWithin(id, SwordsmanHpRare, SwordsmanAtkLegendary) ||
         IsWithin(id, ArcherHpRare, ArcherAtkLegendary) || IsWithin(id, KnightHpRare, KnightAtkLegendary);
}

bool PaysLittleByLittle(RogueliteChoiceId id) {
  return IsWithin(id, BuildingSpawnSpeedRare, BuildingSpawnSpeedLegendary) ||
         IsWithin(id, SwordsmanBarracksSpawnSpeedRare, SwordsmanBarracksSpawnSpeedLegendary) ||
         IsWithin(id, ArcheryBarracksSpawnSpeedRare, ArcheryBarracksSpawnSpeedLegendary) ||
         IsWithin(id, KnightBarracksSpawnSpeedRare, KnightBarracksSpawnSpeedLegendary) ||
         IsWithin(id, PlayerExpPerUpgradeRare, PlayerTokenPer20sLegendary);
}

// How much of what the player's barracks cost went into that kind.
float ShareOfArmy(BuildingId barracks, const BuildingManager& town) {
  int all = 0, ofKind = 0;
  for (const BuildingController* building : town.Buildings()) {
    const ConfigBuildingRecord* row = building->Config();
    if (building->Team() != BuildingTeam::Blue || !row || row->Type != BuildingType::Military) continue;
    all += row->Cost;
    if (building->Id() == barracks) ofKind += row->Cost;
  }
  return all > 0 ? static_cast<float>(ofKind) / static_cast<float>(all) : 0;
}

}  // namespace

void BuffManager::Setup(int stage) {
  _dctPerks.clear();
  _tokenTimer = 0;
  _rogueliteExp = 0;
  _rogueliteLevel = 1;
  _lstPerkRate.clear();
  for (const ConfigRogueliteChoiceRecord& perk : ConfigManager::RogueliteChoice->Records()) {
    // A stage of 0 or less opens the whole table, whatever the stage a perk needs.
    if (stage <= 0 || stage >= perk.StageUnlock) _lstPerkRate.push_back({perk.Id, perk.Rate});
  }
  // Until this is set, experience and gold are ignored, and no time is counted.
  _isInit = true;
}

void BuffManager::AddRogueliteExp(int exp) {
  if (exp <= 0 || !_isInit) return;
  // Added as double, since an int sum could overflow.
  _rogueliteExp = engine::ToInt32(static_cast<double>(_rogueliteExp) + exp);
  if (ConfigManager::RogueliteLevel->HasData()) {
    _rogueliteLevel = ConfigManager::RogueliteLevel->GetLevelByExp(_rogueliteExp);
  }
  // Comes last, so that whoever it reaches finds the new experience and level.
  OnRogueliteAddExp(exp);
}

void BuffManager::AddToken(int amount) {
  GamePlayManager* battle = GamePlayManager::Instance();
  if (_isInit && battle) battle->AddGold(amount);
}

// Gold for the time that passes; none while the battle stands still.
void BuffManager::OnUpdate() {
  const GamePlayManager* battle = GamePlayManager::Instance();
  const int bonus = _isInit && !(battle && battle->IsPaused()) ? GetTokenPer20sBonus() : 0;
  // Time without such a perk isn't counted, but what the timer already holds is kept.
  if (bonus <= 0) return;
  _tokenTimer += engine::Time::Delta();
  // A long frame can pay more than once: from 41 seconds it pays twice and leaves 1.
  for (; _tokenTimer >= TokenInterval; _tokenTimer -= TokenInterval) AddToken(bonus);
}

bool BuffManager::HelpsTown(RogueliteChoiceId id) const {
  constexpr int SmallPerks = 3;  // so many may be rare ones; later they would hardly be felt
  constexpr int SlowPerks = 2;   // so many may be those that pay little by little
  // Stars of a castle for which so much gold is much, every now and then or at once.
  constexpr int YoungCastle = 1, SmallCastle = 2;
  const BuildingManager* town = BuildingManager::InBattle();
  if (!town) return true;
  const auto* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(id);
  // Rare perks are left out from level 5 on, those that pay slowly from level 4 on.
  if (row && row->Rarity == RogueliteChoiceRarity::Rare && _rogueliteLevel > SmallPerks + 1) return false;
  if (PaysLittleByLittle(id) && _rogueliteLevel > SlowPerks + 1) return false;
  constexpr float Most = 0.6f;  // of the army, else they are hardly felt
  // As 0.6 is more than half, the perks of at most one kind can pass at a time.
  if (const auto barracks = BarracksOf(id)) return ShareOfArmy(*barracks, *town) >= Most;
  // From here on it is about the perks at the end of the enum, which depend on the castle's next
  // upgrade: if there is none, they are refused.
  if (id < PlayerTokenPerUpgradeLegendary) return true;

  BuildingUpgradeInfo castle;
  if (!town->TryGetCastleUpgradeInfo(BuildingTeam::Blue, castle)) return false;
  if (id < PlayerTokenPer20sRare) return true;
  const int stars = id < PlayerTokenReceiveRare ? YoungCastle : SmallCastle;
  // Gold must still be short of the upgrade. Regular gold passes for a castle going to star 2 at
  // most, gold at once for one going to star 3 at most.
  return GamePlayManager::Instance()->Gold() < castle.Cost && castle.NextStar <= stars + 1;
}

// Works on a copy: a perk that doesn't help now stays in the pool and may help later.
std::vector<PerkRateData> BuffManager::Gifts() const {
  std::vector<PerkRateData> gifts = _lstPerkRate;
  std::erase_if(gifts, [this](const PerkRateData& perk) { return !HelpsTown(perk.Id); });
  return gifts;
}

// The value at the star that taking it once more would reach; 0 for an id that the table lacks.
float BuffManager::NextValue(RogueliteChoiceId id) const {
  const auto* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(id);
  const PerkBuff* taken = GetPerkBuff(id);
  const int star = taken ? taken->Star : 0;
  return !row ? 0 : star == 0 ? row->Star1 : star == 1 ? row->Star2 : row->Star3;
}

float BuffManager::GainFrom(RogueliteChoiceId id) const {
  // A new star replaces the old value, so from 5 to 8 the gain is 3. From PlayerTokenReceiveRare
  // on, each taking pays out in full, so nothing is deducted.
  return NextValue(id) - (id < PlayerTokenReceiveRare ? GetPerkBuffValue(id) : 0);
}

bool BuffManager::IsChoice(RogueliteChoiceId id, RogueliteChoiceId other) const {
  if (AreAlike(id, other)) return false;
  const auto* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(id);
  const auto* its = ConfigManager::RogueliteChoice->GetRogueliteChoice(other);
  if (!row || !its || row->Rarity == its->Rarity) return true;
  const auto [rarer, lesser] = row->Rarity > its->Rarity ? std::pair(id, other) : std::pair(other, id);
  // Percentages of different rarities are a choice only if the rarer gives at least as much. If it
  // would give 10 at its first star and the lesser 15 at its third, the pair is refused.
  return !IsPercentage(id) || !IsPercentage(other) || NextValue(rarer) >= NextValue(lesser);
}

// From the first pool as long as it has any that leave the player a choice, then from the next. Only when
// there are no others left come those that don't.
std::vector<RogueliteChoiceId> BuffManager::Draw(int count,
                                                 const std::vector<std::vector<PerkRateData>>& pools) const {
  std::vector<RogueliteChoiceId> offers;
  for (const bool isChoice : {true, false}) {
    // Each pool is copied, so the second pass starts again with the perks that the first one
    // struck out.
    for (std::vector<PerkRateData> left : pools) {
      while (std::ssize(offers) < count) {
        // Repeated after each pick, since a new offer can rule out more. The second pass only
        // removes what is already offered.
        std::erase_if(left, [&](const PerkRateData& perk) {
          return std::ranges::any_of(offers, [&](RogueliteChoiceId offer) {
            return offer == perk.Id || (isChoice && !IsChoice(offer, perk.Id));
          });
        });
        const PerkRateData* perk = RandomPerk(left);
        // An empty pool hands over to the next one; if they all run dry, fewer than count are
        // offered.
        if (!perk) break;
        offers.push_back(perk->Id);
      }
    }
  }
  return offers;
}

std::vector<RogueliteChoiceId> BuffManager::RandomLstPerk(int count) const {
  return Draw(count, {Gifts()});
}

std::vector<RogueliteChoiceId> BuffManager::RandomLstPerkByRarityPriority(
    int count, std::span<const RogueliteChoiceRarity> priority) const {
  std::vector<std::vector<PerkRateData>> pools;
  for (RogueliteChoiceRarity rarity : priority) {
    // One pool per rarity, in the order of priority, so a later rarity is drawn from only when the
    // earlier ones run short.
    std::erase_if(pools.emplace_back(Gifts()), [rarity](const PerkRateData& perk) {
      const auto* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(perk.Id);
      return !row || row->Rarity != rarity;
    });
  }
  return Draw(count, pools);
}

const PerkBuff* BuffManager::Take(RogueliteChoiceId id) {
  const ConfigRogueliteChoiceRecord* row = ConfigManager::RogueliteChoice->GetRogueliteChoice(id);
  auto taken = _dctPerks.find(id);
  // Nothing is taken if the table lacks the perk or it already has all its stars.
  if (!row || (taken != _dctPerks.end() && taken->second.Star >= taken->second.MaxStar)) return nullptr;
  PerkBuff& perk = taken != _dctPerks.end() ? taken->second : _dctPerks[id];
  // A star of 0 marks an entry just made, which gets its id and limit here.
  if (perk.Star == 0) perk = {.Id = id, .MaxStar = row->MaxStack};
  ++perk.Star;
  // The value is replaced, not added to; beyond the third star it would stay at that of the third.
  if (perk.Star == 1) perk.Value = row->Star1;
  if (perk.Star == 2) perk.Value = row->Star2;
  if (perk.Star == 3) perk.Value = row->Star3;
  if (perk.Star >= perk.MaxStar) {
    // A full perk leaves the pool, so that it isn't offered again.
    std::erase_if(_lstPerkRate, [id](const PerkRateData& offer) { return offer.Id == id; });
  }
  return &perk;
}

// For a battle that is resumed. It uses Take and not AddPerk, so gold once received isn't paid
// again and nothing is refreshed. Setup has to run before it, as it would clear these perks.
void BuffManager::GoOnFrom(int exp, const std::map<RogueliteChoiceId, int>& perks) {
  for (const auto& [id, times] : perks) {
    for (int i = 0; i < times; ++i) Take(id);
  }
  _rogueliteExp = exp;
  _rogueliteLevel = ConfigManager::RogueliteLevel->GetLevelByExp(exp);
}

void BuffManager::AddPerk(RogueliteChoiceId id) {
  const PerkBuff* perk = Take(id);
  if (!perk) return;
  // Perks from this id on pay once, at each taking, the value of the star just reached.
  if (id >= PlayerTokenReceiveRare) AddToken(engine::ToInt32(engine::RoundEven(perk->Value)));
  GamePlayManager* battle = GamePlayManager::Instance();
  // Troops and buildings already in the battle have to be told to take over the new bonus.
  if (battle && IsTroopStat(id)) battle->RefreshActiveTroopStats();
  if (battle && id >= BuildingHpRare && id <= BuildingHpLegendary) battle->RefreshActiveBuildingStats();
}

const PerkBuff* BuffManager::GetPerkBuff(RogueliteChoiceId id) const {
  auto found = _dctPerks.find(id);
  return found == _dctPerks.end() ? nullptr : &found->second;
}

float BuffManager::GetPerkBuffValue(RogueliteChoiceId id) const {
  const PerkBuff* perk = GetPerkBuff(id);
  return perk ? perk->Value : 0;
}

// Adds up the three rarities of a perk, whose ids have to follow each other, starting with the
// rare one. With 5 from the first, 10 from the second and the third not taken, it is 15.
float BuffManager::SumFrom(RogueliteChoiceId rare) const {
  float sum = 0;
  for (int rarity = 0; rarity < 3; ++rarity) {
    sum += GetPerkBuffValue(static_cast<RogueliteChoiceId>(static_cast<int>(rare) + rarity));
  }
  return sum;
}

float BuffManager::GetTroopHpBonus() const {
  return SumFrom(TroopHpRare);
}
float BuffManager::GetTroopAttackBonus() const {
  return SumFrom(TroopAtkRare);
}
float BuffManager::GetBuildingSpawnSpeedBonus() const {
  return SumFrom(BuildingSpawnSpeedRare);
}
float BuffManager::GetBuildingHpBonus() const {
  return SumFrom(BuildingHpRare);
}

// Just the part for this class; what holds for all troops comes from the overload without a class.
float BuffManager::GetTroopHpBonus(UnitClass unitClass) const {
  switch (unitClass) {
    case UnitClass::Warrior:
      return SumFrom(SwordsmanHpRare);
    case UnitClass::Ranger:
      return SumFrom(ArcherHpRare);
    case UnitClass::Knight:
      return SumFrom(KnightHpRare);
    default:
      return 0;
  }
}

float BuffManager::GetTroopAttackBonus(UnitClass unitClass) const {
  switch (unitClass) {
    case UnitClass::Warrior:
      return SumFrom(SwordsmanAtkRare);
    case UnitClass::Ranger:
      return SumFrom(ArcherAtkRare);
    case UnitClass::Knight:
      return SumFrom(KnightAtkRare);
    default:
      return 0;
  }
}

// Other buildings than these three barracks get 0 here.
float BuffManager::GetBarracksSpawnSpeedBonus(BuildingId id) const {
  switch (id) {
    case BuildingId::SwordsmanBarracks:
      return SumFrom(SwordsmanBarracksSpawnSpeedRare);
    case BuildingId::ArcheryBarracks:
      return SumFrom(ArcheryBarracksSpawnSpeedRare);
    case BuildingId::KnightBarracks:
      return SumFrom(KnightBarracksSpawnSpeedRare);
    default:
      return 0;
  }
}

int BuffManager::GetTokenPerUpgradeBonus() const {
  // A single id is read, not three rarities. Halves go to the even number, so 2.5 gives 2.
  return engine::ToInt32(engine::RoundEven(GetPerkBuffValue(PlayerTokenPerUpgradeLegendary)));
}
int BuffManager::GetExpPerUpgradeBonus() const {
  return engine::ToInt32(engine::RoundEven(SumFrom(PlayerExpPerUpgradeRare)));
}
int BuffManager::GetTokenPer20sBonus() const {
  return engine::ToInt32(engine::RoundEven(SumFrom(PlayerTokenPer20sRare)));
}

}  // namespace Tarnholm
