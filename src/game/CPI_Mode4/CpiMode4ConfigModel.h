#pragma once

#include <compare>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/Describe.h"
#include "game/CPI/CpiScript.h"

namespace Quillora::CpiMode4 {

// What lies in a slot. The elements have the numbers of CpiMode4Element.
enum class CpiMode4SlotToken { Empty, Fire, Lightning, Ice, Wind, Multiply3 };
DESCRIBED_ENUM(CpiMode4SlotToken)
enum class CpiMode4Element { Fire = 1, Lightning, Ice, Wind };
DESCRIBED_ENUM(CpiMode4Element)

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
  float NoTargetDistance = 8;            // so far flies what has no target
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

}  // namespace Quillora::CpiMode4
