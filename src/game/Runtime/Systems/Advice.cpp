/*
 * Turns the state of a running game into short texts that tell the player what to do next. Chances
 * asks the live systems anew at each call and answers with numbers and yes or no; Advice puts
 * those answers into words after a defeat or for a call back to the game. The goals count progress
 * in dungeons, pets and the book and name one next step for each. Whatever has to be tried out,
 * such as a fed pet or a new spell, is tried on copies or imagined spells and judged by the power
 * it would give.
 */
#include "game/Runtime/Systems/Advice.h"

#include <algorithm>
#include <cctype>
#include <climits>
#include <tuple>

#include "engine/base/Random.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

using Orvo::Format;
using BookLevel = Chances::BookLevel;

namespace {

constexpr int GemsForOneToSpend = 10;
constexpr std::ptrdiff_t EggsToHatch = 6;   // for three days
constexpr int64_t EssenceWorthTheWay = 10;  // for who has none
constexpr int BattlesToNearKing = 3;
constexpr int LevelsWorthAnHeir = 4;
constexpr int SpellsToLookAt = 64;
constexpr int GreatGain = 10;  // of power

// Null as long as there is no saved data, so the questions about pets test it first and then
// answer with zero, false or nothing.
VelmoraPlayerPet* Pets() {
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  return saved ? saved->Pet() : nullptr;
}

}  // namespace

// What he could do -----------------------------------------------------------------------------------------

bool Chances::CanCraft() const {
  return _game.Wallet()->Get(CurrencyType::Essence) > 0;
}

bool Chances::CanStartAuto() const {
  return CanCraft() && _game.CanAutoCraft() && !_game.IsAutoCraftEnabled();
}

// Zero also stands for a chest that isn't open yet or can't be claimed, so callers need no test of
// their own.
int64_t Chances::ChestEssence() const {
  const bool canTake =
      _game.IsFeatureReached(GameplayFeatureType::IdleReward) && _game.IdleReward()->CanClaim();
  return canTake ? _game.IdleReward()->PendingEssence() : 0;
}

bool Chances::IsChestFull() const {
  return ChestEssence() > 0 && _game.IdleReward()->IsCollectionCapped();
}

// The order of the tests decides: a closed book hides all else, and a finished upgrade is told
// before a running one. Only a book that is at rest is checked for a next level and its price.
BookLevel Chances::NextBookLevel() const {
  const VelmoraProbabilitySystem& book = *_game.Probability();
  const ConfigProbabilityLevelRecord* level = book.CurrentConfig();
  if (!_game.IsFeatureReached(GameplayFeatureType::Probability)) return BookLevel::Closed;
  if (book.IsUpgradeCompleted()) return BookLevel::Learned;
  if (book.IsUpgrading()) {
    // A speed-up that costs 0 gems passes CanSpareGems even with an empty purse, so a free one is
    // Skippable too.
    return CanSpareGems(book.GetSpeedUpGemCost()) ? BookLevel::Skippable : BookLevel::Learning;
  }
  if (!level || !VelmoraConfigManager::ProbabilityLevel->Get(book.CurrentLevel() + 1)) return BookLevel::None;
  // The price of leaving a level stands in the record of that level, not in that of the next one.
  const bool canPay = _game.Wallet()->Get(CurrencyType::Gold) >= level->UpgradeGoldCost;
  return canPay ? BookLevel::Affordable : BookLevel::TooDear;
}

bool Chances::CanSpareGems(int64_t price) const {
  // A price of 30 gems is spared only by a player who has 300 or more.
  return GemsForOneToSpend * price <= _game.Wallet()->Get(CurrencyType::Gem);
}

// On the first days the next rarity is soon found; later each takes days, and until then every little helps.
int Chances::Trifle(VelmoraRarity rarity) const {
  // A gain must be greater than this to count: with 3, a spell that adds 3 power is passed over
  // and one that adds 4 counts.
  return rarity < VelmoraRarity::Sacred && PercentOfRarer(rarity) > 0 ? 3 : 0;
}

