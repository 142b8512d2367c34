#pragma once

#include <compare>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/Describe.h"
#include "game/CPI/CpiScript.h"

// The script of a film in mode 4: what it says, and how it is read.

namespace Quillora::CpiMode4 {

// What lies in a slot. The elements have the numbers of CpiMode4Element.
enum class CpiMode4SlotToken { Empty, Fire, Lightning, Ice, Wind, Multiply3 };
enum class CpiMode4Element { Fire = 1, Lightning, Ice, Wind };

constexpr bool IsElement(CpiMode4SlotToken token) {
  return token >= CpiMode4SlotToken::Fire && token <= CpiMode4SlotToken::Wind;
}

// One after the other: fire and ice is another shot than ice and fire.
struct CpiMode4ElementPair {
  CpiMode4Element First, Second;
  auto operator<=>(const CpiMode4ElementPair&) const = default;
};

struct CpiMode4StageConfig : Cpi::CpiStageConfig {
  float TriggerIntervalSeconds = 0.45f;  // from one slot to the next
  float NoTargetDistance = 8;            // how far a shot flies without a target
  float SplitAngleDeg = 12;              // between the three of a volley
  std::string TargetTeamId = "Red";
  std::string AnchorWeaponId = "None_Cpi4_Weapon";  // whose range keeps the wizard from walking on
  std::string NoneProjectileId = "None_Cpi4_Proj";  // of the source
  std::string FireProjectileId = "Fire_Cpi4_Proj", LightningProjectileId = "Lightning_Cpi4_Proj";
  std::string IceProjectileId = "Ice_Cpi4_Proj", WindProjectileId = "Wind_Cpi4_Proj";
  std::string FireSpellId = "Fire_1a", LightningSpellId = "Lightning_1a";  // whose pictures the tokens have
  std::string IceSpellId = "Ice_1a", WindSpellId = "Wind_1a";

  // Empty for what is no element.
  std::string GetBaseProjectileId(CpiMode4Element element) const;
  std::string GetBaseSpellId(CpiMode4Element element) const;
};

struct CpiMode4WaveConfig : Cpi::CpiWaveConfig {
  std::string SpawnSlotsRaw = "6";

  std::vector<int> GetSpawnSlots() const { return ParseSpawnSlots(SpawnSlotsRaw); }
  // "3;1;3": an enemy for each number.
  static std::vector<int> ParseSpawnSlots(std::string_view raw);
};

struct CpiMode4SlotBarConfig {
  CpiMode4SlotToken Slot1 = CpiMode4SlotToken::Empty, Slot2 = CpiMode4SlotToken::Empty,
                    Slot3 = CpiMode4SlotToken::Empty;

  CpiMode4SlotToken GetSlotToken(int slotIndex) const;  // counts from 0
};

struct CpiMode4ConfigSnapshot {
  CpiMode4StageConfig Stage;
  std::vector<CpiMode4WaveConfig> Waves;  // by their numbers
  CpiMode4SlotBarConfig SlotBar;
  std::map<int, CpiMode4SlotToken> CraftTokenByPress;  // counts from 1
  std::map<CpiMode4ElementPair, std::string> CombineProjectileByPair;

  std::vector<CpiMode4Element> Elements() const;  // that the script has, some repeatedly
  // What an element fires right after another one, or after anything else.
  std::string ResolveProjectileId(std::optional<CpiMode4Element> before, CpiMode4Element element) const;
};

// Reads the five tables of a film's script. A word that means nothing is refused with a sentence that names
// its place; a number that can't be read takes its default.
class CpiMode4CsvConfigLoader {
public:
  using CsvTable = Cpi::CpiTable;
  struct Scripts {
    const Orvo::TextAsset *Stage, *Wave, *SlotBar, *CraftResult, *Combine;
  };
  // The configuration stays as it was if anything is wrong.
  static bool TryLoad(const Scripts& scripts, CpiMode4ConfigSnapshot& config, std::string& error);

  // None for a word that is no token. A blank one is an empty slot.
  static std::optional<CpiMode4SlotToken> TryParseSlotToken(std::string_view raw);
  static std::optional<CpiMode4Element> TryParseElement(std::string_view raw);

private:
  static void ReadStage(const CsvTable& table, CpiMode4StageConfig& stage);
  static void ReadWaves(const CsvTable& table, std::vector<CpiMode4WaveConfig>& output);
  static bool TryReadSlotBar(const CsvTable& table, CpiMode4SlotBarConfig& slotBar, std::string& error);
  static bool TryReadCraftResults(const CsvTable& table, std::map<int, CpiMode4SlotToken>& output,
                                  std::string& error);
  static bool TryReadCombineRules(const CsvTable& table, std::map<CpiMode4ElementPair, std::string>& output,
                                  std::string& error);
};

}  // namespace Quillora::CpiMode4
