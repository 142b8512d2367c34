/*
 * Plays the game for a simulated player, using the game's own models for spells, book, idle reward
 * and pets but a clock of its own. PlayDay goes through the day's sessions, and Play repeats book,
 * pets, dungeons and a stage fight until the session is over. PassTime carries fights and absences
 * alike to the clock and the models that run by it. Progress is kept as snapshots, news and the
 * moments at which stages were reached; what is open depends on _highest, not on the stage being
 * fought.
 */
#include "balance/Player.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/time/Time.h"
#include "game/Runtime/Config/ConfigBattleStageWave.h"
#include "game/Runtime/Config/ConfigCurrency.h"
#include "game/Runtime/Config/ConfigDungeonBossEggProbability.h"
#include "game/Runtime/Config/ConfigDungeonStageReward.h"
#include "game/Runtime/Config/ConfigDungeonStageWave.h"
#include "game/Runtime/Config/ConfigPetLevelUp.h"
#include "game/Runtime/Config/ConfigProbabilityLevel.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraDefine.h"

namespace Quillora::Balance {

using Tables = VelmoraConfigManager;
using enum CurrencyType;

namespace {

constexpr double Minute = 60, Hour = 3600, Day = 24 * Hour;
constexpr double StageChange = 1, DeathReturn = 2.5;
constexpr double SecondsPerAutoCraft = 0.5;
constexpr int KeysPerDay = 2;
constexpr int64_t Epoch = 1'700'006'400;  // a midnight; eggs hatch by the calendar

}  // namespace

Player::Player(Habits habits, const Campaign& campaign)
    : _habits(std::move(habits)), _campaign(campaign), _saved(*VelmoraPlayerDataManager::InstanceOrNew()) {
  _saved.SetupSync();
  // Here and below the callbacks capture this, so the player must stay where it is in memory until
  // the destructor removes them.
  engine::Time::SetUtcSource([this] { return static_cast<double>(Epoch) + _now; });
  // Gems have two accounts: most code here uses _wallet, the pets spend from the saved one. The
  // saved one takes over the wallet's balance just before a payment and hands the new balance back
  // after it.
  _saved.Gem()->OnBeforeSubtract.Add([this] { _saved.Gem()->Set(_wallet.Get(Gem)); });
  _saved.Gem()->OnChangeValue.Add([this](int64_t, int64_t balance) { _wallet.Set(Gem, balance); });
  for (const ConfigCurrencyRecord& record : Tables::Currency->Records()) {
    _wallet.Set(record.Currency, record.StartValue);
  }
  _now = _habits.First.Hour * Hour;
  _reached[0] = {};
  TakeSnapshot();
}

Player::~Player() {
  engine::Time::SetUtcSource({});
  _saved.Gem()->OnBeforeSubtract.RemoveAll();
  _saved.Gem()->OnChangeValue.RemoveAll();
}

void Player::PlayDay() {
  // Tell writes to the last list, so the day's list must exist before anything is played.
  _news.emplace_back();
  // Keys are set, not added, so unused ones do not carry over.
  _dungeonKeys = {{Thief, KeysPerDay}, {Boss, KeysPerDay}};
  if (_day == 0) Play(_habits.First.Minutes * Minute);
  for (const Session& session : _habits.Daily) {
    double begin = _day * Day + session.Hour * Hour;
    // Skips sessions whose start has passed. On the first day a player who began at 12.5 for 25
    // minutes misses those at 8 and 12.5 and goes on at 17.5.
    if (begin <= _now) continue;
    PassTime(begin - _now);
    Play(session.Minutes * Minute);
  }
  ++_day;
}

void Player::PassTime(double seconds) {
  _now += seconds;
  _idle.Tick(static_cast<float>(seconds));
  _book.Tick(static_cast<float>(seconds));
}

void Player::Play(double seconds) {
  double end = _now + seconds;
  ClaimIdleReward();
  // The end is checked only between rounds, so the last round may run past it.
  while (_now < end) {
    TendBook();
    TendPets();
    EnterDungeons();
    FightStage();
    if (_idle.PendingEssence() >= 10) ClaimIdleReward();
  }
  ClaimIdleReward();
}

bool Player::IsOpen(GameplayFeatureType feature) const {
  // Goes by the highest stage, so falling back after a defeat closes nothing.
  return VelmoraDefine::GameplayFeatureUnlock.at(feature).IsReachedAt(_campaign.Chapter(_highest),
                                                                      _campaign.Number(_highest));
}

// --------------------------------------------------------------------------------------------------- battle

Fighter Player::MakeFighter() const {
  return Fighter(_spells.GetAllSlots(), EquippedPets());
}

void Player::FightStage() {
  // Kept because _stage moves on before the fight is recorded.
  int foughtStage = _stage;
  const std::vector<Room>& rooms = _campaign.Rooms(_stage);
  FightResult result = RunStage(MakeFighter(), rooms, _random);
  double seconds = result.Seconds + (result.IsWon ? StageChange : DeathReturn);
  PassTime(seconds);
  // Counts only time spent fighting, unlike _now, which also runs while the player is away.
  _played += seconds;

  int chapter = _campaign.Chapter(_stage), number = _campaign.Number(_stage);
  // Cleared rooms pay even when the stage is lost. Gold is paid for each enemy, gems once for each
  // room: three slots at 5 gold give 15.
  for (int room = 0; room < result.ClearedRooms; ++room) {
    const ConfigBattleStageWaveRecord* row = Tables::BattleStageWave->Get(chapter, number, room + 1);
    for (const EnemyGroup& group : rooms[static_cast<std::size_t>(room)]) {
      Earn(Gold, row->RewardGold * static_cast<int64_t>(group.Slots.size()));
    }
    Earn(Gem, row->RewardGem);
  }
  if (!result.IsWon) {
    // After a defeat he drops back one stage, but not below the first, and has to win that one
    // before he meets the hard one again.
    _stage = std::max(0, _stage - 1);
  } else if (_stage + 1 < _campaign.StageCount()) {
    ++_stage;
  } else {
    Tell(End);
  }
  if (_stage > _highest) {
    _highest = _stage;
    _reached[_stage] = {_now / Hour - _habits.First.Hour, _played / Minute};
    VelmoraProfileModel& profile = _saved.Profile()->Model();
    profile.HighestChapter = _campaign.Chapter(_stage);
    profile.HighestStage = _campaign.Number(_stage);
    if (profile.HighestStage == 1) Tell(fmt::format("chapter {}", profile.HighestChapter));
    for (const auto& [feature, point] : VelmoraDefine::GameplayFeatureUnlock) {
      // Goes through all open features each time; Tell drops those already told.
      if (IsOpen(feature)) Tell(engine::EnumName(feature));
    }
    if (_saved.Pet()->GetUnlockedPetSlotCount() > 1) {
      Tell(fmt::format("pet slot {}", _saved.Pet()->GetUnlockedPetSlotCount()));
    }
  }
  // Crafting runs alongside the fight, so it gets the same seconds and does not move the clock.
  Craft(seconds);
  TakeSnapshot();
  // TakeSnapshot leaves Fight empty, and the entry it has just added is completed here.
  _course.back().Fight = {foughtStage, result};
}

// -------------------------------------------------------------------------------------------------- crafting

void Player::Craft(double seconds) {
  double perCraft = IsOpen(GameplayFeatureType::AutoCraft) ? SecondsPerAutoCraft : _habits.SecondsPerCraft;
  _craftTime += seconds;
  // Time is checked first, so Essence is spent only on a craft that fits. 30 seconds at 2.5 each
  // allow 12 crafts.
  while (_craftTime >= perCraft && _wallet.TrySpend(Essence, 1)) {
    _craftTime -= perCraft;
    CraftOne();
  }
  // Without Essence the time would pile up and later be spent all at once; at most one craft's
  // worth is kept.
  _craftTime = std::min(_craftTime, perCraft);
}

void Player::CraftOne() {
  VelmoraCraftResult result = _spells.TryCraftPreview(_book);
  _seenSpells.insert(result.CraftedItem->SpellId);
  Tell(fmt::format("{} spells", engine::EnumName(result.CraftedItem->GetRarity())));
  if (!result.RequiresChoice) {
    _spells.ApplyCraftResult(result);
    return;
  }
  bool isBetter = result.CraftedItem->GetScore() > result.ExistingItem->GetScore();
  if (isBetter) _spells.ResolveCraftConflictEquip(result.SlotIndex, result.CraftedItem);
  // The worse of the two is sold. On equal scores the existing spell stays.
  Earn(Gold, _spells.GetSellGold(isBetter ? result.ExistingItem : result.CraftedItem));
}

void Player::TendBook() {
  if (!IsOpen(GameplayFeatureType::Probability)) return;
  while (true) {
    // Each round collects a finished upgrade, starts the next and tries to speed it up. A
    // successful speed-up leads to another round that can collect it; otherwise the loop ends.
    if (_book.TryApplyUpgrade()) _book.TryGrantLevelReward(_claimedRewards, _spells);
    _book.TryStartUpgrade(_wallet);
    // With 130 gems, a price of 40 and a reserve of 100, only 90 would remain, so he waits.
    bool canAfford = _wallet.Get(Gem) - _book.GetSpeedUpGemCost() >= _habits.GemReserve;
    if (!(_book.IsSpeedUpFree() || canAfford) || !_book.TrySpeedUpWithGem(_wallet)) return;
  }
}

void Player::ClaimIdleReward() {
  // Read before Claim and added only to _earned, because Claim itself pays into the wallet; Earn
  // would count the gold twice.
  int64_t gold = _idle.PendingGold();
  if (IsOpen(GameplayFeatureType::IdleReward) && _idle.Claim(_wallet))
    _earned[Gold] += static_cast<double>(gold);
}

// ------------------------------------------------------------------------------------------ pets and
// dungeons

std::vector<std::shared_ptr<PetData>> Player::EquippedPets() const {
  std::vector<std::shared_ptr<PetData>> pets;
  _saved.Pet()->GetEquippedPets(pets);
  return pets;
}

void Player::TendPets() {
  if (!IsOpen(GameplayFeatureType::Pet)) return;
  VelmoraPlayerPet& pets = *_saved.Pet();
  // Buys only with twice the price in hand, so one price is left over.
  if (_wallet.Get(Gem) >= 2 * VelmoraDefine::EggIncubateSlotPrice) {
    pets.TryUnlockIncubatingSlot(pets.GetUnlockedIncubatingSlotCount(), *_saved.Gem());
  }
  bool hasNewPet = false;
  for (int slot = 0; slot < pets.GetUnlockedIncubatingSlotCount(); ++slot) {
    std::shared_ptr<PetData> pet;
    if (pets.TryHatchEgg(slot, {}, pet)) {
      Tell(fmt::format("{} pets", engine::EnumName(pet->GetRarity())));
      hasNewPet = true;
    }
    std::vector<EggData> eggs;
    // Asked again for each slot, because the slot before may have taken an egg.
    pets.GetEggsOwned(eggs);
    if (!eggs.empty()) pets.TryIncubateEgg(slot, eggs.back());
  }
  if (!hasNewPet) return;

  // The best fight, the others feed them.
  std::vector<std::shared_ptr<PetData>> owned;
  pets.GetPetsOwned(owned);
  std::sort(owned.begin(), owned.end(), [](const auto& a, const auto& b) {
    auto worth = [](const PetData& pet) {
      // Compared from left to right, so rarity decides first and experience second; the rest
      // settles ties.
      return std::tuple(pet.GetRarity(), pet.Exp, pet.Type, pet.PassiveData.Bonus, pet.PassiveData.Type);
    };
    return worth(*a) > worth(*b);
  });
  std::size_t slots = static_cast<std::size_t>(pets.GetUnlockedPetSlotCount());
  for (std::size_t i = 0; i < std::min(slots, owned.size()); ++i) pets.Equip(*owned[i], static_cast<int>(i));
  if (owned.size() <= slots) return;
  int most = Tables::PetLevelUp->Records().Last()->GetExp(owned[0]->GetRarity());
  // Finds the first fighting pet with less experience than most, or else the last one that fights.
  // It stays below slots, so the pet being fed is never among those fed to it.
  std::size_t hungry = 0;
  while (hungry + 1 < slots && owned[hungry]->Exp >= most) ++hungry;
  pets.LevelUp(*owned[hungry], {owned.begin() + static_cast<std::ptrdiff_t>(slots), owned.end()}, {});
}

void Player::EnterDungeons() {
  for (const char* mode : {Thief, Boss}) {
    UnlockPoint point = VelmoraDefine::DungeonModeUnlock.at(DungeonModeTypeExtensions::ParseOrNone(mode));
    bool isOpen = point.IsReachedAt(_campaign.Chapter(_highest), _campaign.Number(_highest));
    if (isOpen) Tell(mode);
    while (isOpen && _dungeonKeys[mode] > 0) {
      int before = _dungeonKeys[mode];
      EnterDungeon(mode);
      // An entry that pays nothing keeps its key, and without this the loop would try the same
      // fight forever.
      if (_dungeonKeys[mode] == before) break;
    }
  }
}

// Tries the next stage; if that is too hard, the best one so far is paid again without a fight.
void Player::EnterDungeon(const char* mode) {
  // The number of stages won, and so also the index from 0 of the next one. With 10 stages to a
  // chapter, 12 means chapter 2, stage 3.
  int& best = _dungeonStages[mode];
  int perChapter = Tables::DungeonStageWave->GetMaxStage(mode, 1);
  int next = std::min(best, Tables::DungeonStageWave->GetMaxStage(mode) - 1);
  FightResult result = RunStage(
      MakeFighter(), Campaign::DungeonRooms(mode, next / perChapter + 1, next % perChapter + 1), _random);
  PassTime(result.Seconds + DeathReturn);
  _played += result.Seconds + DeathReturn;
  if (result.IsWon) {
    best = next + 1;
    if (next % perChapter == 0) Tell(fmt::format("{} chapter {}", mode, next / perChapter + 1));
  }
  // Nothing has been won yet, so there is nothing to pay and the key is kept.
  if (best == 0) return;
  --_dungeonKeys[mode];
  TakeDungeonReward(mode, best - 1);
}

void Player::TakeDungeonReward(const char* mode, int stage) {
  int perChapter = Tables::DungeonStageWave->GetMaxStage(mode, 1);
  int chapter = stage / perChapter + 1, number = stage % perChapter + 1;
  if (mode == std::string_view(Thief)) {
    for (const ConfigDungeonStageRewardRecord& reward : Tables::DungeonStageReward->GetByMode(mode)) {
      if (reward.Chapter != chapter || reward.Stage != number) continue;
      Earn(Gold, reward.Gold);
      Earn(Essence, reward.Essence);
    }
    return;
  }
  const auto& weights =
      Tables::DungeonBossEggProbability->ResolveForProgress(mode, chapter, number)->ParseRarityWeights();
  for (int egg = 0; egg < 2; ++egg) {
    // Weights are taken as parts of 100. With 70, 25 and 5, a draw of 80 leaves 10 after the first
    // and -15 after the second, so the second rarity is chosen. If they add up to less than 100, a
    // high draw gives no egg.
    double drawn = _random.NextDouble() * 100;
    for (auto [rarity, weight] : weights) {
      drawn -= weight;
      if (drawn >= 0) continue;
      std::string id = "egg_" + engine::EnumName(rarity);
      // Position 4 is the first letter after "egg_"; adding 32 turns an ASCII capital into its
      // small letter, so Common becomes egg_common.
      id[4] = static_cast<char>(id[4] + 32);
      _saved.Pet()->AddEggs({{.Uid = "", .Id = id}});
      break;
    }
  }
}

// --------------------------------------------------------------------------------------------------- records

void Player::Earn(CurrencyType currency, int64_t amount) {
  _wallet.Add(currency, amount);
  // Spending does not lower this sum, so snapshots show income, not the balance.
  _earned[currency] += static_cast<double>(amount);
}

void Player::Tell(std::string news) {
  if (_told.insert(news).second) _news.back().push_back(std::move(news));
}

const Player::Moment* Player::ReachedAt(int stage) const {
  auto found = _reached.find(stage);
  // Null for a stage not reached; otherwise it points into _reached and is good only while the
  // player lives.
  return found == _reached.end() ? nullptr : &found->second;
}

void Player::TakeSnapshot() {
  Fighter wizard = MakeFighter();
  double rarity = 0;
  for (const auto& spell : _spells.GetAllSlots()) {
    // A level adds a hundredth: rarity value 3 at level 21 counts 3.2. Empty slots count as 0,
    // since the sum is later divided by all slots.
    if (spell) rarity += static_cast<int>(spell->GetRarity()) + (spell->Level - 1) / 100.0;
  }
  _course.push_back({.Fight = {},
                     .Hours = _now / Hour - _habits.First.Hour,
                     .Stage = _highest,
                     .Strength = wizard.Strength(),
                     .Power = wizard.Power(),
                     .Gold = _earned[Gold],
                     .Gems = _earned[Gem],
                     .Rarity = rarity / VelmoraInventorySystem::SLOT_COUNT,
                     .Book = _book.CurrentLevel(),
                     .Crafts = _spells.TotalCraftCount(),
                     .Essence = _wallet.Get(Essence),
                     .Spells = static_cast<int>(_seenSpells.size()),
                     .DungeonStages = _dungeonStages[Thief] + _dungeonStages[Boss]});
}

}  // namespace Quillora::Balance
