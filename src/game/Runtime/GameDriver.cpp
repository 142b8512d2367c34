/*
 * Plays the game without a person and gives scripts their commands and readings. SimplePlayer is a
 * component that crafts at a set pace and, on each update, improves the book and empties the idle
 * chest. The functions below it parse a command's words, check them against the running game and
 * its tables, and either act or refuse with an example of the right form. The constant at the end
 * registers them with the engine's Driver, so nothing else has to call them.
 */
#include "game/Runtime/GameDriver.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/app/Driver.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Texts.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/SpellTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/Advice.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

DESCRIBE(SimplePlayer) {}

SimplePlayer* SimplePlayer::Begin(float secondsPerCraft) {
  SimplePlayer* player = engine::World::FindFirst<SimplePlayer>();
  if (!player) player = engine::SceneObject::Create("SimplePlayer")->AddComponent<SimplePlayer>();
  player->SetEnabled(true);
  // Starting with the whole pause already elapsed makes the first craft due on the next update
  // with a game: at a pace of 2 seconds the count begins at 2, not at 0.
  player->_secondsPerCraft = player->_sinceCraft = secondsPerCraft;
  return player;
}

void SimplePlayer::End() {
  // The component is only switched off, which is why Begin enables whichever one it finds.
  if (SimplePlayer* player = engine::World::FindFirst<SimplePlayer>()) player->SetEnabled(false);
}

void SimplePlayer::OnUpdate() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  // Until there is a wallet, time doesn't count towards the next craft either.
  if (!game || !game->Wallet()) return;
  _sinceCraft += engine::Time::Delta();
  if (_sinceCraft >= _secondsPerCraft) {
    // Time beyond the pause is dropped, so a frame of 5 seconds at a pace of 2 gives one craft,
    // not two.
    _sinceCraft = 0;
    Craft(*game);
  }
  ImproveBook(*game);
  if (Chances(*game).ChestEssence() > 0) game->ClaimIdleReward();
}

void SimplePlayer::Craft(VelmoraPrototypeGame& game) {
  auto* question = Orvo::UI::UIManager::GetVisiblePopup("VelmoraCraftChoice");
  VelmoraCraftResult craft;
  VelmoraPrototypeGame::PendingCraftType pending;
  if (game.IsAutoCraftEnabled()) {
    if (!question) return;  // it crafts by itself, and sells what it needn't ask about
  } else {
    // A craft that still waits for its decision goes first; a new one is made only if there is
    // none. A conflict isn't applied here, but left for the comparison below.
    if (!game.TryGetPendingCraft(craft, pending) && !game.CraftVelmora(craft)) return;
    if (pending != VelmoraPrototypeGame::PendingCraftType::ConflictChoice) game.ApplyCraftResult(craft);
  }

  craft = game.GetPendingCraftConflict();
  // Nothing is left to choose between, because the craft was applied above or there was no
  // conflict.
  if (!craft.Success) return;
  int soldGold = 0;
  const int slot = craft.SlotIndex;
  // Compares the player's whole power with either item in the slot. On a tie the new item doesn't
  // count as better.
  const bool isBetter = game.PowerWith(slot, craft.CraftedItem) > game.PowerWith(slot, craft.ExistingItem);
  game.ResolvePendingCraftSelection(isBetter, soldGold);
  // The choice was made directly in the game, so a popup that still asks for it has to be closed
  // here.
  if (question) question->Hide(true);
}

void SimplePlayer::ImproveBook(VelmoraPrototypeGame& game) {
  using enum Chances::BookLevel;
  // Read once, so that each update takes one step at most; what this step makes possible waits for
  // the next update.
  const Chances::BookLevel next = Chances(game).NextBookLevel();
  if (next == Learned) game.ApplyProbabilityUpgrade();
  if (next == Affordable) game.StartProbabilityUpgrade();
  if (next == Skippable) game.SpeedUpProbabilityUpgrade();
}

// What scripts can do and read in this game besides tapping: ./play game --do "player; wait 10m; print
// Progress"