// Estimated from sample spells. The shared random numbers go on as if none had been drawn.
Chances::Outlook Chances::LookAhead(VelmoraRarity rarity) const {
  constexpr int Slots = VelmoraInventorySystem::SLOT_COUNT;
  // The fixed seed gives the same samples each time, so the answer changes only when the game
  // does. Leaving the function before the state is put back would make the real draws go on from
  // this seed.
  const uint64_t chance = engine::Random::Shared().State;
  engine::Random::Seed(0);
  const int trifle = Trifle(rarity);
  int gains = 0, greatGains = 0;
  for (int slot = 0; slot < Slots; ++slot) {
    const auto worn = _game.Inventory()->GetSlot(slot);
    // A slot that wears something two or more rarities higher is not sampled, but it still counts
    // in All. So if half of the slots are skipped, the share of gains can't rise above 0.5.
    if (worn && static_cast<int>(worn->GetRarity()) > static_cast<int>(rarity) + 1) continue;
    for (int i = 0; i < SpellsToLookAt; ++i) {
      // The gain is the change in the player's whole power, not the worth of the spell alone, and
      // it may be negative.
      const int gain = _game.PowerWith(slot, _game.Inventory()->Imagine(slot, rarity)) - _game.Power();
      gains += gain > trifle;
      greatGains += gain > GreatGain;
    }
  }
  engine::Random::Shared().State = chance;
  constexpr float All = Slots * SpellsToLookAt;
  return {static_cast<float>(gains) / All, static_cast<float>(greatGains) / All};
}

float Chances::PercentOfRarer(VelmoraRarity rarity) const {
  const ConfigProbabilityLevelRecord* level = _game.Probability()->CurrentConfig();
  float rarer = 0;
  // Without a level record the loop doesn't run and the answer is 0, as it is for Divine, which
  // has nothing above it.
  for (int i = static_cast<int>(rarity) + 1; level && i <= static_cast<int>(VelmoraRarity::Divine); ++i)
    rarer += level->ChanceOf(static_cast<VelmoraRarity>(i));
  return rarer;
}

// The more often rarer spells come, the more gains a rarity must bring to deserve its tick: while they hardly
// come, the player has little else to decide. After the last battle any gain is good news. Spell levels rise
// with each craft, even of spells that are sold: so slots that were left behind gain much at once. Else it
// takes clearly more to be ticked again, and the advice rarely changes. The first day's rarities are soon
// outgrown.
Chances::Tick Chances::BestTick(VelmoraRarity rarity) const {
  const float rarer = PercentOfRarer(rarity);
  const auto [share, great] = LookAhead(rarity);
  // With rarer spells at 3 percent, the tick goes off below a share of 0.3 and on from 0.95. At 1
  // percent the bounds are 0.2 and 0.85, at 5 percent 0.45 and 0.98.
  float least = std::clamp(rarer / 10, 0.2f, 0.45f), again = std::min(least + 0.65f, 0.98f);
  if (_game.IsCampaignWon() && rarer < 3) least = 0.01f, again = 0.02f;
  // From Ancient upwards, great gains in 40 percent of the samples are enough by themselves,
  // however high the other bound is.
  if (share >= again || (great >= 0.4f && rarity >= VelmoraRarity::Ancient)) return Tick::On;
  // Whatever lies between the bounds gives Leave, so small changes don't turn a tick on and off. A
  // share of 0.25 under a bound of 0.3 is also left alone if 0.2 or more are great gains.
  return share < least && great < 0.2f ? Tick::Off : Tick::Leave;
}

int Chances::Keys() const {
  VelmoraDungeonRuntimeService* dungeons = VelmoraDungeonRuntimeService::Instance();
  return dungeons ? dungeons->CountKeys() : 0;
}

