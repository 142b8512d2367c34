/*
 * Answers what the script's plain values leave open: which projectile or spell belongs to an
 * element, which spawn slots a wave has, and which elements the script uses. Both element lookups
 * go through Choose. ResolveProjectileId builds on them: it asks the table of pairs first and
 * falls back on the element's own projectile.
 */
#include "game/CPI_Mode4/CpiMode4ConfigModel.h"

#include "engine/base/Text.h"

namespace Quillora::CpiMode4 {

DESCRIBE_ENUM(CpiMode4SlotToken, Empty, Fire, Lightning, Ice, Wind, Multiply3)
DESCRIBE_ENUM(CpiMode4Element, Fire, Lightning, Ice, Wind)

static std::string Choose(CpiMode4Element element, const std::string& fire, const std::string& lightning,
                          const std::string& ice, const std::string& wind) {
  switch (element) {
    case CpiMode4Element::Fire:
      return fire;
    case CpiMode4Element::Lightning:
      return lightning;
    case CpiMode4Element::Ice:
      return ice;
    case CpiMode4Element::Wind:
      return wind;
  }
  // Reached by a value outside the four, such as a slot token Empty (0) or Multiply3 (5) cast to
  // an element.
  return "";
}

std::string CpiMode4StageConfig::GetBaseProjectileId(CpiMode4Element element) const {
  return Choose(element, FireProjectileId, LightningProjectileId, IceProjectileId, WindProjectileId);
}

std::string CpiMode4StageConfig::GetBaseSpellId(CpiMode4Element element) const {
  return Choose(element, FireSpellId, LightningSpellId, IceSpellId, WindSpellId);
}

std::vector<int> CpiMode4WaveConfig::ParseSpawnSlots(std::string_view raw) {
  std::vector<int> slots;
  for (std::string_view piece : engine::Split(raw, ';')) {
    // What can't be read counts as 0 and is dropped like any number below 1: "3;x;0;3" gives 3 and
    // 3. Duplicates stay.
    if (int slot = engine::ParseInt(piece).value_or(0); slot >= 1) slots.push_back(slot);
  }
  // With nothing left it is a single 6, so the list is never empty.
  return slots.empty() ? std::vector{6} : slots;
}

CpiMode4SlotToken CpiMode4SlotBarConfig::GetSlotToken(int slotIndex) const {
  return slotIndex == 0 ? Slot1 : slotIndex == 1 ? Slot2 : slotIndex == 2 ? Slot3 : CpiMode4SlotToken::Empty;
}

std::vector<CpiMode4Element> CpiMode4ConfigSnapshot::Elements() const {
  std::vector<CpiMode4SlotToken> tokens{SlotBar.Slot1, SlotBar.Slot2, SlotBar.Slot3};
  for (const auto& [press, token] : CraftTokenByPress) tokens.push_back(token);
  std::vector<CpiMode4Element> elements;
  for (CpiMode4SlotToken token : tokens) {
    // The cast holds because both enums number Fire to Wind from 1 to 4.
    if (IsElement(token)) elements.push_back(static_cast<CpiMode4Element>(token));
  }
  return elements;
}

std::string CpiMode4ConfigSnapshot::ResolveProjectileId(std::optional<CpiMode4Element> before,
                                                        CpiMode4Element element) const {
  // end() stands for both cases without a pair: nothing came before, or the script has no rule for
  // the two.
  auto combined = before ? CombineProjectileByPair.find({*before, element}) : CombineProjectileByPair.end();
  return combined == CombineProjectileByPair.end() ? Stage.GetBaseProjectileId(element) : combined->second;
}

}  // namespace Quillora::CpiMode4
