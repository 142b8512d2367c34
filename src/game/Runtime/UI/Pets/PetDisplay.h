#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/Runtime/PlayerData/VelmoraPlayerPet.h"

namespace Quillora::UI {

using Pet = VelmoraPlayerPet::Pet;

// How pets and eggs are shown, the same on all their screens.
struct PetDisplay {
  // The player's pets and eggs, loaded if nobody has done so yet. None only while the application quits.
  static VelmoraPlayerPet* PlayerPets();

  static PetRarity Rarity(const PetData& pet);  // None if the tables don't know it
  static const engine::Sprite* Icon(const PetData& pet);
  static const engine::Sprite* Frame(const PetData& pet);
  static const engine::Sprite* Gift(const PetData& pet);  // the icon of its passive bonus

  static int64_t RemainingSeconds(const EggData& egg);  // until it is ready
  static std::string FormatRemain(int64_t seconds);     // 05:07:09, 59:59

  // "[Rare] Ripple", in the rarity's colour if there is one.
  template <class Rarity>
  static void ShowName(engine::Label* label, Rarity rarity, const std::string& name,
                       const std::vector<engine::Color>& colors, engine::Color otherwise) {
    const auto index = static_cast<size_t>(rarity) - 1;  // none for None
    label->SetText("[" + (rarity == Rarity::None ? "Unknown" : engine::EnumName(rarity)) + "] " + name);
    label->SetColor(index < colors.size() ? colors[index] : otherwise);
  }
  // The text table's description of an id, with the value in its place; empty if it has none.
  static std::string Description(const std::string& id, const std::string& value);
};

}  // namespace Quillora::UI