int Chances::Keys(DungeonModeType dungeon) const {
  VelmoraDungeonRuntimeService* dungeons = VelmoraDungeonRuntimeService::Instance();
  const auto* mode =
      dungeons ? dungeons->TryGetMode(DungeonModeTypeExtensions::ToConfigValue(dungeon)) : nullptr;
  // Keys for a dungeon that can't be entered count as none, so no advice sends the player to a
  // closed door.
  return mode && dungeons->CanEnter(*mode) ? dungeons->GetAvailableKeysForMode(*mode) : 0;
}

int Chances::WaitingEggs() const {
  // An egg for an empty nest counts as one, and only when no egg is ready: 3 ready eggs give 3,
  // none ready and an empty nest give 1.
  return Pets() ? std::max(Pets()->CountReadyEggs(), int{Pets()->HasEggForNest()}) : 0;
}

bool Chances::HasSpareEggs() const {
  return Pets() && !Pets()->Model().OwnedEggs.empty();
}

bool Chances::HasPetForTeam() const {
  return Pets() && Pets()->HasPetForTeam();
}

std::vector<EggData> Chances::EggsToEat() const {
  std::vector<EggData> eggs;
  if (Pets()) Pets()->GetEggsOwned(eggs);
  VelmoraPlayerPet::SortBestFirst(eggs);
  // The best six are kept for hatching and the rest is food: of 8 eggs the last 2 are returned, of
  // 4 none. The minimum keeps the erased range within a short list.
  eggs.erase(eggs.begin(), eggs.begin() + std::min(EggsToHatch, std::ssize(eggs)));
  return eggs;
}

// Finds the team member that gains the most power if it gets all spare pets and eggs in one meal.
// While a place in the team can be filled, nobody is to be fed, since a spare pet may be wanted
// there.
std::shared_ptr<PetData> Chances::PetToFeed() const {
  if (!Pets() || HasPetForTeam()) return nullptr;
  std::vector<VelmoraPlayerPet::Pet> team, spare;
  Pets()->GetEquippedPets(team);
  Pets()->GetPetsOwned(spare);
  std::erase_if(spare, [](const auto& pet) { return Pets()->FindEquippedSlotByUid(pet->Uid) >= 0; });
  const std::vector<EggData> eggs = EggsToEat();
  if (spare.empty() && eggs.empty()) return nullptr;
  VelmoraPlayerPet::Pet best;
  int most = _game.Power();
  for (const VelmoraPlayerPet::Pet& pet : team) {
    // The lists share the player's own pet objects, so the trial needs a copy: adding to pet->Exp
    // would really feed it.
    auto fed = std::make_shared<PetData>(*pet);
    fed->Exp += Pets()->CalculateLevelUpExpGain(*pet, spare, eggs);
    std::vector<VelmoraPlayerPet::Pet> strengthened = team;
    std::ranges::replace(strengthened, pet, fed);
    const int power = _game.PowerWith(strengthened);
    // Only more power than now counts, so the result stays null if the food changes nothing. Of
    // equal gains the first in the team wins.
    if (power > most) best = pet;
    most = std::max(most, power);
  }
  return best;
}