namespace {

// None outside the game's scenes.
VelmoraPrototypeGame* RunningGame() {
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  // Comes before the look at the wallet, so a script can ask before the game has set itself up. It
  // runs on each request and therefore has to bear repetition.
  if (game) game->InitializeRuntime();
  return game && game->Wallet() ? game : nullptr;
}

bool Give(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  std::optional<CurrencyType> currency = engine::ParseEnum<CurrencyType>(words.front(), true);
  std::optional<int64_t> amount = engine::ParseInt64(words.back());
  VelmoraPrototypeGame* game = RunningGame();
  if (!currency || !amount || !game) return engine::Refuse(answer, "of what, and how much? Essence 100");
  game->Wallet()->Add(*currency, *amount);
  return true;
}

// Eight spells such as players wear in that chapter.
void EquipFor(VelmoraInventorySystem& book, int chapter) {
  constexpr std::array FirstChapters = {1, 1, 2, 3, 4, 6, 9, 14, 19, 28};  // for each rarity
  // Counts the entries up to the chapter, so the array must stay sorted. Chapter 5 has five of
  // them (1, 1, 2, 3, 4) and gets rarity 5; chapter 1 gets 2, and from 28 on it is 10.
  const auto rarity = std::ranges::upper_bound(FirstChapters, chapter) - FirstChapters.begin();
  for (int slot = 0; slot < static_cast<int>(book.GetAllSlots().size()); ++slot) {
    // Slots count from 0 and the spells' elements from 1, hence the shift.
    const std::string element = engine::EnumName(static_cast<Spell>(slot + 1));
    book.ResolveCraftConflictEquip(slot,
                                   book.CreateVelmoraForSetup(fmt::format("{}_{}a", element, rarity), 50));
  }
}

// For a start in a later chapter: the first lesson is over, and the spells fit the place.
void SkipTheBeginning(VelmoraPrototypeGame& game, int chapter) {
  // Anyone who has crafted before keeps the spells that he wears.
  if (game.Inventory()->TotalCraftCount() > 0) return;
  VelmoraCraftResult craft;
  if (game.CraftVelmora(craft)) game.ApplyCraftResult(craft);
  auto* tutorial = Sorvani::Tutorial::TutorialManager::Instance();
  if (tutorial && tutorial->CurrentStep()) tutorial->CurrentStep()->Next();
  EquipFor(*game.Inventory(), chapter);
}

bool GoToStage(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> numbers = engine::Split(arguments, '-');
  // "2-5" gives chapter 2 and stage 5. A single number is both the front and the back, so "3"
  // means 3-3.
  std::optional<int> chapter = engine::ParseInt(numbers.front()), stage = engine::ParseInt(numbers.back());
  VelmoraPrototypeGame* game = RunningGame();
  if (!chapter || !stage || !game) return engine::Refuse(answer, "which one? 2-5");
  SkipTheBeginning(*game, *chapter);
  return game->TryCheatMoveToChapterStage(*chapter, *stage, answer);
}

bool EquipSpell(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  VelmoraPrototypeGame* game = RunningGame();
  VelmoraInventorySystem* book = game ? game->Inventory() : nullptr;
  // The last word is the level: "Fire_3a 20" gives 20, while "Fire_3a" alone has no number there
  // and gets level 1.
  auto spell =
      book ? book->CreateVelmoraForSetup(words.front(), engine::ParseInt(words.back()).value_or(1)) : nullptr;
  if (!spell || !spell->GetSpellConfig()) return engine::Refuse(answer, "there is no such spell: Fire_3a");
  return book->ResolveCraftConflictEquip(
      VelmoraInventorySystem::ResolveSlotIndexBySpellIdForSetup(spell->SpellId), spell);
}

bool GivePet(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  std::optional<PetType> type = engine::ParseEnum<PetType>(words.front(), true);
  VelmoraPlayerDataManager* saved = RunningGame() ? VelmoraPlayerDataManager::Instance() : nullptr;
  if (!type || !saved || !saved->Pet()) return engine::Refuse(answer, "there is no such pet: FireSpirit_E");
  auto pet = std::make_shared<PetData>(PetData{.Uid = Orvo::QDUtils::GenerateUid(), .Type = *type});
  if (words.size() > 1) {
    std::optional<PetPassiveId> gift = engine::ParseEnum<PetPassiveId>(words.back(), true);
    const auto* range = gift ? VelmoraConfigManager::PetPassive->Get(*gift, pet->GetRarity()) : nullptr;
    if (!range) return engine::Refuse(answer, "it has no such gift: FireSpirit_E CritRate");
    // The gift takes the highest value of the range for this pet's rarity.
    pet->PassiveData = {*gift, range->Max};
  }
  saved->Pet()->Model().PetsOwned[pet->Uid] = pet;
  // Looks for the first free slot, but stops at the last unlocked one even if that is taken. With
  // three slots and pets in 0 and 1 it ends at 2.
  int slot = 0;
  while (saved->Pet()->GetEquippedPetAt(slot) && slot < saved->Pet()->GetUnlockedPetSlotCount() - 1) ++slot;
  return saved->Pet()->Equip(*pet, slot);
}

bool GiveEggs(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  VelmoraPlayerDataManager* saved = RunningGame() ? VelmoraPlayerDataManager::Instance() : nullptr;
  const std::string id(words.front());
  if (!saved || !VelmoraConfigManager::PetEgg->Get(id))
    return engine::Refuse(answer, "there is no such egg: egg_rare");
  // No count means one egg, and a word that isn't a number means none. Negative counts are raised
  // to 0 below, as the cast to size_t would make them enormous.
  const int count = words.size() > 1 ? engine::ParseInt(words.back()).value_or(0) : 1;
  return saved->Pet()->AddEggs(
      std::vector<EggData>(static_cast<std::size_t>(std::max(0, count)), {.Id = id}));
}

bool PromiseSpell(std::string_view arguments, std::string& answer) {
  std::vector<std::string_view> words = engine::Split(arguments, ' ');
  std::optional<int> level = engine::ParseInt(words.back());
  VelmoraPrototypeGame* game = VelmoraPrototypeGame::Instance();
  // The throwaway item only serves to look up the spell's config, so that an unknown id is refused
  // before anything is promised.
  if (words.size() != 2 || !level || !game || !game->Inventory() ||
      !VelmoraItem{.SpellId = std::string(words.front())}.GetSpellConfig())
    return engine::Refuse(answer, "which one? Fire_7a 12");
  game->Inventory()->SetGuaranteedCraft(words.front(), *level);
  return true;
}

std::string Wallet() {
  const VelmoraPrototypeGame* game = RunningGame();
  if (!game) return "null";
  auto get = [&](CurrencyType currency) { return game->Wallet()->Get(currency); };
  // The doubled braces are fmt's way to write single ones. The result is a JSON object, matching
  // the JSON null for no game.
  return fmt::format(R"({{"Essence": {}, "Gold": {}, "Gem": {}}})", get(CurrencyType::Essence),
                     get(CurrencyType::Gold), get(CurrencyType::Gem));
}

std::string Progress() {
  const VelmoraPrototypeGame* game = RunningGame();
  if (!game || !game->BattleManager()) return "null";
  // Quoted, so that the progress is a JSON string, whereas Power gives a bare number.
  return fmt::format("\"{}\"", game->BattleManager()->GetProgress().ToString());
}

std::string Power() {
  const VelmoraPrototypeGame* game = RunningGame();
  return game ? std::to_string(game->Power()) : "null";
}

bool ToggleGizmos(std::string_view, std::string& answer) {
  const VelmoraPrototypeGame* game = RunningGame();
  engine::SceneObject* gizmos =
      game && game->BattleManager() ? game->BattleManager()->Owner()->Find("Gizmos") : nullptr;
  if (!gizmos) return engine::Refuse(answer, "there is no battle");
  gizmos->SetActive(!gizmos->IsActive());
  return true;
}

// The lambda runs when this constant is initialised; its value only exists to make that happen.
const bool added = [] {
  using engine::Driver;
  Driver::AddStep("give", "something to pay with: give Essence 100", Give);
  Driver::AddStep("equip", "a spell of some level: equip Fire_3a 20", EquipSpell);
  Driver::AddStep("pet", "PET [GIFT]  one more pet, and equips it: pet FireSpirit_E CritRate", GivePet);
  Driver::AddStep("eggs", "EGG [COUNT]  for the player's nests: eggs egg_rare 3", GiveEggs);
  Driver::AddStep("stage", "goes there, at first with spells that are fit for it: stage 2-5", GoToStage);
  Driver::AddStep("promise", "SPELL LEVEL  the next craft gives Fire_7a 12", PromiseSpell);
  Driver::AddStep("gizmos", "shows the stage's rooms, strips of land and places of enemies, or hides them",
                  ToggleGizmos);
  Driver::AddStep("player",
                  "[SECONDS] or off: it crafts by itself, at a person's pace or every so many seconds",
                  [](std::string_view pace, std::string&) {
                    // End returns nothing, so the comma supplies the step's success. This test has
                    // to precede the parsing, which would take "off" for a missing number and
                    // start the player at a person's pace.
                    if (pace == "off") return SimplePlayer::End(), true;
                    SimplePlayer::Begin(engine::ParseFloat(pace).value_or(SimplePlayer::PersonsPace));
                    return true;
                  });
  Driver::AddValue("Wallet", Wallet);
  Driver::AddValue("Progress", Progress);
  Driver::AddValue("Power", Power);
  return true;
}();

}  // namespace

}  // namespace Quillora
