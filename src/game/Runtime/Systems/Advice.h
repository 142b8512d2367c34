#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/Runtime/Data/VelmoraDefine.h"

// What would help the player now, and the words for it.

namespace Quillora {

class VelmoraPrototypeGame;
struct BookStep;
struct EggData;
struct PetData;

// What the player could do at this moment. Hints, advice and the automatic player all ask here.
class Chances {
public:
  explicit Chances(const VelmoraPrototypeGame& game) : _game(game) {}

  bool CanCraft() const;
  bool CanStartAuto() const;
  int64_t ChestEssence() const;  // 0 while it can't be taken
  bool IsChestFull() const;

  // The state of the book's next level.
  enum class BookLevel { Closed, TooDear, Affordable, Learning, Skippable, Learned, None };
  BookLevel NextBookLevel() const;         // skippable for gems that he can spare
  bool CanSpareGems(int64_t price) const;  // if the price is at most a tenth of them

  // How much power a spell of that rarity may gain and still not be worth a question to the player.
  int Trifle(VelmoraRarity rarity) const;
  // The share of future spells of that rarity that would gain more than that.
  float ShareOfGains(VelmoraRarity rarity) const { return LookAhead(rarity).Gains; }
  // What to do with a rarity's tick in auto-craft. Off: nothing is lost if all such spells are sold unseen.
  enum class Tick { Off, Leave, On };
  Tick BestTick(VelmoraRarity rarity) const;
  bool IsWorthAsking(VelmoraRarity rarity) const { return BestTick(rarity) != Tick::Off; }

  int Keys() const;  // of all dungeons that he can enter
  int Keys(DungeonModeType dungeon) const;

  int WaitingEggs() const;    // ready, or for an empty nest
  bool HasSpareEggs() const;  // for which there is no nest, or no time yet
  bool HasPetForTeam() const;
  // Spare eggs that no nest will be free for within days.
  std::vector<EggData> EggsToEat() const;
  // The team's pet that would gain most by eating all spare pets and eggs; none if that makes it no stronger.
  std::shared_ptr<PetData> PetToFeed() const;

  // A rarer pet that gets nearly all levels of an older one at once by eating it.
  struct Heir {
    std::shared_ptr<PetData> Pet, Elder;
    int Level = 0;  // that it would have
    std::string Text() const;
  };
  // The heir that would make the team strongest, if any does.
  std::optional<Heir> BestHeir() const;

private:
  struct Outlook {
    float Gains = 0, GreatGains = 0;  // shares of all future spells of a rarity
  };
  Outlook LookAhead(VelmoraRarity rarity) const;
  float PercentOfRarer(VelmoraRarity rarity) const;

  const VelmoraPrototypeGame& _game;
};

// Where on the screen the player finds what an advice is about.
enum class AdvicePlace { None, Chest, Book, Auto, Dungeons, Pets };

struct Advice {
  std::string Text;
  AdvicePlace Place = AdvicePlace::None;

  // All that would help somebody who has just lost, the best first; never empty.
  static std::vector<Advice> AfterDefeat(VelmoraPrototypeGame& game);
  // Tells a player without essence where to get some.
  static std::string WhereEssenceIs(VelmoraPrototypeGame& game);
  // "2 eggs and 6 keys are waiting for you."; empty for none.
  static std::string WhatIsReady(VelmoraPrototypeGame& game);
  // Names the next king after this battle. Once the last one has fallen, it names goals that are left.
  static std::string WhatAwaits(const VelmoraPrototypeGame& game, int chapter, int stage);
  // For a player who comes back: a king who is near, else something within reach, a different one each time.
  static std::string WhatIsNear(const VelmoraPrototypeGame& game, int chapter, int stage);
  // The next level of the book that makes a difference, given the player's equipped spells.
  static BookStep NextBookStep(const VelmoraPrototypeGame& game);
};

// What is still to be won after the last king, and how far the player is.
struct Goal {
  std::string What;
  int Done = 0, All = 0;
  std::string Next;  // what he can reach within days: "Lv.10 for Marina". Empty before it is open to him

  std::string Text() const;  // "Pet levels: 37 of 150"
  std::string Wish() const;  // "Your next goal: Lv.10 for Marina!"
  // All goals that the player hasn't reached.
  static std::vector<Goal> AllOpen(const VelmoraPrototypeGame& game);
};

}  // namespace Quillora