// Looks for a pet of higher rarity that should take over what a lower one was fed. Every pair of
// an owned elder and a member of the best possible team is tried, and the pair with the most power
// is kept.
std::optional<Chances::Heir> Chances::BestHeir() const {
  if (!Pets()) return {};
  std::vector<VelmoraPlayerPet::Pet> owned;
  Pets()->GetPetsOwned(owned);
  const auto places = static_cast<size_t>(Pets()->GetUnlockedPetSlotCount());
  // Takes its list by value, because it sorts and shortens it: of 5 pets with 2 open slots the
  // best 2 remain.
  auto teamOf = [places](std::vector<VelmoraPlayerPet::Pet> pets) {
    VelmoraPlayerPet::SortBestFirst(pets);
    pets.resize(std::min(pets.size(), places));
    return pets;
  };
  const std::vector<VelmoraPlayerPet::Pet> team = teamOf(owned);
  std::optional<Heir> best;
  const VelmoraStrength now = _game.StrengthWith(team);
  // The bar is the better of today's power and that of the best team, so a gain that comes from
  // just choosing better pets isn't credited to the meal.
  int most = std::max(_game.Power(), now.Power());
  for (const VelmoraPlayerPet::Pet& elder : owned) {
    for (const VelmoraPlayerPet::Pet& pet : team) {
      // The elder must have more experience and a lower rarity. This also keeps a pet from being
      // fed to itself.
      if (elder->Exp <= pet->Exp || elder->GetRarity() >= pet->GetRarity()) continue;
      auto fed = std::make_shared<PetData>(*pet);
      fed->Exp += Pets()->CalculateLevelUpExpGain(*pet, {elder}, {});
      const int level = VelmoraPlayerPet::GetLevel(*fed);
      // A pet at level 6 must reach level 10 at least, or the sacrifice isn't worth telling.
      if (level < VelmoraPlayerPet::GetLevel(*pet) + LevelsWorthAnHeir) continue;
      std::vector<VelmoraPlayerPet::Pet> others = owned;
      std::ranges::replace(others, pet, fed);
      // The elder is eaten, so it must leave the pool before the new team is chosen from it.
      std::erase(others, elder);
      const VelmoraStrength then = _game.StrengthWith(teamOf(std::move(others)));
      if (then.Power() <= most || !then.IsFeltAfter(now)) continue;
      most = then.Power();
      best = {.Pet = pet, .Elder = elder, .Level = level};
    }
  }
  return best;
}

// An elder that sits in a slot has to be taken off the team first, so the text names that step
// too.
std::string Chances::Heir::Text() const {
  return Format(Pets()->FindEquippedSlotByUid(Elder->Uid) < 0
                    ? "Feed {0} to {1}: Lv.{2} at once!"
                    : "Take {0} off the team and feed it to {1}: Lv.{2}!",
                Elder->GetName(), Pet->GetName(), Level);
}

// Words ----------------------------------------------------------------------------------------------------

std::string Advice::WhereEssenceIs(VelmoraPrototypeGame& game) {
  // The thief comes before the chest, and a chest with less than 10 essence is treated as still
  // filling.
  const Chances chances(game);
  if (chances.Keys(DungeonModeType::HammerThief) > 0) return "Win essence from the Hammer Thief in Dungeons!";
  if (chances.ChestEssence() >= EssenceWorthTheWay) return "Open your chest for essence!";
  return game.IsFeatureReached(GameplayFeatureType::IdleReward)
             ? "Your chest is gathering essence. Come back later!"
             : "Win battles: soon a chest gathers essence for you!";
}

// Gathers all advice that fits, in the order of the tests below, and returns at least one entry.
std::vector<Advice> Advice::AfterDefeat(VelmoraPrototypeGame& game) {
  std::vector<Advice> all;
  auto add = [&all](bool helps, const char* text, AdvicePlace place) {
    if (helps) all.push_back({text, place});
  };
  using enum AdvicePlace;
  const Chances chances(game);
  const BookLevel book = chances.NextBookLevel();
  const bool hasThief = chances.Keys(DungeonModeType::HammerThief) > 0,
             hasChest = chances.ChestEssence() >= EssenceWorthTheWay;

  // The place is chosen by the same order as in WhereEssenceIs, thief before chest, so that the
  // text and the place it leads to agree.
  if (!chances.CanCraft() && (hasThief || hasChest)) {
    all.push_back({WhereEssenceIs(game), hasThief ? Dungeons : Chest});
  }
  add(chances.HasPetForTeam(), "There is room for another pet. Tap Pets!", Pets);
  add(chances.WaitingEggs() > 0, "An egg is waiting in Pets. Hatch it for a stronger team!", Pets);
  add(book == BookLevel::Affordable || book == BookLevel::Learned,
      "Level up your book: it brings better spells!", Book);
  if (book == BookLevel::Skippable) {
    add(true,
        game.Probability()->IsSpeedUpFree() ? "Your book's next level is free. Take it!"
                                            : "Finish your book's upgrade with a few gems!",
        Book);
  }
  if (const auto heir = chances.BestHeir()) all.push_back({heir->Text(), Pets});
  add(chances.PetToFeed() != nullptr,
      chances.EggsToEat().empty() ? "Feed your spare pets to your team: it grows stronger!"
                                  : "Feed spare eggs and pets to your team: it grows stronger!",
      Pets);
  // Spare eggs should be used first, so Boss Rush is named only when none are left.
  add(chances.Keys(DungeonModeType::BossRush) > 0 && !chances.HasSpareEggs(),
      "Win eggs in Boss Rush: pets make you stronger!", Dungeons);
  add(chances.CanStartAuto(), "Auto finds stronger spells faster!", Auto);
  // Asks for essence in hand because a player without any was already sent to the thief by the
  // first entry.
  add(chances.CanCraft() && hasThief, "The Hammer Thief has gold and essence for you!", Dungeons);
  add(chances.CanCraft() && chances.IsChestFull(), "Your chest is full of gold and essence!", Chest);
  add(book == BookLevel::Learning, "Your book is learning. Its next level brings rare spells more often!",
      Book);
  if (all.empty()) {
    all.push_back({chances.CanCraft() ? "Craft stronger spells and try again!" : WhereEssenceIs(game), None});
  }
  return all;
}

