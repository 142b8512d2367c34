/*
 * Turns pets and eggs into what the screens show: rarities, sprites looked up by name, countdowns
 * and descriptions. Apart from PlayerPets, which sets up the config and the player data before
 * handing out the pets, the functions only read. Where a table or record is missing they answer
 * with None, null, zero or an empty string, so callers have to expect these.
 */
#include "game/Runtime/UI/Pets/PetDisplay.h"

#include <algorithm>

#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/ItemTables.h"
#include "game/Runtime/Config/PetTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::DateUtils::ParseTimeSpanToHHMMSS;
using Orvo::DateUtils::ParseTimeSpanToMMSS;

namespace {

const ConfigNameAndDescriptionRecord* TextsOf(std::string_view id) {
  const auto& texts = VelmoraConfigManager::NameAndDescription;
  return texts ? texts->Get(id) : nullptr;
}

}  // namespace

VelmoraPlayerPet* PetDisplay::PlayerPets() {
  VelmoraConfigManager::Init();
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::InstanceOrNew();
  if (saved) saved->SetupSync();
  return saved ? saved->Pet() : nullptr;
}

// Pets ---------------------------------------------------------------------------------------------------

PetRarity PetDisplay::Rarity(const PetData& pet) {
  const auto& pets = VelmoraConfigManager::Pet;
  const ConfigPetRecord* record = pets ? pets->Get(pet.Type) : nullptr;
  return record ? record->Rarity : PetRarity::None;
}

const Sprite* PetDisplay::Icon(const PetData& pet) {
  return pet.Type == PetType::None ? nullptr : CommonIcons::GetAnyCase("icon_" + EnumName(pet.Type));
}

const Sprite* PetDisplay::Frame(const PetData& pet) {
  const PetRarity rarity = Rarity(pet);
  return rarity == PetRarity::None ? nullptr : CommonIcons::GetAnyCase("frame_" + EnumName(rarity));
}

const Sprite* PetDisplay::Gift(const PetData& pet) {
  return CommonIcons::Get("gift_" + EnumName(pet.PassiveData.Type));
}

// Eggs ---------------------------------------------------------------------------------------------------

int64_t PetDisplay::RemainingSeconds(const EggData& egg) {
  const ConfigPetEggRecord* record = PetHatching::FindRecord(egg);
  // An egg without a record or without a hatch time counts as ready.
  if (!record || record->HatchTime <= 0) return 0;
  // Not started yet: the whole time is left. Adding to a start of 0 would give a moment long past,
  // and so 0.
  if (egg.HatchStartTime <= 0) return record->HatchTime;
  // Started at 1000 with 600 to go, it has 150 left at 1450. From 1600 on it stays at 0.
  return std::max<int64_t>(0, egg.HatchStartTime + record->HatchTime - Orvo::DateUtils::UtcSecondNow());
}

std::string PetDisplay::FormatRemain(int64_t seconds) {
  const auto left = static_cast<double>(std::max<int64_t>(0, seconds));
  // 3599 is still shown as minutes and seconds, 3600 is the first with hours.
  return left >= 3600 ? ParseTimeSpanToHHMMSS(left) : ParseTimeSpanToMMSS(left);
}

std::string PetDisplay::Description(const std::string& id, const std::string& value) {
  const ConfigNameAndDescriptionRecord* texts = TextsOf(id);
  return texts && !IsBlank(texts->Description) ? Orvo::Format(texts->Description, value) : "";
}

}  // namespace Quillora::UI
