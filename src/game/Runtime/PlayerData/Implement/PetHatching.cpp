/*
 * Decides when an egg may hatch and draws the pet that comes out of it. A hatch draws the rarity
 * from the egg's record first, because both the pet type and the passive are then looked up by
 * that rarity. Without a rarity or a type there is no pet, while a missing passive only leaves its
 * data at the defaults. The egg itself is neither changed nor checked for readiness here, so that
 * is up to the caller.
 */
#include "game/Runtime/PlayerData/Implement/PetHatching.h"

#include <algorithm>

#include "engine/base/Math.h"
#include "engine/base/Random.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "frameworks/core/Utils/QDUtils/Texts.h"
#include "game/Runtime/Config/ConfigPet.h"
#include "game/Runtime/Config/ConfigPetEgg.h"
#include "game/Runtime/Config/ConfigPetPassive.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

using engine::Random;

const ConfigPetEggRecord* PetHatching::FindRecord(const EggData& egg) {
  return VelmoraConfigManager::PetEgg ? VelmoraConfigManager::PetEgg->Get(egg.Id) : nullptr;
}

bool PetHatching::IsReady(const EggData& egg) {
  const ConfigPetEggRecord* record = FindRecord(egg);
  // A known kind with no hatch time is ready at once, even if its clock never started; an unknown
  // kind never is.
  if (!record || record->HatchTime <= 0) return record != nullptr;
  return egg.HatchStartTime > 0 && Orvo::DateUtils::UtcSecondNow() - egg.HatchStartTime >= record->HatchTime;
}

std::shared_ptr<PetData> PetHatching::Hatch(const EggData& egg) {
  const ConfigPetEggRecord* record = FindRecord(egg);
  PetRarity rarity = record ? RollRarity(*record) : PetRarity::None;
  PetType type = RollType(rarity);
  if (type == PetType::None) return nullptr;
  return std::make_shared<PetData>(PetData{
      .Uid = Orvo::QDUtils::GenerateUid(), .Type = type, .Exp = 0, .PassiveData = RollPassive(rarity)});
}

PetRarity PetHatching::RollRarity(const ConfigPetEggRecord& record) {
  // The rates are weights and needn't add up to 100. With 70, 20 and 10, a draw of 75 passes the
  // first sum, 70, and stops at the second, 90.
  float total = 0;
  for (auto [rarity, rate] : record.ParsePetRates()) total += std::max(0.0f, rate);
  if (total <= 0) return PetRarity::None;
  float drawn = Random::Range(0.0f, total);
  float sum = 0;
  for (auto [rarity, rate] : record.ParsePetRates()) {
    // Without this, a draw of exactly 0 would pick a leading entry whose rate is 0.
    if (rate <= 0) continue;
    sum += rate;
    if (sum >= drawn) return rarity;
  }
  return PetRarity::None;
}

PetType PetHatching::RollType(PetRarity rarity) {
  if (rarity == PetRarity::None || !VelmoraConfigManager::Pet) return PetType::None;
  auto pets = VelmoraConfigManager::Pet->GetByRarity(rarity);
  return pets.IsEmpty() ? PetType::None : pets[Random::Range(0, pets.Count())].Type;
}

PetPassiveData PetHatching::RollPassive(PetRarity rarity) {
  std::vector<const ConfigPetPassiveRecord*> candidates;
  for (const engine::Enumerator& id : engine::TypeOf<PetPassiveId>().Enumerators) {
    auto passive = static_cast<PetPassiveId>(id.Value);
    if (passive == PetPassiveId::None || !VelmoraConfigManager::PetPassive) continue;
    if (auto* record = VelmoraConfigManager::PetPassive->Get(passive, rarity)) candidates.push_back(record);
  }
  if (candidates.empty()) return {};
  const ConfigPetPassiveRecord& drawn =
      *candidates[static_cast<std::size_t>(Random::Range(0, static_cast<int>(candidates.size())))];
  // Puts the ends in order, in case the table has them the wrong way round.
  auto [least, most] = std::minmax(drawn.Min, drawn.Max);
  return {drawn.Id, static_cast<float>(engine::RoundAway(Random::Range(least, most), 2))};
}

}  // namespace Quillora