std::string Advice::WhatIsReady(VelmoraPrototypeGame& game) {
  const Chances chances(game);
  std::vector<std::string> ready;
  auto add = [&ready](int count, const char* one, const char* many) {
    // A count of zero adds nothing. The yes or no answers come in as 0 or 1, so their empty plural
    // is never used.
    if (count > 0) ready.push_back(count == 1 ? one : Format(many, count));
  };
  add(chances.WaitingEggs(), "an egg", "{0} eggs");
  add(chances.NextBookLevel() == BookLevel::Learned, "your book's next level", "");
  add(chances.Keys(), "a key", "{0} keys");
  add(chances.IsChestFull(), "a full chest", "");
  if (ready.empty()) return chances.ChestEssence() > 0 ? "Your chest has something for you." : "";

  std::string news = ready.front();
  // Three entries become "an egg, 2 keys and a full chest": a comma before the middle one, "and"
  // before the last.
  for (size_t i = 1; i < ready.size(); ++i) news += (i + 1 < ready.size() ? ", " : " and ") + ready[i];
  news.front() = static_cast<char>(std::toupper(news.front()));
  // A single entry may still be plural, and then it starts with a digit: "3 keys are waiting", but
  // "A key is waiting".
  return news + (ready.size() == 1 && !std::isdigit(news.front()) ? " is waiting for you."
                                                                  : " are waiting for you.");
}

