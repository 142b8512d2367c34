#include "game/Runtime/UI/Pets/PetDisplay.h"

#include <algorithm>
#include <functional>
#include <tuple>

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

std::string NameOf(std::string_view id, std::string otherwise) {
  const ConfigNameAndDescriptionRecord* texts = TextsOf(id);
  return texts && !IsBlank(texts->Name) ? texts->Name : otherwise;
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

int PetDisplay::Level(const PetData& pet) {
  const ConfigPetLevelUpRecord* record = VelmoraPlayerPet::GetLevelRecord(pet);
  return record ? std::max(1, record->Level) : 1;
}

std::string PetDisplay::Name(const PetData& pet) {
  const std::string type = EnumName(pet.Type);
  return NameOf(type, type);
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

void PetDisplay::SortBestFirst(std::vector<Pet>& pets) {
  std::vector<std::tuple<int, int, std::string, Pet>> ranked;  // the better, the less
  ranked.reserve(pets.size());
  for (Pet& pet : pets) {
    const int rarity = static_cast<int>(pet->GetRarity()), level = Level(*pet);
    std::string type = EnumName(pet->Type);
    ranked.emplace_back(-rarity, -level, std::move(type), std::move(pet));
  }
  std::stable_sort(ranked.begin(), ranked.end(), [](const auto& a, const auto& b) {
    return std::tie(std::get<0>(a), std::get<1>(a), std::get<2>(a)) <
           std::tie(std::get<0>(b), std::get<1>(b), std::get<2>(b));
  });
  for (size_t i = 0; i < pets.size(); ++i) pets[i] = std::move(std::get<Pet>(ranked[i]));
}

// Eggs ---------------------------------------------------------------------------------------------------

std::string PetDisplay::EggName(const EggData& egg) {
  return NameOf(Trim(egg.Id), "Egg");
}

void PetDisplay::SortBestFirst(std::vector<EggData>& eggs) {
  std::ranges::stable_sort(eggs, std::greater(), [](const EggData& egg) {
    const ConfigPetEggRecord* record = PetHatching::FindRecord(egg);
    return record ? record->Rarity : EggRarity::None;
  });
}

int64_t PetDisplay::RemainingSeconds(const EggData& egg) {
  const ConfigPetEggRecord* record = PetHatching::FindRecord(egg);
  if (!record || record->HatchTime <= 0) return 0;
  if (egg.HatchStartTime <= 0) return record->HatchTime;
  return std::max<int64_t>(0, egg.HatchStartTime + record->HatchTime - Orvo::DateUtils::UtcSecondNow());
}

std::string PetDisplay::FormatRemain(int64_t seconds) {
  const auto left = static_cast<double>(std::max<int64_t>(0, seconds));
  return left >= 3600 ? ParseTimeSpanToHHMMSS(left) : ParseTimeSpanToMMSS(left);
}

std::string PetDisplay::Description(const std::string& id, const std::string& value) {
  const ConfigNameAndDescriptionRecord* texts = TextsOf(id);
  return texts && !IsBlank(texts->Description) ? Orvo::Format(texts->Description, value) : "";
}

}  // namespace Quillora::UI