namespace {

// What is within reach, and how far the player is on the whole.
Goal OfDungeons() {
  // The counts take in all modes, even locked ones. The next step is taken from the open mode with
  // the fewest stages done, so that the player is led to where he is furthest behind.
  Goal goal{.What = "Dungeon difficulties"};
  VelmoraDungeonRuntimeService* service = VelmoraDungeonRuntimeService::Instance();
  if (!service) return goal;
  int fewest = INT_MAX;
  for (const auto& mode : service->GetDungeonModes()) {
    const int done = service->GetLastCompletedStage(mode.ModeType),
              all = service->GetMaxConfigStage(mode.ModeType);
    goal.Done += done;
    goal.All += all;
    UnlockPoint gate;
    int chapter, stage;
    // Skips a mode that is finished or no further behind than the one already chosen: with 12, 7
    // and 9 stages done, the second is named. As fewest changes only after all tests, a locked
    // mode can't push out an open one.
    if (done >= std::min(all, fewest) || !service->IsModeUnlockedByMainProgress(mode, gate) ||
        !service->TryResolveChapterStage(mode.ModeType, done + 1, chapter, stage))
      continue;
    fewest = done;
    goal.Next = Format("{0} {1}-{2}", mode.Name, chapter, stage);
  }
  return goal;
}

// The next level of one of them that he will feel in battle: the one that takes least food.
std::string NextPetLevel(const VelmoraPrototypeGame& game, const std::vector<VelmoraPlayerPet::Pet>& team) {
  const auto& levels = VelmoraConfigManager::PetLevelUp->Records();
  const VelmoraStrength now = game.StrengthWith(team);
  std::string next;
  int food = INT_MAX;
  for (const auto& pet : team) {
    // One copy serves for all levels: strengthened holds the same object, so setting fed->Exp
    // below changes the trial team as well.
    const auto fed = std::make_shared<PetData>(*pet);
    std::vector<VelmoraPlayerPet::Pet> strengthened = team;
    std::ranges::replace(strengthened, pet, fed);
    for (const ConfigPetLevelUpRecord& level : levels) {
      fed->Exp = level.GetExp(pet->GetRarity());
      if (fed->Exp <= pet->Exp) continue;
      // Stops at the first level that needs no less food than the best so far. This relies on
      // records that stand in rising order of experience.
      if (fed->Exp - pet->Exp >= food) break;
      const VelmoraStrength then = game.StrengthWith(strengthened);
      // The last level is accepted even if it isn't felt, so a pet close to the top still has
      // something to aim for.
      if (!then.IsFeltAfter(now) && &level != levels.Last()) continue;
      food = fed->Exp - pet->Exp;
      const std::vector<std::string> changes = then.ChangesSince(now);
      next = Format("Lv.{0} for {1}{2}", level.Level, pet->GetName(),
                    changes.empty() ? "" : ", " + changes.front());
      break;
    }
  }
  return next;
}

Goal OfPets(const VelmoraPrototypeGame& game) {
  Goal goal{.What = "Pet levels"};
  if (!Pets() || !VelmoraConfigManager::PetLevelUp) return goal;
  std::vector<VelmoraPlayerPet::Pet> team;
  Pets()->GetEquippedPets(team);
  for (const auto& pet : team) goal.Done += VelmoraPlayerPet::GetLevel(*pet);
  // Empty places count as missing levels: with 3 places and a top level of 20 the whole is 60, and
  // two pets at levels 5 and 7 make 12 of it.
  goal.All = VelmoraDefine::MAX_EQUIPPED_PETS * VelmoraConfigManager::PetLevelUp->Records().Last()->Level;
  goal.Next = NextPetLevel(game, team);
  return goal;
}

Goal OfBook(const VelmoraPrototypeGame& game) {
  Goal goal{.What = "Book level"};
  const auto& levels = VelmoraConfigManager::ProbabilityLevel;
  if (!levels) return goal;
  goal.Done = game.Probability()->CurrentLevel();
  goal.All = levels->GetMaxLevel();
  // A book that isn't open yet shows its counts but has no next step.
  if (!game.IsFeatureReached(GameplayFeatureType::Probability)) return goal;
  const BookStep step = Advice::NextBookStep(game);
  // Without a step from the table the text falls back to the plain next level. At the top level
  // there is none, but AllOpen drops the goal then.
  goal.Next = step.Level ? Format("Lv.{0} of your book, for {1}{2} spells", step.Level->Level,
                                  step.OneIn > 0 ? "more " : "", VelmoraUtils::GetDisplayName(step.Rarity))
                         : Format("Lv.{0} of your book", goal.Done + 1);
  return goal;
}

std::vector<std::string> WithinReach(const VelmoraPrototypeGame& game) {
  std::vector<std::string> all;
  std::vector<Goal> goals = Goal::AllOpen(game);
  const auto lowest = game.Inventory()->GetLowest();
  // After the campaign, a better spell is a goal only if the rarity of the weakest one still
  // deserves its tick. The sampling behind BestTick runs only in that case. The entry is added
  // after AllOpen has filtered, as it has no counts to pass with.
  if (lowest && (!game.IsCampaignWon() || Chances(game).BestTick(lowest->GetRarity()) == Chances::Tick::On))
    goals.push_back({.Next = Format("a better {0} spell", lowest->GetElement())});
  for (const Goal& goal : goals) {
    if (!goal.Next.empty()) all.push_back(goal.Wish());
  }
  return all;
}

// A different one each day, and for players who come twice a day at each visit.
std::string OfToday(const std::vector<std::string>& all) {
  if (all.empty()) return {};
  const int64_t halfDays = Orvo::DateUtils::UtcSecondNow() / (12 * 3600);
  // The index is the day, plus 2 in its second half: half-days 10, 11, 12 and 13 give 5, 7, 6 and
  // 8. Adding 1 instead would show the same entry again the next morning.
  return all[static_cast<size_t>(halfDays / 2 + halfDays % 2 * 2) % all.size()];
}

struct King {
  int Chapter = 1, Stage = 1;
  int BattlesLeft = 0;
};

King NextKing(int chapter, int stage) {
  // A player who was thrown back has beaten this land's king already.
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  const int highest = saved && saved->Profile() ? saved->Profile()->Model().HighestChapter : chapter;
  // A player at 3-5 whose highest chapter is 4 is measured from 4-1; if that chapter has 10
  // stages, its king is 9 battles away.
  if (highest > chapter) std::tie(chapter, stage) = std::tuple(highest, 1);
  const int last = VelmoraConfigManager::BattleStageWave->GetMaxStage(chapter);
  return {chapter, last, last - stage};
}

}  // namespace

BookStep Advice::NextBookStep(const VelmoraPrototypeGame& game) {
  const auto lowest = game.Inventory()->GetLowest();
  // With no spell worn, the step is sought as if the weakest were Common. The level table must be
  // loaded, which OfBook checks before it calls.
  return VelmoraConfigManager::ProbabilityLevel->GetNextStep(
      game.Probability()->CurrentLevel(), lowest ? lowest->GetRarity() : VelmoraRarity::Common);
}

std::string Advice::WhatAwaits(const VelmoraPrototypeGame& game, int chapter, int stage) {
  // Once the campaign is won there is no king to wait for, so one of the remaining goals takes his
  // place.
  if (game.IsCampaignWon()) {
    const std::vector<std::string> near = WithinReach(game);
    return near.empty() ? "You have won all there is to win!" : OfToday(near);
  }
  const King king = NextKing(chapter, stage);
  const std::string land = game.BattleManager() ? game.BattleManager()->GetLandName(king.Chapter) : "";
  // Without a battle manager or a land name there is nothing to say, and the text is empty.
  if (land.empty()) return {};
  if (king.BattlesLeft <= 0) return Format("The king of {0} awaits you!", land);
  return Format("The king of {0} waits at Battle {1}-{2}.", land, king.Chapter, king.Stage);
}

std::string Advice::WhatIsNear(const VelmoraPrototypeGame& game, int chapter, int stage) {
  std::string king = WhatAwaits(game, chapter, stage);
  // With the king at stage 10, stage 7 leaves 3 battles and names him; at stage 6 he is just one
  // entry in the daily round. After the campaign, WhatAwaits has already picked a goal.
  if (game.IsCampaignWon() || NextKing(chapter, stage).BattlesLeft <= BattlesToNearKing) return king;
  std::vector<std::string> near = WithinReach(game);
  near.push_back(std::move(king));
  return OfToday(near);
}

std::string Goal::Text() const {
  return Format("{0}: {1} of {2}", What, Done, All);
}

std::string Goal::Wish() const {
  return Format("Your next goal: {0}!", Next);
}

std::vector<Goal> Goal::AllOpen(const VelmoraPrototypeGame& game) {
  // Spell levels are no goal: a lower one with better extra stats can be stronger.
  std::vector<Goal> goals = {OfDungeons(), OfPets(game), OfBook(game)};
  // This also removes goals that were returned early for want of a service or table, with both
  // counts still at zero.
  std::erase_if(goals, [](const Goal& goal) { return goal.Done >= goal.All; });
  return goals;
}

}  // namespace Quillora
